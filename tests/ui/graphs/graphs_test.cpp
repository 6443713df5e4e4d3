// Graphs as their user meets them: opened by commands, read, clicked, and kept current.
#include "ui/graphs/graphs.h"

#include <filesystem>
#include <ranges>

#include "app/samplecompany.h"
#include "engine/definitions/standardreports.h"
#include "engine/report/siblingproxies.h"
#include "host/business/budgets.h"
#include "host/foundation/settings.h"
#include "host/output/printservice.h"
#include "host/shell/savedactions.h"
#include "tests/ui/reportcenter/program.h"
#include "ui/graphs/internal/charts.h"
#include "ui/graphs/internal/window.h"

namespace {

using namespace graphs;
using testing::ElementsAre;

// Numbers of toolbar buttons. kIncome sits on a toolbar of its own, which Press takes into
// account.
enum Button : short { kByCustomer = 2, kNextGroup = 90, kDates = 92, kAsOf = 93, kIncome = 1001 };

// The program is the first base, so it is running before the members are built and is taken down
// after them.
class Graphs : StartedProgram, public testing::Test {
protected:
    ~Graphs() override {
        // Windows go first, while the company they show still exists. The form driver and the
        // layout setting outlive a single test and are put back here.
        CloseAll();
        SetFormDriver({});
        SetSetting("Appearance", "CombinedGraphs", "1");
        // No graph test expects a message, so any that was collected fails the test, whatever else
        // it checked.
        for (const ShownMessage& message : messages.Messages()) ADD_FAILURE() << message.text.c_str();
    }

    // January 2024 has income of 1,250.50 and expenses of 499.99, February 800.00 and 400.00.
    // Together that is 2,050.50 and 899.99, the totals that many expectations use. The deposit of
    // 2023 matters only when the dates are moved back.
    void EnterTwoMonths() {
        company.Deposit("2024-01-10", {{"Sales", 1000_usd}});
        company.Account("Service", AccntTypeType::Income);
        company.Deposit("2024-01-20", {{"Service", 250.50_usd}});
        company.Deposit("2024-02-10", {{"Sales", 800_usd}});
        company.Deposit("2023-01-15", {{"Sales", 1250_usd}});
        company.Check("Miller", "2024-01-25", {{"Rent", 400_usd}});
        company.Check("Miller", "2024-01-28", {{"Utilities", 99.99_usd}});
        company.Check("Miller", "2024-02-25", {{"Rent", 400_usd}});
    }

    void Budget2024() {
        std::vector<BudgetRow> plan;
        // Income is planned as a negative amount and expense as a positive one. Service and
        // Utilities have actual amounts but no plan, which the test of variances needs.
        for (const auto& [account, monthly] : {std::pair("Sales", -900), {"Rent", 450}}) {
            plan.push_back({company.Account(account).GetRecNum(), 0, 0, {}});
            plan.back().months.fill(Double2Bal(monthly, 0));
        }
        ASSERT_TRUE(SaveBudget(EncodeBudgetHeaderRecNum(kBudgetAccounts, kBudgetProfitAndLoss, 2024), plan));
    }

    static CAnalyzer& Front() {
        // Opening, closing and recomputing may still be waiting in the queue; the window in front
        // is known only after that.
        ProcessPendingMessages();
        CAnalyzer* analyzer = WindowData<CAnalyzer>(WMFrontWindow());
        // Thrown and not just reported, because callers use the reference at once. The test
        // framework turns the exception into a failure.
        if (!analyzer) throw std::runtime_error("no graph is in front");
        // Paints now, so that the regions used to find elements with the mouse match the current
        // data.
        UpdateWindow(analyzer->window);
        return *analyzer;
    }
    static CAnalyzer& Open(int analyzer) {
        EXPECT_TRUE(GraphCreateWindows(analyzer, nullptr));
        return Front();
    }
    // Asks for the first window anew on each round, since closing one may take others with it.
    static void CloseAll() {
        while (const HWND window = WMFrontChildWindow()) GlueDisposeWindow(window);
        ProcessPendingMessages();
    }
    static int WindowCount() {  // with the hidden reports
        ProcessPendingMessages();
        int count = 0;
        for (HWND window = WMFrontChildWindow(); window; window = WMNextWindow(window)) ++count;
        return count;
    }
    static void Press(short button) {
        ToolbarTag* bar = button == kIncome ? Front().incomeToolbar : Front().toolbar;
        EXPECT_TRUE(FormUserClicks(ToolbarGetFormMgr(bar), button));
        // Called for its effect: it handles the messages that the click caused and paints the
        // result.
        Front();
    }

