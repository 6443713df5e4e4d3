// Mileage reports, and the forms in which trips and rates are entered.
#include <deque>

#include "engine/manager/creation.h"
#include "host/business/businessforms.h"
#include "host/business/mileagerates.h"
#include "host/forms/rowlist.h"
#include "host/shell/command.h"
#include "host/shell/reporttypes.h"
#include "host/windows/messagedriver.h"
#include "storage/snapshots/rptsnapshot.h"
#include "tests/storage/memorized/memorizing.h"
#include "tests/ui/customise/filterbooks.h"
#include "ui/customise/transactionpage.h"
#include "ui/customise/trippages.h"
#include "ui/window/viewinput.h"

namespace {

using testing::HasSubstr;
using User = const FiltersUser&;
constexpr short kOk = 51, kSelection = 3537, kUnbilledButton = 3563;

// A failed load fails the test but still returns the record, so the caller goes on with whatever
// it holds.
CTripRecord Stored(std::int32_t record) {
    CTripRecord trip;
    EXPECT_TRUE(trip.Load(record));
    return trip;
}

// Goes through the trip's own Save, so open reports hear of the change, unlike with an SQL
// statement.
void Change(std::int32_t record, const std::function<void(CTripRecord::Fields&)>& change) {
    CTripRecord trip = Stored(record);
    change(trip.f);
    EXPECT_TRUE(trip.Save());
}

// The last `columns` cells of each row, with its title.
std::string Ends(const ReportDefTag* report, int columns) {
    // Writes title, cells and a semicolon for each row except headings, with a space before each
    // cell. A line without a title therefore starts with a space, and an empty cell leaves two in
    // a row: "Total Truck 160  80.00;" has no rate. `columns` may not exceed the number of columns
    // in the view.
    ReportTag* view = report->tree.hRV;
    std::string text;
    for (int row = 0; row < int(view->displayRows.size()); ++row) {
        const RowEntry& entry = view->rows[view->displayRows[row].entry];
        if (entry.kind == RowKind::Title) continue;
        text += entry.title ? entry.title->c_str() : "";
        for (int column = int(view->cols.size()) - columns; column < int(view->cols.size()); ++column)
            text += std::string(" ") + RptCellText(view, row, column).c_str();
        text += ";";
    }
    return text;
}

// `row` counts displayed rows, headings included. `columnFromEnd` is 0 for the last column, so
// callers needn't know how many title columns come first.
void DoubleClick(const ShownReport& open, int row, int columnFromEnd = 0) {
    open.view()->curRow = row;
    open.view()->curCol = int(open.view()->cols.size()) - 1 - columnFromEnd;
    RepViewKiroZoomCurrentCell(open.view());
}

// Tries the rows with this title in turn until a double-click brings another report to the front.
// The caller owns that report, and it lasts as long as the returned value. Throws if no row opens
// one.
OwnedReport Behind(const ShownReport& open, const char* title, int columnFromEnd = 0) {
    const ReportTag* view = open.view();
    for (int row = 0; row < int(view->displayRows.size()); ++row) {
        const RowEntry& entry = view->rows[view->displayRows[row].entry];
        if (entry.kind == RowKind::Title || !entry.title || *entry.title != title) continue;
        DoubleClick(open, row, columnFromEnd);
        auto* behind = WindowData<ReportDefTag>(WMFrontWindow());
        if (behind && behind != open.report) return OwnedReport(behind);
    }
    throw std::runtime_error(std::string("nothing opens behind ") + title);
}

// The user works in the form that `open` brings up.
void InForm(const std::function<void()>& open, const std::function<void(User)>& work) {
    const FormDriver former = SetFormDriver([&](FormWinTag* window) { work({FormWinGetFormMgr(window)}); });
    open();
    SetFormDriver(former);
}

// Starts each test with 150 miles by truck and 20 by car, none of them for a customer. At 0.50 a
// mile they cost 75.00 and 10.00. "Delivery" is the item that prices miles driven for a customer,
// at 0.60.
class MileageReports : public testing::Test, StartedEngine, protected Company {
protected:
    MileageReports() {
        Service("Delivery", 0.60, "Sales");
        EXPECT_TRUE(CTripRates::SetRate(Day("2024-01-01"), 0.5_pcs));
        first = Trip("Truck", "2024-01-10", 100);
        Trip("Truck", "2024-02-05", 50);
        byCar = Trip("Car", "2024-01-20", 20);
    }
    // Adds 20 billed, 30 billable and 5 miles without a billing status, which brings the total to
    // 225. These 55 miles are priced at 55 x 0.60 = 33.00, and the 170 of the constructor have no
    // price.
    void DriveForJobs() {
        Trip("Truck", "2024-03-02", 20, {"Smith:Deck", "Delivery", kTripBilled});
        Trip("Truck", "2024-03-03", 30, {"Smith", "Delivery", kTripBillable});
        Trip("Car", "2024-03-01", 5, {"Jones", "Delivery"});
    }
    static ShownReport Open(StandardReportType type) {
        return ShownReport(type, "", "", ShownReport::kWithBars);
    }

