// Reports of several company files in one.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <random>

#include "engine/manager/creation.h"
#include "engine/view/reporttext.h"
#include "host/forms/rowlist.h"
#include "host/foundation/platform.h"
#include "host/foundation/progress.h"
#include "host/foundation/settings.h"
#include "host/output/internal/workbookupdate.h"
#include "host/output/outputfile.h"
#include "host/shell/command.h"
#include "host/shell/companychecks.h"
#include "host/shell/reporttypes.h"
#include "host/shell/users.h"
#include "host/windows/dialogs.h"
#include "reports/special/consolidator.h"
#include "tests/support/company.h"
#include "tests/support/progress.h"
#include "tests/support/shownreport.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using Cells = std::vector<std::string>;
using Rows = std::map<std::string, Cells>;  // by title

// The values are positions in run->reports and, in the random test, in `sources`, so the three
// orders must agree.
enum Kind { kBalanceSheet, kSummaryBalanceSheet, kProfitAndLoss, kCashFlow, kTrialBalance, kByClass, kSales };

// Drops everything but digits and minus signs, so "1,250.00" becomes 125000 and "-250.00" becomes
// -25000. This counts cents only while cells show two decimals. A blank cell gives 0.
std::int64_t Cents(const std::string& text) {
    std::string digits;
    std::ranges::copy_if(text, std::back_inserter(digits),
                         [](char c) { return c == '-' || std::isdigit(c); });
    return digits.empty() ? 0 : std::stoll(digits);
}

// Reads the rows as displayed, leaving out headings and the columns that hold row titles. Rows are
// keyed by title, so of two rows with the same title the later one replaces the earlier.
Rows RowsOf(const ReportDefTag* report) {
    ReportTag* view = report->tree.hRV;
    Rows rows;
    for (int row = 0; row < int(view->displayRows.size()); ++row) {
        const RowEntry& entry = view->rows[view->displayRows[row].entry];
        if (entry.kind == RowKind::Title) continue;
        Cells cells;
        for (int column = int(view->tree->rowTitleColumns); column < int(view->cols.size()); ++column)
            cells.emplace_back(RptCellText(view, row, column).c_str());
        rows[entry.title->c_str()] = cells;
    }
    return rows;
}

// An account or class with those above it: "Utilities:Gas".
template <class Element>
Element Nested(
    const TString& name, const std::function<void(Element&)>& prepare = [](Element&) {}) {
    // Looks the full name up first, so asking again returns the existing element and `prepare`
    // doesn't touch it. Otherwise the parents are made first, by the same function:
    // "Power:Gas:Bottles" asks for "Power:Gas", which asks for "Power", and each one that is
    // missing is prepared and written before its child.
    Element element(kNewElement);
    const Element known(EdListStringToItem(EdListTypeToList(element.GetListType()), name));
    if (known.IsValid()) return known;
    prepare(element);
    if (const std::size_t colon = std::string_view(name).rfind(':'); colon != Util::npos)
        element.SetParent(Nested<Element>(name.Mid(0, colon), prepare));
    element.SetName(EdListGetUnqualifiedName(name));
    Require(element.WriteToDisk(), name);
    return element;
}
// The type also goes to any parent that has to be made on the way, so a subaccount and its new
// parents agree.
void AddAccount(const TString& name, AccntTypeType type) {
    Nested<CAccnt>(name, [type](CAccnt& account) { account.SetType(type); });
}

// Tests write companies with `books`, name them to Begin, call Combine and then read the rows with
// Combined and the messages with Said. The collector lives as long as the test, so Said returns
// all that was shown since its start.
class Combining : public testing::Test {
protected:
    Combining() { StartEngineOnce(); }
    // The open company and the visitor belong to the process rather than the fixture, so they
    // would carry over into the next test.
    ~Combining() override {
        CompanyFile::Close(OpenMode::Silent);
        CompanyFile::SetVisitor({});
    }

