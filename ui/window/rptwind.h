#pragma once
#include "engine/axes/rptaxis.h"
#include "host/forms/toolbar.h"
#include "host/journal/txlist.h"
// drilled-down nodes; line within the row
struct KiroZoomInfo {
    NodeCount row = NODELINKPTR_NULL, column = row, subColumn = row, line = row;
};
bool RptCreateWindow(ReportDefTag*, StandardReportType, short windowId, const TString& title, bool hidden,
                     const TString& titleOverride);
ReportTry RptCreateButtonBar, RptCreateSnapshotButtonBar;
RECT RptGetReportAreaRect(const ReportDefTag*);
ReportStep RptUpdateButtonBarTitles, RptUpdateWindowTitle, RefreshReportToolbar;
void OnModifyReport(ToolbarTag*, ReportDefTag*, bool openFilters);
// group and control; null: nothing
void RptUpdateRibbon(RibbonHost*, std::vector<std::pair<int, int>> updates);
HWND DockBarToParentTop(RibbonHost*, HWND parent);
ToolbarBuilder DoLayoutToolbar;
void CopyLayoutInfo(ReportDefTag* target, ReportDefTag* source);
bool ValidateRowCol(AxisType row, AxisType column);

// mark; by message; when in front
using RegenStep = void(ReportDefTag*, bool full);
RegenStep SetRegenReport, PostRegenReport, DeferRegenReport;
bool RptStabalize(ReportDefTag*, bool*regenerated), RptKindUsesEdListDict(ReportTypeTag);
ReportTry RptUserWantsRegen, RptIsOutOfDate;
int SetViewerFocus(ReportDefTag*, ViewerFocusType, bool keepPendingDates);
bool ExpandRowColumnAndSearch(ReportDefTag*, TString searchText);
bool RptAxesUseEdList(ReportDefTag*, EdListTypeType, std::uint8_t kindBefore, std::uint8_t kindNow,
                      const CAbstractEdListElement*);

bool AxisIsDateFunc(AxisType);
DateFuncTypeType RptAxisToDateFunc(ReportDefTag*, AxisType);
void RptPrevPeriod(ReportDefTag*, DateType32* from, DateType32* to);
DateType32 RptAgingDate(ReportDefTag*);
unsigned AgingBucketStart(ReportDefTag*, int days);
TString BuildFIFOAgingLineText(ReportDefTag*, int days);
void SetDateInRptCrit(ReportDefTag*, const DateCritTag&);
// more on calendar types and pick lists: dateutils.h
void SetCalendarTypeString(PickListTag*, CalendarTypeTag);
PickListPtr RptUtilGetPickIDHandle(short id);
bool RptCheckAxisAndFilter(AxisType rows, AxisType columns, const TCritEditTag*, bool warn,
                           StandardReportType),
    IsCategoryReportEnabledInVXC();
ReportTest RptDateRangeIsAll;

ReportStep RptStartWorkFromEnd;
class CWorkFromEndHelper {
public:  // balances from today's backwards
    void AdjustCrit(ReportDefTag*, TCritType*, TxListProc listProc, const TxBasisFilter*clientProc,
                    TxListProc filterProc),
        AddAccntBalances(ReportDefTag*);
    NodeCount FindTxInAcctAxis(NodeTreeTag*, NodeCount columnNode, const TargType*, const MasterType*,
                               bool* reFind);
};

void RptKiroZoom(ReportDefTag*, KiroZoomInfo*), TxReportKZ(ReportDefTag*, NodeCount row, NodeCount line);
// null: refused
std::unique_ptr<TCritEditTag> SetKZCrit(const TCritEditTag&, ReportDefTag*, NodeCount row, NodeCount column,
                                        NodeCount subColumn, StandardReportType*target),
    AndTheCrit(const TCritEditTag&drillDown, const TCritEditTag&working);
using KiroProc = void(StandardReportType, const CAccnt* registerAccount, EdListTag*, char,
                      const CAbstractEdListElement&);
KiroProc RptKiro, RptKiroBal;
void TrackReportUserAction(ReportDefTag*, unsigned milliseconds, TString event, TString userAction,
                           TString accessPoint);

enum class ThemeKind : unsigned { Classic, Redesigned, HighContrast };
// a second time: nothing
class ReportThemePalette {
public:
    virtual ~ReportThemePalette() = default;
    virtual void Initialize() = 0;
    ZarnColor GetRowKind1Color() const, GetRowKind2Color() const, GetRowKind3Color() const,
        GetRowKind4Color() const, GetColumnTitleColor1() const, GetColumnTitleColor2() const,
        GetRowSeparatorColor() const, GetVerticalLineColor() const;
    const char* GetResizeClueIcon() const;
};
// what the screen draws; the fifth has no reader
class ReportThemeLayout {
public:
    virtual ~ReportThemeLayout() = default;
    virtual bool UnderlineColumnTitles() const = 0, FillColumnTitles() const = 0, SeparateRows() const = 0,
                                         DrawColumnLines() const = 0, Reserved() const = 0,
                                         ShadeRows() const = 0, WidenNarrowReports() const = 0;
};
class ReportTheme {
public:
    virtual ~ReportTheme() = default;
    virtual void Initialize() = 0;
    virtual ThemeKind GetKind() const = 0;
    virtual ReportThemePalette* GetPalette() = 0;
    virtual ReportThemeLayout* GetLayout() = 0;
};
// null: none applies
std::unique_ptr<ReportTheme> CreateReportTheme(const ThemeKind*);
ThemeKind* GetReportThemeSetting();