    Today today{"2024-03-15"};
    std::int32_t first = 0, byCar = 0;
};

TEST_F(MileageReports, ByVehicleFollowsANewTripAndOpensItsLines) {
    const ShownReport summary = Open(rpt::kMileageByVehicleSummary);
    EXPECT_EQ(Ends(summary.report, 2), "Car 20 10.00;Truck 150 75.00;TOTAL 170 85.00;");
    // The report is already open and isn't asked to refresh: 10 more miles at 0.50 have to reach
    // it by themselves.
    Trip("Truck", "2024-01-15", 10);
    EXPECT_EQ(Ends(summary.report, 2), "Car 20 10.00;Truck 160 80.00;TOTAL 180 90.00;");
    // The new trip of January 15 stands between the older two, by date rather than by order of
    // entry.
    EXPECT_EQ(Ends(Behind(summary, "Truck").get(), 3),
              " 100 0.5 50.00; 10 0.5 5.00; 50 0.5 25.00;Total Truck 160  80.00;TOTAL 160  80.00;");
}

TEST_F(MileageReports, ByJobCountsJobsInTheirCustomer) {
    DriveForJobs();
    const ShownReport detail = Open(rpt::kMileageByJobDetail);
    EXPECT_EQ(detail.Titles(),
              "Vehicle | Trip End Date | Billing Status | Item | Total Miles | Sales Price | Amount");
    EXPECT_THAT(detail.Text(), HasSubstr("Truck | 03/02/2024 | Billed | Delivery | 20 | 0.6 | 12.00"));
    EXPECT_THAT(Ends(detail.report, 3), HasSubstr("Total Deck 20  12.00;"));
    // The customer's total takes in its job: 20 miles for Deck and 30 for Smith itself, 50 x 0.60
    // = 30.00.
    EXPECT_THAT(Ends(detail.report, 3), HasSubstr("Total Smith 50  30.00;"));

    const ShownReport summary = Open(rpt::kMileageByJobSummary);
    // "Smith - Other" holds the trips for the customer itself, outside its jobs. The last total
    // has 225 miles but 33.00, since 170 of them are billed to nobody.
    for (const auto& [row, total] : {std::pair{"Deck", "20  12.00"},
                                     {"Smith - Other", "30  18.00"},
                                     {"Total Smith", "50  30.00"},
                                     {"TOTAL", "225  33.00"}})
        EXPECT_THAT(Ends(Behind(summary, row).get(), 3),
                    testing::EndsWith("TOTAL " + std::string(total) + ";"))
            << row;
}

// Reports that stay open and are updated with each change must read the same as ones built from
// nothing after it.
TEST_F(MileageReports, OpenOnesShowAfterEachChangeWhatANewOneWould) {
    DriveForJobs();
    const StandardReportType types[] = {rpt::kMileageByVehicleSummary, rpt::kMileageByVehicleDetail,
                                        rpt::kMileageByJobSummary, rpt::kMileageByJobDetail};
    const auto byMonth = [](ReportDefTag& report) {
        if (report.reportType == RT_SUMMARY) report.colAxisType = axis::kMonths;
    };
    // A deque leaves its elements in place when it grows, so the open reports are never moved.
    std::deque<ShownReport> open;
    for (StandardReportType type : types) open.emplace_back(type).Change(byMonth);

    const std::int32_t smith = Name("Smith", NameTypeType::Customer).GetRecNum();
    // The changes build on each other and their order matters. The first trip loses its vehicle
    // and gets a customer, leaves the period, and comes back when its end date alone is moved,
    // although it still starts in 2023. It is deleted last.
    const std::function<void()> changes[] = {
        [&] {
            Trip("Car", "2024-01-02", 7, {"Smith:Deck", "Delivery"});
        },
        [&] { Change(first, [&](auto& f) { f.customer = smith, f.vehicle = 0, f.miles = 12.5_pcs; }); },
        [&] { Change(first, [](auto& f) { f.start = f.end = Day("2023-12-31"); }); },  // leaves the reports
        [&] { Change(first, [](auto& f) { f.end = Day("2024-03-15"); }); },
        [&] { EXPECT_TRUE(CTripRates::SetRate(Day("2024-02-01"), 0.655_pcs)); },
        [&] {  // more than there was room for
            for (int miles = 1; miles <= 12; ++miles) Trip("Car", "2024-01-03", miles, {"Jones"});
        },
        [&] { EXPECT_TRUE(Stored(byCar).Delete()); },
        [&] { EXPECT_TRUE(Stored(first).Delete()); },
    };
    for (const auto& change : changes) {
        // The position in the array tells which change failed.
        SCOPED_TRACE(&change - changes);
        change();
        for (const ShownReport& followed : open) {
            ShownReport fresh(followed.report->stdReportType);
            fresh.Change(byMonth);
            EXPECT_EQ(followed.Text(), fresh.Text());
        }
    }
}

TEST_F(MileageReports, WhatTripsNameCannotBeDeletedAndKeepsItsMilesWhenInactive) {
    const CTripRecord forJones = Stored(Trip("Truck", "2024-03-01", 5, {"Jones", "Delivery"}));
    // The three kinds of list entry a trip can refer to. They are handled through their common
    // base, which has the calls needed here.
    const CAbstractEdListElement named[] = {forJones.GetCustomer(), forJones.GetBillingItem(),
                                            forJones.GetVehicle()};
    for (CAbstractEdListElement element : named) {
        // Marking the entry as deleted succeeds in memory. The refusal comes when it is written.
        ASSERT_TRUE(element.SetDeleted(true));
        EXPECT_THAT(element.WriteToDisk().Text().c_str(), HasSubstr("is in use"));
    }
    CAbstractEdListElement car = Stored(byCar).GetVehicle();
    ASSERT_TRUE(car.SetHidden(true) && car.WriteToDisk());
    // Hiding the vehicle is allowed, and its row stays in the report with its miles.
    EXPECT_EQ(ShownReport(rpt::kMileageByVehicleSummary).Cell("Car"), "20");
}

// Opens each cell of miles that isn't zero, over several filters and layouts, and compares it with
// the total of the report behind it. A cell and its details can thus not follow different rules
// about dates, jobs or filters.
TEST_F(MileageReports, EveryCellOfMilesIsTheTotalOfTheTripsBehindIt) {
    DriveForJobs();
    Trip("Car", "2024-01-31", 3, {"Smith:Deck:Stairs", "Delivery", kTripBillable});
    // Leaves a trip without a vehicle, so the row for missing names is opened too.
    Change(byCar, [](auto& f) { f.vehicle = 0; });
    const std::function<void(CTripReportDef&)> settings[] = {
        [](CTripReportDef&) {},
        [](CTripReportDef& report) { report.dateCrit = {}; },
        [](CTripReportDef& report) { report.bits.Set(RptBit::RowsCollapsed); },
        [](CTripReportDef& report) { report.m_tripCrit.billing = kTripBillable; },
        [&](CTripReportDef& report) {
            EdListCritSetOne(report.m_tripCrit.vehicleCrit, Stored(first).f.vehicle);
        },
        [&](CTripReportDef& report) {
            EdListCritSetOne(report.m_tripCrit.customerCrit,
                             Name("Smith", NameTypeType::Customer).GetRecNum());
        }};
    for (const StandardReportType type : {rpt::kMileageByVehicleSummary, rpt::kMileageByJobSummary}) {
        for (const auto& setting : settings) {
            ShownReport summary(type);
            summary.Change([&](ReportDefTag& report) {
                report.colAxisType = axis::kMonths;
                setting(dynamic_cast<CTripReportDef&>(report));
            });
            SCOPED_TRACE(summary.Text());
            ReportTag* view = summary.view();
            int opened = 0;
            for (int row = 0; row < int(view->displayRows.size()); ++row) {
                // Columns come in pairs of miles and amount, with the amount last. Starting at the
                // last but one and going back by two visits the miles alone, the total's included.
                for (int column = int(view->cols.size()) - 2; column >= 0; column -= 2) {
                    const std::string miles = RptCellText(view, row, column).c_str();
                    // Blank cells and zeros have no trips behind them to open.
                    if (std::atoi(miles.c_str()) == 0) continue;
                    // Turns the column into a distance from the end: with 10 columns, column 8
                    // becomes 1, which DoubleClick turns back into 8.
                    DoubleClick(summary, row, int(view->cols.size()) - 1 - column);
                    ReportDefTag* front = WindowData<ReportDefTag>(WMFrontWindow());
                    ASSERT_TRUE(front && front != summary.report) << row << ", " << column;
                    // The temporary owner closes the opened report at the end of this statement,
                    // so the next cell starts with the summary alone again.
                    EXPECT_THAT(Ends(OwnedReport(front).get(), 3), HasSubstr("TOTAL " + miles + " ")) << row;
                    ++opened;
                }
            }
            // Keeps a setting that empties the report from passing without a single cell compared.
            EXPECT_GE(opened, 4);
        }
    }
}

TEST_F(MileageReports, MilesThatNobodyPaysForAreNotZero) {
    ShownReport summary(rpt::kMileageByJobSummary);
    // These trips have no customer and so no amount. A row counts as non-zero by its miles as
    // well, or the 170 would vanish.
    summary.Change([](ReportDefTag& report) { report.includedRows = kIncludeNonZero; });
    EXPECT_EQ(Ends(summary.report, 2), "No name 170 0.00;TOTAL 170 0.00;");
}

TEST_F(MileageReports, ALineWhoseTripIsGoneSaysSoAndGoes) {
    const ShownReport detail = Open(rpt::kMileageByVehicleDetail);
    // Deleted behind the engine's back, so no notice reaches the open report and it still shows
    // the line.
    ASSERT_EQ(DBMgr::Statement("DELETE FROM trip WHERE end_date = 20240120").Run(), 1);
    const MessageCollector messages;
    // Row 0 is the heading of Car, so row 1 is the trip just deleted.
    DoubleClick(detail, 1);
    EXPECT_THAT(Said(messages), HasSubstr("no longer exists"));
    // The report is brought up to date by a pending message, so the line goes only after this
    // call.
    ProcessPendingMessages();
    EXPECT_THAT(Ends(detail.report, 3), testing::EndsWith("TOTAL 150  75.00;"));
}

TEST_F(MileageReports, ATripBeyondTheLastColumnOfAllDatesGetsItsColumn) {
    ShownReport summary(rpt::kMileageByVehicleSummary);
    summary.Change([](ReportDefTag& report) {
        report.dateCrit = {};
        report.colAxisType = axis::kYears;
    });
    Trip("Car", "2025-06-01", 4);
    // With all dates included, the columns ended with the year of the last trip. One in 2025 has
    // no cell to be added to, so the report is marked for rebuilding instead of being adjusted in
    // place.
    EXPECT_TRUE(summary.report->bits.Has(RptBit::RegenPending));
    // The change does nothing itself but has the report generated again. The row then shows 20
    // miles for 2024, 4 for 2025 and 24 in total.
    summary.Change([](ReportDefTag&) {});
    EXPECT_THAT(Ends(summary.report, 6), HasSubstr("Car 20 10.00 4 2.00 24 12.00;"));
}

TEST_F(MileageReports, ATripCountsOnInRunningBalancesAndToTheEndOfItsYear) {
    for (const bool yearToDate : {false, true}) {
        ShownReport summary(rpt::kMileageByVehicleSummary, "2022-10-01", "2023-01-31");
        summary.Change([](ReportDefTag& report) {
            report.colAxisType = axis::kMonths;
            // Without the expense each month has a single column of miles, so the last five are
            // October to January and the total.
            report.compareOptions.mileageExpense = false;
        });
        // Both settings are made on the finished report without generating it again. The numbers
        // expected below can then come only from the way the new trip is added to it.
        if (yearToDate) {
            summary.report->subColumnBase = 0;
            NodeTAG& miles = summary.report->hSubColAxis->nodes[0];
            miles.nodeType = kYearToDateNode;
            miles.op = NodeOperator::SumRows;
        } else {
            summary.report->columnsCumulative = true;
        }
        const std::int32_t trip = Trip("Car", "2022-11-20", 4);
        // The trip of November 20 counts from November on. Year to date, January starts again at
        // 0, while a running balance carries the 4 over into the new year. The running case leaves
        // the total unchecked.
        EXPECT_THAT(Ends(summary.report, 5), HasSubstr(yearToDate ? "Car 0 4 4 0 4;" : "Car 0 4 4 4 "));
        // Takes the trip out again, so the second pass also starts without it.
        EXPECT_TRUE(Stored(trip).Delete());
    }
}

// Sends the notices by hand and saves nothing, so the totals show what the open report makes of
// each message alone.
TEST_F(MileageReports, TheOtherNoticesOfAChangeOrDeletionCountToo) {
    const ShownReport summary = Open(rpt::kMileageByVehicleSummary);
    const CTripRecord before = Stored(byCar);
    CTripRecord after = before;
    after.f.miles = 30_pcs;
    const auto totalAfter = [&](int message, const CTripRecord* now, const CTripRecord* original) {
        CNotify<CNotifyDataTrip>::NotifyAll(
            CNotifyDataTrip(CNotifyDataTrip::Message(message), now, original));
        return summary.Cell("TOTAL");
    };
    // This message changes nothing. The next one replaces the original's 20 miles by 30, 170 - 20
    // + 30 = 180. The last takes the 30 away again, which leaves 150.
    EXPECT_EQ(totalAfter(2, &after, &before), "170");
    EXPECT_EQ(totalAfter(4, &after, &before), "180");
    EXPECT_EQ(totalAfter(5, nullptr, &after), "150");
}

TEST_F(MileageReports, FiltersNarrowThemAndAreMemorized) {
    DriveForJobs();
    const struct {
        // Smith includes the job Deck, 20 + 30 miles. Car has 20 miles without a price and 5 at
        // 0.60, hence 3.00. Unbilled means the 30 billable miles and leaves out the trips with no
        // billing status.
        const char* filter;
        short object;
        const char *choice, *total;
    } cases[] = {{"Name", kSelection, "Smith", "TOTAL 50  30.00;"},
                 {"Vehicle", kSelection, "Car", "TOTAL 25  3.00;"},
                 {"Item", kSelection, "Delivery", "TOTAL 55  33.00;"},
                 {"Billing Status", kUnbilledButton, "Unbilled", "TOTAL 30  18.00;"}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.filter);
        const ShownReport detail = Open(rpt::kMileageByJobDetail);
        // Opening the page without touching anything must not count as a change.
        EXPECT_FALSE(OnFiltersPage(detail.report, [](User) {}));
        EXPECT_TRUE(OnFiltersPage(detail.report, [&](User user) {
            user.Chooses(each.filter);
            EXPECT_TRUE(each.object == kSelection ? user.Enters(each.object, each.choice)
                                                  : user.Clicks(each.object));
        }));
        EXPECT_THAT(Ends(detail.report, 3), testing::EndsWith(each.total));
        // The report behind the total has to take the filter along, or it would show all 225
        // miles.
        EXPECT_THAT(Ends(Behind(detail, "TOTAL").get(), 3), testing::EndsWith(each.total));

        // Memorized before the filter is removed below, so Revert has a filtered state to go back
        // to.
        const OwnedReport recalled = Recall(Memorize(detail.report, each.filter));
        ASSERT_TRUE(recalled);
        EXPECT_EQ(Ends(recalled.get(), 7), Ends(detail.report, 7));
        EXPECT_EQ(FilterListRibbonBarMgr::GetReportFilterSettings(recalled.get())[each.filter], each.choice);

        // Revert goes back to what was memorized.
        detail.report->pFilterBar->barWindow->RemoveFilter(each.filter);
        ProcessPendingMessages();
        EXPECT_THAT(Ends(detail.report, 3), testing::EndsWith("TOTAL 225  33.00;"));
        OnFiltersPage(detail.report, [](User user) { user.Clicks(user.kRevert); });
        EXPECT_THAT(Ends(detail.report, 3), testing::EndsWith(each.total));
    }
}

