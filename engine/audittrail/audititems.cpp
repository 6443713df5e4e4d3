/*
 * Presents audit records as report line items, so that a former version is read through the same
 * interface as other transactions. One class answers from a header and one of its lines, and asks
 * the item list of today for what the records lack. The class for deletions derives from it, takes
 * time and user from the deletion, and blanks much of the rest. The two functions at the end
 * create them; both kinds keep references to the records, which must therefore outlive the items.
 */
#include "engine/audittrail/audititems.h"

#include "engine/transactions/internal/cellsteps.h"
#include "engine/transactions/internal/itemtexts.h"

namespace {

// Values come as the audit records hold them, in the currency and unit of that time.
class ReportAuditTrailTransactionLineItem : public ReportTransactionLineItem {
public:
    // Only references are kept, nothing is copied. A temporary header or line passed here would be
    // gone before the first value is read.
    ReportAuditTrailTransactionLineItem(const AuditTrailReportData::TransactionHeader& header,
                                        const AuditTrailReportData::TransactionLineItem& line)
        : header_(header), line_(line) {}

    TViewType GetViewType() override { return line_.transactionViewType; }
    unsigned GetTransNum() override { return header_.transNum; }
    unsigned GetTransactionId() override { return header_.transactionId; }
    unsigned GetTargetId() override { return line_.targetId; }
    int GetRevisionNum() override { return header_.revisionNum; }
    TString GetRevisionState() override { return itemtexts::Prior(); }
    TActionType GetLastAuditableAction() override { return header_.lastAuditableAction; }

    // The line's own number, while the reference and sales order numbers below come from the
    // header. The two can differ within one transaction.
    TString GetDocument() override { return line_.docNum; }
    TString GetRefDoc() override { return header_.docNum; }
    TString GetSODoc() override { return header_.docNum; }

    DateType32 GetDate() override { return header_.transactionDate; }
    DateType32 GetShipDate() override { return header_.shipDate; }
    DateType32 GetDueDate() override { return line_.dueDate; }
    DateType32 GetBilledDate() override { return line_.billedDate; }
    unsigned GetModifiedTime() override { return header_.modTimestamp; }
    unsigned short GetLastEditUserId() override { return header_.modUserId; }
    TString GetLastEditUserName() override { return header_.modUserName; }

    bool IsSourceTarget() override { return line_.isSourceTarget; }
    // The record holds the opposite, a mark for lines that do not post, so it is turned round
    // here.
    bool IsPosting() override { return !line_.isNoPost; }
    bool IsDiscount() override { return line_.isDiscount; }
    bool IsPurchase() override { return TEditViewIsPurchase(GetViewType()); }
    char GetClearedStatus() override { return line_.clearedStatus; }

    // The display option is ignored, since the record holds a single name. Going through the
    // virtual full name lets a derived class change both answers by overriding that one.
    TString GetAccountName(EdlistShowNameTag) override { return GetAccountFullName(); }
    TString GetAccountFullName() override { return line_.accountName; }
    TString GetSplitAccountName(EdlistShowNameTag) override { return GetSplitAccountFullName(); }
    TString GetSplitAccountFullName() override {
        // The source line of a split transaction has several lines against it, so it shows the
        // split text instead of one account. Every other line names its sibling account.
        return line_.isSourceTarget && line_.isSplit ? itemtexts::Split() : line_.siblingAccountName;
    }
    TString GetName(bool) override { return line_.primaryName; }
    TString GetNameText() override { return line_.primaryName; }
    TString GetSourceName() override { return header_.transactionName; }
    TString GetSalesRep(bool) override { return header_.salesRepName; }
    TString GetTerms() override { return header_.termsName; }
    TString GetClassName() override { return line_.className; }
    TString GetPaymentMethod() override { return line_.paymentMethodName; }
    TString GetMemo(bool) override { return line_.memo; }
    TString GetInventorySite() override { return line_.siteName; }
    TString GetSerialNumber() override { return line_.serialNumber; }
    TString GetBinLocation() override { return line_.rsbName; }
    TString GetUnitOfMeasure() override { return Item().GetUnit().GetAbbv(); }

    // Answered by the item as it is today, since the record keeps only the item's name. If the
    // item's type has changed since, the new type counts.
    bool IsInventoryOrAssembly() override { return Item().IsInventoryOrAssembly(); }
    bool IsItemPassedThrough() override { return Item().GetIsPassedThru(); }
    TString GetItemName() override { return line_.itemName; }
    // Neither option has an effect: the recorded name is returned without a description.
    TString GetItemNameWithDesc(EdlistShowNameTag, bool) override { return GetItemName(); }
    TString GetItemDescription(bool salesOnly) override {
        // Looked up once and kept, because up to three questions are put to the same item.
        const CItem item = Item();
        // The purchase description is used only if the caller accepts it, the line is a purchase,
        // and the item is stocked or passed through. In all other cases the sales side's long
        // description is returned, so a purchase of some other kind of item shows that too.
        const bool bought =
            !salesOnly && IsPurchase() && (item.IsInventoryOrAssembly() || item.GetIsPassedThru());
        return bought ? item.GetPurchaseDesc() : item.GetLongDesc();
    }

