// Lists with columns and check marks, and tables whose cells are fields.
//
// A list asks its procedure for the number of rows (kListRowCount) and for the cells of rows that are seen
// (kListRow); its binder holds the selected row. A table asks its own procedure for binders of a row
// (kTableFill), one for each column.
#pragma once
#include "host/forms/form.h"
struct HCol {
    short id = 0;
    Util::TString title;
    int width = 0;  // in characters, 0 = free room
    bool check = false, right = false;
    bool fixed = false;  // in a table: a text that nobody changes
    Picture picture;
};
std::vector<HCol> LoadColumnResource(short id);                           // unknown: empty, logged
void FOListSetHCols(FormObjTag* list, const std::vector<HCol>& columns);  // rows and selection stay

class Bucket {  // the cells of one row, in column order
public:
    struct Cell {
        Util::TString text;
        bool isCheck = false, on = false;
    };
    const std::vector<Cell>& Cells() const { return cells; }

    void AppendObject(short kind, const Util::TString& text);  // kind 1
    void AppendObject(short kind, std::int32_t state);         // kind 3: a check mark, on when not 0

private:
    std::vector<Cell> cells;
};

struct ListRowRequest {  // what kListRow asks for
    std::int32_t row = 0;
    Bucket bucket;
};

void FOListSelectRow(FormObjTag*,
                     std::int32_t row);  // -1 none; stored through the list's binder, sends no event

// The arrow in the header. Ordering the rows is the caller's work.
void FOListSetSort(FormObjTag*, short column, bool ascending);

class CTabList {  // a class that fills a list by itself
public:
    virtual ~CTabList();
    void SetFormObj(FormObjTag* list);  // serves this list from now on; null: none
    void LoadResource(short columnsId);
    void SetRowCount(std::int32_t count);
    void Invalidate();  // cells are asked for again when they are painted
    std::int32_t GetSelRow() const;
    void SelectRow(std::int32_t row);  // as FOListSelectRow

    // What the procedure passes on. As it stands: 0, for kListLetter the present row.
    virtual std::int64_t FormMsgHandler(FormEventType event, std::int64_t p1, std::int64_t p2);

    // column from 0; "" for a row that does not exist.
    virtual Util::TString GetColText(std::int32_t row, std::int32_t column) const = 0;

private:
    FormObjTag* list = nullptr;
    std::int32_t rowCount = 0;
};

// One row while the table works with it; derive for more.
struct TableRecord {
    virtual ~TableRecord() = default;
    std::vector<std::unique_ptr<FOBinderVoidStar>> fields;  // one for each column, in column order
};
TableTag* FOTableGetHandle(FormObjTag*);  // of a table object
FormWinTag* TableGetFormWin(TableTag*);

void TableReinit(TableTag*);  // asks for the row count and all rows again; the selection goes to row 0
void TableRefreshRow(TableTag*, std::int32_t row);

// Of the row that is being edited.
void TableDisableColumn(TableTag*, short column);

void TableSetFieldFormat(TableTag*, short column, int format);  // as formats of objects

// For drivers of forms; check cells take "1" and "0". False: refused.
bool TableUserEnters(TableTag*, std::int32_t row, short column, const Util::TString& text);
