/*
 * Opens every list and stock report of a freshly made sample company, then checks that it has rows
 * and that sorting it differently loses or adds none. The loop walks the report numbers, a filter
 * drops the types that don't belong here, and each remaining report is turned into a bag of text
 * lines before and after each sort order is applied. The bag ignores order but counts duplicates,
 * so two texts match exactly when one is a rearrangement of the other.
 */
#include <gtest/gtest.h>

#include "app/samplecompany.h"
#include "engine/manager/rptmgr.h"
#include "host/foundation/settings.h"
#include "reports/lists/lrptmgr.h"
#include "tests/support/company.h"
#include "tests/support/openreport.h"
#include "ui/window/sortlists.h"

namespace {

bool IsListOrStockReport(StandardReportType type) {
    // These ask for their customer or number first.
    if (rpt::IsOneOf(type, {rpt::kTransactionListBySerialNumber, rpt::kTransactionListByLotNumber,
                            rpt::kPriceListForCustomer, rpt::kStockStatusByLocation}))
        return false;
    const CreateReportFuncsTag* row = RptListFind(type);
    if (row && row->defSize == ReportDefSize::ListReportDefTag) return true;
    // These types count although their table row, if they have one, isn't sized as a list report.
    // The range up to kShortageBySite also needs a table row, so numbers in it without one are
    // skipped.
    return (type >= rpt::kStockStatusByItem && type <= rpt::kFormerInventoryWorksheet) ||
           (type >= rpt::kUnitOfMeasureSetListing && type <= rpt::kSalesTaxItemListing) ||
           (type >= rpt::kSerialNumbersInStock && type <= rpt::kShortageBySite && row) ||
           rpt::IsOneOf(type,
                        {rpt::kStockStatusBySite, rpt::kValuationSummaryBySite, rpt::kQuantityOnHandBySite,
                         rpt::kInventoryAgingSummary, rpt::kInventoryAgingDetail,
                         rpt::kInventoryExpirationStatus, rpt::kStockStatusByLotNumber,
                         rpt::kInventoryTurnoverByItem, rpt::kSalesOrdersLinkedToPurchaseOrders,
                         rpt::kFixedAssetListing, rpt::kProjectStatus, rpt::kProjectContactList});
}

std::multiset<std::string> RowsOf(const OpenReport& open) {
    std::multiset<std::string> rows;
    std::istringstream text(open.Text());
    for (std::string row; std::getline(text, row);) rows.insert(row);
    return rows;
}

TEST(SampleCompany, EveryListAndStockReportHasRowsAndKeepsThemInEveryOrder) {
    const Today today("2024-06-18");
    const Util::TString path = GetUserFolder(UserFolder::Data) + "stock.wzw";
    ASSERT_EQ(CreateSampleCompany(path).Text(), "");
    ASSERT_TRUE(CompanyFile::Open(path, {}, false, OpenMode::Silent).Succeeded());
    const OpenReport starts(rpt::kTrialBalance);
    for (unsigned number = 0; number <= rpt::kSalesOrdersLinkedToPurchaseOrders; ++number) {
        const StandardReportType type{number};
        if (!IsListOrStockReport(type)) continue;
        SCOPED_TRACE(number);
        OpenReport open(type);
        EXPECT_GT(open.report->hRowAxis->nodes[0].txCount, 0u);
        const std::multiset<std::string> rows = RowsOf(open);
        auto* list = dynamic_cast<ListReportDefTag*>(open.report);
        // Past this point a report needs sort choices to try. One that is neither a list nor of
        // these two types has been checked for rows and is done.
        if (!list && open.report->reportType != RT_TRANS && open.report->reportType != RT_INV_DETAIL)
            continue;
        const PickListPtr orders =
            list ? BuildEdListReportSortingPickList(list) : BuildTxReportSortingPickList(open.report);
        for (const PickItem& order : orders->items) {
            open.Change([&](ReportDefTag& report) {
                // A list takes its order from both calls, other reports from sortBy alone.
                report.sortBy = TxRptSortByTag(order.id);
                if (list) SetListSortBy(list, order.id, true);
            });
            EXPECT_EQ(RowsOf(open), rows) << order.text.c_str();
        }
    }
}

}  // namespace
