// The button bar across the top of a report window.
//
// The report's type and kind choose one of the bar forms; every button has one number on all of them, which a
// ribbon uses too.
#pragma once
#include "engine/report/rptdef.h"

namespace buttonbar {

enum Object : short {
    kCustomize = 1,
    kHeader = 2,
    kCollapseRows = 3,
    kPlainPrint = 4,
    kMemorize = 5,
    kRefresh = 6,
    kExport = 7,
    kClassifyCash = 8,
    kSortBy = 9,
    kSortDirection = 10,
    kShareTemplate = 16,
    kCreateOrders = 17,
    kComment = 18,
    kSave = 19,
    kHelp = 20,
    kCollapseColumns = 21,
    kZoom = 38,
    kZoomLabel = 40,
    kSites = 3553
};

// The form of the bar that a report gets.
short ChooseForm(const ReportDefTag* report);
inline constexpr short kCommentedReportForm = 19817;
bool HasSortControls(short form);
bool HasZoom(short form);

// Runs a button's command; buttons without one do nothing. `regenerated`: the report has just been computed
// anew.
void RunCommand(ReportDefTag* report, short object, bool regenerated);

}  // namespace buttonbar

void RptToggleHeader(ReportDefTag* report);
void SetColumnCollapseTitle(ReportDefTag* report);
