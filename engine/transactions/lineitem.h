// What one line of a transaction report can say about itself.
//
// A line is filled column by column from one item; where the values come from (the books, an audit version,
// the totals of a group) is the item's matter. A kind answers what it knows; everything else is empty here.
// An item only borrows what it was made from, so it lives no longer than that.
#pragma once
#include "engine/report/rptdef.h"
#include "engine/transactions/translines.h"
#include "host/journal/linefacts.h"
#include "host/journal/openbalance.h"
struct ItemInTxListTag;

// A line that cannot be read: thrown by value, caught where lines are filled.
struct ReportLineDataException {
    TString message;
};

class ReportTransactionLineItem {
public:
    virtual ~ReportTransactionLineItem() = default;

    // Identity
    virtual TViewType GetViewType() = 0;
    virtual unsigned GetTransNum() = 0;
    virtual unsigned GetTransactionId() { return 0; }
    virtual unsigned GetTargetId() { return 0; }
    virtual int GetRevisionNum() { return 0; }
    virtual TString GetRevisionState() { return {}; }  // "Latest", "Prior", "Deleted"
    virtual TActionType GetLastAuditableAction() { return TActionType::None; }
    TString GetActionText();

    // Documents
    virtual TString GetDocument() { return {}; }
    virtual TString GetMasterSourceDoc() { return {}; }
    virtual TString GetRefDoc() { return {}; }  // one of the next two
    TString GetPurchaseOrderNumber() { return IsReceiptView(GetViewType()) ? TString() : GetRefDoc(); }
    TString GetCheckNumber() { return IsReceiptView(GetViewType()) ? GetRefDoc() : TString(); }
    virtual TString GetSODoc() { return {}; }

    // Dates and times; none: the null date, 0
    virtual DateType32 GetDate() = 0;
    virtual DateType32 GetDueDate() { return {}; }
    virtual DateType32 GetBilledDate() { return {}; }
    virtual bool UsesBilledDate() { return false; }
    virtual DateType32 GetShipDate() { return {}; }
    virtual DateType32 GetPaidThroughDate() { return {}; }
    virtual DateType32 GetPayPeriodBegin() { return {}; }
    virtual DateType32 GetPayPeriodEnd() { return {}; }
    virtual DateType32 GetPaidDate() { return {}; }
    virtual unsigned GetModifiedTime() = 0;
    virtual unsigned short GetLastEditUserId() = 0;
    virtual TString GetLastEditUserName() = 0;

    // Marks
    virtual bool IsSourceTarget() = 0;  // the line with the transaction's own account, name and total
    virtual bool IsPosting() { return false; }
    virtual bool IsDeleted() { return false; }
    virtual bool IsAdjustingEntry() { return false; }
    virtual bool IsToBePrinted() { return false; }
    virtual bool IsPurchaseOrder() { return false; }
    virtual bool IsSalesOrder() { return false; }
    virtual bool IsBuild() { return false; }
    virtual bool IsPurchase() { return false; }
    virtual bool IsDiscount() { return false; }
    virtual bool IsOverridden() { return false; }    // the user changed a calculated amount
    virtual bool IsSummaryRow() { return false; }    // stands for several lines
    virtual bool IsTotalsLine() { return false; }    // comes from total cells
    virtual bool IsClosingEntry() { return false; }  // the result of a year goes to retained earnings
    virtual char GetClearedStatus() { return 0; }
    virtual short GetEstimateActiveMark() { return 0; }  // 2: active
    virtual TString GetPaidStatus() { return {}; }
    virtual TString GetBillingStatus() { return {}; }

    // Accounts. mode: an EdlistShowNameTag
    virtual int GetAccountRecNum() { return 0; }
    virtual TString GetAccountName(EdlistShowNameTag) { return {}; }
    virtual TString GetAccountFullName() { return {}; }
    virtual TString GetAccountType() { return {}; }
    virtual TString GetTaxLine(bool) { return {}; }  // of the row's account, else of the line's own
    virtual TString GetSplitAccountName(EdlistShowNameTag) { return {}; }
    virtual TString GetSplitAccountFullName() { return {}; }

