#pragma once
#include "engine/axes/rptaxis.h"
#include "engine/definitions/transline.h"
#include "host/journal/txlist.h"
class ReportTransactionLineItem;
struct CellTypeTag {
    BalType amount;
    CUnit::UnitTotal unitTotal;
};
// Any cell array, not only the report's own hData
CellTypeTag* GetCellInArray(ReportDefTag*, CellArray&, NodeCount row, NodeCount column, NodeCount subColumn);
BalType GetBalFromArray(ReportDefTag*, const CellArray&, NodeCount row, NodeCount column,
                        NodeCount subColumn);
using CellStep = void(ReportDefTag*, CellArray&, const BalType&, NodeCount row, NodeCount column,
                      NodeCount subColumn);
CellStep SetBalInArray, AddBalToArray, SubBalFromArray;
void AddUnitToArray(ReportDefTag*, CellArray&, const CUnit&, const CItem&, NodeCount row, NodeCount column,
                    NodeCount subColumn);
TString CellUnitTotalAsString(const CellTypeTag&);

struct TransFillTAG {  // which line is wanted
    // last two: answered
    NodeCount rowNode = NODELINKPTR_NULL, rowEntry = rowNode, lineOffset{}, displayRow{};
    enum { Line, Header, Footer } part = Line;
    TViewType viewType{};
    bool quantityBlank{};
};
// second: columns of the whole transaction stay blank
enum class TransLineShowType { Normal = 0, FurtherLine = 1, NoAmounts = 3 };
struct RowHdrsTAG {
    int count = 1;
};
std::unique_ptr<RowHdrsTAG> FillInRowHdrs();
// null: none
std::unique_ptr<TransLine> FillInTransLine(TreeTAG*, TransFillTAG*),
    FillInTransLineWithTarg(TreeTAG*, TransFillTAG*, ReportTransactionLineItem&, TransLineShowType);
using FillTotal = std::unique_ptr<TransLine>(TreeTAG*, TransFillTAG*, CellArray*);
FillTotal FillInTransHeader, FillInTransFooter;

RTCallBackProc RTTransCallBackProc, RTSummaryCallBackProc, RTCFFCallBackProc, RTAuditCallBackProc,
    RTInvSmryCallBackProc, RTInvWorksheetCallBackProc, RTInvDetailCallBackProc, RTDefaultCallBackProc,
    // report kinds 0, 1, 2, 5 to 8, none, 13, 10, 9
    RTReconDiscCallBackProc, RTTransDetailCallBackProc, RTTransHistoryCallBackProc;
RptProc TransHistRptProc;
bool CreateTransDetailReport(TreeTAG*, ReportDefTag*);
RptMsgProc CustomTransDetailRptMsgProc, FifoRptMsgProc, ItemPriceByCustomerRptMsgProc,
    ItemPriceRuleRptMsgProc, PriceRuleRptMsgProc, SOtoPORptMsgProc, TurnOverRptMsgProc, SiteTitleRptMsgProc,
    WZReport1099UpdateProc, HandleRptMsgForBSOB, PopulatePaidDateData, PopulateAveragePayDayData;
extern bool zoomFromClassBalanceSheet, classBalanceSheetOutOfBalance;

// false: failed
ReportTry CollectTransRptTxs, CreateTransRptTxList, RepInitSummaryNodes, RepGetSummaryTxs,
    CheckForNonTrackedFieldsInAuditTrailReports;
ReportTry SummaryRecalcStart, SummaryRecalcDone, TxRecalcDone, ReportShouldRegen;
ReportStep CFFRecalcDone, NetDebitCreditCells, FixUpRowParents, RefreshReportTitleWithSiteAndLocationName;
void RefreshReportAndDeferRegen(ReportDefTag*, bool refresh),
    TransHistoryReportKZ(ReportDefTag*, NodeCount node, NodeCount lineOffset),
    TransDetailReportKZ(ReportDefTag*, NodeCount node, NodeCount lineOffset);
// listProc is asked with the report as refValue; keepRows: row size not 0; flags, needCopy: those of the
// host's list
TxListTag* RptCreateTxList(ReportDefTag*, TCritType*, TxListProc listProc, const TxBasisFilter* clientProc,
                           TxListProc filterProc, void* refValue, bool keepRows, int flags,
                           const FetchNeeds* needCopy);
// for TxListRead
bool TransTxListReadProc(std::uint32_t position, ItemInTxListTag& row, void* refValue, const CName& emptyName,
                         TargType& line);
enum class CritDateType {
    ReportRange,
    PreviousPeriod,
    PreviousYear,
    YearToDate,
    BeforeRange,
    ReportPeriod,
    RangeWithAltEnd,
    BeforePeriod,
    CriteriaEnd
};
bool SetCritDates(ReportDefTag*, CritDateType, TCritType*);
void SetSortBy(ReportDefTag*, TCritType*), SetTCritForAllAxis(ReportDefTag*, TCritType*),
    SetInvRptExclusionViews(ReportDefTag*, TCritType*);
// row NODELINKPTR_NULL: counts only; with all above it
void IncTxRefCount(NodeTreeTag*, NodeCount node, NodeCount row, bool*wasFirst),
    DecTxRefCount(NodeTreeTag*, NodeCount node, NodeCount row, bool*wasLast);
void IncSummaryTxCount(NodeTreeTag*, NodeCount node), DecSummaryTxCount(NodeTreeTag*, NodeCount node),
    IncNodeRowIndexes(NodeTreeTag*, NodeCount row), DecNodeRowIndexes(NodeTreeTag*, NodeCount row);

ReportTest IsBalanceSheetByClassReport, IsKiroZoomBalanceSheetByClassReport;
bool ReportUsesRSB(StandardReportType, int layoutKind);
int GetAccntFlipClass(const CAccnt&), GetItemFlipClass(const CItem&);
void EdListCritFilteredBySubLevel(EdListCritTag&, unsigned short subLevel, EdListTypeType,
                                  unsigned short mode);
AxisCreateProc CreateDetailAxis, CreateTransHistoryAxis, CreateTaxIDAxis;
AxisFindTxInProc FindTxInTaxIDAxis, FindTxInTaxAccntKZAxis;
AxisSetKZProc SetKZTaxIDAxis;
bool AddPrepaymentsNodeToCustTree(NodeTreeTag*, const std::map<int, NodeCount>& customers);
