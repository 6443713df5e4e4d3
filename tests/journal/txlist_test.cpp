#include <gtest/gtest.h>

#include "host/journal/txfilters.h"
#include "tests/support/company.h"

namespace {

// What a list tells while it is made, summed by account.
using Sums = std::map<std::string, std::int64_t>;

std::int64_t AddLine(TxListTag& list, TxListProcMsgTag message, TxListChange& change) {
    constexpr std::size_t kAccountNeed = 1, kAmountNeed = 6;
    if (message == TxListProcMsgTag::Needs) list.Criteria().TargetNeeds.set(kAccountNeed).set(kAmountNeed);
    if (message == TxListProcMsgTag::Read) {
        const TargType& line = *change.newLine;
        (*static_cast<Sums*>(list.GetRefCon()))[std::string(line.GetAccount().GetName())] +=
            line.GetAmount().GetPennies();
    }
    return 0;
}

Sums Read(const char* from, const char* to, const TxBasisFilter* basis, bool folded) {
    TCritType criteria;
    criteria.From = Day(from);
    criteria.To = Day(to);
    Sums sums;
    TxListRequest request;
    request.criteria = &criteria;
    request.listProc = AddLine;
    request.refCon = &sums;
    request.clientProc = basis;
    request.keepRows = !folded;
    request.noLaterRead = folded;
    TxListTag* list = CreateTxList(std::move(request));
    EXPECT_NE(list, nullptr);
    CloseTxList(list);
    std::erase_if(sums, [](const auto& sum) { return sum.second == 0; });
    return sums;
}

// The same figures must come from sums and from single lines.
void ExpectSums(const char* from, const char* to, const TxBasisFilter* basis, const Sums& expected) {
    for (const bool folded : {true, false})
        EXPECT_EQ(Read(from, to, basis, folded), expected)
            << from << " to " << to << (folded ? ", folded" : "");
}

TEST(TransactionLists, CountOnAccrualAndCashBasis) {
    Company company;
    company.Check("Landlord", "2024-01-05", {{"Rent", 600}, {"Supplies", 400}});
    const auto invoice = company.Invoice("Alpha", "2024-01-10", {{"Sales", 300}, {"Services", 200}});
    company.Payment("Alpha", "2024-01-20", 200, {{invoice, 200}});
    company.Payment("Alpha", "2024-02-20", 300, {{invoice, 300}});

    ExpectSums("2024-01-01", "2024-01-15", nullptr,
               {{"Checking", -100000},
                {"Rent", 60000},
                {"Supplies", 40000},
                {"Receivables", 50000},
                {"Sales", -30000},
                {"Services", -20000}});
    ExpectSums("2024-01-10", "2024-01-15", &CashBasisFilterProc, {});
    ExpectSums("2024-01-10", "2024-01-31", &CashBasisFilterProc,
               {{"Checking", 20000}, {"Sales", -12000}, {"Services", -8000}});
    ExpectSums("2024-02-01", "2024-02-29", &CashBasisFilterProc,
               {{"Checking", 30000}, {"Sales", -18000}, {"Services", -12000}});
}

TEST(TransactionLists, ShareOutEveryCentOfPartialPayments) {
    Company company;
    const auto invoice =
        company.Invoice("Alpha", "2024-01-01", {{"Sales", 33.33}, {"Services", 33.33}, {"Interest", 33.34}});
    company.Payment("Alpha", "2024-02-01", 0.05, {{invoice, 0.05}});
    company.Payment("Alpha", "2024-03-01", 10, {{invoice, 10}});
    company.Payment("Alpha", "2024-04-01", 89.95, {{invoice, 89.95}});
    // 1.6665 cents of each line are 2 + 2, and the largest line takes what is missing.
    ExpectSums("2024-02-01", "2024-02-01", &CashBasisFilterProc,
               {{"Checking", 5}, {"Sales", -2}, {"Services", -2}, {"Interest", -1}});
    ExpectSums("2024-01-01", "2024-12-31", &CashBasisFilterProc,
               {{"Checking", 10000}, {"Sales", -3333}, {"Services", -3333}, {"Interest", -3334}});
}

}  // namespace