    // A point at which that element lies on top; none when it is too thin for the mouse.
    static std::optional<Point> PointOf(CGraph& graph, std::size_t series, std::size_t group) {
        const Region& region = graph.regions.at(graph.RegionIndex(series, group));
        for (int y = graph.plot.top; y <= graph.plot.bottom; y += 3) {
            for (int x = graph.plot.left; x < graph.plot.right; x += 4) {
                if (!region.Contains({x, y})) continue;
                // GraphHitTest reads the point from the analyzer, so it must be set before the
                // call.
                graph.analyzer->clickPoint = {x, y};
                const auto hit = GraphHitTest(*graph.analyzer);
                if (hit && hit->series == series && hit->group == group) return Point{x, y};
            }
        }
        return std::nullopt;
    }
    static void Mouse(WindowsMessageTag message, CGraph& graph, std::size_t series, std::size_t group,
                      int keys = 0) {
        // value() throws when the element offers no point, so a test cannot go on with a click
        // that went nowhere.
        SendMessage(graph.analyzer->window, message, std::uint64_t(keys),
                    PointParam(PointOf(graph, series, group).value()));
        ProcessPendingMessages();
    }
    // Returns the first graph of the window that the double click brought to the front. The
    // reference holds only until that window closes.
    static CGraph& Zoom(CGraph& graph, std::size_t series, std::size_t group) {
        Mouse(WM_LBUTTONDBLCLK, graph, series, group);
        return Front().graphs.front();
    }

    // One line for each group, with the values of its series in order, such as "Jan 2024: 1,250.50
    // 499.99".
    static Texts Bars(const CGraph& graph) {
        Texts groups;
        for (std::size_t g = 0; g < graph.groups.shown.size(); ++g) {
            TString line = graph.groups.shown[g].label + ":";
            for (std::size_t s = 0; s < graph.series.shown.size(); ++s)
                line += " " + Money2Str(GetGraphValue(graph, s, g));
            groups.emplace_back(line);
        }
        return groups;
    }
    // Leaves out hidden wedges, as the legend does, and ends with the total. Tests therefore count
    // one row more than there are wedges.
    static Texts Legend(const CGraph& pie) {
        Texts rows;
        for (std::size_t s = 0; s < pie.series.shown.size(); ++s) {
            if (!pie.series.shown[s].hidden)
                rows.emplace_back(pie.series.shown[s].label + " " + WedgeValueText(pie, s));
        }
        rows.emplace_back(TotalLabel(pie) + " " + Money2Str(pie.pieTotal));
        return rows;
    }
    static std::vector<double> Scale(const CGraph& graph) {
        return {graph.scale.minimum, graph.scale.maximum, graph.scale.step, graph.scale.divisor};
    }

