#pragma once
#include "engine/definitions/stringpool.h"
#include "host/business/mileage.h"
#include "host/business/workfacts.h"
#include "host/criteria/memfilters.h"
#include "host/criteria/txcritedit.h"
#include "host/shell/application.h"
#include "host/shell/preferences.h"
#include "host/windows/window.h"
class TransTag;
class TxListTag;
struct CellTypeTag;
struct ReportDefTag;
struct ReportTag;
struct ToolbarTag;
struct TreeTAG;
using CellArray = std::vector<CellTypeTag>;  // rpttx.h

// Messages. In brackets: argument a, argument b -> answer; 0 unless told otherwise
enum class ReportMsgTag {  // from the view to the report kind's viewer callback
    GetRowHeaders = 1,     // -> new RowHdrsTAG
    GetTransDict = 2,      // -> TransDictTAG*, rebuilt
    GetTransLine = 3,      // (TransFillTAG*, CReportDraw*) -> new TransLine
    Populate = 4,          // (CellArray*) -> 0 gathered, 1 failed
    GetSubtitle = 10,      // -> const TString*; 0: the view words the date range
    GetTransHeader = 12,
    GetTransFooter = 13,  // (TransFillTAG*, CellArray*) -> new TransLine
    KiroZoom = 16,        // (KiroZoomInfo*)
    RecalcDone = 17,
    RecalcStart = 25,
    FixUpRowParents = 26,  // (CellArray*)
    Destroy = 19,          // (ReportTag*) -> not 0: the view frees itself
    IsStable = 23,         // -> 1: REFUSES input
    GetPrevPerDates = 24,  // (DateType32* from, DateType32* to)
    IsEdListReport = 27,   // -> not 0: a list report
    GetTransLineFormula = 28,
    GetTransFooterFormula = 29,  // (TransFillTAG*, CReportDraw*) -> new CTransFormula
    GetColWidth = 30,            // (present, proposed) -> width to use
    GetCellText = 31
};                          // (NodeCount[2]: row and column node, TString* text)
enum class RptProcMsgTag {  // to the report procedure
    CreateReport = 0,       // (TreeTAG*) -> not 0: axes built
    // (-, std::unique_ptr<UTagBufWriter>*) -> 1 buffer given, 2 memorizing refused, else nothing to store
    BuildMemBuffer = 1,
    UseMemBuffer = 2
};                      // (UTagBufReader*) -> 1 stop reading, 2 failed, else applied
enum class RptMsgTag {  // to the client callback
    ViewerCreated = 0,  // (types 23, 118: bool* show)
    Freeing = 1,
    BeforeRegen = 2,
    AfterRegen = 3,
    DataChanged = 4,  // last: after HandleRptRegen
    UpdateTitle = 5,
    ClientShowsReport = 6,  // 6: (-, bool* yes); 5 follows yes
    TxListCreated = 7,      // with RptBit2::TellListCreated
    HowManyToOpen = 8,
    OpenTransaction = 9,  // (list row, short* count); (list row, which from 0)
    CellsPopulated = 10,
    KiroZoom = 11
};  // (list row, or NodeCount[3]: the cell's nodes; bool* handled)
using RTCallBackProc = MsgValue(TreeTAG*, ReportMsgTag, MsgValue a, MsgValue b);
using RptProc = MsgValue(ReportDefTag*, RptProcMsgTag, MsgValue a, MsgValue b);
using RptMsgProc = void(ReportDefTag*, RptMsgTag, MsgValue a, MsgValue b);

