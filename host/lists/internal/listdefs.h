// What each list is made of: its table, its columns and the record members they fill.
//
// The tables, loading and saving run from these descriptions, so a new stored field is a member and one line
// here. Company files that lack its column get it when they are opened.
#pragma once
#include "host/journal/companydb.h"
#include "host/lists/internal/records.h"

namespace lists {

using Member =
    std::variant<std::int32_t ElementRecord::*, bool ElementRecord::*, double ElementRecord::*,
                 Util::TString ElementRecord::*, BalType ElementRecord::*, DateType32 ElementRecord::*>;

template <class R, class T>
Member At(T R::*member) {
    return static_cast<T ElementRecord::*>(member);
}

enum class ColumnForm {
    Plain,      // number, yes or no, text, date as they are
    Reference,  // record of another list; 0 is stored as NULL
    Nullable,   // number; below 0 is stored as NULL
    Money,
    Quantity,  // hundred-thousandths, a quantity
    Price      // hundred-thousandths, money
};

struct Column {
    const char* name;
    Member member;
    ColumnForm form = ColumnForm::Plain;
    EdListTypeType target = EdListTypeType::None;  // of a reference
    const char* note = "";                         // for who reads the company file
};

struct ListDef {
    EdListTypeType type;
    const char* table;
    bool hasParents;
    const char* kindColumn;   // null: a list without kinds
    const char* uniqueNames;  // columns of the index over names; null: names may repeat
    std::shared_ptr<ElementRecord> (*make)();
    std::vector<Column> columns;
    // Tables that belong to the elements: read for all records, written for one. Null: none.
    void (*readMore)(std::vector<std::shared_ptr<ElementRecord>>& byRecNum) = nullptr;
    bool (*writeMore)(ElementRecord& record) = nullptr;
};

const std::vector<ListDef>& ListDefs();
const ListDef* FindListDef(EdListTypeType type);  // null: no such list

// Binds or reads one column of a record.
void BindColumn(DBMgr::Statement& statement, int index, const Column& column, const ElementRecord& record);
// An amount that was typed into a column of quantities becomes one, as it will be when it is read again.
void MakeQuantity(const Column& column, ElementRecord& record);
// True when both have the same base fields and columns. What stands in tables of its own is not compared; the
// time of the last change tells of it.
bool HaveSameColumns(const ListDef& def, const ElementRecord& a, const ElementRecord& b);
void ReadColumn(const DBMgr::Statement& statement, int index, const Column& column, ElementRecord& record);

}  // namespace lists