    // Stands before the company, so the day is already set when the books are opened. It makes the
    // year to date run from January through February 2024.
    Today today{"2024-02-29"};
    Company company;
    MessageCollector messages;
};

TEST_F(Graphs, ShowIncomeAndExpenseByMonthAndByAccount) {
    EnterTwoMonths();
    ExecuteCommand(CCommandAndArgs("wzw:inc_exp_graph"));
    // The references are kept through all clicks below, so the window must refill its graphs in
    // place and not replace them.
    CGraph &bars = Front().graphs[0], &pie = Front().graphs[1];
    EXPECT_THAT(Bars(bars), ElementsAre("Jan 2024: 1,250.50 499.99", "Feb 2024: 800.00 400.00"));
    EXPECT_THAT(Scale(bars), ElementsAre(0, 1400, 200, 1));
    EXPECT_THAT(pie.titles, ElementsAre("Expense Summary", "January through February 2024", "By Account"));
    // 800 / 899.99 is 88.89%. Only the first row carries the percent sign.
    EXPECT_THAT(Legend(pie), ElementsAre("Rent 88.89%", "Utilities 11.11", "Total 899.99"));

    // Series 1 of group 0 is the expense of January. The box with its value stays only while the
    // right button is down.
    Mouse(WM_RBUTTONDOWN, bars, 1, 0);
    EXPECT_EQ(Front().valueBox.value().text, "$499.99");
    SendMessage(Front().window, WM_RBUTTONUP);
    EXPECT_FALSE(Front().valueBox);

    // The bit that Windows sets in a mouse message while Shift is held.
    constexpr int kShift = 4;
    // A click with Shift hides Rent. The second click is aimed at the only wedge left and must do
    // nothing, or the pie would be empty.
    Mouse(WM_LBUTTONDOWN, pie, 0, 0, kShift);
    Mouse(WM_LBUTTONDOWN, Front().graphs[1], 1, 0, kShift);  // the last wedge stays
    EXPECT_THAT(Legend(pie), ElementsAre("Utilities 100.00%", "Total 99.99"));
    Press(kIncome);
    // Income shows both of its accounts: the wedge hidden among the expenses has no effect here.
    // 1,800 / 2,050.50 is 87.78%.
    EXPECT_THAT(Legend(pie), ElementsAre("Sales 87.78%", "Service 12.22", "Total 2,050.50"));
    Press(kByCustomer);
    EXPECT_EQ(pie.titles[2], "By Customer");
    // None of the entries names a customer, so by customer the bars drop to zero, but both months
    // stay.
    EXPECT_THAT(Bars(bars), ElementsAre("Jan 2024: 0.00 0.00", "Feb 2024: 0.00 0.00"));
    EXPECT_EQ(WindowCount(), 2);
}

TEST_F(Graphs, FoldSmallWedgesIntoOther) {
    for (int i = 15; i > 0; --i)
        company.Check("Miller", "2024-01-25", {{Util::FormatText("Cost %d", i), Double2Bal(10 * i, 0)}});
    CGraph& pie = Open(kExpenseByAccount).graphs[1];
    // Ten wedges, Other and the total. Costs of 10 to 150 add up to 1,200, and the five smallest
    // fold into Other: 50 + 40 + 30 + 20 + 10 = 150, or 12.50%.
    ASSERT_EQ(Legend(pie).size(), 12u);
    EXPECT_EQ(Legend(pie)[0], "Cost 15 12.50%");
    EXPECT_EQ(Legend(pie)[10], "Other 12.50");
    // The legend must read the setting each time it words a value, so the change shows without
    // opening the graph again.
    SetSetting("Format", "DecimalPoint", ",");
    EXPECT_EQ(Legend(pie)[0], "Cost 15 12,50%");
    SetSetting("Format", "DecimalPoint", ".");

    // In the zoomed window the shares still refer to the whole 1,200, so Cost 5 has 50 / 1,200 =
    // 4.17% and the last row is a Sub-Total.
    EXPECT_THAT(Legend(Zoom(pie, 10, 0)), ElementsAre("Cost 5 4.17%", "Cost 4 3.33", "Cost 3 2.50",
                                                      "Cost 2 1.67", "Cost 1 0.83", "Sub-Total 150.00"));
    // 27 is the Escape key. It leaves the zoomed window, so the next button acts on the first
    // graph again.
    SendMessage(WMFrontWindow(), kMsgKey, 27);
    Press(kNextGroup);
    // Here the small wedges form a pie of their own and are measured against 150, so the same Cost
    // 5 has 33.33%.
    EXPECT_THAT(Legend(pie), ElementsAre("Cost 5 33.33%", "Cost 4 26.67", "Cost 3 20.00", "Cost 2 13.33",
                                         "Cost 1 6.67", "Total 150.00"));
    // After the last group the button starts over with the first.
    Press(kNextGroup);
    EXPECT_EQ(Legend(pie).size(), 12u);
}

TEST_F(Graphs, ShowRefundsAsAmountsAndScaleBelowZero) {
    company.Check("Miller", "2024-01-25", {{"Rent", 5000_usd}, {"Utilities", 3000_usd}});
    // Money paid back into an expense account makes the expense of February negative, and the
    // scale has to reach down to -2,000.
    company.Deposit("2024-02-10", {{"Insurance", 2000_usd}});
    const CAnalyzer& analyzer = Open(kExpenseByAccount);
    EXPECT_THAT(Scale(analyzer.graphs[0]), ElementsAre(-2000, 8000, 2000, 1000));
    // The size of a wedge goes by the amount without its sign: 5,000, 3,000 and 2,000 of 10,000.
    // The legend counts only the positive ones, 5,000 / 8,000 = 62.50%, and gives the refund as an
    // amount.
    EXPECT_THAT(analyzer.graphs[1].percentages, ElementsAre(50, 30, 20));
    EXPECT_THAT(Legend(analyzer.graphs[1]),
                ElementsAre("Rent 62.50%", "Utilities 37.50", "Insurance $-2,000.00", "Sub-Total 6,000.00"));
}

TEST_F(Graphs, AgeReceivablesAsOfTheChosenDay) {
    // On February 29 the first invoice is not due yet, the second is 45 days late and the third
    // 120, which puts them under Current, 31 - 60 and > 90.
    company.Invoice("Abel", "2024-02-20", {{"Sales", 500_usd}}, {.due = "2024-03-20"});
    company.Invoice("Abel", "2024-01-15", {{"Sales", 250_usd}}, {.due = "2024-01-15"});
    company.Invoice("Baker", "2023-11-01", {{"Sales", 100_usd}}, {.due = "2023-11-01"});
    ExecuteCommand(CCommandAndArgs("wzw:stdreport_byid?ID=243"));
    CGraph& bars = Front().graphs[0];
    EXPECT_THAT(Bars(bars), ElementsAre("Current: 500.00", "1 - 30: 0.00", "31 - 60: 250.00", "61 - 90: 0.00",
                                        "> 90: 100.00"));
    EXPECT_THAT(Scale(bars), ElementsAre(0, 500, 100, 1));
    EXPECT_THAT(Legend(Front().graphs[1]), ElementsAre("Abel 88.24%", "Baker 11.76", "Total 850.00"));

    // The driver has to be in place before the button is pressed, since the button opens the form
    // at once.
    SetFormDriver([](FormWinTag* form) {
        FormUserEnters(FormWinGetFormMgr(form), 8003, "01/20/2024");
        FormUserClicks(FormWinGetFormMgr(form), 51);
    });
    Press(kAsOf);
    // On January 20 the invoice of February does not exist yet, and the other two are 5 and 80
    // days late.
    EXPECT_THAT(Bars(bars), ElementsAre("Current: 0.00", "1 - 30: 250.00", "31 - 60: 0.00", "61 - 90: 100.00",
                                        "> 90: 0.00"));
}

TEST_F(Graphs, CallMoreIncomeAndLessExpenseThanPlannedFavorable) {
    EnterTwoMonths();
    Budget2024();
    CGraph& variance = Open(kBudgetByAccounts).graphs[0];
    // The plan leaves 900 - 450 = 450 a month. January made 1,250.50 - 499.99 = 750.51, which is
    // 300.51 better; February made 400.00, which is 50.00 worse.
    EXPECT_THAT(Bars(variance), ElementsAre("Jan 2024: 300.51", "Feb 2024: -50.00"));
    EXPECT_EQ(variance.groups.shown[0].color, kBlue);
    EXPECT_EQ(variance.groups.shown[1].color, kRed);
    EXPECT_THAT(Bars(Front().graphs[1]), testing::Contains("Sales: 1,800.00 1,800.00"));
    // Zooming on February splits the -50.00. Sales fell 100 short, and Rent cost 50 less than
    // planned, which counts as a gain and so is positive.
    EXPECT_THAT(Bars(Zoom(variance, 0, 1)), testing::IsSupersetOf({"Sales: -100.00", "Rent: 50.00"}));
    EXPECT_THAT(Bars(Zoom(variance, 0, 0)), testing::Contains("Service: 250.50"));  // nothing was planned
}

TEST_F(Graphs, FollowTheBooksAndTheirDatesAndCloseWhatWasZoomed) {
    EnterTwoMonths();
    CGraph& bars = Open(kExpenseByAccount).graphs[0];
    // The zoomed window is open when the books change. It is the one that must be gone afterwards,
    // while the first graph takes in the new amount.
    EXPECT_THAT(Legend(Zoom(bars, 1, 1)), ElementsAre("Rent 100.00%", "Total 400.00"));
    company.Check("Miller", "2024-02-26", {{"Rent", 50_usd}});
    EXPECT_EQ(WindowCount(), 2);
    EXPECT_EQ(Bars(bars).back(), "Feb 2024: 800.00 450.00");
    EXPECT_EQ(WMGetTitle(Front().window), "DuraRedivuz: Income and Expense Graph");

    SetFormDriver([](FormWinTag* form) {  // the wrong way round
        FormUserEnters(FormWinGetFormMgr(form), 8002, "01/31/2023");
        FormUserEnters(FormWinGetFormMgr(form), 8003, "01/01/2023");
        FormUserClicks(FormWinGetFormMgr(form), 51);
    });
    Press(kDates);
    // The dates were put in order. January 2023 has no expenses, so that series is missing and
    // each group has a single value.
    EXPECT_THAT(Bars(bars), ElementsAre("Jan 2023: 1,250.00"));
    EXPECT_TRUE(Front().graphs[1].noData);

    Zoom(bars, 0, 0);
    // Closing the graph must also close what was zoomed from it and the hidden reports, down to no
    // window at all.
    SendMessage(bars.analyzer->window, WM_CLOSE);
    EXPECT_EQ(WindowCount(), 0);
}

TEST_F(Graphs, NameTheDaysThatTheyShowWhenZoomedOnAnother) {
    EnterTwoMonths();
    CGraph& pie = Open(kExpenseByAccount).graphs[1];
    // The day moves into another year while the graph is open. The zoomed graph must take its
    // dates from the graph it came from and not count a year to date of 2025.
    const Today nextYear("2025-01-02");
    EXPECT_EQ(Zoom(pie, 0, 0).titles[2], "January through February 2024");
}

TEST_F(Graphs, ComeBackWithTheDesktopInEitherLayout) {
    EnterTwoMonths();
    GraphGenericCreate(kExpenseByAccount, nullptr, 0, 1);  // with the pie of income
    // A zoomed window is open when the desktop is saved, yet it does not come back: the count
    // below is 2, as for one graph.
    Zoom(Front().graphs[0], 0, 0);
    SaveDesktop();
    CloseAll();
    RestoreDesktop();
    EXPECT_EQ(WindowCount(), 2);
    EXPECT_EQ(Legend(Front().graphs[1]).back(), "Total 2,050.50");

    CloseAll();
    // The desktop saved with one combined window is now restored with a window for each graph,
    // which doubles the count. The front window then has the pie as its only graph, at index 0.
    SetSetting("Appearance", "CombinedGraphs", "0");
    RestoreDesktop();
    EXPECT_EQ(WindowCount(), 4);
    EXPECT_EQ(Legend(Front().graphs.at(0)).back(), "Total 2,050.50");
}

TEST_F(Graphs, StandOnTheIconBarUnderTheirTitle) {
    EnterTwoMonths();
    Open(kIncomeByAccount);
    ASSERT_TRUE(AddFrontWindowToIconBar());
    CloseAll();
    const IconBarEntry entry = ReadIconBar().at(0);
    EXPECT_EQ(entry.name, "DuraRedivuz: Income and Expense Graph");
    RunIconBarEntry(entry.id);
    // The entry has to remember more than the title, which the graph of expenses shares: the total
    // proves that the pie of income came back.
    EXPECT_EQ(Legend(Front().graphs[1]).back(), "Total 2,050.50");
}

TEST_F(Graphs, ScaleToOneHugeAmountAndKeepASliverForTheRest) {
    company.Check("Miller", "2024-01-25", {{"Rent", 9e9}, {"Utilities", 1}});
    const CAnalyzer& analyzer = Open(kExpenseByAccount);
    // The axis ends at 10 billion and is labelled in billions, as the divisor in the last place
    // says.
    EXPECT_THAT(Scale(analyzer.graphs[0]), ElementsAre(0, 1e10, 2e9, 1e9));
    // The true share of 1 in 9,000,000,001 would round to 0.00. It is raised to 0.01, so that the
    // wedge remains visible in the legend.
    EXPECT_THAT(Legend(analyzer.graphs[1]),
                ElementsAre("Rent 100.00%", "Utilities 0.01", "Total 9,000,000,001.00"));
}

TEST_F(Graphs, RefuseRecordsThatNameNoGraph) {
    SetSetting("Appearance", "CombinedGraphs", "0");
    // Each record has one thing wrong: the version, an analyzer that cannot stand alone or does
    // not exist, or the index of a graph that the analyzer does not have.
    const CGraphMem records[] = {{.version = 2},
                                 {.version = 1, .analyzer = kZoom},
                                 {.version = 1, .analyzer = 16},
                                 {.version = 1, .analyzer = -1},
                                 {.version = 1, .analyzer = kNetWorth, .graphIndex = 1},
                                 {.version = 1, .graphIndex = 65535}};
    for (const CGraphMem& record : records) GraphMemGenBuff(&record);
    // A zoomed graph needs the one it came from, so asking for it directly must open nothing as
    // well.
    GraphGenericCreate(kZoom, nullptr, 0, 0);
    EXPECT_EQ(WindowCount(), 0);
}

TEST_F(Graphs, OpenWithoutDataAndInTheSmallestWindow) {
    for (const bool withData : {false, true}) {
        if (withData) EnterTwoMonths();
        for (const int analyzer : {kExpenseByAccount, kNetWorth, kSalesByRep, kPayables, kBudgetByJobs}) {
            GlueSetWindowSizePos(Open(analyzer).window, {0, 30, 300, 230});
            // Front has painted the window by now, so the regions must have been built even where
            // there is no data or hardly any room.
            EXPECT_FALSE(Front().regionsDirty);
        }
    }
}

TEST_F(Graphs, ArePrinted) {
    EnterTwoMonths();
    const std::string path = (GetUserFolder(UserFolder::Cache) + "graph.pdf").c_str();
    Open(kExpenseByAccount);
    GetWprFunctions()->SetupPDFDriver();
    // The path is set before the print command, so that the output goes to this file and asks the
    // user nothing.
    GetWprFunctions()->WprSetPdfOutputPath(path.c_str());
    EXPECT_TRUE(DispatchMenuCommand({}, kPrintCommand, 0));
    GetWprFunctions()->WprRestorePdfDriver();
    // file_size throws when there is no file; the limit makes sure that more than an empty shell
    // was written.
    EXPECT_GT(std::filesystem::file_size(path), 4000u);
}

class GraphsOfTheSample : public Graphs {
protected:
    static BalType SumOfSeries(const CGraph& graph, std::size_t series) {
        BalType sum = 0_usd;
        for (std::size_t g = 0; g < graph.groups.shown.size(); ++g)
            sum = sum + GetGraphValue(graph, series, g);
        return sum;
    }

