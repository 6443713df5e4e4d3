// Rows of the two tables that keep former versions: their headers and their lines.
//
// Derive, and read the current row in ProcessRow: as a whole record, or the ids of the elements that the
// record only names. A value whose field was not selected is empty.
#pragma once
#include "reports/special/audittrailreportdata.h"
#include "reports/special/query.h"

class AuditHeaderQueryRow : public QueryRow {
public:
    using Record = AuditTrailReportData::TransactionHeader;
    static constexpr std::uint32_t kTable = 24;
    static std::vector<QueryField> RecordFields();  // all that GetRecord reads

    AuditHeaderQueryRow();  // the usual fields, ids among them
    explicit AuditHeaderQueryRow(std::span<const QueryField> fields) : QueryRow(fields) {}
    Util::Status SetScope(DQEWrapper& query) override { return query.SetTrans(int(kTable)); }

    Record GetRecord() const;
    unsigned GetTransactionId() const { return unsigned(Number(1786)); }
    int GetTermsId() const { return Number(1737); }
    int GetSalesRepId() const { return Number(1401); }
    int GetTargetId() const { return Number(1677); }  // of the source line
    bool GetIsAuditTrailData() const { return Number(705) != 0; }
    bool GetIsClosingDateException() const { return Number(714) != 0; }
    NameTypeType GetTransactionNameType() const { return NameTypeType(Number(1791)); }
    int GetTransactionNameId() const;

private:
    int Number(std::uint32_t column) const { return GetInt(FieldOf(kTable, column)); }
};

class AuditLineItemQueryRow : public QueryRow {
public:
    using Record = AuditTrailReportData::TransactionLineItem;
    static constexpr std::uint32_t kTable = 25;
    static std::vector<QueryField> RecordFields();

    AuditLineItemQueryRow();
    explicit AuditLineItemQueryRow(std::span<const QueryField> fields) : QueryRow(fields) {}
    Util::Status SetScope(DQEWrapper& query) override { return query.SetTrans(int(kTable)); }

    Record GetRecord() const;
    int GetAccountId() const { return Number(37); }
    int GetSiblingAccountId() const { return Number(1489); }
    int GetClassId() const { return Number(252); }
    int GetCurrencyId() const { return Number(340); }
    int GetItemId() const { return Number(889); }
    int GetPaymentMethodId() const { return Number(1139); }
    int GetModUserId() const { return Number(1015); }
    bool GetIsAuditTrailData() const { return Number(705) != 0; }
    bool GetIsClosingDateException() const { return Number(714) != 0; }
    bool GetIsGroupendRow() const { return Number(760) != 0; }
    NameTypeType GetPrimaryNameType() const { return NameTypeType(Number(954)); }
    int GetPrimaryNameId() const;

private:
    int Number(std::uint32_t column) const { return GetInt(FieldOf(kTable, column)); }
};
