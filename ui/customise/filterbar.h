#pragma once
#include "engine/definitions/rptdef.h"
#include "host/windows/panels.h"
// filter bar of a report window; answers its panel's call-backs
class CFilterListRibbonBarWnd : public CFilterListRibbonHostContainer {
public:
    bool CreateBarWindow(ReportDefTag*, bool filtersMayBeShown, const FilterPairs&, int basisState,
                         bool searchOffered),
        PositionBelowToolbars(HWND reportWindow);
    int GetScaledHeight();
    void RefreshBar(bool filtersMayBeShown, const FilterPairs&, int basisState), SearchReport() override;
};
class FilterListRibbonBarMgr {  // owned by the report
public:
    explicit FilterListRibbonBarMgr(ReportDefTag*);
    ~FilterListRibbonBarMgr();
    int CreateBar(ReportDefTag*), UpdateBar(ReportDefTag*);
    TString GetSelectedFilterName() const;
    bool IsFiltersShown() const, IsSearchTxtBoxInFocus() const,
        RemoveFilter(ReportDefTag*, TString filterName), ApplyReportBasis(ReportDefTag*, int basis);
    void SetFocusForSearchTxtBox();
    FilterPairs GetReportFilterSettings(ReportDefTag*);
    std::unique_ptr<CFilterListRibbonBarWnd> barWindow;
};
ReportTest IsReportSearchEnabled;
void RptSearchFindAllRows(ReportTag*, std::set<int>&rows, int first, int last, int caseMode),
    RptResetReportSearch(ReportTag*, ReportDefTag*, bool clearText);
int GetDTMCustomizedFiltersReportData(ReportDefTag*, FilterPairs&);
void SendTrackingEvent(unsigned eventId, const TString& text);
