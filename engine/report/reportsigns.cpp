#include "engine/report/reportsigns.h"

#include "engine/report/reportkeys.h"
#include "engine/report/rptdef.h"
#include "host/shell/reporttypes.h"

bool ShowsAsPosted(StandardReportType type) {
    return DDM::HasProperty(type, DDM::ReportKeyTag::PlainTotalNodes);
}

bool AxisDecidesSigns(const ReportDefTag* report, AxisType axisID, bool isRows) {
    const StandardReportType type = report->stdReportType;
    const bool isDetail = report->reportType == RT_TRANS, isSummary = report->reportType == RT_SUMMARY;
    const bool isStatement = axisID == axis::kBalanceSheet || axisID == axis::kIncomeExpense;
    const bool isItems = axisID == axis::kItems || axisID == axis::kItemTypes;
    const bool isCustom =
        rpt::IsOneOf(type, {rpt::kCustomSummary, rpt::kCustomSummaryOfMenu, rpt::kCustomDetail});
    if (!isDetail && !isSummary) return true;
    const bool isReversed = isDetail && report->bits.Has(RptBit::ReverseSigns);  // would be turned back
    if (isReversed && (isStatement || isItems || axisID == axis::kTaxLines)) return false;
    if (isCustom) return true;
    if (isSummary && (isItems || axisID == axis::kTaxLines)) return isRows;
    if (isItems) return rpt::IsOneOf(type, {rpt::kSalesByItemDetail, rpt::kOpenSalesOrdersByItem});
    return axisID != axis::kTaxLines || type == rpt::kIncomeTaxDetail;
}
