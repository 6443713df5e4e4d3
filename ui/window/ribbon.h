// A ribbon in the place of a report's two toolbars.
//
// The ribbon belongs to whoever embeds the report window. It gets a description of the controls to show, and
// hands the user's choices back through the procedures below.
#pragma once
#include "engine/report/rptdef.h"

struct RibbonHost {
    virtual ~RibbonHost() = default;
    virtual ReportDefTag* Report() const = 0;  // null: none yet
    virtual HWND Window() const = 0;
    virtual void Describe(const TString& xml) = 0;  // the whole ribbon anew
    virtual void FitContent() = 0;                  // after its window has changed its size
};

// The description: two tabs with their groups and controls, taken from the report's toolbars. `changed`:
// controls to read again, each by bar (0 button bar, 1 layout toolbar) and number.
class ReportToolbarContentProvider {
public:
    void Initialize(ReportDefTag* report);
    void SetUpdates(std::vector<std::pair<int, int>> changed) { changed_ = std::move(changed); }
    void Write(TString& text) const;

private:
    using ControlId = std::pair<int, int>;

    ReportDefTag* report_ = nullptr;
    std::map<ControlId, struct FormObjTag*> objects_;
    std::vector<ControlId> changed_;
};

// For the host application: the user's choices, always answered with 0.
int RibbonRptDateRange(ReportDefTag* report, unsigned long range);
int RibbonRptFromDate(ReportDefTag* report, int day, int month, int year);
int RibbonRptToDate(ReportDefTag* report, int day, int month, int year);
int RibbonRptKiroControlBasis(ReportDefTag* report, unsigned long basis);
int RibbonRptShowColumns(ReportDefTag* report, unsigned long axis);
