// Sends a report's rows to the open job, strip by strip, and makes the report fit a number of pages.
#pragma once
#include "output/internal/printcolumns.h"

class PrintBody {
public:
    // False: the report's columns cannot be printed.
    PrintBody(PrintRun& run, bool shading);
    bool Prepare();

    // Fits the report into the pages that the job asks for, then prints it. False: printing must stop.
    bool Print();

private:
    void FitToPages();
    void FitRowsToPages(int pages, int wanted);
    int CountPages();
    void ScaleColumns();
    bool PrintStrip(struct PageBreakState& breaks, class PrintLines& lines, const ColumnStrip& strip);

    PrintRun& run;
    const bool shading;
    ReportTableRecorder recorder;
    PrintColumns columns;
    double widthFactor = 1;  // with which the columns fit the pages side by side
};