    // Follows the largest element down to the report of transactions.
    static void ExpectPartsAddUp(CGraph& graph, std::size_t series) {
        const auto groups = std::views::iota(std::size_t(0), graph.groups.shown.size());
        // The largest element by amount without sign is the one most likely to be wide enough for
        // the mouse.
        const std::size_t group = std::ranges::max(
            groups, {}, [&](std::size_t g) { return std::abs(Bal2Double(GetGraphValue(graph, series, g))); });
        const BalType amount = GetGraphValue(graph, series, group);
        // A zero would lead nowhere and would let the comparison pass without meaning.
        ASSERT_FALSE(amount.IsZero());
        Mouse(WM_LBUTTONDBLCLK, graph, series, group);
        if (const ReportDefTag* report = WindowData<ReportDefTag>(WMFrontWindow())) {
            if (graph.budget == BudgetGraph::Variance)
                return;  // behind a difference stands the actual amount
            ReportTag* view = report->tree.hRV;
            Texts totals;
            for (int column = 0; column < int(view->cols.size()); ++column)
                totals.emplace_back(
                    StripChars(RptCellText(view, int(view->displayRows.size()) - 1, column), '-'));
            EXPECT_THAT(totals, testing::Contains(Money2Str(BalAbs(amount)).c_str()));
            return;
        }
        CGraph& parts = Front().graphs.front();
        // If no new window came up, the same graph would still be in front and the calls would
        // never end.
        ASSERT_NE(&parts, &graph);
        // A pie has its total ready; bars are added up over the groups of their first series.
        EXPECT_EQ(Money2Str(BalAbs(parts.IsPie() ? parts.pieTotal : SumOfSeries(parts, 0))),
                  Money2Str(BalAbs(amount)));
        ExpectPartsAddUp(parts, 0);
    }
};

TEST_F(GraphsOfTheSample, LeadDownToTransactionsThatAddUp) {
    // Replaces the day of the fixture, so that the books of the sample are seen from a date in
    // October.
    const Today autumn("2024-10-20");
    ASSERT_TRUE(FillCompany([] { WriteSampleCompany(); }));
    for (int id = 0; id < NUM_ANALYZERS; ++id) {
        // The zoomed kind cannot be opened on its own; it is reached through the double clicks
        // instead.
        if (id == kZoom) continue;
        for (CGraph& graph : Open(id).graphs) {
            // The checks run several calls deep, so a failure needs the analyzer and the graph
            // named to be found again.
            SCOPED_TRACE(testing::Message() << "analyzer " << id << ", graph " << graph.index);
            ASSERT_FALSE(graph.noData);
            ExpectPartsAddUp(graph, 0);
        }
        CloseAll();
    }
}

}  // namespace
