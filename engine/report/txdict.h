// The columns of transaction reports.
//
// A report holds them twice: TransDictTAG has every column with all that is known about it, MemTxDictType
// only what the user chose (shown, in which order), which is what memorized reports store. Entry i of both
// is the same column: its position. The names of the positions of the standard dictionary are in txcolumns.h.
#pragma once
#include "engine/report/rptdef.h"
#include "engine/report/transline.h"

enum class TViewType : std::int32_t;

enum TxDictColTag : int;         // position: txcolumns.h names them; from 10001 on groups of positions
enum TxDictIDTag : unsigned {};  // id as stored; 0: this company cannot have the column

// TransColTAG::flags
enum class TxColBit {
    OpeningLine = 0,  // running balance
    TotalLine = 1,    // in totals
    Shown = 3,
    NoTitleLine = 5,
    LineAboveTotal = 6,
    LineUnderText = 7,
    Unavailable = 8,
    CustomField = 9,
    Unused = 10,  // custom field not in use
    SortNever = 11,
    SortWhileShown = 12,  // with SortNever: always
    BuiltTitle = 13,      // by GetCustomStringForColumnTitle
    MultiLine = 14,
    OwnWidth = 15  // dragged by the user or memorized, and not chosen for the texts
};

struct TransColTAG {
    TxDictIDTag id{};
    TransCellKind kind{};
    int width = 0;     // characters
    int auxValue = 0;  // width in pixels, lists only
    int titleID = 0;
    int displayPosition = 0;   // among the shown columns, from 1; 0 hidden
    TString* title = nullptr;  // of TreeTAG::strings
    FlagSet<TxColBit> flags;
};

struct TransDictTAG {
    std::vector<TransColTAG> columns;  // 208, inventory 39, lists as many as they have fields
    bool ordered = false;              // by the user: newly shown columns go last
};

struct MemTxDictEntryTag {
    TxDictIDTag id{};
    int auxValue = 0;
    int displayPosition = 0;
    bool shown = false;
};
struct MemTxDictType {
    std::vector<MemTxDictEntryTag> entries;
};

// ---- All columns

// Builds the standard dictionary of the report's company into hTransDict; never null.
TransDictTAG* DefineStdTxDict(ReportDefTag* report);
// The same with the few columns that transaction lists of other modules have.
TransDictTAG* PellamDefineStdTxDict(ReportDefTag* report);

// Positions of the columns shown, in the order of the dictionary. None without a dictionary.
std::vector<int> ShownColumns(const TransDictTAG* dict);
// Null: no column is shown.
TransColTAG* GetFirstDisplayColumn(TransDictTAG* dict);
TransColTAG* GetLastDisplayColumn(TransDictTAG* dict);

// Showing, hiding and moving keep the display positions dense.
void MarkColumnAsVisible(TxDictColTag column, TransDictTAG* dict);
void MarkColumnAsInvisible(TxDictColTag column, TransDictTAG* dict, ReportDefTag* report);
void SetDisplayPositionOnColumn(short position, TxDictColTag column, TransDictTAG* dict);
void MoveColumnToPosition(short position, TxDictColTag column, TransDictTAG* dict);
void MoveColumnToPosition(short position, TxDictIDTag id, TransDictTAG* dict);
void MoveColumnBeforePosition(short position, TxDictColTag column, TransDictTAG* dict);
void MoveColumnBeforePosition(short position, TxDictIDTag id, TransDictTAG* dict);

// False: no dictionary, or the factor is not above 0.
bool ModColWidthStdTxDict(ReportDefTag* report, short columnId, float factor);
// Takes the totals and the balance column from the report.
void DisallowTotals(ReportDefTag* report);
// Titles with the home currency in them; those of other columns stay.
void GetCustomStringForColumnTitle(ReportDefTag* report, short block, HINSTANCE module,
                                   const TransColTAG* column, TString& title);

// Custom fields 0 to 44 of transactions, their positions and ids.
TxDictColTag CustomFieldToTxDictCol(short field);
TxDictIDTag CustomFieldToTxDictID(short field);
TxDictIDTag CustomFieldColToDictID(TxDictColTag column);
short TxDictIDToCustomField(TxDictIDTag id);
bool IsCustomFieldCol(TxDictColTag column);
bool InCustomFieldColRange(TxDictColTag column);  // only those up to position 121

// ---- The shown columns, as stored

// Shows these positions in this order; -1 is skipped. The second: of the inventory dictionary.
bool SetMemTxDict(ReportDefTag* report, std::span<const int> columns);
bool SetMemTxDict(ReportDefTag* report, std::initializer_list<int> columns);
bool SetInvMemTxDict(ReportDefTag* report, std::span<const int> columns);
bool SetInvMemTxDict(ReportDefTag* report, std::initializer_list<int> columns);
void SetMemTxDictColIDs(MemTxDictType* dict);
void SetInvMemTxDictColIDs(MemTxDictType* dict);
// Asks for the columns of a reconciliation in foreign currency.
void SetTxDictForForeignReconciliationDetail(TCritEditTag& filter);
// Shows the columns of AuxReportData::pColumnOrder in its order; null: nothing changes.
void SetMemTxDictColumnOrder(ReportDefTag* report, const std::vector<std::pair<unsigned, TString>>* order);

void MarkColumnAsVisibleInMemTxDict(TxDictColTag column, MemTxDictType* dict);
void MarkColumnAsInvisibleInMemTxDict(TxDictColTag column, MemTxDictType* dict);
void SetDisplayPositionOnColumnInMemTxDict(short position, TxDictColTag column, MemTxDictType* dict);
// Null: no column is shown.
MemTxDictEntryTag* GetFirstDisplayColumnInMemTxDict(MemTxDictType* dict);
MemTxDictEntryTag* GetLastDisplayColumnInMemTxDict(MemTxDictType* dict);

// ---- Between the two

void AddTxDictStringsToTree(ReportDefTag* report, HINSTANCE module, short block);  // titles
void RefreshCustomFieldColumns(ReportDefTag* report);  // after their definitions changed
void MemorizeEdListReportDict(ReportDefTag* report);   // to the stored form
void RecallTxDict(ReportDefTag* report);               // and back
void SetupColInfoFromMemTxDict(ReportDefTag* report);  // transColumnTotals
TString GetTransactionTypeName(TViewType type);
TString GetUnknownUserString();

// Columns of list reports: the order by one of them, and whether the company uses its field.
void SetSortSpecColumn(CListReportSortInfo* sort, int field);  // 0 or -1: the list's own order
bool ListRptDictFieldIsAvailable(ListReportDefTag* report, const DictEntryTag* entry);

// The standard dictionary offers the column in this company.
bool IsOfferedByCompany(TxDictColTag column);
