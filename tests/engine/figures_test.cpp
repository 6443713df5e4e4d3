// The figures of reports against the postings themselves, added up in plain loops: on companies that are
// different for each seed, but the same each time.
#include <gtest/gtest.h>

#include <numeric>
#include <random>
#include <span>

#include "engine/report/axiskinds.h"
#include "engine/view/reporttext.h"
#include "host/shell/reporttypes.h"
#include "tests/support/reportof.h"

namespace {

using Cents = std::int64_t;

// ---- Three years of business in any order, with documents changed into nothing and deleted

class Books : public Company {
public:
    // The members are initialised before this body runs, so the generator and the fixed day are
    // there for the first document.
    Books(unsigned seed, const char* fiscalBegin) : random_(seed) {
        Prefer({{"UseClasses", "1"}, {"FiscalBegin", fiscalBegin}});
        Part("Widget", 4, 10);
        // Stands on an invoice like other items but books to Checking: this is the bank line that
        // Paid() takes as money received at once.
        CItem cash = Service("Cash Received", 0, "Checking");
        cash.SetType(ItemTypeType::Payment);
        EXPECT_TRUE(cash.WriteToDisk());
        for (const char* account : {"Loan", "Sales", "Rent", "Supplies"}) Account(account);
        // Not handed to Keep, so Remove cannot take the stock away. One piece costs 1234.56 / 300
        // = 4.1152, no whole number of cents, so costs of goods have to be rounded.
        Bill("Mill", "2022-01-01", {{.what = "Widget", .amount = 1234.56, .quantity = 300_pcs}});
        for (int i = 0; i < 60; ++i) Act();
    }

    // Draws the values for whatever document may come and then picks the kind. One more draw
    // anywhere shifts all that follows it, and the seeds then stand for other companies.
    void Act() {
        const std::string day = Date();
        const char* date = day.c_str();
        const char* customer = One({"Abel", "Baker", "Cole"});
        const DocumentLine sale{"Sales", Money(), "", One({"", "East", "West"})},
            goods{"Widget", QntyCreate(0, 1 + Pick(9)), "", One({"", "East", "West"})},
            cost{One({"Rent", "Supplies"}), Money(), Pick(2) ? customer : "", One({"", "East", "West"})};
        switch (Pick(10)) {
            case 0:
            case 1:
                return Keep(Invoice(customer, date, {sale, goods, sale}));
            case 2:
                // At most 9.99 is received at once, while one widget for 10 and two sales of a
                // cent make 10.02, so something is still owed.
                return Keep(
                    Invoice(customer, date, {sale, {"Cash Received", -Pick(1000) / 100.0}, goods, sale}));
            case 3:
                return Keep(CreditMemo(customer, date, {goods}));
            case 4:
            case 5:
                Payment(customer, date, Money());
                return;
            case 6:
                return Keep(Bill("Mill", date, {cost, cost}));
            case 7:
                return Keep(Check("Mill", date, {cost}));
            case 8:
                return Keep(Journal(date, {{"Loan", 70}, {"Sales", -70, customer}}));
            default:
                return Remove();
        }
    }

private:
    int Pick(int count) { return int(random_() % unsigned(count)); }
    // The list must not be empty. It ends with the caller's expression, but the literals it points
    // to stay, so the result may be kept.
    const char* One(std::initializer_list<const char*> of) { return of.begin()[Pick(int(of.size()))]; }
    double Money() { return (1 + Pick(99999)) / 100.0; }
    // Days 10 to 28 exist in February, too, and months 1 to 6 need just the one zero written here.
    // Dates run to 28 June 2024, so the reports that end in May may have documents to leave out.
    std::string Date() {
        return std::to_string(2022 + Pick(3)) + "-0" + std::to_string(1 + Pick(6)) + "-" +
               std::to_string(10 + Pick(19));
    }
    void Keep(std::uint32_t transaction) { written_.push_back(transaction); }
    // Takes the document written last and forgets it, so none is voided or deleted twice. A failed
    // assertion returns before pop_back.
    void Remove() {
        if (written_.empty()) return;
        ASSERT_TRUE(Pick(2) ? VoidTransaction(written_.back()) : DeleteTransaction(written_.back()));
        written_.pop_back();
    }