TEST_F(MileageReports, MilesByBillingStatusAreChosenOnTheDisplayPage) {
    using Page = CRMTripByJobSummaryDisplay;
    DriveForJobs();
    const ShownReport summary = Open(rpt::kMileageByJobSummary);
    InForm([&] { CReportModifierForm::ModifyReport(summary.report, "", 0, nullptr); },
           [](User user) {
               // From March 1 on only the trips of DriveForJobs are left, 55 miles instead of 225.
               EXPECT_TRUE(user.Enters(displayobjects::kFrom, "03/01/2024"));
               for (short object : {short(Page::kBilled), short(Page::kNotBillable), kOk})
                   user.Clicks(object);
           });
    ProcessPendingMessages();
    // The two columns chosen follow miles and amount: 20 miles billed, and 5 not billable, those
    // for Jones.
    EXPECT_THAT(Ends(summary.report, 4), testing::EndsWith("Total Smith 50 30.00 20 0;TOTAL 55 33.00 20 5;"));
    // One column from the end is the billed one, so what opens is narrowed to the 20 billed miles
    // and their 12.00.
    EXPECT_THAT(Ends(Behind(summary, "TOTAL", 1).get(), 3), testing::EndsWith("TOTAL 20  12.00;"));
    EXPECT_EQ(Ends(Recall(Memorize(summary.report, "Billed")).get(), 4), Ends(summary.report, 4));
}

