// Rows of the two tables that keep former versions: their headers and their lines.
//
// Derive, and read the current row in ProcessRow: as a whole record, or the ids of the elements that the
// record only names. A value whose field was not selected is empty.
#pragma once
#include "engine/audittrail/audittrailreportdata.h"
#include "engine/audittrail/query.h"

// The constructor settles which columns are selected, SetScope ties the query to the header table,
// and the getters then read whatever row is current. They keep nothing between rows, so a value
// needed later must be copied out in ProcessRow.
class AuditHeaderQueryRow : public QueryRow {
public:
    using Record = AuditTrailReportData::TransactionHeader;
    // Used for the scope of the query and for every field number. Both must name the same table.
    static constexpr std::uint32_t kTable = 24;
    static std::vector<QueryField> RecordFields();  // all that GetRecord reads

    AuditHeaderQueryRow();  // the usual fields, ids among them
    // Selects just the given fields. With column 1786 alone, GetTransactionId answers while
    // GetDocNum stays empty. Passing RecordFields fills the record but leaves out ids such as
    // those of terms and sales rep.
    explicit AuditHeaderQueryRow(std::span<const QueryField> fields) : QueryRow(fields) {}
    Util::Status SetScope(DQEWrapper& query) override { return query.SetTrans(int(kTable)); }

    // Reads all 19 fields of the record anew at each call, so keep the result when more than one
    // value is wanted.
    Record GetRecord() const;
    // Reads its one column directly, without building a record, as do the ids and marks below it.
    unsigned GetTransactionId() const { return unsigned(Number(1786)); }
    int GetTermsId() const { return Number(1737); }
    int GetSalesRepId() const { return Number(1401); }
    int GetTargetId() const { return Number(1677); }  // of the source line
    // Marks are stored as numbers, and anything but zero counts as set. A column that was not
    // selected therefore reads as not set.
    bool GetIsAuditTrailData() const { return Number(705) != 0; }
    bool GetIsClosingDateException() const { return Number(714) != 0; }
    // Tells what kind of name GetTransactionNameId refers to; the id says little without it.
    NameTypeType GetTransactionNameType() const { return NameTypeType(Number(1791)); }
    int GetTransactionNameId() const;

    // Single values of the record; who needs several takes the record.
    int GetRevisionNum() const { return GetRecord().revisionNum; }
    // Each of these getters builds the whole record to return one member: five calls on a row read
    // 95 fields instead of 19.
    unsigned GetCreatedTimestamp() const { return GetRecord().createdTimestamp; }
    unsigned GetModTimestamp() const { return GetRecord().modTimestamp; }
    DateType32 GetTransactionDate() const { return GetRecord().transactionDate; }
    unsigned GetTransNum() const { return GetRecord().transNum; }
    TString GetDocNum() const { return GetRecord().docNum; }
    TString GetTermsName() const { return GetRecord().termsName; }
    TString GetSalesRepName() const { return GetRecord().salesRepName; }
    // The audit report adds one to this when it counts the lines of a version.
    int GetNumItemTargets() const { return GetRecord().numItemTargets; }
    DateType32 GetShipDate() const { return GetRecord().shipDate; }
    TString GetModUserName() const { return GetRecord().modUserName; }
    unsigned short GetModUserId() const { return GetRecord().modUserId; }
    bool GetIsDeletion() const { return GetRecord().isDeletion; }
    unsigned GetDeleteTimestamp() const { return GetRecord().deleteTimestamp; }
    TString GetDeleteUserName() const { return GetRecord().deleteUserName; }
    unsigned short GetDeleteUserId() const { return GetRecord().deleteUserId; }
    TString GetTransactionName() const { return GetRecord().transactionName; }
    // Empty after the default constructor, whose fields do not include this column.
    TActionType GetLastAuditableAction() const { return GetRecord().lastAuditableAction; }

private:
    // Takes a bare column number and adds the table, so that the getters can't ask for a column of
    // the wrong table.
    int Number(std::uint32_t column) const { return GetInt(FieldOf(kTable, column)); }
};