    std::mt19937 random_;
    std::vector<std::uint32_t> written_;
    const Today today_{"2024-06-30"};
};

// ---- What was posted

struct Posting {
    std::int64_t date;  // 20240315
    std::string account;
    AccntTypeType type;
    Cents amount;
    std::int64_t kind, transaction;
    // Rests on the order of the enumerators: Income and whatever follows it make up the result of
    // a year.
    bool IsNominal() const { return type >= AccntTypeType::Income; }
};
using Postings = std::vector<Posting>;

// Debits are positive, credits negative. Cash() needs this order: it takes neighbours with the
// same transaction as one document, and the first line as what is owed.
Postings Accrual() {
    Postings postings;
    DBMgr::Statement read(
        "SELECT date, account_id, amount, kind, trans_id FROM line WHERE posting = 1 ORDER BY trans_id, "
        "line_no");
    while (read.Step()) {
        const CAccnt account(std::int32_t(read.Int(1)));
        postings.push_back({read.Int(0), account.GetName().c_str(), account.GetType(), read.Int(2),
                            read.Int(3), read.Int(4)});
    }
    return postings;
}

// What counts of each line once so much is paid of the first. Money on other lines came at once; the rest
// follow in proportion, and the largest of them takes the cents that rounding leaves.
std::vector<Cents> Paid(std::span<const Posting> document, Cents paid) {
    const auto isMoney = [&](std::size_t i) { return i > 0 && document[i].type == AccntTypeType::Bank; };
    // An invoice for 100.00 with 10.00 received at once has lines of 90.00, 10.00 and -100.00.
    // With 45.00 paid later, total is 100.00 and counted 55.00, so the sale counts with -55.00 and
    // the parts add up to zero. total divides below and must not be zero.
    Cents total = document[0].amount, counted = paid;
    for (std::size_t i = 0; i < document.size(); ++i) {
        total += isMoney(i) ? document[i].amount : 0;
        counted += isMoney(i) ? document[i].amount : 0;
    }
    std::vector<Cents> parts = {paid};
    std::size_t largest = 0;
    for (std::size_t i = 1; i < document.size(); ++i) {
        const Cents amount = document[i].amount;
        // Two sales of 33.33 with 10.01 paid of 66.66 give -5.005 each, rounded to -5.01, so the
        // parts add up to -0.01.
        parts.push_back(isMoney(i) ? amount : std::llround(double(amount) * double(counted) / double(total)));
        const bool larger = largest == 0 || std::abs(amount) > std::abs(document[largest].amount);
        if (!isMoney(i) && document[i].kind == 0 && larger) largest = i;
    }
    // Brings the document back to a sum of zero: in the example above, the first sale goes from
    // -5.01 to -5.00.
    parts[largest] -= std::accumulate(parts.begin(), parts.end(), Cents(0));
    return parts;
}

// Invoices, credits and bills count when money comes or goes, all else at once.
Postings Cash() {
    const Postings accrual = Accrual();
    Postings cash;
    for (std::size_t first = 0, end = 0; first < accrual.size(); first = end) {
        while (end < accrual.size() && accrual[end].transaction == accrual[first].transaction) ++end;
        const std::span document(&accrual[first], end - first);
        DBMgr::Statement waits("SELECT view IN (4, 6, 9) FROM trans WHERE id = ?");
        waits.Bind(1, document[0].transaction);
        // Step has to come before Int. A first line of zero, as in a voided document, leaves
        // nothing to wait for and nothing to divide by in Paid().
        if (document[0].amount == 0 || !waits.Step() || waits.Int(0) == 0) {
            cash.insert(cash.end(), document.begin(), document.end());
            continue;
        }
        // What is counted so far. Each call of count posts the difference between this and the
        // state after all payments up to then, so roundings do not pile up: once the whole is
        // paid, the postings add up to the lines of the document.
        std::vector<Cents> before(document.size());
        const auto count = [&](std::int64_t date, Cents paid) {
            const std::vector<Cents> now = Paid(document, paid);
            for (std::size_t i = 0; i < document.size(); ++i) {
                cash.push_back(document[i]);
                cash.back().date = date;
                cash.back().amount = now[i] - before[i];
            }
            before = now;
        };
        // Counts the money that came with the document, on its own date; without such money it
        // adds postings of zero.
        count(document[0].date, 0);
        DBMgr::Statement payments(
            "SELECT date, amount FROM link WHERE role = 1 AND line_trans = ? ORDER BY date, id");
        payments.Bind(1, document[0].transaction);
        for (Cents paid = 0; payments.Step();) count(payments.Int(0), paid += payments.Int(1));
    }
    return cash;
}

template <class Test>
Cents Sum(const Postings& postings, Test counts) {
    Cents sum = 0;
    for (const Posting& posting : postings) sum += counts(posting) ? posting.amount : 0;
    return sum;
}

// ---- What reports show

// A row that is not there stands for nothing.
std::vector<Cents> Figures(ReportOf& report, const std::string& row, std::size_t count,
                           const ReportOf::Columns& columns = {}) {
    std::istringstream texts(report.Row(row.c_str(), columns));
    std::vector<Cents> figures;
    for (std::string text; texts >> text;) {
        // atof stops at a comma and would read 1,234.56 as 1.
        std::erase(text, ',');
        // 0.29 * 100 comes out just below 29, so cutting off instead of rounding would lose a
        // cent.
        figures.push_back(std::llround(std::atof(text.c_str()) * 100));
    }
    figures.resize(count);
    return figures;
}

// The strokes mark where cells begin, so a figure that moves to another column makes a difference
// even if the words stay the same.
std::string TextOf(ReportOf& report) {
    ReportTag* view = report->tree.hRV;
    std::string text;
    for (int row = 0; row < int(view->displayRows.size()); ++row) {
        const RowEntry& entry = view->rows[std::size_t(view->displayRows[std::size_t(row)].entry)];
        text += entry.title ? entry.title->c_str() : "";
        for (int column = 0; entry.kind != RowKind::Title && column < int(view->cols.size()); ++column)
            text += std::string("|") + RptCellText(view, row, column).c_str();
        text += "\n";
    }
    return text;
}

constexpr const char* kNominal[] = {"Sales", "Cost", "Rent", "Supplies"};
constexpr const char* kReal[] = {"Checking", "Receivables", "Stock", "Payables", "Loan"};

struct Case {
    unsigned seed;
    const char* fiscalBegin;
    std::int64_t yearBegin;  // of the year that 20 May 2024 lies in
};

class ReportFigures : public testing::TestWithParam<Case> {
protected:
    Books books{GetParam().seed, GetParam().fiscalBegin};
};

// Captures copies, as the parameters are gone when the change is applied.
ReportOf::Change On(ReportBasisTag basis, AxisType columns = axis::kSummary) {
    return [=](ReportDefTag& report) {
        report.basis = basis;
        report.colAxisType = columns;
    };
}

TEST_P(ReportFigures, AreThoseOfThePostings) {
    const std::int64_t year = GetParam().yearBegin, today = 20240520;
    for (const ReportBasisTag basis : {kAccrualBasis, kCashBasis}) {
        SCOPED_TRACE(basis == kCashBasis ? "cash" : "accrual");
        const Postings postings = basis == kCashBasis ? Cash() : Accrual();
        // Dates are numbers like 20240520, so their order is that of the days. Both ends count.
        const auto between = [&](const std::string& account, std::int64_t from, std::int64_t to) {
            return Sum(postings, [&](const Posting& p) {
                return p.account == account && p.date >= from && p.date <= to;
            });
        };
        ReportOf months(rpt::kProfitAndLoss, "2024-01-01", "2024-05-31", On(basis, axis::kMonths));
        ReportOf balance(rpt::kBalanceSheet, "", "2024-05-20", On(basis));
        ReportOf ledger(rpt::kGeneralLedger, "2024-02-10", "2024-05-20", On(basis));
        for (const char* account : kNominal) {
            const int sign = std::string(account) == "Sales" ? -1 : 1;
            std::vector<Cents> expected;
            // 20240100 to 20240199 holds every day of January, so no month needs its length.
            for (int month = 20240100; month <= 20240500; month += 100)
                expected.push_back(sign * between(account, month, month + 99));
            expected.push_back(sign * between(account, 20240100, 20240599));
            EXPECT_EQ(Figures(months, account, 6), expected) << account;
        }
        // held begins with the first posting, though the ledger begins on 10 February: its balance
        // carries what came before. The balance sheet shows debts as positive, the ledger as they
        // are posted.
        for (const char* account : kReal) {
            const Cents held = between(account, 0, today);
            const bool owed = std::string(account) == "Payables" || std::string(account) == "Loan";
            EXPECT_EQ(Figures(balance, account, 1)[0], owed ? -held : held) << account;
            EXPECT_EQ(Figures(ledger, std::string("Total ") + account, 1, {kColBalance})[0], held) << account;
        }
        const auto result = [&](std::int64_t from, std::int64_t to) {
            return -Sum(postings,
                        [&](const Posting& p) { return p.IsNominal() && p.date >= from && p.date <= to; });
        };
        EXPECT_EQ(Figures(balance, "Net Income", 1)[0], result(year, today));
        // year - 1 need not be a date: 20240400 lies above 20240331, so it takes in all that came
        // before the fiscal year.
        EXPECT_EQ(Figures(balance, "Retained Earnings", 1)[0], result(0, year - 1));
        EXPECT_EQ(balance.Row("TOTAL ASSETS"), balance.Row("TOTAL LIABILITIES & EQUITY"));
    }
}

// Reports that stay open must show after Redraw what reports opened after the same step show from
// the start. The live ones are therefore opened before the first step.
TEST_P(ReportFigures, FollowTheBooks) {
    const auto open = [] {
        std::vector<std::unique_ptr<ReportOf>> reports;
        for (const StandardReportType type :
             {rpt::kProfitAndLoss, rpt::kBalanceSheet, rpt::kReceivablesAgingSummary,
              rpt::kTransactionDetailByAccount, rpt::kGeneralLedger})
            reports.push_back(std::make_unique<ReportOf>(type, "2022-02-01", "2024-05-20"));
        return reports;
    };
    const auto live = open();
    for (int i = 0; i < 8; ++i) {
        books.Act();
        const auto fresh = open();
        for (std::size_t report = 0; report < live.size(); ++report) {
            live[report]->Redraw();
            ASSERT_EQ(TextOf(*live[report]), TextOf(*fresh[report])) << "after step " << i;
        }
    }
}

TEST_P(ReportFigures, LeaveNothingOfVoidedDocuments) {
    DBMgr::Statement left(
        "SELECT count(*), sum(abs(l.amount)) FROM line s JOIN line l ON l.trans_id = s.trans_id "
        "WHERE s.line_no = 0 AND s.memo LIKE 'VOID:%'");
    ASSERT_TRUE(left.Step());
    EXPECT_GT(left.Int(0), 0);
    EXPECT_EQ(left.Int(1), 0);
}

// The lines behind "Cash at beginning of period".
TEST_P(ReportFigures, ExplainTheCashOfTheBeginning) {
    ReportOf cash(rpt::kTransactionDetailByAccount, "1901-01-01", "2023-12-31",
                  [](ReportDefTag& report) { report.cashFlowStatement = true; });
    EXPECT_EQ(Figures(cash, "Total Checking", 1, {kColBalance})[0], books.Balance("Checking", "2023-12-31"));
}

// With a year from July, 20 May 2024 lies in the one begun in 2023, otherwise in one begun in
// 2024. Net Income and Retained Earnings thus part at another day in each case.
INSTANTIATE_TEST_SUITE_P(Companies, ReportFigures,
                         testing::Values(Case{1, "1", 20240101}, Case{2, "4", 20240401},
                                         Case{3, "7", 20230701}));

}  // namespace