TEST_F(MileageReports, FurtherColumnsAreMemorizedAndFrozen) {
    constexpr short kColumns = CRMTransactionDisplay::kColumnList;
    // A billing status other than the known ones, and a note with a line break. The row below
    // shows them as "Not Billable" and with a space in place of the break.
    Trip("Car", "2024-03-01", 5, {"Smith:Deck", "Delivery", 7, "Two\nlines"});
    const ShownReport detail = Open(rpt::kMileageByVehicleDetail);
    InForm([&] { CReportModifierForm::ModifyReport(detail.report, "", 0, nullptr); },
           [](User user) {
               for (const char* column : {"Trip Start Date", "Odometer End", "Customer", "Billing Status",
                                          "Class", "Notes", "Amount"})
                   EXPECT_TRUE(user.Enters(kColumns, column) && user.Clicks(kColumns)) << column;
               user.Clicks(kOk);
           });
    ProcessPendingMessages();
    // Twelve columns take in the vehicle as well. Blank cells, such as the odometer and the class,
    // appear as double spaces.
    const std::string shown = Ends(detail.report, 12);
    EXPECT_THAT(shown,
                HasSubstr("Car 03/01/2024 03/01/2024  5 Smith:Deck Not Billable  Two lines 0.5 2.50 3.00;"));
    EXPECT_EQ(Ends(Recall(Memorize(detail.report, "Wide")).get(), 12), shown);
    const OwnedReport frozen(CreateSnapshot(detail.report));
    ASSERT_TRUE(frozen);
    // The trip would add a line to a live report, but the snapshot has to keep the text it was
    // made with.
    Trip("Car", "2024-01-01", 1);
    EXPECT_EQ(Ends(frozen.get(), 12), shown);
}