    static TString NewPath(const char* ending) {
        // Static, so that paths stay distinct across all tests of one process.
        static int count = 0;
        return GetUserFolder(UserFolder::Data) + Util::FormatText("combining %d.%s", ++count, ending);
    }
    TString Make(const char* name, const std::function<void()>& write, const char* owner = "Admin") {
        const TString path = NewPath("wzw");
        Require(CreateFilledCompany(path, {.name = name, .ownerName = owner}, write), name);
        return path;
    }
    // Income of 1,000 less 250 of expenses gives a net income of 750. The invoice stays unpaid
    // while the checks are paid, which is what the cash basis test relies on.
    TString MakeA() {
        return Make("A", [&] {
            books.Invoice("Abel", "2024-03-05", {{"Sales", 1000}});
            books.Check("Lord", "2024-03-06", {{"Rent", 200}, {"Utilities", 50}});
        });
    }
    // The net income is 500 - 130 = 370. Here Utilities has a subaccount, which it lacks in A, and
    // the sale is a receipt, so it counts on a cash basis too.
    TString MakeB() {
        const auto write = [&] {
            AddAccount("Utilities:Gas", AccntTypeType::Expense);
            books.SalesReceipt("Baker", "2024-03-05", {{"Sales", 500}});
            books.Check("Lord", "2024-03-06", {{"Wages", 100}, {"Utilities:Gas", 30}});
        };
        return Make("B", write, "Chris");  // each company has an owner of its own
    }
    static void Open(const TString& path) {
        Require(CompanyFile::Open(path, {}, false, OpenMode::User), path);
    }

    // Opens the first file and prepares a run over all.
    void Begin(const std::vector<TString>& paths, const std::vector<int>& kinds) {
        // The old run must be gone before another company opens, and the new one is built with the
        // first company already open.
        run.reset();
        Open(paths.front());
        run.emplace();
        for (const TString& path : paths) run->AddFile(path);
        for (const int kind : kinds) run->reports[kind]->selected = true;
    }
    // The steps run in this order and a negative result from one keeps the later ones from
    // starting. The workbook must exist exactly when all three succeeded, so a failed run may not
    // leave a file behind.
    bool Combine() {
        workbook = NewPath("xlsx");
        OutputFile::SetNext(workbook);
        const bool done = run->OpenFiles() >= 0 && run->GenerateAll() >= 0 && run->ExportAll() >= 0;
        EXPECT_EQ(std::filesystem::exists(Util::ToPath(workbook)), done);
        return done;
    }
    Rows Combined(int kind) const { return RowsOf(run->reports[kind]->CombinedReport()); }
    Cells Said() const {
        Cells texts;
        for (const ShownMessage& message : messages.Messages()) texts.emplace_back(message.text);
        return texts;
    }
    void WriteAtRandom(unsigned seed);

    Today today{"2024-04-15"};
    CompanyWriter books;
    MessageCollector messages;
    TString workbook;
    std::optional<ReportsConsolidator> run;
};

TEST_F(Combining, AnAccountThatAnotherCompanySubdividesKeepsItsAmount) {
    const TString a = MakeA(), b = MakeB();
    // A is named twice but gets one column: the rows below have two companies and a total, not
    // three companies.
    Begin({a, b, a}, {kProfitAndLoss});
    ASSERT_TRUE(Combine());
    Rows rows = Combined(kProfitAndLoss);
    EXPECT_THAT(rows["Sales"], ElementsAre("1,000.00", "500.00", "1,500.00"));
    // A has a plain "Utilities" row of 50 and B a "Total Utilities" of 30 over its subaccount.
    // Combined, both amounts have to meet in the total row.
    EXPECT_THAT(rows["Total Utilities"], ElementsAre("50.00", "30.00", "80.00"));
    EXPECT_THAT(rows["Net Income"], ElementsAre("750.00", "370.00", "1,120.00"));
    EXPECT_EQ(GetWZCurDataFSSpec(), a);
    // The run is destroyed before the messages are read, so anything shown while it ends would be
    // caught as well.
    run.reset();
    EXPECT_THAT(Said(), ElementsAre());
}

TEST_F(Combining, AnAccountIsTheSameWhateverItsCompanyShowsOfIt) {
    const TString a = MakeA(), b = Make("B", [&] {
                                   // B turns on account numbers and gives Sales one, while A has
                                   // none. The two accounts must still share the row "Sales".
                                   books.Prefer({{"UseANumbers", "1"}});
                                   books.Journal("2024-03-05", {{"Checking", 5}, {"Sales", -5}});
                                   books.Sql("UPDATE account SET number = '4000' WHERE name = 'Sales'");
                               });
    Begin({a, b}, {kTrialBalance, kProfitAndLoss});
    ASSERT_TRUE(Combine());
    EXPECT_THAT(Combined(kProfitAndLoss)["Sales"], ElementsAre("1,000.00", "5.00", "1,005.00"));
    // The last column of the trial balance is the credit side of the total, where 1,000 and 5 of
    // sales add up.
    EXPECT_EQ(Combined(kTrialBalance)["Sales"].back(), "1,005.00");
}

