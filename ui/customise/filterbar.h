// The filter bar above a report: which filters are set, the cash/accrual toggle, and the search box.
//
// What the bar changes goes through the pages of Modify Report, run without a form, so that it changes the
// report exactly as the dialog would. The search itself is in reportsearch.h.
#pragma once
#include "engine/manager/filterbarswitches.h"
#include "engine/report/rptdef.h"
#include "host/windows/panels.h"
#include "ui/customise/reportsearch.h"

// What the bar's toggle shows.
enum BasisToggleState : int { kNoBasisToggle = 0, kToggleOnCash = 1, kToggleOnAccrual = 2 };

// The bar's window; answers its panel's calls.
class CFilterListRibbonBarWnd : public CFilterListRibbonHostContainer {
public:
    // Hidden until it is placed. False: the report has no window.
    [[nodiscard]] bool CreateBarWindow(ReportDefTag* report, bool filtersMayBeShown,
                                       const FilterPairs& filters, BasisToggleState basis,
                                       bool searchOffered);
    void RefreshBar(bool filtersMayBeShown, const FilterPairs& filters, BasisToggleState basis);
    bool PositionBelowToolbars(HWND reportWindow);  // and shows it; false without a window
    int GetScaledHeight() const;                    // at the screen's resolution
    const TString& GetSelectedFilterName() const { return selectedFilter_; }  // that was clicked last

    bool ShowFilters(const TString& filterName) override;  // opens Modify Report on that filter
    bool RemoveFilter(const TString& filterName) override;
    bool OnHeightChanged(int unused, int height) override;
    bool LogUsage(const TString& text) override;
    bool ToggleReportBasis(TString basis) override;

    // Starts a search, which SearchReport carries out a message later; the same text with Enter goes to the
    // next hit, an empty one ends the search.
    void TriggerSearch(const TString& text, bool withEnter) override;
    void SearchReport() override;
    void NavigateSearch(const TString& direction) override;  // "DN": down, else up

private:
    RECT PlaceBelowToolbars() const;
    ReportTag* ViewForInput() const;  // null: none, or it is busy
    void StartSearch(const TString& text, bool withEnter);
    void ShowFirstHit();
    void MoveToHit(bool down);

    ReportDefTag* report_ = nullptr;
    TString selectedFilter_;
    int height_ = 0;                                      // at 96 dots per inch
    bool redrawsAll_ = false;                             // when moving between hits
    TString noResultsMessage_, expansionFailureMessage_;  // empty: the program's own
};

// Owned by the report.
class FilterListRibbonBarMgr {
public:
    explicit FilterListRibbonBarMgr(ReportDefTag* report);
    ~FilterListRibbonBarMgr();
    bool CreateBar(ReportDefTag* report);  // and shows it; false: none was made
    void UpdateBar(ReportDefTag* report);

    TString GetSelectedFilterName() const;
    bool IsFiltersShown() const;
    bool IsSearchTxtBoxInFocus() const;
    void SetFocusForSearchTxtBox();

    // Names and settings of the active filters; of two with one name the first.
    static FilterPairs GetReportFilterSettings(ReportDefTag* report);
    // Has the report computed anew without it. Of a locked one the user is told; an unknown name does
    // nothing.
    static void RemoveFilter(ReportDefTag* report, const TString& filterName);
    // Makes the report's settings and columns follow a basis.
    static void ApplyReportBasis(ReportDefTag* report, ReportBasisTag basis);

    std::unique_ptr<CFilterListRibbonBarWnd> barWindow;
};

// Adds the active filters in the form in which other programs take them over: list elements by record number.
// Names that are there keep their value. 1: done, 0: failed and logged.
int GetDTMCustomizedFiltersReportData(ReportDefTag* report, FilterPairs& filters);