// Works like the header row but on the table of lines. Transaction id and revision number occur in
// both records, and together they tell which header a line belongs to.
class AuditLineItemQueryRow : public QueryRow {
public:
    using Record = AuditTrailReportData::TransactionLineItem;
    static constexpr std::uint32_t kTable = 25;
    // Covers what GetRecord reads and no more: the ids of account, class, item and the like need
    // fields of their own.
    static std::vector<QueryField> RecordFields();

    // Selects the usual fields, with the ids but without the site name and column 1380.
    AuditLineItemQueryRow();
    explicit AuditLineItemQueryRow(std::span<const QueryField> fields) : QueryRow(fields) {}
    Util::Status SetScope(DQEWrapper& query) override { return query.SetTrans(int(kTable)); }

    // Reads 30 fields at each call, which makes the single getters below costly on long tables.
    Record GetRecord() const;
    int GetAccountId() const { return Number(37); }
    int GetSiblingAccountId() const { return Number(1489); }
    int GetClassId() const { return Number(252); }
    int GetCurrencyId() const { return Number(340); }
    int GetItemId() const { return Number(889); }
    int GetPaymentMethodId() const { return Number(1139); }
    // Read straight from its column because the line's record has no user; in the header row the
    // same value comes out of the record.
    int GetModUserId() const { return Number(1015); }
    bool GetIsAuditTrailData() const { return Number(705) != 0; }
    bool GetIsClosingDateException() const { return Number(714) != 0; }
    bool GetIsGroupendRow() const { return Number(760) != 0; }
    // Belongs with GetPrimaryNameId, which passes the same column as the type of the name.
    NameTypeType GetPrimaryNameType() const { return NameTypeType(Number(954)); }
    int GetPrimaryNameId() const;

    // Single values of the record; who needs several takes the record.
    unsigned GetTransactionId() const { return GetRecord().transactionId; }
    // Unlike in the header row, the transaction id above also goes through the whole record. Code
    // that matches lines to headers by both numbers should take the record once.
    int GetRevisionNum() const { return GetRecord().revisionNum; }
    int GetTargetLineNumber() const { return GetRecord().targetLineNumber; }
    unsigned GetTargetId() const { return GetRecord().targetId; }
    TString GetAccountName() const { return GetRecord().accountName; }
    TString GetClassNameA() const { return GetRecord().className; }
    TString GetCurrencyCode() const { return GetRecord().currencyCode; }
    TString GetDocNum() const { return GetRecord().docNum; }
    TString GetPrimaryName() const { return GetRecord().primaryName; }
    BalType GetAmount() const { return GetRecord().amount; }
    BalType GetForeignAmount() const { return GetRecord().foreignAmount; }
    BalType GetQuantity() const { return GetRecord().quantity; }
    BalType GetUnitPrice() const { return GetRecord().unitPrice; }
    TString GetItemName() const { return GetRecord().itemName; }
    TString GetPaymentMethodName() const { return GetRecord().paymentMethodName; }
    DateType32 GetDueDate() const { return GetRecord().dueDate; }
    bool GetIsSourceTarget() const { return GetRecord().isSourceTarget; }
    bool GetIsDiscount() const { return GetRecord().isDiscount; }
    char GetClearedStatus() const { return GetRecord().clearedStatus; }
    bool GetIsNoPost() const { return GetRecord().isNoPost; }
    bool GetIsSplit() const { return GetRecord().isSplit; }
    TString GetSiblingAccountName() const { return GetRecord().siblingAccountName; }
    TViewType GetTransactionViewType() const { return GetRecord().transactionViewType; }
    DateType32 GetBilledDate() const { return GetRecord().billedDate; }
    TString GetMemo() const { return GetRecord().memo; }
    float GetExchangeRate() const { return GetRecord().exchangeRate; }
    // Has a value only if the row was made with a list that includes its column, such as
    // RecordFields; the same goes for GetRSBName.
    TString GetSiteName() const { return GetRecord().siteName; }
    TString GetSerialNumber() const { return GetRecord().serialNumber; }
    TString GetRSBName() const { return GetRecord().rsbName; }
    TString GetUnitAbbr() const { return GetRecord().unitAbbr; }

private:
    int Number(std::uint32_t column) const { return GetInt(FieldOf(kTable, column)); }
};