TEST_F(MileageReports, TripsAreEnteredChangedAndDeletedInTheirForm) {
    // Numbers of the objects in the trip form. Those without a value count on from the one before,
    // so kMiles is 6 and kJob is 7.
    enum : short { kVehicle = 1, kOdometerStart = 4, kOdometerEnd, kMiles, kJob, kDelete = 13 };
    Name("Smith", NameTypeType::Customer);
    const ShownReport detail = Open(rpt::kMileageByVehicleDetail);
    const MessageCollector messages;
    InForm([] { ExecuteCommand(CCommandAndArgs("enter_mileage")); },
           [](User user) {
               EXPECT_TRUE(user.Enters(kVehicle, "Car") && user.Enters(kJob, "Smith"));
               user.Clicks(kOk);  // refused: no miles
               // The form is still open after the refusal and keeps the vehicle and job. The miles
               // come from the odometer, 1012.5 - 1000 = 12.5, which with the 20 there were makes
               // 32.5.
               EXPECT_TRUE(user.Enters(kOdometerStart, "1000") && user.Enters(kOdometerEnd, "1012.5"));
               user.Clicks(kOk);
           });
    EXPECT_THAT(Said(messages), HasSubstr("miles above zero"));
    EXPECT_THAT(Ends(detail.report, 3), HasSubstr("Total Car 32.5  16.25;"));

    // Row 0 is the heading of Car and row 1 the trip of January 20, so the one just entered is in
    // row 2.
    constexpr int kSecondTripOfCar = 2;
    InForm([&] { DoubleClick(detail, kSecondTripOfCar); },
           [](User user) {
               EXPECT_EQ(user.Sees(kJob), "Smith");
               // The typed miles replace those worked out from the odometer: 20 + 10 = 30.
               EXPECT_TRUE(user.Enters(kJob, "") && user.Enters(kMiles, "10") && user.Clicks(kOk));
           });
    EXPECT_THAT(Ends(detail.report, 3), HasSubstr("Total Car 30  15.00;"));
    InForm(
        [&] { DoubleClick(detail, kSecondTripOfCar); },
        [](User user) {
            EXPECT_EQ(user.Sees(kJob), "");
            EXPECT_TRUE(user.Clicks(kDelete));  // and No
            // From here on the question is answered with Yes, so the second click on Delete goes
            // through. The former driver returns before the form is left.
            const MessageDriver former =
                SetMessageDriver([](const TString&, int) { return int(YNC_Tag::Yes); });
            EXPECT_TRUE(user.Enters(kMiles, "99") && user.Clicks(kDelete));  // what was typed never counted
            SetMessageDriver(former);
        });
    EXPECT_THAT(Ends(detail.report, 3), HasSubstr("Total Car 20  10.00;"));
}

