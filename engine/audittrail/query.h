// Typed queries against one table of the company file, in passes.
//
// A QueryRow names the fields that it needs and takes each result row; a filter may split a long list of ids
// into batches, each a pass of its own. Columns are selected in the order of the field numbers.
#pragma once
#include "host/journal/query.h"

using QueryField = DQE::TableColumnIdentifier;
inline constexpr QueryField kNoField = 0xFFFFFFFF;

// The number of a field: its table and its column there.
constexpr QueryField FieldOf(std::uint32_t table, std::uint32_t column) { return table << 16 | column; }

class QueryRow {
public:
    explicit QueryRow(std::span<const QueryField> fields);
    virtual ~QueryRow() = default;

    virtual Util::Status SetScope(DQEWrapper& query) = 0;  // says which table is read
    virtual Util::Status ProcessRow() = 0;                 // takes the current row

    QueryField GetNeededFieldId(std::size_t i) const;  // kNoField past the end
    bool NeedsField(QueryField field) const { return columns.contains(field); }
    int GetFieldColumnIndex(QueryField field) const;  // -1: not selected
    void SetFieldColumnIndex(QueryField field, int column) { columns[field] = column; }

    // The query that the row reads from, and where it stands.
    void SetSource(DQEWrapper* query, DQE::IDBResultSetRow* row);

protected:
    // Of a name, whose id stands in the field for its type: customer, vendor, employee, other.
    int GetNameId(QueryField type, QueryField type0, QueryField type1, QueryField type2,
                  QueryField other) const;
    int GetInt(QueryField field) const;

    // The value of a field in the current row, by the type that it goes into.
    void Get(QueryField field, Util::TString& value) const;
    void Get(QueryField field, DateType32& value) const;
    void Get(QueryField field, BalType& value) const;
    void Get(QueryField field, bool& value) const;
    void Get(QueryField field, float& value) const;
    template <class T>
    requires std::is_integral_v<T> || std::is_enum_v<T>
    void Get(QueryField field, T& value) const { value = static_cast<T>(GetInt(field)); }

private:
    std::map<QueryField, int> columns;
    DQEWrapper* source = nullptr;
    DQE::IDBResultSetRow* current = nullptr;
};

class QueryFilter {
public:
    virtual ~QueryFilter() = default;
    virtual Util::Status Apply(DQEWrapper& query) = 0;
    virtual bool HasMore() = 0;  // another pass is needed
};

struct QuerySortKey {
    QueryField field;
    DQE::SortDir direction;
};

class Query {
public:
    // Row and filter live as long as the query; the filter may be null: then there is one pass.
    Query(QueryRow& resultRow, std::span<const QuerySortKey> sortKeys, QueryFilter* batches,
          DBMgr::DMTransaction* readTransaction);

    // Runs passes until the filter has no more, and hands every row to the QueryRow; stops at the first
    // failure.
    Util::Status RunMultiQuery();

    // Runs one pass; the caller then walks the rows himself. False: there is no such row.
    Util::Status RunQuery();
    bool FirstRow() { return MoveTo(&DQEWrapper::First); }
    bool LastRow() { return MoveTo(&DQEWrapper::Last); }
    bool NextRow() { return MoveTo(&DQEWrapper::Next); }
    bool PreviousRow() { return MoveTo(&DQEWrapper::Prev); }

private:
    bool MoveTo(DQE::IDBResultSetRow* (DQEWrapper::*step)());
    Util::Status Select(QueryField field);
    Util::Status ProcessAllRows();

    QueryRow& row;
    std::span<const QuerySortKey> sorting;
    QueryFilter* filter;
    DBMgr::DMTransaction* transaction;
    std::unique_ptr<DQEWrapper> wrapper;
    int selected = 0;
};