enum class RptBit {          // ReportDefTag::bits, "first flag word"
    DebitCreditNetting = 0,  // each row's debit and credit cells
    BalanceReport = 1,       // balances as of a date, not movements
    NoLayoutToolbar = 2,
    HeaderHidden = 3,
    RowsCollapsed = 4,     // at generation; with bit 17 the columns
    DateTotalColumn = 5,   // date columns have a total although rows need all dates
    OnlyBudgetedRows = 6,  // follows budget changes
    FromEarliestDate = 7,  // the range's start does not count
    NoNoneNode = 8,        // no node for lines without a value
    // such a line regenerates the report, not only its row
    RegenOnAdded = 9,
    RegenOnDeleted = 10,
    RegenOnChanged = 11,
    AccntBalances = 12,     // account rows hold balances in transaction reports too
    AgeFromTxDate = 13,     // not from the due date
    CreatedHidden = 14,     // no questions, no window to restore
    TypedDatePending = 15,  // in the toolbar, not yet applied
    StandardCreation = 16,
    CollapseIsForColumns = 17,
    KeepSinglePeriod = 18,   // a date axis of one period keeps its column
    DatedOpenBalances = 19,  // as of the report date, not today
    RegenPending = 20,
    RefreshPending = 21,  // data changed; only the display
    Freeing = 22,
    ReverseSigns = 23,      // of every node
    CustomizeOnOpen = 24,   // opens empty, with Modify Report
    NoCollapseRows = 25,    // button bar without Collapse Rows
    InFirstModify = 26,     // that first dialog is open
    DatesAreDueDates = 27,  // the report's range is one of due dates
    KeepAgingDate = 28,     // once, at the next generation
    EmptyDatesToday = 29,   // no date means today on a date axis
    FlatAccounts = 30,      // subaccounts not nested
    ShowDeletedTransactions = 31
};
enum class RptBit2 {      // ReportDefTag::bits2, "second flag word"
    BlankNewAmounts = 0,  // without value, not 0.00
    FromYearStart = 1,    // lists begin with the fiscal year
    RestrictedTaxMet = 2,
    RestrictedTaxHandled = 3,  // restricted sales-tax codes
    NoDrillDown = 4,
    NoAsOfTitles = 5,        // a balance report titled by its range
    BreakBetweenGroups = 6,  // pages break between column groups
    ShowDetail = 7,
    HomeNominalAmounts = 8,    // nominal totals in home currency
    TxLayout = 9,              // 37 cells a row: lists, trips by vehicle
    AdjustmentsReversed = 10,  // inventory adjustments
    Regenerating = 11,         // changes are ignored meanwhile
    ColumnsMemorized = 12,     // hMemTxDict holds widths too
    AverageDaysToPay = 14,     // paid dates are read; no row totals
    TotalQty = 15,             // quantities are totalled
    KeepSignRule = 16,         // the filter leaves FormatBit::Reversed alone
    TotalsDisallowed = 17,
    NoRetainedEarnings = 18,
    RegenDeferred = 19,     // asks when its window comes to the front
    RegenDeclined = 20,     // the user said no: stays out of date
    UsePaidThruDates = 21,  // paidThruDateCrit in place of dateCrit
    UserSized = 22,
    SizingByProgram = 23,   // who placed the window
    OwnPrintSettings = 24,  // bits 25, 28 to 30 in place of the defaults
    Landscape = 25,
    TypedDateIsTo = 26,        // with TypedDatePending
    SearchBelowAccounts = 27,  // of cash flows
    FitToWidth = 28,
    KeepGroupsTogether = 29,
    NewPagePerGroup = 30,
    TellListCreated = 31
};                    // to the client callback
enum class RptBit3 {  // ReportDefTag::bits3, "third flag word"
    Windowless = 0,
    WorkFromEnd = 1,  // backwards from today's balances
    CanCondense = 2,
    DetailCondensed = 3,  // Collapse merges detail lines
    CondenseAsked = 4,
    FromMemorized = 5,  // being rebuilt from a stored record
    Finished = 6,       // report callback has run
    TotalsNotSelectable = 7,
    SimpleList = 8,  // simplified transaction list
    MixedModFactors = 9,
    MixedCompRates = 10,  // workers compensation warnings
    Printing = 11,        // or exporting
    NoAgeFromTxDate = 12,
    PrintDefaultsApplied = 13,
    InteractiveOpen = 14,
    FromClassBalanceSheet = 15,  // drilled down from it
    OpenBalancesWithPOs = 16,    // purchase orders have one too
    AmountsAreQuantities = 17,
    BinsOnFilter = 18,
    BinsOnDisplay = 19,
    OnlyBins = 20,     // bin locations offered there; sites have no row
    StoreFilled = 21,  // by the host's inventory queries
    TotalRowWithoutTitle = 22,
    HideZeroReorder = 23,
    HideNoPendingBuilds = 24,
    FullAssemblies = 25,  // rows of stock status reports
    ColumnsCollapsed = 27
};
enum class TxTotalBit {  // transColumnTotals: column shown; ...Seen: a line had a value
    OpenBalance = 0,
    OpenBalanceSeen = 1,
    WageBase = 2,
    WageBaseSeen = 3,
    TaxableIncome = 4,
    TaxableIncomeSeen = 5,
    Prepayment = 6,
    TipsWageBase = 7,
    TipsWageBaseSeen = 8,
    SortDescending = 9,  // of sortBy
    Calculated = 10,
    CalculatedSeen = 11,
    Difference = 12,
    DifferenceSeen = 13
};
enum class FormatBit {        // FormatTAG::flags, beside FormatFlag
    NoInnerGroupTitles = 18,  // column groups titled only at the top
    Reversed = 19,            // nodes with NodeFlipType::ByFormat change sign
    PlainAmounts = 21
};
inline bool HasFormat(const FormatTAG& f, FormatBit b) { return (f.flags >> unsigned(b) & 1u) != 0; }