TEST_F(Combining, CashBasisCountsForTheRunAlone) {
    const TString a = MakeA(), b = MakeB();
    Begin({a, b}, {kProfitAndLoss});
    run->choices.accrual = false;
    ASSERT_TRUE(Combine());
    // A's unpaid invoice drops out and leaves its checks, -250. B's sales receipt still counts, so
    // it stays at 370, and the total is 120.
    EXPECT_THAT(Combined(kProfitAndLoss)["Net Income"], ElementsAre("-250.00", "370.00", "120.00"));
    // The choice was made for the run and must not have been written to the preferences of the
    // company that is open again.
    EXPECT_FALSE(PrefsTag::Current().GetCashBasis());
}

TEST_F(Combining, DifferentHomeCurrenciesAreNamedAboveTheColumns) {
    const TString a = MakeA(), abroad = NewPath("wzw");
    Require(CompanyFile::Create(abroad, {.name = "E", .currencyCode = "EUR", .currencyName = "Euro"}),
            abroad);
    Begin({a, abroad}, {kBalanceSheet});
    ASSERT_TRUE(Combine());
    // Node 0 stands above the companies and carries the title of the total. The companies follow
    // from node 1, so node 2 is the second one.
    const auto& columns = run->reports[kBalanceSheet]->CombinedReport()->hColAxis->nodes;
    EXPECT_EQ(*columns.at(0).totalTitle.text, "TOTAL (currencies not converted)");
    EXPECT_EQ(*columns.at(2).title.text, "E in EUR");
}

TEST_F(Combining, AColumnSaysThatItsCompanyHidesTransactionsFromTheUser) {
    const auto write = [&] {
        books.Check("Lord", "2024-03-06", {{"Rent", 70}});
        books.Sql("INSERT INTO role VALUES (9, 'Sales')");
        books.Sql("INSERT INTO role_right VALUES (9, 0, 3), (9, 1, 3), (9, 6, 3)");
        // The visitor "Admin" owns A, but in B, which belongs to "Boss", the same name is an
        // ordinary user with the limited role 9.
        books.Sql("INSERT INTO app_user (name, role_id) VALUES ('Admin', 9)");
    };
    CompanyFile::SetVisitor("Admin");
    Begin({MakeA(), Make("B", write, "Boss")}, {kProfitAndLoss});
    ASSERT_TRUE(Combine());
    EXPECT_TRUE(Said().empty());  // no box for each report and company
    const auto& columns = run->reports[kProfitAndLoss]->CombinedReport()->hColAxis->nodes;
    EXPECT_EQ(*columns.at(1).title.text, "A");
    EXPECT_EQ(*columns.at(2).title.text, "B (only transactions this user may see)");
}

TEST_F(Combining, ACompanyWithoutTransactionsAddsNothing) {
    const TString a = MakeA(), idle = Make("Idle", [] {});
    // The idle company comes once last and once first, since the first file is the one open when
    // the run starts. The totals have to be the same both ways.
    for (const auto& paths : {std::vector{a, idle}, {idle, a}}) {
        Begin(paths, {0, 1, 2, 3, 4, 5, 6});
        ASSERT_TRUE(Combine());
        // All follow from A alone. Assets are 1,000 receivable less 250 paid from checking, 750.
        // The trial balance has debits of 1,000 + 200 + 50 = 1,250, matched by credits of 250 +
        // 1,000.
        const std::tuple<Kind, const char*, const char*> totals[] = {
            {kBalanceSheet, "TOTAL ASSETS", "750.00"},
            {kSummaryBalanceSheet, "TOTAL ASSETS", "750.00"},
            {kProfitAndLoss, "Net Income", "750.00"},
            {kCashFlow, "Cash at end of period", "-250.00"},
            {kTrialBalance, "TOTAL", "1,250.00"},
            {kByClass, "Net Income", "750.00"},
            {kSales, "TOTAL", "1,000.00"}};
        // The last cell of a row is the total over the companies, and at() throws if the row is
        // missing.
        for (const auto& [kind, row, total] : totals) EXPECT_EQ(Combined(kind).at(row).back(), total) << kind;
    }
    EXPECT_THAT(Said(), ElementsAre());
}