    // Names
    virtual TString GetName(bool) { return {}; }  // with its parents, or alone
    virtual TString GetPrintAsName() { return GetName(true); }
    virtual TString GetNameText();  // both, where a check is made out to another name
    virtual TString GetSourceName() { return {}; }
    virtual TString GetNameAddress() { return {}; }
    virtual TString GetNameStreet(int) { return {}; }  // 1 or 2
    virtual TString GetNameCity() { return {}; }
    virtual TString GetNameState() { return {}; }
    virtual TString GetNameZip() { return {}; }
    virtual TString GetNamePhone() { return {}; }
    virtual TString GetNameFax() { return {}; }
    virtual TString GetNameEmail() { return {}; }
    virtual TString GetNameAccountNumber() { return {}; }
    virtual TString GetNameContact() { return {}; }
    virtual TString GetTaxId() { return {}; }
    virtual TString GetPreferredDeliveryMethod() { return {}; }
    virtual TString GetSalesRep(bool) { return {}; }  // the name that the rep stands for, or the rep

    // Shipping
    virtual TString GetShipToCity() { return {}; }
    virtual TString GetShipToAddress1() { return {}; }
    virtual TString GetShipToAddress2() { return {}; }
    virtual TString GetShipToState() { return {}; }
    virtual TString GetShipToZip() { return {}; }
    virtual TString GetShipVia() { return {}; }
    virtual TString GetFOB() { return {}; }

    // Items and other texts
    virtual bool IsInventoryOrAssembly() { return false; }
    virtual bool IsItemPassedThrough() { return false; }  // has purchase information of its own
    virtual TString GetItemName() { return {}; }
    virtual TString GetItemNameWithDesc(EdlistShowNameTag, bool salesOnly);
    virtual TString GetItemDescription(bool) { return {}; }  // for sales, whatever the line
    virtual TString GetClassName() { return {}; }
    virtual TString GetMemo(bool) { return {}; }  // the transaction's memo where the line has none
    virtual TString GetMasterMemo() { return {}; }
    virtual TString GetTerms() { return {}; }
    virtual TString GetPaymentMethod() { return {}; }
    virtual TString GetSalesTaxCode() { return {}; }
    virtual TString GetInventorySite() { return {}; }
    virtual TString GetBinLocation() { return {}; }
    virtual TString GetSerialNumber() { return {}; }
    virtual TString GetOther2() { return {}; }
    virtual TString GetOther3() { return {}; }
    virtual TString GetMasterCustomField(int) { return {}; }  // 0 to 29
    virtual TString GetTargetCustomField(int) { return {}; }  // 0 to 14

    // Amounts; none: the empty amount, which shows as blank
    virtual BalType GetAmount() = 0;  // home currency, debits positive
    virtual BalType GetForeignAmount() = 0;
    virtual TString GetCurrencyCode() { return {}; }
    virtual float GetExchangeRate() { return 1.0f; }
    virtual BalType GetDebit();
    virtual BalType GetCredit();
    virtual BalType GetOpenBalance() { return refBalEmptyDollar; }
    // In the currency of the row below which it stands, so that its lines add up.
    virtual BalType GetForeignOpenBalance(NodeCount) { return refBalEmptyDollar; }
    virtual BalType GetBalance() { return refBalEmptyDollar; }  // running
    virtual BalType GetForeignBalance() { return refBalEmptyDollar; }
    virtual void AddToBalance(const BalType&) {}
    virtual void AddToForeignBalance(const BalType&) {}
    virtual BalType GetOriginalAmount() { return refBalEmptyDollar; }  // of all lines of its row
    virtual BalType GetHomeNominalTotal() { return refBalEmptyDollar; }
    virtual BalType GetRealizedAmount() { return refBalEmptyDollar; }
    virtual BalType GetRealizedGainLoss() { return refBalEmptyDollar; }
    virtual BalType GetPrepaymentBalance(const std::map<unsigned, TString>&) { return refBalEmptyDollar; }
    virtual BalType GetEstimateInvoicedAmount() { return refBalEmptyDollar; }
    virtual BalType GetEstimateInvoicedPercent() { return refBalEmptyDollar; }
    virtual BalType GetAverageDaysToPay() { return refBalEmptyDollar; }