enum ReportTypeTag : std::uint8_t {  // report kind
    RT_TRANS = 0,
    RT_SUMMARY = 1,
    RT_FORECAST = 2,
    RT_AUDIT = 5,
    RT_INV_SUMMARY = 6,
    RT_INV_WORKSHEET = 7,
    RT_INV_DETAIL = 8,
    RT_HISTORY = 9,
    RT_DETAIL = 10,
    RT_LIST = 11,
    RT_CONSOLIDATED = 12,
    RT_DISCREPANCY = 13,
    RT_NONE = 0xFF
};
enum TxRptSortByTag : unsigned {};  // a column's id + 6; 3: name
enum AxisNodeIncludeTag { kIncludeAll, kIncludeActive, kIncludeNonZero };
// own settings that are stored
enum SpecificsRecType { kNoSpecifics = 1, kForecastSpecifics, kAgingSpecifics, kCollectionsSpecifics };
enum ViewerFocusType { kFocusView = 1, kFocusLayoutToolbar, kFocusButtonBar };
enum CompareColTypeTag {
    COMPARE_NONE,
    COMPARE_PREV_PERIOD,
    COMPARE_PREV_YEAR,
    COMPARE_YTD,
    COMPARE_ANNUAL_BUDGET
};
enum SnapshotKind { kLiveReport, kCommentedReport, kFrozenCopy };
struct CompareColTag {  // comparison columns; stored a byte each in this order
    bool noActual{}, qty{}, qtyOnly{}, cogs{}, avgPrice{}, avgCogs{}, grossMargin{}, pctOfSales{},
        grossMarginPct{}, prevPeriod{}, prevPeriodPctChange{}, prevPeriodChange{}, prevYear{},
        prevYearPctChange{}, prevYearChange{}, ytd{}, pctYtd{}, pctOfIncome{}, pctOfExpense{}, pctOfRow{},
        pctOfColumn{}, budget{}, overBudget{}, pctOfBudget{}, hours{}, rate{}, ytdBudget{}, annualBudget{},
        forecast{}, miles{}, mileageExpense{}, billableAmount{}, billedMiles{}, unbilledMiles{},
        notBillableMiles{};
    bool operator==(const CompareColTag&) const = default;
};

struct ReportDefValues {  // what a frozen copy takes over as a whole
    // the second: first asked for, kept over drill-downs
    StandardReportType stdReportType{}, requestedReportType{};
    ReportTypeTag reportType{};
    SpecificsRecType specificsType = kNoSpecifics;
    FlagSet<RptBit> bits;
    FlagSet<RptBit2> bits2;
    FlagSet<RptBit3> bits3;
    FlagSet<TxTotalBit> transColumnTotals;
    TString helpID = "HAP_NO_HAP_ID";
    // Axes
    // as asked; transaction kinds: "total by"; third: 24 comparison
    AxisType rowAxisType{}, colAxisType{}, subColAxisType{};
    AxisType rowAxisTypeInUse{}, colAxisTypeInUse{};  // as generated; a refused change returns to them
    AxisNodeIncludeTag includedRows{}, includedColumns{};
    unsigned rowAxisOptions{};                   // for the row axis type
    int colAxisPickID{}, critDatePickID = 1514;  // pick lists
    bool rowsCumulative{}, columnsCumulative{};  // date rows or columns hold the balance up to them
    bool fromBeginning{};                        // all lines from the first day on
    // Dates
    // the report's; "Entered/Last Modified"; "Paid Through"
    DateCritTag dateCrit, enteredDateCrit, paidThruDateCrit;
    ReportBasisTag basis{};
    CalendarTypeTag calendarType = static_cast<CalendarTypeTag>(1);
    DateType32 agingDate;                               // day of balances and aging
    int agingInterval{}, agingThrough{};                // days a column; where the last begins
    int collectionsDaysPastDue{}, delayReceiptsDays{};  // at least; forecast: customers pay later
    // Amounts
    // shown; being read
    CompareColTag compareOptions;
    CompareColTypeTag whichCompareCol{};
    // sub-column that a list feeds; forecast: 0 receivables, 1 payables, 2 banks
    NodeCount subColumnBase{};
    unsigned budgetCriteria{};  // kind, axis, year as EncodeBudgetHeaderRecNum packs them
    bool readsOpenBalances{};   // not amounts
    bool cashFlowStatement{};
    // asked; found while reading
    bool showInTransCurrency{}, mixedCurrencies{};
    TString transCurrencyCode;
    // Order and look
    TxRptSortByTag sortBy{}, defaultSortBy{};  // column id + 6; lists: column
    unsigned summarySortBy{}, defaultSummarySortBy{};
    bool summarySortDescending{};
    // zoom 0 to 7
    FormatTAG format;
    int zoomLevel = 2, pagesWide = 1;
    StandardReportType kzReportType{23};  // opened by a drill-down
    int condenseMode{};                   // detail merged by 1 master account, 2 tax line
    EdlistShowNameTag rptAccntShow{}, rptItemShow{};
    // 1099, inventory, payroll
    bool only1099Vendors{}, only1099Accounts{}, showBelowThreshold{};
    int form1099Kind{};
    bool useAvailQty{}, hideZeroQOH{}, showInactiveInvItems{}, hideCategory{}, usedBySpecificReports{};
    int stateTypeSelection{};
    // Origin: memorized report, commented report, below 1 not stored
    std::int32_t memRptRecNum{}, snapshotID{};
    unsigned memRptModTime{};
    SnapshotKind snapshotKind{};
};

