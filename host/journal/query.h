#pragma once
#include "host/criteria/txcrit.h"
#include "host/journal/companydb.h"
namespace DQE {
using TableColumnIdentifier = std::uint32_t;
enum class SortDir { Ascending = 1, Descending = 2 };
class IDBResultSetRow;
}  // namespace DQE
class DQEWrapper {  // order of calls as there
public:
    explicit DQEWrapper(DBMgr::DMTransaction* = nullptr);
    virtual ~DQEWrapper();
    Util::Status SetTrans(int table);
    Util::Status SetTrans(const TViewBitset&);
    Util::Status SetSelect(DQE::TableColumnIdentifier), SetSorting(DQE::TableColumnIdentifier, DQE::SortDir);
    // Operators: 2 and, 3 or (two handles); 4 in a list text "(1,2,0)", 6 equal, 8 above, 10 from, 11 up to
    std::int32_t SetStatement(DQE::TableColumnIdentifier, int op, const Util::TString&),
        SetStatement(DQE::TableColumnIdentifier, int op, std::uint32_t),
        SetStatement(DQE::TableColumnIdentifier, int op, DateType32),
        SetStatement(DQE::TableColumnIdentifier, int op, std::same_as<bool> auto);
    std::int32_t SetStatement(std::int32_t a, int op, std::int32_t b);
    Util::Status DoQuery();  // an unknown field fails here, with its number in the text
    DQE::IDBResultSetRow *First(), *Last(), *Next(), *Prev();
    // not NULL. Column -1, everywhere: not valid, 0, empty, blank
    bool GetIsValid(DQE::IDBResultSetRow*, int col);
    std::int32_t GetInt(DQE::IDBResultSetRow*, int col), GetListElementIDType(DQE::IDBResultSetRow*, int col);
    std::int16_t GetSmallInt(DQE::IDBResultSetRow*, int col);
    bool GetBoolean(DQE::IDBResultSetRow*, int col);
    float GetFloat(DQE::IDBResultSetRow*, int col);
    Util::TString GetString(DQE::IDBResultSetRow*, int col);
    DateType32 GetDateType(DQE::IDBResultSetRow*, int col);
    TViewType GetTViewType(DQE::IDBResultSetRow*, int col);
    std::uint32_t GetTargPtrType(DQE::IDBResultSetRow*, int col),
        GetTransPtrType(DQE::IDBResultSetRow*, int col);
    // reads c1, as does
    BalType GetBalType(DQE::IDBResultSetRow*, int c1, int c2);
    BalType GetUnitPrice(DQE::IDBResultSetRow*, int c1, int c2, int c3, int c4, int c5, int c6);
};
// false when 512 are in
class TransactionIdInClause {
public:
    bool Add(std::uint32_t id);
    Util::TString GetText() const;
};
// Transactions with an audit version that meets the criteria (kind 1: only closing_exception)
Util::Status FindAuditTransactions(const TCritType&, int kind, std::set<std::uint32_t>& ids);
// Custom field 0 to 44 (30 of the transaction, 15 of the line) of many lines in one query
std::unordered_map<std::uint32_t, Util::TString> CustomFieldTexts(std::span<const std::uint32_t> lineIds,
                                                                  int field);
