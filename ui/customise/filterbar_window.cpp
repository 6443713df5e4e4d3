// The filter bar's window: its place, and what the user does in it.
#include "engine/manager/loggedfailure.h"
#include "engine/manager/regeneration.h"
#include "engine/report/regeneration.h"
#include "engine/report/usage.h"
#include "engine/view/readfailure.h"
#include "engine/view/repview.h"
#include "host/forms/toolbar.h"
#include "host/foundation/progress.h"
#include "host/foundation/xml.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "ui/customise/filterbar.h"
#include "ui/customise/usabilityswitches.h"
#include "ui/properties/reportproperties.h"
#include "ui/window/rowcollapse.h"
#include "ui/window/rptwind.h"

bool CFilterListRibbonBarWnd::CreateBarWindow(ReportDefTag* report, bool filtersMayBeShown,
                                              const FilterPairs& filters, BasisToggleState basis,
                                              bool searchOffered) {
    constexpr int kControlId = 12504;
    report_ = report;
    if (!report || !report->hWnd) return false;
    height_ = ToolbarGetHeight(report->hButtonBar);
    if (!CreateChild(report->hWnd, PlaceBelowToolbars(), kControlId)) return false;
    SetWindowMargin(0, 0, 0, 0);
    if (searchOffered) {
        redrawsAll_ = !IsReportSearchDrawOptimized();
        noResultsMessage_ = GetReportSearchNoResultsMsg();
        expansionFailureMessage_ = GetReportSearchExpansionFailureMsg();
    }
    return bool(LoadWPFWindowWithFilterList(filtersMayBeShown, filters, basis, searchOffered));
}

void CFilterListRibbonBarWnd::RefreshBar(bool filtersMayBeShown, const FilterPairs& filters,
                                         BasisToggleState basis) {
    RefreshControls(filtersMayBeShown, filters, basis);
}

int CFilterListRibbonBarWnd::GetScaledHeight() const { return XTPDpiHelper()->ScaleY(height_); }

RECT CFilterListRibbonBarWnd::PlaceBelowToolbars() const {
    const RECT client = GetClientRect(report_->hWnd);
    const int top = ToolbarY(report_->hButtonBar) + ToolbarGetHeight(report_->hButtonBar) +
                    ToolbarGetHeight(report_->hLayoutToolbar);
    return {client.left, top, client.right, top + GetScaledHeight()};
}

bool CFilterListRibbonBarWnd::PositionBelowToolbars(HWND reportWindow) {
    if (!reportWindow || !GetSafeHwnd()) return false;
    MoveWindow(GetSafeHwnd(), PlaceBelowToolbars());
    ShowWindow(GetSafeHwnd(), ShowMode::NoActivate);
    ResizeWPFWindow();
    InvalidateRect(GetSafeHwnd(), nullptr, true);
    return true;
}

// A minimised window is laid out too: being restored, it keeps the size that it had and hears of no change.
bool CFilterListRibbonBarWnd::OnHeightChanged(int, int height) {
    constexpr std::uint64_t kRestored = 0, kMaximised = 2;
    if (!report_ || !report_->hWnd) return false;
    if (std::exchange(height_, height) == height) return true;
    GluePostMessage(report_->hWnd, WM_SIZE, IsZoomed(report_->hWnd) ? kMaximised : kRestored, 0);
    return true;
}

bool CFilterListRibbonBarWnd::LogUsage(const TString& text) {
    if (!report_ || !report_->hWnd || text.IsEmpty()) return false;
    SendTrackingEvent(kFilterUsageEvent, text);
    return true;
}

// ---- Filters and basis

bool CFilterListRibbonBarWnd::ShowFilters(const TString& filterName) {
    LogUsage("Event=ShowFilters,ID=Customize");  // first: the report may be gone after the dialog
    if (!report_->pFilterBar) return true;
    selectedFilter_ = filterName;
    OnModifyReport(report_->hButtonBar, report_, true);
    return true;
}

bool CFilterListRibbonBarWnd::RemoveFilter(const TString& filterName) {
    if (filterName == "State") report_->stateTypeSelection = 0;
    if (report_->pFilterBar) FilterListRibbonBarMgr::RemoveFilter(report_, filterName);
    SetViewerFocus(report_, kFocusView, false);  // the cross that had the keyboard is gone
    LogUsage("Event=ShowFilters,ID=Remove");
    return true;
}

bool CFilterListRibbonBarWnd::ToggleReportBasis(TString basis) {
    constexpr unsigned kBasisToggled = 231;
    const bool toAccrual = basis == "Accrual" && report_->basis == kCashBasis;
    const bool toCash = basis == "Cash" && report_->basis == kAccrualBasis;
    SetViewerFocus(report_, kFocusView, false);
    if ((!toAccrual && !toCash) || !report_->pFilterBar) return true;

    const ReportBasisTag newBasis = toCash ? kCashBasis : kAccrualBasis;
    const std::unique_ptr<CReportProperties> settings = CReportProperties::Create(report_);
    settings->SetBasis(newBasis);
    FilterListRibbonBarMgr::ApplyReportBasis(report_, newBasis);
    PostRegenReport(report_, true);

    const TString& title = settings->GetDefaultTitle();
    SendTrackingEvent(kBasisToggled, "Event=CashAccrualToggle,From=ReportView,ToggledTo=" + basis +
                                         (title.IsEmpty() ? TString() : ", ReportTitle=" + title));
    return true;
}

// ---- Search

