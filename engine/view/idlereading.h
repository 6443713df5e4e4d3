// Reading ahead: while nobody does anything, the lines below the visible ones are built, so that scrolling is
// fast.
#pragma once
#include "engine/report/rptdef.h"

// Builds lines of visible transaction reports while the program is idle, the front window first.
class RptReadAheadManager {
public:
    static RptReadAheadManager& Instance();
    void DoesReportWantToReadAhead(ReportTag* view);  // adds it; reports without lines are left out
    void RemoveReport(ReportTag* view);
    bool OnIdle();  // always false: it works on a timer
    bool ShouldYield();

private:
    void Arm(std::uint32_t milliseconds);
    void Disarm();
    void Work();
    bool ReadAheadIn(HWND window);  // true: there is more to do

    std::vector<ReportTag*> views_;
    std::uint64_t timer_ = 0;
    std::uint32_t start_ = 0;  // of the work under way, in ticks
};

// A switch for debugging, read once.
bool IsReportReadAheadDisabled();
