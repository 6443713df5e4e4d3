// The query object behind the engine's query layer: a query is described by field numbers, then run, then its
// rows are read by column.
//
// A field is table x 65536 + column; one table in the source says what stands behind each. Order of calls:
// SetTrans, SetSelect for every column, SetSorting for every key, SetStatement building the condition,
// DoQuery, First, Next until null.
#pragma once
#include "host/criteria/txcrit.h"
#include "host/journal/companydb.h"

namespace DQE {
using TableColumnIdentifier = std::uint32_t;
enum class SortDir { Ascending = 1, Descending = 2 };
class IDBResultSetRow;  // one result row, owned by the wrapper
}  // namespace DQE

class DQEWrapper {
public:
    explicit DQEWrapper(DBMgr::DMTransaction* transaction = nullptr);
    virtual ~DQEWrapper();
    DQEWrapper(const DQEWrapper&) = delete;
    DQEWrapper& operator=(const DQEWrapper&) = delete;

    Util::DraftStatus SetTrans(int table);                 // tables whose fields name them: all transactions
    Util::DraftStatus SetTrans(const TViewBitset& types);  // transactions of these types
    Util::DraftStatus SetSelect(DQE::TableColumnIdentifier field);
    Util::DraftStatus SetSorting(DQE::TableColumnIdentifier field, DQE::SortDir direction);

    // Adds a condition and answers its handle; the one built last is the query's. Operators: 2 and, 3 or (of
    // two handles); 4 in a list text "(1,2,0)", 6 equal, 8 above, 10 from, 11 up to.
    std::int32_t SetStatement(DQE::TableColumnIdentifier field, int op, const Util::TString& value);
    std::int32_t SetStatement(DQE::TableColumnIdentifier field, int op, std::uint32_t value);
    std::int32_t SetStatement(DQE::TableColumnIdentifier field, int op, DateType32 value);
    std::int32_t SetStatement(DQE::TableColumnIdentifier field, int op, std::same_as<bool> auto value) {
        return SetStatement(field, op, std::uint32_t{value});
    }
    std::int32_t SetStatement(std::int32_t a, int op, std::int32_t b);

    // An unknown field fails here, with its number in the text.
    Util::Status DoQuery();

    // Null: there is no such row.
    DQE::IDBResultSetRow* First();
    DQE::IDBResultSetRow* Last();
    DQE::IDBResultSetRow* Next();
    DQE::IDBResultSetRow* Prev();

    // Values of a row. Column -1 is not valid, 0, empty or blank everywhere.
    bool GetIsValid(DQE::IDBResultSetRow* row, int col);  // not NULL
    std::int32_t GetInt(DQE::IDBResultSetRow* row, int col);
    std::int32_t GetListElementIDType(DQE::IDBResultSetRow* row, int col);
    bool GetBoolean(DQE::IDBResultSetRow* row, int col);
    float GetFloat(DQE::IDBResultSetRow* row, int col);
    Util::TString GetString(DQE::IDBResultSetRow* row, int col);
    DateType32 GetDateType(DQE::IDBResultSetRow* row, int col);
    TViewType GetTViewType(DQE::IDBResultSetRow* row, int col);
    std::uint32_t GetTargPtrType(DQE::IDBResultSetRow* row, int col);
    std::uint32_t GetTransPtrType(DQE::IDBResultSetRow* row, int col);
    // Amounts and prices lie in their first column; the others have no content here.
    BalType GetBalType(DQE::IDBResultSetRow* row, int c1, int c2);

private:
    struct Plan;
    std::int32_t AddCondition(DQE::TableColumnIdentifier field, int op, std::int64_t value);
    std::unique_ptr<Plan> plan;
};

// The ids of one batch, as text for a condition.
class TransactionIdInClause {
public:
    bool Add(std::uint32_t id);  // false when it is full: 512 ids
    Util::TString GetText() const;

private:
    std::vector<std::uint32_t> ids;
};

// Adds the transactions with a former version that meets the criteria; kind 1: only versions whose change
// touched a closed period.
Util::Status FindAuditTransactions(const TCritType& criteria, int kind, std::set<std::uint32_t>& ids);

// A custom field of many lines with one query: 0 to 29 of the transaction, 30 to 44 of the line.
std::unordered_map<std::uint32_t, Util::TString> CustomFieldTexts(std::span<const std::uint32_t> lineIds,
                                                                  int field);

// What a transaction is called, and who changed it last.
struct TransactionHead {
    std::uint32_t id = 0, number = 0;
    TViewType type{};
    std::uint16_t modifiedBy = 0;
    Util::TString document{};
};
// Hands out those of the transactions that there are, in no order. False: the file could not be read.
[[nodiscard]] bool ReadTransactionHeads(const std::vector<std::uint32_t>& ids,
                                        const std::function<void(TransactionHead)>& take);
