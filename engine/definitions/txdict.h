#pragma once
#include "engine/definitions/rptdef.h"
#include "engine/definitions/transline.h"
enum class TViewType : std::int32_t;
enum TxDictColTag : int {};      // position; 10001 and 10002 stand for groups
enum TxDictIDTag : unsigned {};  // id as stored; 0: not in this company
enum class TxColBit {            // TransColTAG::flags
    // running balance; in totals
    OpeningLine = 0,
    TotalLine = 1,
    Shown = 3,
    NoTitleLine = 5,
    LineAboveTotal = 6,
    LineUnderText = 7,
    Unavailable = 8,
    CustomField = 9,
    Unused = 10,
    SortNever = 11,
    SortWhileShown = 12,  // both: always
    BuiltTitle = 13,
    MultiLine = 14
};  // by GetCustomStringForColumnTitle
// characters; pixels, lists only
struct TransColTAG {
    TxDictIDTag id{};
    TransCellKind kind{};
    int width{}, auxValue{};
    // position among the shown, 1-based, 0 hidden; title: of TreeTAG::strings
    int titleID{}, displayPosition{};
    TString* title{};
    FlagSet<TxColBit> flags;
};
// 208, inventory 39, lists as many as fields; ordered: new ones go last
struct TransDictTAG {
    std::vector<TransColTAG> columns;
    bool ordered{};
};
struct MemTxDictEntryTag {
    TxDictIDTag id{};
    int auxValue{}, displayPosition{};
    bool shown{};
};
struct MemTxDictType {
    std::vector<MemTxDictEntryTag> entries;
};

TransDictTAG *DefineStdTxDict(ReportDefTag*), *PellamDefineStdTxDict(ReportDefTag*);      // into hTransDict
TransColTAG *GetFirstDisplayColumn(TransDictTAG*), *GetLastDisplayColumn(TransDictTAG*);  // null: none
void MarkColumnAsVisible(TxDictColTag, TransDictTAG*),
    MarkColumnAsInvisible(TxDictColTag, TransDictTAG*, ReportDefTag*),
    SetDisplayPositionOnColumn(short position, TxDictColTag, TransDictTAG*);
void MoveColumnToPosition(short position, TxDictColTag, TransDictTAG*),
    MoveColumnToPosition(short position, TxDictIDTag, TransDictTAG*);
void MoveColumnBeforePosition(short position, TxDictColTag, TransDictTAG*),
    MoveColumnBeforePosition(short position, TxDictIDTag, TransDictTAG*);
bool ModColWidthStdTxDict(ReportDefTag*, short columnId, float factor);
ReportStep DisallowTotals;
// other columns: title stays
void GetCustomStringForColumnTitle(ReportDefTag*, short block, HINSTANCE, const TransColTAG*, TString& title);
TxDictColTag CustomFieldToTxDictCol(short field);
TxDictIDTag CustomFieldToTxDictID(short field), CustomFieldColToDictID(TxDictColTag);
short TxDictIDToCustomField(TxDictIDTag);
bool IsCustomFieldCol(TxDictColTag), InCustomFieldColRange(TxDictColTag);  // the second: up to 121 only
// Stored form
// positions; -1 is skipped
bool SetMemTxDict(ReportDefTag*, std::initializer_list<int> columns),
    SetInvMemTxDict(ReportDefTag*, std::initializer_list<int> columns);
void SetMemTxDictColIDs(MemTxDictType*), SetInvMemTxDictColIDs(MemTxDictType*),
    SetTxDictForForeignReconciliationDetail(TCritEditTag&);
// AuxReportData::pColumnOrder
void SetMemTxDictColumnOrder(ReportDefTag*, const std::vector<std::pair<unsigned, TString>>* order);
void MarkColumnAsVisibleInMemTxDict(TxDictColTag, MemTxDictType*),
    MarkColumnAsInvisibleInMemTxDict(TxDictColTag, MemTxDictType*),
    SetDisplayPositionOnColumnInMemTxDict(short position, TxDictColTag, MemTxDictType*);
MemTxDictEntryTag *GetFirstDisplayColumnInMemTxDict(MemTxDictType*),
    *GetLastDisplayColumnInMemTxDict(MemTxDictType*);
// Between the two
// titles; to the stored form; and back; transColumnTotals
void AddTxDictStringsToTree(ReportDefTag*, HINSTANCE, short block);
ReportStep MemorizeEdListReportDict, RecallTxDict, SetupColInfoFromMemTxDict;
TString GetTransactionTypeName(TViewType), GetUnknownUserString();
