// What the bookkeeper of the sample company plans, corrects, reconciles and closes.
#include "app/sample/shop.h"
#include "host/business/budgets.h"
#include "host/business/closingdate.h"
#include "host/journal/companydb.h"
#include "host/journal/documents.h"
#include "host/shell/users.h"

namespace sample {
namespace {

struct Planned {
    const char* account;
    int month;  // debits positive
    const char* className = "";
    const char* job = "";
};

void Plan(CompanyWriter& books, BudgetKind kind, BudgetAxis axis, std::initializer_list<Planned> plan) {
    std::vector<BudgetRow> rows;
    for (const Planned& planned : plan) {
        rows.push_back({books.Account(planned.account).GetRecNum(),
                        books.Name(planned.job, NameTypeType::Customer).GetRecNum(),
                        books.Class(planned.className).GetRecNum(),
                        {}});
        rows.back().months.fill(Double2Bal(planned.month, 0));
    }
    Require(SaveBudget(EncodeBudgetHeaderRecNum(kind, axis, ThisYear()), rows), "The budget");
}

// The statement of last December: everything on Checking until then.
void Reconcile(CompanyWriter& books) {
    const DateType32 statement = CreateDate(31, 12, ThisYear() - 1);
    DBMgr::Statement read("SELECT id FROM line WHERE account_id = ? AND date <= ?",
                          books.Account("Checking").GetRecNum(), statement);
    for (const std::uint32_t line : read.ReadIds())
        Require(SetLineCleared(line, kReconciled, statement), "The reconciliation");
}

// The rent of last December is changed after its statement was reconciled.
void CorrectTheRent(CompanyWriter& books) {
    DBMgr::Statement find("SELECT trans_id FROM line WHERE account_id = ? AND date = ?",
                          books.Account("Rent").GetRecNum(), CreateDate(1, 12, ThisYear() - 1));
    journal::Entry check;
    if (!find.Step() || !journal::ReadEntry(std::uint32_t(find.Int(0)), check))
        throw std::runtime_error("December has no rent");
    constexpr std::int64_t kMore = 1500;  // cents
    check.lines[0][journal::Line::Amount] -= kMore;
    check.lines[1][journal::Line::Amount] += kMore;
    Require(journal::Save(check, TActionType::Changed), "The corrected rent");
}

}  // namespace

void AddPlans(CompanyWriter& books) {
    Plan(books, kBudgetClasses, kBudgetProfitAndLoss, {{"Rent", 1000, "East"}, {"Sales", -150, "West"}});
    Plan(books, kBudgetJobs, kBudgetProfitAndLoss,
         {{"Services", -1100, "", kKitchen}, {"Job Costs", 100, "", kKitchen}});
    Plan(books, kForecastAccounts, kBudgetProfitAndLoss,
         {{"Rent", 1000}, {"Supplies", 60}, {"Services", -1300}});
    Plan(books, kBudgetAccounts, kBudgetBalanceSheet, {{"Checking", 5000}, {"Van Loan", -6000}});
    Plan(books, kBudgetAccounts, kBudgetProfitAndLoss,
         {{"Rent", 1000}, {"Supplies", 80}, {"Services", -1200}});
}

void AddBookkeeping(CompanyWriter& books) {
    const auto check = [&](int day, int amount, const char* number) {
        const DateType32 date = DateAdd(MonthToDate(DateToMonth(GetSystemDate()), false), day - 1);
        return books.Check(kLandlord, Past(date), {{"Supplies", amount}}, {.number = number});
    };
    Require(VoidTransaction(check(2, 30, "V1")), "Voiding");
    Require(DeleteTransaction(check(4, 35, "D1")), "Deleting");
    Reconcile(books);
    CorrectTheRent(books);
    const Util::TString wages = Util::FormatText("%d", books.Account("Wages").GetRecNum());
    books.Prefer({{"PRWage.0", wages.c_str()}});  // the Payroll report needs such an account
    Require(SetClosingDate(CreateDate(31, 12, FirstYear()), GetOwnerUserName()), "The closing date");
}

}  // namespace sample
