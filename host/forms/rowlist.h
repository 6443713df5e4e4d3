// Lists with columns and check marks, and tables whose cells are fields.
//
// A list asks its procedure for the number of rows (kListRowCount) and for the cells of rows that are seen
// (kListRow); its binder holds the selected row. A table asks its own procedure for binders of a row
// (kTableFill), one for each column.
#pragma once
#include "host/forms/form.h"
// width in characters, 0 = free room
struct HCol {
    short id = 0;
    Util::TString title;
    int width = 0;
    bool check = false, right = false;
    Picture picture;
};
std::vector<HCol> LoadColumnResource(short id);  // unknown: empty, logged
// titles, pictures, widths; rows and selection stay
void FOListSetHCols(FormObjTag* list, const std::vector<HCol>&);

class Bucket {  // cells of one row, in column order
public:
    struct Cell {
        Util::TString text;
        bool isCheck = false, on = false;
    };
    const std::vector<Cell>& Cells() const { return cells; }
    void AppendObject(short kind, const Util::TString& text);  // kind 1
    // kind 3: check mark, 0 off, anything else on
    void AppendObject(short kind, std::int32_t state);

private:
    std::vector<Cell> cells;
};
// event 17
struct ListRowRequest {
    std::int32_t row = 0;
    Bucket bucket;
};

// -1 none; stored through the list's binder, sends no event
void FOListSelectRow(FormObjTag*, std::int32_t row);
// the arrow in the header; ordering rows is the caller's work
void FOListSetSort(FormObjTag*, short column, bool ascending);
void FOListClearSort(FormObjTag*);
bool FOListGetSort(FormObjTag*, short& column, bool& ascending);  // false: no arrow, column -1

// a class that fills a list by itself; base of the two filter lists
class CTabList {
public:
    virtual ~CTabList();
    void SetFormObj(FormObjTag* list);  // serves this list from now on; null: none
    void LoadResource(short columnsId);
    // cells are asked for when they are painted
    void SetRowCount(std::int32_t);
    void Invalidate();
    // as FOListSelectRow
    std::int32_t GetSelRow() const;
    void SelectRow(std::int32_t row);
    // what the page passes on; 0, event 19: the present row
    virtual std::int64_t FormMsgHandler(FormEventType, std::int64_t p1, std::int64_t p2);
    // column from 0; "" for a row that does not exist
    virtual Util::TString GetColText(std::int32_t row, std::int32_t column) const = 0;

private:
    FormObjTag* list = nullptr;
    std::int32_t rowCount = 0;
};

// one row while the table works with it; derive for more
struct TableRecord {
    virtual ~TableRecord() = default;
    std::vector<std::unique_ptr<FOBinderVoidStar>> fields;  // one for each column, in column order
};
TableTag* FOTableGetHandle(FormObjTag*);  // of a table object
FormWinTag* TableGetFormWin(TableTag*);
// asks for the row count and all rows again; the selection goes to row 0
void TableReinit(TableTag*);
void TableRefreshRow(TableTag*, std::int32_t row);
// reads one column of the row being edited again
void TableDataChanged(TableTag*, short column);
// for the row being edited
void TableEnableColumn(TableTag*, short column);
void TableDisableColumn(TableTag*, short column);
void TableSetFieldFormat(TableTag*, short column, int format);  // as object formats
// for drivers; check cells: "1", "0"
bool TableUserEnters(TableTag*, std::int32_t row, short column, const Util::TString& text);
