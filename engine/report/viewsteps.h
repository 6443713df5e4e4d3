// What those who gather figures and mark changes ask of a report's view, which stands above them.
//
// ReportInitMod fills the steps in. Until then there are no windows, and each does nothing.
#pragma once
#include "engine/report/rptdef.h"

struct ViewSteps {
    // The transaction lines that the view keeps are out of date.
    void (*forgetLines)(ReportDefTag* report) = [](ReportDefTag*) {};
    void (*redraw)(ReportDefTag* report) = [](ReportDefTag*) {};
    // Its rows and totals, from the cells there are.
    void (*rebuild)(ReportDefTag* report) = [](ReportDefTag*) {};
    // For nodes that an axis added while the cells are filled. False: no room, or another time.
    bool (*makeRoom)(ReportDefTag* report) = [](ReportDefTag*) { return false; };
    // Nothing opens behind the row.
    void (*lockRow)(const TreeTAG* tree, NodeCount entry) = [](const TreeTAG*, NodeCount) {};
};
extern ViewSteps viewSteps;