    BalType GetAmount() override { return line_.amount; }
    BalType GetForeignAmount() override { return line_.foreignAmount; }
    TString GetCurrencyCode() override { return line_.currencyCode; }
    float GetExchangeRate() override { return line_.exchangeRate; }
    BalType GetQuantity() override { return line_.quantity; }
    // The recorded unit price holds for everything except the lines of an estimate that are not
    // its source line. For those the rate is worked out from amount and quantity.
    BalType GetRate(bool) override {
        if (IsSourceTarget() || GetViewType() != TViewType::Estimate) return line_.unitPrice;
        const BalType quantity = GetQuantity();
        // A blank quantity is not the same as zero and must be tested first. With no quantity the
        // whole amount is the rate, without its sign: -120 gives 120.
        if (IsBlank(quantity)) return BalAbs(GetAmount());
        // An amount of 120 for a quantity of 4 gives 30. A quantity of zero can't divide, so the
        // recorded price is used.
        return HasNonZeroValue(quantity) ? Qnty2Bal(BalDivide(GetAmount(), quantity)) : line_.unitPrice;
    }

protected:
    // The item of that name today; empty when there is none.
    CItem Item() const {
        // A line without an item gets an empty item and the list is not searched. Otherwise the
        // search goes by name, as the record has no id of the item.
        if (line_.itemName.IsEmpty()) return {};
        return CItem(EdListStringToItem(GetItemListPtr(), line_.itemName));
    }

    const AuditTrailReportData::TransactionHeader& header_;
    const AuditTrailReportData::TransactionLineItem& line_;
};

// What is not overridden still comes from the records: the view type, the transaction's ids and
// number, the revision number and the line's document number among them.
class ReportDeletedTransactionLineItem : public ReportAuditTrailTransactionLineItem {
public:
    using ReportAuditTrailTransactionLineItem::ReportAuditTrailTransactionLineItem;

    TString GetRevisionState() override { return itemtexts::Deleted(); }
    TActionType GetLastAuditableAction() override { return TActionType::Deleted; }
    // Time, user id and user name come from the header's deletion fields, not from those of its
    // last change, so all three must be taken from there together.
    unsigned GetModifiedTime() override { return header_.deleteTimestamp; }
    unsigned short GetLastEditUserId() override { return header_.deleteUserId; }
    TString GetLastEditUserName() override { return header_.deleteUserName; }

    TString GetRefDoc() override { return {}; }
    TString GetSODoc() override { return {}; }
    DateType32 GetDate() override { return {}; }
    DateType32 GetShipDate() override { return {}; }
    DateType32 GetDueDate() override { return {}; }
    DateType32 GetBilledDate() override { return {}; }
    // Fixed answers that do not look at the line: a deletion counts as a source line, and neither
    // posts nor is a discount.
    bool IsSourceTarget() override { return true; }
    bool IsPosting() override { return false; }
    bool IsDiscount() override { return false; }
    char GetClearedStatus() override { return 0; }
    // Also empties GetAccountName, which the base class answers through this method; the split
    // account below works the same way.
    TString GetAccountFullName() override { return {}; }
    TString GetSplitAccountFullName() override { return {}; }
    TString GetNameText() override { return {}; }
    TString GetSourceName() override { return {}; }
    TString GetItemName() override { return {}; }
    TString GetItemDescription(bool) override { return {}; }
    TString GetClassName() override { return {}; }
    TString GetMemo(bool) override { return {}; }
    TString GetTerms() override { return {}; }
    TString GetPaymentMethod() override { return {}; }
    BalType GetAmount() override { return {}; }
    BalType GetForeignAmount() override { return {}; }
    // Quantity and rate return their own empty constants, where the amounts return a default
    // value.
    BalType GetQuantity() override { return refBalEmptyQty; }
    BalType GetRate(bool) override { return refBalEmptyDollar; }
};

}  // namespace

// The header's deletion mark is not looked at here or below. The caller decides which of the two
// functions fits the record.
std::unique_ptr<ReportTransactionLineItem> CreateAuditTrailLineItem(
    const AuditTrailReportData::TransactionHeader& header,
    const AuditTrailReportData::TransactionLineItem& line) {
    return std::make_unique<ReportAuditTrailTransactionLineItem>(header, line);
}

std::unique_ptr<ReportTransactionLineItem> CreateDeletedLineItem(
    const AuditTrailReportData::TransactionHeader& header,
    const AuditTrailReportData::TransactionLineItem& line) {
    return std::make_unique<ReportDeletedTransactionLineItem>(header, line);
}