    // Quantities in the line's unit, and prices
    virtual BalType GetQuantity() { return refBalEmptyQty; }
    virtual BalType GetRealQuantity();  // what really moves
    virtual BalType GetOpenQuantity(OpenTargQtyManualType, OpenTargQtyNegType) { return refBalEmptyQty; }
    virtual BalType GetReceivedQuantity() { return refBalEmptyQty; }
    virtual BalType GetInvoicedQuantity() { return refBalEmptyQty; }
    virtual TString GetUnitOfMeasure() { return {}; }
    virtual BalType GetRate(bool) { return refBalEmptyDollar; }  // payroll percentages only
    virtual BalType GetItemSalesPrice() { return refBalEmptyDollar; }
    virtual BalType GetItemCost() { return refBalEmptyDollar; }
    virtual BalType GetActualCost() { return refBalEmptyDollar; }
    virtual BalType GetActualSalesPrice() { return refBalEmptyDollar; }

    // Payroll. calculated: as the payroll tables say, else as entered
    virtual unsigned GetTaxTableVersion() { return 0; }
    virtual TString GetPayrollItem() { return {}; }
    virtual BalType GetCalculatedAmount(bool) { return refBalEmptyDollar; }  // or the home nominal total
    virtual BalType GetPayItemCalcAmount() { return refBalEmptyDollar; }
    virtual BalType GetAmountDifference();
    virtual BalType GetWageBase() { return refBalEmptyDollar; }
    virtual BalType GetIncomeSubjectToTax() { return refBalEmptyDollar; }
    virtual BalType GetTipsWageBase() { return refBalEmptyDollar; }
    virtual TString GetPreviousRate() { return {}; }
    virtual TString GetPayChange() { return {}; }
    virtual BalType GetCurrentRate() { return refBalEmptyDollar; }
    virtual TString GetRateComments() { return {}; }
    virtual BalType GetTotalAmountPaid() { return refBalEmptyDollar; }
    virtual TString GetLastName(StandardReportType) { return {}; }
    virtual TString GetFirstName(StandardReportType) { return {}; }
    virtual BalType GetPayrollItemAmount(StandardReportType) { return refBalEmptyDollar; }
    virtual TString GetAccountNum(StandardReportType) { return {}; }
    virtual BalType GetOvertimePremium() { return refBalEmptyDollar; }
    virtual BalType GetWCWages() { return refBalEmptyDollar; }
    virtual BalType GetWCRate(bool) { return refBalEmptyQty; }
    virtual BalType GetWCPremium() { return refBalEmptyDollar; }
    virtual BalType GetExperienceModFactor(bool) { return refBalEmptyQty; }
    virtual BalType GetWCAdjustedPremium() { return refBalEmptyDollar; }
    virtual TString GetWorkersCompCode() { return {}; }

    // A line of the books as they are now. row: its row in the report's list; extra: its amount before basis
    // filters; both may be null.
    static std::unique_ptr<ReportTransactionLineItem> CreateLiveLineItem(TargType* line,
                                                                         const TargExtra* extra,
                                                                         const ItemInTxListTag* row,
                                                                         ReportDefTag* report);
    struct Footer {
        bool showsTotals = false;  // the group's node has totals
        bool hasRows = false;      // and lines
        bool unitTotals = false;   // quantities are added up by unit
    };
    // The totals of a group.
    static std::unique_ptr<ReportTransactionLineItem> CreateFooterLineItem(TreeTAG* tree, TransFillTAG* fill,
                                                                           CellArray* cells, Footer footer);
    // A year's result on its way into retained earnings.
    static std::unique_ptr<ReportTransactionLineItem> CreateREClosingEntryLineItem(TreeTAG* tree,
                                                                                   TransFillTAG* fill,
                                                                                   DateType32 closingDate);
};