// last two: copies of the report's
enum class TreeBit { NoColumnTitles = 0, NoRecalc = 1, AsOfTitles = 2, NoDrillDown = 4, ReverseSigns = 5 };
struct TreeTAG {  // links report, view and viewer callback
    // no window: no view
    ReportDefTag* hReport{};
    ReportTag* hRV{};
    // 0 summary, 1 transaction lines, 2 to 4 inventory
    RTCallBackProc* callBackProc{};
    int treeKind{};
    NodeCount colCount{}, rowTitleColumns{};  // cells a row: column nodes, or 37, inventory 22
    AxisType mainAxisType{};                  // axis built second: columns, or rows when these are dates
    DateCritTag dateCrit, titleDateCrit;      // generated; for date titles without dates
    FlagSet<TreeBit> flags;
    CReportStrings strings;
};

// what a creator may leave with a report
struct ReportClientData {
    virtual ~ReportClientData() = default;
};
// voided and deleted, summary
struct KDTReportClientData : ReportClientData {
    unsigned first, second;
    bool third;
    KDTReportClientData(unsigned, unsigned, bool);
};
struct ReportClientData_RecQty : ReportClientData {  // shortage of one assembly
    unsigned itemRecNum{};
    BalType additionalPendingQty, previousPendingQty;
    TString previousPendingItem, reply;
    bool pendingSaved{};
};
// context of budget reports; 3 by customer:job, 4 by class
struct BudgetSelection {
    unsigned budgetCriteria, rows, columns;
};

struct ReportDefTag : LiveRecord, ReportDefValues {
    // ended by RptDestroy only
    ReportDefTag();
    ~ReportDefTag() override;
    // working filter; as created
    TreeTAG tree;
    TCritEditTag critEdit, savedCritEdit;
    RptProc* reportProc{};
    // Generated anew each time
    std::unique_ptr<struct NodeTreeTag> hRowAxis, hColAxis, hSubColAxis;
    CellArray* hData{};  // the view's cells, from ReportMsgTag::Populate on
    // forecast: receivables main, payables 2, banks 3
    enum ListSlot { kMainList, kBeginBalance, kPreviousYear, kPreviousPeriod, kYearToDate, kListSlots };
    struct CloseList {
        void operator()(TxListTag*) const;
    };
    std::array<std::unique_ptr<TxListTag, CloseList>, kListSlots> txLists;
    std::unique_ptr<class AuditTrailReportTransactionList> pAuditTrailList;
    std::unique_ptr<class CWorkFromEndHelper> m_pWorkFromEnd;
    std::map<unsigned, TString> prepayments;  // balance texts by transaction
    // columns: all; those shown
    std::unique_ptr<struct TransDictTAG> hTransDict;
    std::unique_ptr<struct MemTxDictType> hMemTxDict;
    std::unique_ptr<JobTimeBlock> jobTime;
    // Window
    // bars end with it
    HWND hWnd{};
    ToolbarTag *hButtonBar{}, *hLayoutToolbar{};
    struct RibbonHost* pRibbon{};
    ViewerFocusType keyFocus = kFocusView;  // who gets the keys
    std::unique_ptr<class FilterListRibbonBarMgr> pFilterBar;
    std::unique_ptr<class FootnotePane> pFootnotes;
    std::unique_ptr<class CReportProperties> pInitialProperties;  // when opened, to offer memorizing
    std::unique_ptr<class LogUserAction> pUserActionLog;
    std::vector<std::unique_ptr<CNotificationBase>> subscribers;
    // display rows
    struct {
        TString text;
        int current = 0x7FFFFFFF, next = 0x7FFFFFFF, previous = 0x7FFFFFFF;
    } search;
    // From whoever opened it
    // reference value: the client's own
    RptMsgProc* clientCallback{};
    MsgValue refCon;
    std::unique_ptr<ReportClientData> clientObject;
    TString (*footerTextProc)(ReportDefTag*) = nullptr;
    std::unique_ptr<class CExchangeRateForm> pExchangeRateForm;
    // document of a transaction history
    std::unique_ptr<TransTag, std::function<void(TransTag*)>> hLinkedTrans;
    // filled from stored contents; given dates go to paidThruDateCrit
    bool defOnly{}, useAltDateOnCreate{};
};

