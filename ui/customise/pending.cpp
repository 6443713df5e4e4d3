// Changing a report in a dialog, its filter bar and the search in it are not offered yet: the dialog says so,
// the bar takes no room and nothing is found.
#include "engine/definitions/notavailable.h"
#include "engine/manager/rptmgr.h"
#include "ui/customise/filterbar.h"
#include "ui/customise/reportmodifierform.h"

bool CFilterListRibbonBarWnd::CreateBarWindow(ReportDefTag*, bool, const FilterPairs&, int, bool) {
    return false;
}
bool CFilterListRibbonBarWnd::PositionBelowToolbars(HWND) { return false; }
int CFilterListRibbonBarWnd::GetScaledHeight() { return 0; }
void CFilterListRibbonBarWnd::RefreshBar(bool, const FilterPairs&, int) {}
void CFilterListRibbonBarWnd::SearchReport() {}

FilterListRibbonBarMgr::FilterListRibbonBarMgr(ReportDefTag*) {}
FilterListRibbonBarMgr::~FilterListRibbonBarMgr() = default;
int FilterListRibbonBarMgr::CreateBar(ReportDefTag*) { return 0; }
int FilterListRibbonBarMgr::UpdateBar(ReportDefTag*) { return 0; }
TString FilterListRibbonBarMgr::GetSelectedFilterName() const { return {}; }
bool FilterListRibbonBarMgr::IsFiltersShown() const { return false; }
bool FilterListRibbonBarMgr::IsSearchTxtBoxInFocus() const { return false; }
bool FilterListRibbonBarMgr::RemoveFilter(ReportDefTag*, TString) { return false; }
bool FilterListRibbonBarMgr::ApplyReportBasis(ReportDefTag*, int) { return false; }
void FilterListRibbonBarMgr::SetFocusForSearchTxtBox() {}
FilterPairs FilterListRibbonBarMgr::GetReportFilterSettings(ReportDefTag*) { return {}; }

bool IsReportSearchEnabled(const ReportDefTag*) { return false; }
void RptSearchFindAllRows(ReportTag*, std::set<int>& rows, int, int, int) { rows.clear(); }
void RptResetReportSearch(ReportTag*, ReportDefTag* report, bool clearText) {
    if (!report) return;
    const TString text = clearText ? TString() : report->search.text;
    report->search = {};
    report->search.text = text;
}
int GetDTMCustomizedFiltersReportData(ReportDefTag*, FilterPairs& filters) {
    filters.clear();
    return 0;
}
void SendTrackingEvent(unsigned, const TString&) {}