TEST_F(MileageReports, RatesAreAddedAndRemovedInTheirTable) {
    constexpr short kRates = 12, kDay = 1, kRate = 2;
    const ShownReport summary = Open(rpt::kMileageByVehicleSummary);
    const auto typeRates = [](User user) {
        // Row 0 holds the rate the fixture set for January 1, so new ones are typed from row 1 on.
        TableTag* table = FOTableGetHandle(FormMgrGetObjHandle(user.form, 1));
        EXPECT_TRUE(TableUserEnters(table, 1, kDay, "01/15/2024") &&
                    TableUserEnters(table, 1, kRate, "0.655"));
        EXPECT_TRUE(TableUserEnters(table, 2, kDay, "02/01/2024") && TableUserEnters(table, 2, kRate, "1"));
        // Emptying the rate of a row removes it.
        EXPECT_TRUE(TableUserEnters(table, 0, kRate, "") && user.Clicks(kOk));
    };
    // The rates are opened from within the trip form, so one driver runs inside the other. The
    // trip form itself is left without OK, hence the false.
    InForm([] { EXPECT_FALSE(EditTrip({})); },
           [&](User user) { InForm([&] { user.Clicks(kRates); }, typeRates); });
    // Car drove on January 20, 20 x 0.655 = 13.10. The truck's 100 miles of January 10 now come
    // before the first rate and cost nothing, and its 50 of February 5 cost 1.00 each.
    EXPECT_EQ(Ends(summary.report, 2), "Car 20 13.10;Truck 150 50.00;TOTAL 170 63.10;");
}

}  // namespace