// Each company has a part of one chart of accounts, and so sections, subaccounts and classes of its own.
void Combining::WriteAtRandom(unsigned seed) {
    using enum AccntTypeType;
    const std::pair<const char*, AccntTypeType> chart[] = {{"Checking", Bank},
                                                           {"Savings", Bank},
                                                           {"Checking:Tips", Bank},
                                                           {"Truck", FixedAsset},
                                                           {"Truck:Trailer", FixedAsset},
                                                           {"Prepaid", OtherCurrentAsset},
                                                           {"Loan", LongTermLiability},
                                                           {"Visa", CreditCard},
                                                           {"Capital", Equity},
                                                           {"Fees", Income},
                                                           {"Fees:Late", Income},
                                                           {"Freight", CostOfGoodsSold},
                                                           {"Rent", Expense},
                                                           {"Power", Expense},
                                                           {"Power:Gas", Expense},
                                                           {"Power:Gas:Bottles", Expense},
                                                           {"Interest", OtherIncome},
                                                           {"Fines", OtherExpense}};
    // Everything drawn below comes from this one generator, so adding or moving a draw changes all
    // the books written after it.
    std::mt19937 random(seed);
    const auto any = [&](const auto& things) { return things[random() % std::size(things)]; };
    // Each list starts with one entry, so `any` never divides by a size of zero. The empty class
    // stands for a line without one.
    std::vector<const char*> accounts{"Checking"}, customers{"Abel"}, classes{""};
    books.Prefer({{"UseClasses", "1"}});
    for (const auto& [name, type] : chart) {
        // About half of the chart is left out. If "Power" is skipped but "Power:Gas" is kept,
        // Nested still creates "Power" as its parent, but it isn't in `accounts` and so gets no
        // journal line of its own.
        if (random() % 2) continue;
        AddAccount(name, type);
        accounts.push_back(name);
    }
    for (const char* name : {"Abel:Deck", "Baker", "Cole:Roof"})
        if (random() % 2) customers.push_back(name);
    for (const char* name : {"North", "North:Shop", "South"})
        if (random() % 2) Nested<CClass>(classes.emplace_back(name));
    // Three dates lie in March 2024, the month compared later, including its first and last day.
    // The others fall before or after it, so opening balances and cut-offs matter too.
    const char* dates[] = {"2023-06-01", "2024-01-20", "2024-03-01",
                           "2024-03-31", "2024-03-15", "2024-04-02"};
    for (int i = 0; i < 25; ++i) {
        // Amounts run from 0.01 to 5,000.00 in whole cents.
        const double amount = double(random() % 500'000 + 1) / 100;
        // The second line takes the negative amount so that the entry balances. It has no class,
        // and it may draw the same account as the first.
        books.Journal(any(dates), {{any(accounts), amount, {}, any(classes)}, {any(accounts), -amount}});
        if (i % 3 == 0) books.Invoice(any(customers), any(dates), {{"Sales", amount, {}, any(classes)}});
    }
}

TEST_F(Combining, EachColumnIsItsCompanysOwnReportAndTheTotalTheirSum) {
    // In the order of Kind, because one index serves `sources`, `own` and run->reports.
    const StandardReportType sources[] = {rpt::kBalanceSheet,          rpt::kSummaryBalanceSheet,
                                          rpt::kProfitAndLoss,         rpt::kStatementOfCashFlows,
                                          rpt::kTrialBalance,          rpt::kProfitAndLossByClass,
                                          rpt::kSalesByCustomerSummary};
    for (const unsigned seed : {10u, 20u, 30u}) {
        std::vector<TString> paths;
        std::vector<Rows> own[std::size(sources)];
        for (const char* name : {"A", "B", "C"}) {
            // The books are written inside Make, before push_back adds the path, so paths.size()
            // is 0, 1 and 2 here. Seed 10 thus gives companies seeded 10, 11 and 12, and no two
            // companies of the test share a seed.
            paths.push_back(Make(name, [&] { WriteAtRandom(seed + unsigned(paths.size())); }));
            Open(paths.back());
            // The run below is given no dates, so its own default must be this same month, the one
            // before the fixture's today.
            for (std::size_t kind = 0; kind < std::size(sources); ++kind)
                own[kind].push_back(RowsOf(ShownReport(sources[kind], "2024-03-01", "2024-03-31").report));
        }
        Begin(paths, {0, 1, 2, 3, 4, 5, 6});
        ASSERT_TRUE(Combine());
        for (int kind = 0; kind < int(std::size(sources)); ++kind) {
            SCOPED_TRACE(Util::FormatText("%s, seed %u", run->reports[kind]->ReportName(), seed).c_str());
            const Rows combined = Combined(kind);
            // The trial balance has a debit and a credit column to total for each company. The
            // other reports have one, the last of the company's columns.
            const std::size_t sides = kind == kTrialBalance ? 2 : 1;
            std::map<std::pair<std::string, std::size_t>, std::int64_t> sums;
            std::size_t first = 0;  // of a company's columns
            for (const Rows& company : own[kind]) {
                // begin() is dereferenced next, which an empty map doesn't allow.
                ASSERT_FALSE(company.empty());
                const std::size_t width = company.begin()->second.size();
                for (const auto& [title, cells] : company) {
                    // An account that is a plain row in this company may have subaccounts in
                    // another. Its amounts then stand in the combined "Total Power" instead of
                    // "Power".
                    const auto row = combined.find(combined.contains(title) ? title : "Total " + title);
                    ASSERT_NE(row, combined.end()) << title;
                    for (std::size_t column = 0; column < width; ++column)
                        EXPECT_EQ(Cents(row->second.at(first + column)), Cents(cells[column])) << title;
                }
                // Widths differ between companies, for instance in the report by class, so the
                // start of the next company is found by adding up rather than multiplying.
                first += width;
                // Adds up the combined report's own cells, since a row may come from another
                // company and be missing in this one. For a trial balance of width 2, `first` is
                // now 2 for the first company, so the sides read cells 0 and 1.
                for (const auto& [title, cells] : combined)
                    for (std::size_t side = 0; side < sides; ++side)
                        sums[{title, side}] += Cents(cells.at(first - sides + side));
            }
            // After the last company `first` points at the total columns, whose cells must equal
            // the sums.
            for (const auto& [place, sum] : sums)
                EXPECT_EQ(Cents(combined.at(place.first).at(first + place.second)), sum) << place.first;
        }
        run.reset();
    }
}

// Answers a non-empty status text with a progress message straight away. An empty one, which shows
// nothing, is passed over.
class CancellingDisplay : public CancelledProgress {
    void StatusText(const TString& text) override {
        if (!text.IsEmpty()) ProgressMessage("Shown at once");
    }
};

TEST_F(Combining, WhateverFailsTheFirstCompanyIsBackWithItsWindows) {
    CompanyFile::SetVisitor("Admin");
    const TString a = MakeA(), good = MakeA(), locked = MakeA();
    // "D" has the users Boss and Bea, so the visitor "Admin" is unknown there. The companies made
    // without an owner's name belong to "Admin" and let the visitor in.
    const TString foreign = Make(
        "D", [] { ASSERT_EQ(DBMgr::Statement("INSERT INTO app_user (name) VALUES ('Bea')").Run(), 1); },
        "Boss");
    // Here the visitor's name does exist, but its role is given no rights.
    const TString forbidden = Make(
        "C",
        [] {
            for (const char* sql : {"INSERT INTO role VALUES (7, 'None')",
                                    "INSERT INTO app_user (id, name, role_id) VALUES (7, 'Admin', 7)"})
                ASSERT_EQ(DBMgr::Statement(sql).Run(), 1);
        },
        "Boss");
    const TString damaged = NewPath("wzw");
    // The file exists and isn't empty, but its content is no database.
    std::ofstream(Util::ToPath(damaged)) << std::string(5000, 'x');
    // Keeps the file in use through all the cases, until GlueClose at the end.
    const int hold = GlueOpen(locked, 2);
    Open(a);
    // Gives the first company a window, so that each case can check that it comes back as the
    // front one and with no other behind it.
    ASSERT_EQ(ExecuteCommand(CCommandAndArgs("wzw:pandl_standard")), 0);

    // The reason is a part of the message expected. A null one means that no message may appear,
    // because the user cancelled.
    const std::pair<TString, const char*> cases[] = {{damaged, "cannot be read"},
                                                     {foreign, "not one of its users"},
                                                     {locked, "single-user mode"},
                                                     {forbidden, "permission"},
                                                     {good, nullptr}};  // is cancelled
    for (const auto& [path, reason] : cases) {
        // Built while `a` is open, so `a` is the company to return to. The file that works is
        // added before the failing one, so the run has other companies to deal with too.
        run.emplace();
        run->AddFile(good);
        run->AddFile(path);
        run->reports[kProfitAndLoss]->selected = true;
        // The display stays in place until the loop is over, which works because the cancelled
        // case is the last one.
        if (!reason) SetProgressDisplay(std::make_unique<CancellingDisplay>());
        const std::size_t before = Said().size();
        EXPECT_FALSE(Combine());
        // A failure is told in exactly one box and a cancelled run in none.
        ASSERT_EQ(Said().size(), before + (reason != nullptr)) << path.c_str();
        if (reason) {
            EXPECT_THAT(Said().back(), testing::AllOf(HasSubstr(reason), HasSubstr(path.c_str())));
        }
        EXPECT_EQ(GetWZCurDataFSSpec(), a);
        ASSERT_TRUE(WMFrontChildWindow());
        EXPECT_EQ(WMGetTitle(WMFrontChildWindow()), "Profit & Loss");
        EXPECT_FALSE(WMNextWindow(WMFrontChildWindow()));
    }
    SetProgressDisplay(nullptr);
    GlueClose(hold);
}

TEST_F(Combining, TheDialogWantsTwoFilesAndAReport) {
    constexpr short kOk = 51, kFiles = 12101, kRemove = 12103, kReports = 12104, kTo = 12106, kCash = 12108;
    const TString a = MakeA(), b = MakeB();
    Begin({a, b}, {});
    const FormDriver before = SetFormDriver([&](FormWinTag* window) {
        FormMgrTag* form = FormWinGetFormMgr(window);
        // Nothing is selected in the list of files yet, so the button can't be used.
        EXPECT_FALSE(FormUserClicks(form, kRemove));
        // Two files but no report yet, which brings the first "at least two" message.
        FormUserClicks(form, kOk);
        FOListSelectRow(FormMgrGetObjHandle(form, kReports), kProfitAndLoss);
        FormUserClicks(form, kReports);
        FormUserClicks(form, kCash);
        EXPECT_TRUE(FormUserEnters(form, kTo, "12/31/2001"));
        // Removing `a`, the open company, is refused with a message, while `b` goes. One file is
        // then left, so the next OK fails until `b` is added again.
        for (const TString& path : {a, b}) {
            EXPECT_TRUE(FormUserEnters(form, kFiles, path));
            EXPECT_TRUE(FormUserClicks(form, kRemove));
        }
        FormUserClicks(form, kOk);
        run->AddFile(b);
        FormUserClicks(form, kOk);
    });
    EXPECT_TRUE(AskWhatToCombine(*run));
    SetFormDriver(before);
    EXPECT_THAT(Said(), ElementsAre(HasSubstr("at least two"), HasSubstr("cannot be removed"),
                                    HasSubstr("at least two")));
    EXPECT_THAT(run->Selected(), ElementsAre(run->reports[kProfitAndLoss].get()));
    EXPECT_FALSE(run->choices.accrual);
    EXPECT_EQ(run->choices.dates.from, Day("2001-12-31"));  // a day before the first one takes it along
}

TEST_F(Combining, TheDatesMayBeTypedInEitherOrder) {
    constexpr short kOk = 51, kFrom = 12105, kTo = 12106;
    const TString a = MakeA(), b = MakeB();
    Open(a);
    for (const auto& [from, to] : {std::pair("01/31/2001", "03/31/2001"), {"03/31/2001", "01/31/2001"}}) {
        run.emplace();
        // Only `b` is added, yet OK, which wants two files, succeeds: the run must already count
        // `a`, the company open when it was built.
        run->AddFile(b);
        run->reports[kProfitAndLoss]->selected = true;
        const FormDriver before = SetFormDriver([&, first = from, last = to](FormWinTag* window) {
            FormMgrTag* form = FormWinGetFormMgr(window);
            EXPECT_TRUE(FormUserEnters(form, kFrom, first) && FormUserEnters(form, kTo, last));
            FormUserClicks(form, kOk);
        });
        EXPECT_TRUE(AskWhatToCombine(*run));
        SetFormDriver(before);
        // Typed the wrong way round, the two dates are exchanged rather than refused, so both
        // passes end with the same period.
        EXPECT_EQ(run->choices.dates.from, Day("2001-01-31"));
        EXPECT_EQ(run->choices.dates.to, Day("2001-03-31"));
    }
}

}  // namespace
