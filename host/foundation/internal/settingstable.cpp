#include "host/foundation/internal/settingstable.h"

namespace settings {
namespace {

// clang-format off
constexpr Row kRows[] = {
    {"UsabilityEnhancements", "isZoomEnabled", "1", "reports can be zoomed"},
    {"UsabilityEnhancements", "isZoomPersistenceEnabled", "1", "the zoom level is kept for each user"},
    {"UsabilityEnhancements", "IsZoomDisabledForSnapShot", "0", "1: commented reports cannot be zoomed"},
    {"UsabilityEnhancements", "optimizationLevel", "1", "0: a zoom step reads the data again; else it only lays out anew"},
    {"UsabilityEnhancements", "scaleTable", "", "zoom factors on the screen; empty = built in"},
    {"UsabilityEnhancements", "printerScaleTable", "", "zoom factors on paper; empty = built in"},
    {"UsabilityEnhancements", "scaleFactor", "", "first zoom factor; empty = built in"},
    {"UsabilityEnhancements", "IsReportSearchFeatureEnabled", "1", "reports have a search box"},
    {"UsabilityEnhancements", "IsReportSearchEnabledForAll", "1", "every report has one"},
    {"UsabilityEnhancements", "GTMEnabledReportsForSearch", "", "numbers of the report types with a search box when not all have one"},
    {"UsabilityEnhancements", "ReportSearchExpandRows", "1", "collapsed rows are opened before a search"},
    {"UsabilityEnhancements", "IsReportSearchDrawOptimized", "0", "1: moving between hits redraws two rows, else the whole view"},
    {"UsabilityEnhancements", "ReportSearchNoResultsMsg", "", "replaces the message for a search without results"},
    {"UsabilityEnhancements", "ReportSearchExpansionFailureMsg", "", "replaces the message when rows could not be opened"},
    {"UsabilityEnhancements", "isGridPrintingFeatureEnabled", "1", "reports can be printed with a grid"},
    {"UsabilityEnhancements", "isGridPrintingEnabledForAll", "1", "all of them can"},
    {"UsabilityEnhancements", "GTMEnabledReportsForGridPrinting", "", "numbers of the report types with a grid when not all have one"},

    {"HorizontalCollapse", "FeatureEnabled", "1", "customer and class columns collapse"},

    {"InventoryReportEnhancements", "RowCollapseEnabledInventory", "1", "rows of inventory reports collapse"},
    {"InventoryReportEnhancements", "HideCategoryEnabled", "1", "box \"Hide Category\""},

    {"InventoryEnhancements", "DisableCategoryReport", "", "1: no item categories in reports"},
    {"InventoryEnhancements", "EnableLotNumberStockReport", "1", "the report of stock by lot number opens"},
    {"InventoryEnhancements", "EnableTurnoverReport", "1", "the report of inventory turnover opens"},
    {"InventoryEnhancements", "TurnOverWelcomeScreen", "0", "1: an introduction opens before it; there is none"},

    {"NestedView", "SalesByItemSummary", "1", "items stand below their categories in sales by item"},
    {"NestedView", "InvStockStatusByItem", "1", "the same in stock status by item"},
    {"NestedView", "InvValSum", "1", "the same in the inventory valuation summary"},

    {"InvStatusByLotNumber", "IsEnabled", "1", "longer list of columns for stock by lot number"},

    {"AlternateVendors", "EnableAlternateVendorsReport", "1", "column \"Alternate Vendors\", when the company uses them"},

    {"OnlinePayments", "Prefix1", "", "how the memo of a recurring online payment begins; empty = no such service"},
    {"OnlinePayments", "Prefix2", "", "the same for payments by card"},
    {"OnlinePayments", "Prefix3", "", "the same for payments by bank"},

    {"JobByDetailReport", "IsOnlyLineItemFeatureEnabled", "0", "1: the job detail report decides by its items alone whether to leave out empty rows early"},

    {"PRODUCTION_DEFECTS_RETAINEDEARNINGSREPORT", "Enabled", "1", "0: no usage line for closing entries; year ends always follow 28 and 29 February"},

    {"HVC_CPE", "CorrectedAssemblyCalcEnabled", "", "disabled: the older assembly formula"},
    {"HVC_CPE", "ReportOptimization", "", "disabled: reports may start from current balances"},

    {"Information", "IsScheduleEnabled", "true", "false: no scheduled reports"},
    {"Information", "IsBillTrackerEnabled", "true", "false: the bill tracker's command does nothing"},

    {"IEToCEFCore", "AcctWindowCheck", "0", "1: one browser window for all accountant pages"},

    {"PrintRepair", "PrintPDFRepairKillSwitch", "1", "1: a failed PDF gives a plain message, no repair is offered"},

    {"ReportMetrics", "EnableFeature", "1", "the time of every generation goes to the log"},

    {"DTM", "MemorizedReportTracking", "0", "1: usage lines for memorized reports"},

    {"DTM_Instrumentation", "Enabled", "0", "1: the company file keeps when a report was last memorized"},

    {"Features", "cash_accrual_toggle_disabled", "false", "true: no basis toggle in the filter bar"},
    {"Features", "show_filters_disabled", "false", "true: no \"Show Filters\" in the filter bar"},
    {"Features", "CashAccrual", "1", "0: no basis toggle in the filter bar"},
    {"Features", "PREPAYMENTSO_REPORT", "1", "prepayments of sales orders in reports, when the company has some"},
    {"Features", "PREPAYMENTEST_REPORT", "1", "prepayments of estimates in reports, when the company has some"},
    {"Features", "PREPAYMENTDETAILBYCUST_REPORT", "1", "prepayments by customer in reports, when the company has some"},
    {"Features", "DISABLE_CATEGORY_CUSTOM_TXN_DETAIL_RPT", "1", "1: \"Total by\" offers the category"},

    {"MISC", "ENABLECLASSICREPORTTHEME", "N", "Y: classic look"},
    {"MISC", "ENABLEREPORTRIBBONDEBUGGING", "N", "Y: the ribbon's XML goes to the log"},
    {"MISC", "CheckForBSOB", "1", "1: warn when a balance sheet does not balance"},
    {"MISC", "TRANSLINECHUNKSIZE", "5", "megabytes in one piece of a commented report"},

    {"REPORT", "CORRECTED_ASSEMBLY_CALC", "0", "1: the older assembly formula"},

    {"INSIGHTS", "TabVisible", "1", "0: report commands ignore their arguments"},

    {"SHOWFILTERSPANEL", "BLOCKCASHACCRUALTOGGLE", "0", "1: no basis toggle in the filter bar"},

    {"COMMENTED_REPORT", "MAXSNAPSHOTROWS", "15000", "above so many rows the user is asked; 0 = never"},

    {"DPI", "BLOCKDPI", "0", "1: no scaling to the screen's resolution"},

    {"Vorsile_Config", "CommunityVisible", "0", "contributed reports; there is no such service here"},
    {"Vorsile_Config", "LuceneIndexVersion", "4", "the same"},
    {"Vorsile_Config", "PageSize", "500", "the same"},
    {"Vorsile_Config", "ReadOn", "1", "the same"},
    {"Vorsile_Config", "RefreshInterval", "60", "the same"},
    {"Vorsile_Config", "UpdateDownloadCountOnServer", "1", "the same"},
    {"Vorsile_Config", "WebserviceUrl", "", "the same"},
    {"Vorsile_Config", "WriteOn", "1", "the same"},

    {"debugging", "DisableReportsReadAhead", "0", "1: open reports do not read ahead while the program is idle"},
    {"debugging", "DisableExportOrPrintCache", "0", "1: printing and exporting use no cache"},
    {"debugging", "Cache_On", "", "line caches of reports; _ and a cache's name behind the key sets one cache alone"},
    {"debugging", "Cache_MaxSize", "", "most lines in a cache"},
    {"debugging", "Cache_Horizon", "", "seconds that a line stays"},
    {"debugging", "Cache_Path", "", "file to which the caches add their statistics"},

    {"Format", "DecimalPoint", ".", "how numbers and dates are written"},
    {"Format", "GroupSeparator", ",", "between groups of three digits; a comma, point or apostrophe, or nothing"},
    {"Format", "DateOrder", "MDY", "MDY, DMY or YMD"},
    {"Format", "DateSeparator", "/", "one character"},
    {"Format", "FirstDayOfWeek", "0", "0 Sunday to 6 Saturday"},

    {"Appearance", "CombinedGraphs", "1", "graphs of one kind share a window; 0: each has its own"},
    {"Appearance", "HighContrast", "", "1: high contrast, 0: never; empty = as the desktop"},
    {"Appearance", "LightSwitchTheme", "0", "1: new reports keep to the built-in fonts until others are chosen"},

    {"1099", "CardMarks", "card,debit", "payments whose number begins like this were made by card"},

    {"Output", "Folder", "", "where exports are proposed; empty = where you saved last, or your documents"},

    {"UsageLog", "On", "0", "1: what is used goes to usage.log"},

    {"Log", "Level", "2", "least level written, 1 (everything) to 6"},
    {"Log", "Metrics", "1", "0: no lines about times and sizes"},
    {"Log", "ToStderr", "0", "1: a copy goes to the error output"},

    {"Resources", "Folder", "", "files here win over the built-in texts and tables"},

    {"Schedule", "Program", "", "program of the hourly task; empty = this program"},
};
// clang-format on

}  // namespace

std::span<const Row> Table() { return kRows; }

}  // namespace settings
