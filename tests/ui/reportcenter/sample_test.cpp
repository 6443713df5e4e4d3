// Whoever tries the report center on the sample company finds something behind every entry.
#include "app/plugins/reportshelves.h"
#include "app/samplecompany.h"
#include "tests/ui/reportcenter/program.h"
#include "ui/graphs/internal/analyzer.h"

namespace {

class CenterOfTheSample : StartedProgram, public testing::Test {
protected:
    static bool AsksForAnAccount(StandardReportType type) {
        return rpt::IsOneOf(type, {rpt::kMissingChecks, rpt::kReconciliationDiscrepancy});
    }

    // The shop has one currency and no payment service, takes no prepayments and lists no payments on sales.
    static bool HasNothingToShow(StandardReportType type) {
        return rpt::IsOneOf(type, {rpt::kRealizedGainsAndLosses, rpt::kUnrealizedGainsAndLosses,
                                   rpt::kOnlineReceivedPayments, rpt::kOpenAuthorizations,
                                   rpt::kOpenPrepaymentsByCustomer, rpt::kCustomerPaymentsByPaymentItem});
    }

    // A line of a list or a transaction, or an amount that is not zero. Empty reports have titles and totals.
    static bool HasRows(ReportTag* view) {
        for (int row = 0; row < int(view->displayRows.size()); ++row) {
            const RowEntry& entry = view->rows[view->displayRows[row].entry];
            if (entry.kind == RowKind::Title) continue;
            const char* wanted = entry.kind == RowKind::Lines ? "0123456789aeiou" : "123456789";
            for (int column = int(view->tree->rowTitleColumns); column < int(view->cols.size()); ++column) {
                if (std::strpbrk(RptCellText(view, row, column).c_str(), wanted)) return true;
            }
        }
        return false;
    }

    static bool ShowsSomething(HWND window) {
        if (const auto* analyzer = WindowData<graphs::CAnalyzer>(window))
            return std::ranges::none_of(analyzer->graphs, &graphs::CGraph::noData);
        const auto* report = WindowData<ReportDefTag>(window);
        return report && HasRows(report->tree.hRV);
    }

    Today today{"2024-06-18"};
    Company company;
    MessageCollector messages;
};

TEST_F(CenterOfTheSample, EveryEntryOpensShowsRowsAndBecomesTheMostRecent) {
    ASSERT_EQ(FillCompany([] { WriteSampleCompany(); }).Text(), "");
    const ReportShelves shelves;
    ASSERT_GT(shelves.Standard().size(), 200u);
    for (const OfferedReport& entry : shelves.Standard()) {
        const StandardReportType type{unsigned(std::stoi(entry.id.c_str()))};
        if (AsksForAnAccount(type)) continue;
        SCOPED_TRACE((entry.id + " " + entry.title).c_str());
        OpenOfferedReport(entry);
        ProcessPendingMessages();
        EXPECT_TRUE(WMFrontChildWindow());
        EXPECT_EQ(ShowsSomething(WMFrontWindow()), !HasNothingToShow(type));
        EXPECT_EQ(ReportShelves().Recent().value().at(0).id, entry.id);
        while (const HWND window = WMFrontChildWindow()) GlueDisposeWindow(window);
        ProcessPendingMessages();
    }
    for (const ShownMessage& message : messages.Messages())
        EXPECT_THAT(message.text.c_str(), testing::StartsWith("A balance sheet by class"));  // takes longer
}

}  // namespace