namespace {

constexpr int kSearchTexts = 14733;
enum SearchText { kNotFoundTitle = 1, kNotFound = 2, kNotExpanded = 3, kNotExpandedTitle = 4 };
constexpr auto kAnyCase = Util::CaseSensitivity::Ignore;

void LogSearch(ReportDefTag* report, const char* action, const char* access, const TString& message = {}) {
    doFeatureLogging(report, "WZDTReportSearch", action, access,
                     message.IsEmpty() ? nullptr : message.c_str(), true);
}

// `own`: the wording of the settings, when they have one. Both may name the search text as "%1".
void Tell(SearchText title, const TString& own, SearchText usual, const TString& searched) {
    const TString pattern = own.IsEmpty() ? GetWZWinString(kSearchTexts, usual) : own;
    MessageContextContainer().InfoMsgOHTML({GetWZWinInstance(), kSearchTexts, title},
                                           ParamString(pattern, {Util::XmlEscaped(searched)}));
}

enum class Outcome { Found, NotThere, GivenUp };

// A long walk shows how far it is and can be cancelled. The user is told when the lines cannot be read.
Outcome Walk(decltype(CRptSearch::FindFirstRowWithSubString) find, ReportTag* view, int& row) {
    ReadScope reading;
    bool isFound = false;
    {
        const Working progress(TString(), TString("Searching the report..."),
                               std::uint32_t(view->displayRows.size()), kProgressBar | kProgressCancel);
        isFound = find(view, row, kAnyCase);
    }
    if (!EndReading(reading, view->tree->hReport)) return Outcome::GivenUp;
    if (isFound) return Outcome::Found;
    return UserAborted() ? Outcome::GivenUp : Outcome::NotThere;
}

void MakeCurrent(ReportDefTag* report, int row, bool redrawAll) {
    const int before = std::exchange(report->search.current, row);
    report->search.next = report->search.previous = kNoSearchHit;
    ReportTag* view = report->tree.hRV;
    // What is asked for next, such as the journal, is that of the transaction that was found.
    const bool isLine = view->rows[view->displayRows[std::size_t(row)].entry].kind == RowKind::Lines;
    if (isLine) view->curRow = row;
    RepViewScrollRowsIntoView(view, row, before, redrawAll || isLine);
}

template <class Work>
void LogFailureOf(const char* failure, Work work) {
    TryOrLog(failure, [&] {
        work();
        return true;
    });
}

}  // namespace

ReportTag* CFilterListRibbonBarWnd::ViewForInput() const {
    ReportTag* view = report_ && report_->hWnd ? report_->tree.hRV : nullptr;
    return view && RepViewAcceptsInput(view) ? view : nullptr;
}

void CFilterListRibbonBarWnd::TriggerSearch(const TString& text, bool withEnter) {
    TString trimmed = text;
    trimmed.Trim();
    if (ViewForInput())
        LogFailureOf("REPORT_SEARCH: Failed inside TriggerSearch", [&] { StartSearch(trimmed, withEnter); });
}

void CFilterListRibbonBarWnd::StartSearch(const TString& text, bool withEnter) {
    const char* access = withEnter ? "Keyboard-Enter" : "Ribbon-Button";
    if (text.IsEmpty()) {
        RptResetReportSearch(report_->tree.hRV, report_, true);
        SetSearchNavigationButtonsState(false);
        return LogSearch(report_, "SearchReset", access);
    }
    if (withEnter && GlueCompare(text, report_->search.text) == 0) {
        LogSearch(report_, "SearchRepeat", access);
        return NavigateSearch("DN");
    }
    LogSearch(report_, "Search", access);
    if (ExpandRowColumnAndSearch(report_, text)) return;
    Tell(kNotExpandedTitle, expansionFailureMessage_, kNotExpanded, text);
    Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "REPORT_SEARCH: Failed to expand rows on Search");
}

void CFilterListRibbonBarWnd::SearchReport() {
    if (ViewForInput() && !report_->search.text.IsEmpty())
        LogFailureOf("REPORT_SEARCH: Failed inside SearchReport", [&] { ShowFirstHit(); });
}

void CFilterListRibbonBarWnd::ShowFirstHit() {
    ReportTag* view = report_->tree.hRV;
    const TString text = report_->search.text;
    int row = 0;
    const Outcome outcome = Walk(CRptSearch::FindFirstRowWithSubString, view, row);
    const bool isFound = outcome == Outcome::Found;
    SetSearchNavigationButtonsState(isFound);
    if (isFound)
        MakeCurrent(report_, row, true);
    else
        RptResetReportSearch(view, report_, outcome == Outcome::GivenUp);
    LogSearch(report_, "SearchResults", "KeyboardOrRibbon",
              Util::FormatText("SearchResults RowFound=%d, StringLength=%d", int(isFound), text.CharCount()));
    if (outcome == Outcome::NotThere) Tell(kNotFoundTitle, noResultsMessage_, kNotFound, text);
}

void CFilterListRibbonBarWnd::NavigateSearch(const TString& direction) {
    if (ViewForInput() && !report_->search.text.IsEmpty())
        LogFailureOf("REPORT_SEARCH: Failed inside Navigate Search",
                     [&] { MoveToHit(GlueCompare(direction, "DN") == 0); });
}

// Drawing has worked out the neighbours of the current hit, as far as they are on the screen.
void CFilterListRibbonBarWnd::MoveToHit(bool down) {
    ReportTag* view = report_->tree.hRV;
    int row = down ? report_->search.next : report_->search.previous;
    bool isFound = row < std::ssize(view->displayRows);
    if (!isFound) {
        const auto find = down ? CRptSearch::FindNextRowWithSubString : CRptSearch::FindPrevRowWithSubString;
        isFound = Walk(find, view, row) == Outcome::Found;
    }
    if (isFound) MakeCurrent(report_, row, redrawsAll_);
    LogSearch(report_, down ? "SearchNavigationDown" : "SearchNavigationUp", "Ribbon-Button",
              Util::FormatText("NavigationResults RowFound=%d", int(isFound)));
}
