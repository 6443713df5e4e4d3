#include <gtest/gtest.h>

#include "app/samplecompany.h"
#include "engine/report/reportkeys.h"
#include "engine/view/reporttext.h"
#include "host/forms/toolbar.h"
#include "host/foundation/settings.h"
#include "host/shell/reporttypes.h"
#include "host/windows/window.h"
#include "reports/lists/lrptmgr.h"
#include "tests/support/company.h"
#include "tests/support/editedelements.h"
#include "tests/support/richcompany.h"
#include "tests/support/shownreport.h"
#include "ui/window/sortlists.h"
#include "ui/window/viewinput.h"

namespace {

bool IsListOrStockReport(StandardReportType type) {
    // These ask for their customer or number first.
    if (rpt::IsOneOf(type, {rpt::kTransactionListBySerialNumber, rpt::kTransactionListByLotNumber,
                            rpt::kPriceListForCustomer, rpt::kStockStatusByLocation}))
        return false;
    const CreateReportFuncsTag* row = RptListFind(type);
    if (row && row->defSize == ReportDefSize::ListReportDefTag) return true;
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

std::multiset<std::string> RowsOf(const ShownReport& open) {
    std::multiset<std::string> rows;
    std::istringstream text(open.Text());
    for (std::string row; std::getline(text, row);) rows.insert(row);
    return rows;
}

// The texts of a column, for each group of lines.
std::map<NodeCount, std::vector<std::string>> ColumnOf(const ShownReport& open, const TString& title) {
    ReportTag* view = open.view();
    const auto column = std::ranges::find_if(
        view->cols, [&](const ColEntry& each) { return each.titles[0] && *each.titles[0] == title; });
    std::map<NodeCount, std::vector<std::string>> groups;
    for (int row = 0; row < int(view->displayRows.size()) && column != view->cols.end(); ++row) {
        const RowEntry& entry = view->rows[view->displayRows[row].entry];
        if (entry.kind == RowKind::Lines)
            groups[entry.node].emplace_back(RptCellText(view, row, int(column - view->cols.begin())).c_str());
    }
    return groups;
}

// What a cell shows, as a number; blank ones come first. None: the column holds other texts.
std::optional<double> NumberOf(std::string text) {
    if (text.empty()) return std::numeric_limits<double>::lowest();
    std::erase(text, ',');
    int month = 0, day = 0, year = 0, end = 0;
    if (std::sscanf(text.c_str(), "%d/%d/%d%n", &month, &day, &year, &end) == 3 && end == int(text.size()))
        return year * 10000 + month * 100 + day;
    char* rest = nullptr;
    const double number = std::strtod(text.c_str(), &rest);
    return *rest == 0 || *rest == '%' ? std::optional(number) : std::nullopt;
}

bool IsOutOfOrder(const std::vector<std::string>& texts) {
    std::vector<double> numbers;
    for (const std::string& text : texts) {
        const std::optional<double> number = NumberOf(text);
        if (!number) return false;
        numbers.push_back(*number);
    }
    return !std::ranges::is_sorted(numbers);
}

TEST(SampleCompany, EveryListAndStockReportHasRowsAndSortsThemByEveryColumn) {
    const Today today("2024-06-18");
    const Util::TString path = GetUserFolder(UserFolder::Data) + "stock.wzw";
    StartEngineOnce();
    ASSERT_EQ(CreateSampleCompany(path).Text(), "");
    ASSERT_TRUE(CompanyFile::Open(path, {}, false, OpenMode::Silent).Succeeded());
    for (const auto& [type, facts] : DDM::DescribedTypes()) {
        if (!IsListOrStockReport(type)) continue;
        SCOPED_TRACE(int(type));
        ShownReport open(type);
        EXPECT_GT(open.report->hRowAxis->nodes[0].txCount, 0u);
        const std::multiset<std::string> rows = RowsOf(open);
        auto* list = dynamic_cast<ListReportDefTag*>(open.report);
        if (!list && open.report->reportType != RT_TRANS && open.report->reportType != RT_INV_DETAIL)
            continue;
        // The bars of these offer no order.
        const bool oneOrder =
            rpt::IsOneOf(type, {rpt::kFifoCostLotHistoryByItem, rpt::kPriceRulesByCustomer});
        const PickListPtr orders =
            list ? BuildEdListReportSortingPickList(list) : BuildTxReportSortingPickList(open.report);
        for (const PickItem& order : orders->items) {
            const auto sorted = [&](bool descending) {
                open.Change([&](ReportDefTag& report) {
                    report.sortBy = TxRptSortByTag(order.id);
                    report.transColumnTotals.Set(TxTotalBit::SortDescending, descending);
                    if (list) SetListSortBy(list, order.id, descending);
                });
                return ColumnOf(open, order.text);
            };
            auto turned = sorted(false);
            for (auto& [group, texts] : turned) {
                EXPECT_FALSE(!oneOrder && IsOutOfOrder(texts))
                    << order.text.c_str() << ": " << testing::PrintToString(texts);
                std::ranges::reverse(texts);
            }
            const auto downwards = sorted(true);
            if (!oneOrder) {
                EXPECT_EQ(downwards, turned) << order.text.c_str();
            }
            EXPECT_EQ(RowsOf(open), rows) << order.text.c_str();
        }
    }
}

std::string RowText(ReportTag* view, int row) {
    const TString* title = view->rows[view->displayRows[row].entry].title;
    std::string text = title ? title->c_str() : "";
    for (int column = 0; column < int(view->cols.size()); ++column) {
        const TString cell = RptCellText(view, row, column);
        if (!cell.IsEmpty()) text += (text.empty() ? "" : " ") + std::string(cell.c_str());
    }
    return text;
}

// What the Enter key opens on the first row of figures that holds `text`: the element that is edited, or the
// titles of the windows, of a report with its last row. Columns count from the right.
std::string Behind(StandardReportType type, const char* text, int column) {
    const ShownReport open(type);
    ReportTag* view = open.view();
    const auto isWanted = [&](int row) {
        return view->rows[view->displayRows[row].entry].kind != RowKind::Title &&
               RowText(view, row).find(text) != std::string::npos;
    };
    for (view->curRow = 0; !isWanted(view->curRow);)
        if (++view->curRow == int(view->displayRows.size())) return "no such row";
    if (open.report->reportType == RT_SUMMARY) view->curCol = int(view->cols.size()) - 1 - column;
    const HWND before = WMFrontWindow();
    const EditedElements edited;
    RepViewKiroZoomCurrentCell(view);
    ProcessPendingMessages();
    std::string opened = edited.names;
    while (WMFrontWindow() && WMFrontWindow() != before) {
        opened += (opened.empty() ? "" : "; ") + std::string(WMGetTitle(WMFrontWindow()).c_str());
        if (const auto* report = WindowData<ReportDefTag>(WMFrontWindow()))
            opened += ": " + RowText(report->tree.hRV, int(report->tree.hRV->displayRows.size()) - 1);
        GlueDisposeWindow(WMFrontWindow());
        ProcessPendingMessages();
    }
    return opened;
}

TEST(SampleCompany, ListAndStockReportsOpenWhatIsBehindARow) {
    const RichCompany company;
    const std::string soil = "Inventory Item KiroReport: TOTAL As Of 03/15/2024 ";
    const struct {
        StandardReportType type;
        const char* row;
        std::string opens;
        int column = 0;
    } cases[] = {
        {rpt::kCustomerContactList, "Baker Cafe", "\"Baker Cafe\""},
        {rpt::kUnitSetsWithRelatedUnits, "dozen", "\"Count\""},
        {rpt::kToDoNotes, "spring", "\"Ask about the spring planting\""},
        {rpt::kInventoryTurnoverByItem, "Trowel", "\"Trowel\""},
        {rpt::kPriceRulesByCustomer, "Hotel Pots", "\"Hotel Pots\""},
        {rpt::kNegativeInventoryListing, "Trowel", "Inventory Valuation Detail: TOTAL -2 ea -8.00"},
        {rpt::kValuationSummary, "Potting Soil", "Inventory Valuation Detail: TOTAL 19 ea 57.00"},
        {rpt::kValuationDetail, "Inventory Adjustment", "Inventory Adjustment"},
        // 30 bags came to the greenhouse, 12 of them went to the shop, where one is left.
        {rpt::kPhysicalInventoryWorksheet, "Potting Soil", soil + "19 ea"},
        {rpt::kStockStatusByItem, "Potting Soil", soil + "19 ea"},
        {rpt::kStockStatusBySite, "Potting Soil", soil + "18 ea"},
        {rpt::kQuantityOnHandBySite, "Potting Soil", soil + "1 ea", 2},
        {rpt::kQuantityOnHandBySite, "Potting Soil", soil + "19 ea"},
        {rpt::kInventoryAgingSummary, "Herb Seeds", "Inventory Aging Detail: 01/25/2024 72.00 60 50 31 - 60",
         4},
        {rpt::kInventoryAgingSummary, "Herb Seeds", "Inventory Aging Detail: 02/14/2024 12.00 10 30 0 - 30"},
        {rpt::kFifoCostLotHistoryByItem, "Inventory Adjustment", "Inventory Adjustment; Check"},
        {rpt::kTransactionListByLotNumber, "H-102", "Check"},
        {rpt::kSalesOrdersLinkedToPurchaseOrders, "P-T1", "Purchase Order P-T1"},
    };
    for (const auto& each : cases)
        EXPECT_EQ(Behind(each.type, each.row, each.column), each.opens) << each.type;
}

TEST(SampleCompany, ListsSayThatTheyAreInTheirOwnOrder) {
    constexpr short kSortBy = 9;
    const RichCompany company;
    const ShownReport list(rpt::kCustomerContactList, "", "", ShownReport::kWithBars);
    EXPECT_EQ(FormObjGetText(ToolbarGetObjHandle(list.report->hButtonBar, kSortBy)), "Default");
}

}  // namespace
