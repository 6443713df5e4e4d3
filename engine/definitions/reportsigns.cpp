#include "engine/definitions/reportsigns.h"

#include "engine/definitions/ddm.h"

bool ShowsAsPosted(StandardReportType type) {
    return rpt::IsOneOf(type,
                        {rpt::kItemKiroReport, rpt::kFixedAssetItemKiroReport, rpt::kPurchasesByItemSummary,
                         rpt::kPurchasesByItemDetail, rpt::kPurchasesByVendorSummary,
                         rpt::kPurchasesByVendorDetail, rpt::kSalesTaxRevenueSummary}) ||
           HasProperty(type, DDM::ReportKeyTag::PlainTotalNodes);
}

bool AxisDecidesSigns(const ReportDefTag* report, AxisType axisID, bool isRows) {
    const StandardReportType type = report->stdReportType;
    const bool isDetail = report->reportType == RT_TRANS, isSummary = report->reportType == RT_SUMMARY;
    const bool isStatement = axisID == axis::kBalanceSheet || axisID == axis::kIncomeExpense;
    const bool isItems = axisID == axis::kItems || axisID == axis::kItemTypes;
    const bool isCustom =
        rpt::IsOneOf(type, {rpt::kCustomSummary, rpt::kCustomSummaryOfMenu, rpt::kCustomDetail});
    if (isCustom || (!isDetail && !isSummary)) return true;
    if (isSummary && (isItems || axisID == axis::kTaxLines)) return isRows;
    if (isItems) return rpt::IsOneOf(type, {rpt::kSalesByItemDetail, rpt::kOpenSalesOrdersByItem});
    if (axisID == axis::kTaxLines) return type == rpt::kIncomeTaxDetail;
    // What the report turns as a whole would be turned back.
    return !isStatement || !isDetail || !report->bits.Has(RptBit::ReverseSigns);
}
