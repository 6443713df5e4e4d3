// The filter bar above a report: which filters are set, the cash/accrual toggle, and the search in the
// report.
#pragma once
#include "engine/definitions/rptdef.h"
#include "host/windows/panels.h"

// The bar's window; answers its panel's calls.
class CFilterListRibbonBarWnd : public CFilterListRibbonHostContainer {
public:
    bool CreateBarWindow(ReportDefTag* report, bool filtersMayBeShown, const FilterPairs& filters,
                         int basisState, bool searchOffered);
    bool PositionBelowToolbars(HWND reportWindow);
    int GetScaledHeight();
    void RefreshBar(bool filtersMayBeShown, const FilterPairs& filters, int basisState);
    void SearchReport() override;
};

// Owned by the report.
class FilterListRibbonBarMgr {
public:
    explicit FilterListRibbonBarMgr(ReportDefTag* report);
    ~FilterListRibbonBarMgr();
    int CreateBar(ReportDefTag* report);  // its height; 0: none was made
    int UpdateBar(ReportDefTag* report);
    TString GetSelectedFilterName() const;
    bool IsFiltersShown() const;
    bool IsSearchTxtBoxInFocus() const;
    bool RemoveFilter(ReportDefTag* report, TString filterName);
    bool ApplyReportBasis(ReportDefTag* report, int basis);
    void SetFocusForSearchTxtBox();
    FilterPairs GetReportFilterSettings(ReportDefTag* report);

    std::unique_ptr<CFilterListRibbonBarWnd> barWindow;
};

bool IsReportSearchEnabled(const ReportDefTag* report);
void RptSearchFindAllRows(ReportTag* view, std::set<int>& rows, int first, int last, int caseMode);
void RptResetReportSearch(ReportTag* view, ReportDefTag* report, bool clearText);
int GetDTMCustomizedFiltersReportData(ReportDefTag* report, FilterPairs& filters);
void SendTrackingEvent(unsigned eventId, const TString& text);