// which record a type needs; the larger of two counts
enum class ReportDefSize { ReportDefTag, ListReportDefTag, CTripReportDef };
struct CListReportSortInfo {
    CElDictionary* pElDictionary{};
    bool useDefault = true, descending{};
    int entryID = -1;
    ComponentType component{};
    int field = -1;
};
struct ListReportDefTag : ReportDefTag {
    ListReportDefTag();
    ~ListReportDefTag() override;
    // names: 1 customers, 2 vendors, 3 employees, 4 others
    std::unique_ptr<class ListReportElfListType> hElfList;
    EdListTypeType listType{};
    short listSubtype{};
    CElDictionary* pElDictionary{};
    std::unique_ptr<CMemorizableFilterBag> pMemFilterBag;
    std::unique_ptr<CListReportSortInfo> pListReportSort;
    NodeCount totalNode = NODELINKPTR_NULL;
    bool building{};
};
// mileage
struct CTripReportDef : ReportDefTag {
    CTripCriteria m_tripCrit, m_zoomCrit;
    std::unique_ptr<CTripQuery> m_pQuery;
};

// Registries. Rows are copied in order; the first with the key counts
// prev: drilled down from, copied, or null
using ReportInitProc = bool(ReportDefTag* def, ReportDefTag* prev);
// before generation, with what the creator gave; false stops it
using ReportCallBackProc = bool(ReportDefTag*, MsgValue context, const TString& text);
using ToolbarBuilder = ToolbarTag*(ReportDefTag*);
struct CreateReportFuncsTag {
    StandardReportType reportType;
    ReportInitProc *initProc, *initFromPrevProc;
    ReportCallBackProc* reportCallBack;
    ToolbarBuilder* toolbarProc;
    ReportDefSize defSize;
    ProgramFeatureBucket featureBucket;
};
struct ReportCallBackFuncTag {
    ReportTypeTag reportKind;
    RTCallBackProc* callBackProc;
    RptProc* reportProc;
    int treeKind;
};
extern const ReportCallBackFuncTag ReportKindTable[15];  // the last row has no callback
// its index; NODELINKPTR_NULL: no room
NodeCount RptListAdd(const CreateReportFuncsTag&), RptCallBackListAdd(const ReportCallBackFuncTag&);
// null: none
const CreateReportFuncsTag* RptListFind(StandardReportType);
const ReportCallBackFuncTag* RptCallBackListFind(ReportTypeTag);
void RptListInit(), RptListFree(), RptCallBackListFree();  // the catalogue's rows
bool RptInitDefinition(ReportDefTag* def, StandardReportType, ReportDefTag* prev);
ReportCallBackProc RptDefCallBack;

// Shapes of functions
using ReportStep = void(ReportDefTag*);
using ReportTry = bool(ReportDefTag*);
using ReportTest = bool(const ReportDefTag*);
using ReportTypeTest = bool(StandardReportType);
ReportTypeTest ContainsBasisSetting, ContainsDateSetting, IsGraphReport, IsKiroReport;
ReportStep FixUpTxDictForBasis, ApplyCondensedDetail, SetDefaultPropertiesToCurrentProperties;
bool RptCondenseDetailColumns(ReportDefTag*, bool queryOnly);
ReportTry RptCondensedColumnsShown;
bool UOMUnitColumnIsEnabled(), HasPayrollItemsForAccount(), IsInventoryRowCollapseEnabled();
void RptSetMissingCheckAccount(const CAccnt&), RptSetShortageMenuLaunch(bool);
// reports are built only to read their filters: no notices, no column copies
extern bool customizedFilterExtraction;
void LogReportWindowAction(const char*window, const char*action),
    LogReportWindowActionWithType(const char*window, const char*action, int reportType);
