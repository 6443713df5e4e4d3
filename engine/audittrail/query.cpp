#include "engine/audittrail/query.h"

QueryRow::QueryRow(std::span<const QueryField> fields) {
    for (const QueryField field : fields) columns[field] = -1;
}

QueryField QueryRow::GetNeededFieldId(std::size_t i) const {
    return i < columns.size() ? std::next(columns.begin(), std::ptrdiff_t(i))->first : kNoField;
}

int QueryRow::GetFieldColumnIndex(QueryField field) const {
    const auto found = columns.find(field);
    return found == columns.end() ? -1 : found->second;
}

void QueryRow::SetSource(DQEWrapper* query, DQE::IDBResultSetRow* row) {
    source = query;
    current = row;
}

int QueryRow::GetInt(QueryField field) const { return source->GetInt(current, GetFieldColumnIndex(field)); }

int QueryRow::GetNameId(QueryField type, QueryField type0, QueryField type1, QueryField type2,
                        QueryField other) const {
    const QueryField byType[] = {type0, type1, type2};
    const int kind = GetInt(type);
    return GetInt(kind >= 0 && kind < std::ssize(byType) ? byType[kind] : other);
}

void QueryRow::Get(QueryField field, Util::TString& value) const {
    value = source->GetString(current, GetFieldColumnIndex(field));
}
void QueryRow::Get(QueryField field, DateType32& value) const {
    value = source->GetDateType(current, GetFieldColumnIndex(field));
}
void QueryRow::Get(QueryField field, BalType& value) const {
    value = source->GetBalType(current, GetFieldColumnIndex(field), -1);
}
void QueryRow::Get(QueryField field, bool& value) const {
    value = source->GetBoolean(current, GetFieldColumnIndex(field));
}
void QueryRow::Get(QueryField field, float& value) const {
    value = source->GetFloat(current, GetFieldColumnIndex(field));
}

Query::Query(QueryRow& resultRow, std::span<const QuerySortKey> sortKeys, QueryFilter* batches,
             DBMgr::DMTransaction* readTransaction)
    : row(resultRow), sorting(sortKeys), filter(batches), transaction(readTransaction) {}

Util::Status Query::Select(QueryField field) {
    Util::Status status = wrapper->SetSelect(field);
    if (status) row.SetFieldColumnIndex(field, selected++);
    return status;
}

Util::Status Query::RunQuery() {
    wrapper = std::make_unique<DQEWrapper>(transaction);
    selected = 0;
    Util::Status status = row.SetScope(*wrapper);
    for (std::size_t i = 0; status && row.GetNeededFieldId(i) != kNoField; ++i)
        status = Select(row.GetNeededFieldId(i));
    for (const QuerySortKey& key : sorting) {
        if (status && !row.NeedsField(key.field)) status = Select(key.field);
        if (status) status = wrapper->SetSorting(key.field, key.direction);
    }
    if (status && filter) status = filter->Apply(*wrapper);
    return status ? wrapper->DoQuery() : status;
}

bool Query::MoveTo(DQE::IDBResultSetRow* (DQEWrapper::*step)()) {
    DQE::IDBResultSetRow* found = wrapper ? (*wrapper.*step)() : nullptr;
    row.SetSource(wrapper.get(), found);
    return found != nullptr;
}

Util::Status Query::ProcessAllRows() {
    Util::Status status;
    for (bool found = FirstRow(); found && status; found = NextRow()) status = row.ProcessRow();
    row.SetSource(nullptr, nullptr);
    return status;
}

Util::Status Query::RunMultiQuery() {
    Util::Status status;
    for (bool first = true; status && (filter ? filter->HasMore() : first); first = false) {
        status = RunQuery();
        if (status) status = ProcessAllRows();
    }
    return status;
}
