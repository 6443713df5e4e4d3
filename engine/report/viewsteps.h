// What those who gather figures and mark changes ask of a report's view, which stands above them.
//
// ReportInitMod fills the steps in. Until then there are no windows, and each does nothing.
#pragma once
#include "engine/report/rptdef.h"

struct ViewSteps {
    void (*forgetLines)(ReportDefTag* report) = [](ReportDefTag*) {
    };  // kept transaction lines are out of date
    void (*redraw)(ReportDefTag* report) = [](ReportDefTag*) {};
    void (*rebuild)(ReportDefTag* report) = [](ReportDefTag*) {
    };  // its rows and totals, from the cells there are
    // For nodes that an axis added while the cells are filled. False: no room, or another time.
    bool (*makeRoom)(ReportDefTag* report) = [](ReportDefTag*) { return false; };
    void (*lockRow)(const TreeTAG* tree, NodeCount entry) = [](const TreeTAG*, NodeCount) {
    };  // leads nowhere
};
extern ViewSteps viewSteps;
