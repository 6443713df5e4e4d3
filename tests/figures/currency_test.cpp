// Documents in another currency: each amount stands in that currency beside the home currency.
#include <gtest/gtest.h>

#include "engine/axes/axiskinds.h"
#include "host/journal/src/store.h"
#include "tests/support/reportof.h"

namespace {

using journal::Line;
using journal::Trans;

struct Posted {
    const char* account;
    std::int64_t home, foreign;  // cents
    const char* item = "";
};

// An invoice of 300 crowns at 0.50, of which 100.01 crowns were paid at 0.60.
class Abroad : public Company {
public:
    Abroad() {
        Prefer({{"UseMultiCurrency", "1"}});
        CCurrency crown(kNewElement);
        crown.SetName("Crown");
        if (!crown.WriteToDisk()) throw std::runtime_error("there is no other currency");
        currency_ = crown.GetRecNum();
        Part("Widget", 4, 10);
        Bill("Mill", "2024-01-02", {{"Widget", 1_pcs}});
        gains_ = CAccnt::FindSpecial(SpecialAccountTypeType::ExchangeGainLoss, SpecialAction::FindOrMake);
        const std::uint32_t invoice = Enter(
            TViewType::Invoice, "2024-01-10", 0.5,
            {{"Receivables", 15000, 30000}, {"Sales", -5000, -10000, "Widget"}, {"Sales", -10000, -20000}});
        TargType open;
        open.ReadFromMaster(invoice);
        Enter(
            TViewType::Payment, "2024-02-10", 0.6,
            {{"Checking", 6001, 10001}, {"Receivables", -5001, -10001}, {gains_.GetName().c_str(), -1000, 0}},
            {{.type = LinkTypeType::Payment,
              .openLine = open.GetThisTarg(),
              .byLine = 1,
              .amount = 5001,
              .foreign = 10001}});
    }

private:
    std::uint32_t Enter(TViewType type, const char* date, double rate, const std::vector<Posted>& lines,
                        const std::vector<journal::Settlement>& settles = {}) {
        journal::Entry entry;
        entry.header[Trans::View] = std::int64_t(type);
        entry.header[Trans::Date] = Day(date).GetYmd();
        entry.header[Trans::Posting] = 1;
        entry.header[Trans::Currency] = currency_;
        entry.header.exchangeRate = rate;
        for (const Posted& posted : lines) {
            journal::LineRow& line = entry.lines.emplace_back();
            line[Line::Account] = Account(posted.account).GetRecNum();
            line[Line::Amount] = posted.home;
            line[Line::ForeignAmount] = posted.foreign;
            line[Line::Name] = Name("Berg", NameTypeType::Customer).GetRecNum();
            if (*posted.item == 0) continue;
            line[Line::Item] = EdListStringToItem(GetItemListPtr(), posted.item).GetRecNum();
            line[Line::Quantity] = -100'000;
        }
        entry.settlements = settles;
        if (!journal::Save(entry, TActionType::Added)) throw std::runtime_error("the entry was refused");
        return std::uint32_t(entry.header[Trans::Id]);
    }

    std::int64_t currency_ = 0;
    CAccnt gains_;
};

ReportOf::Change Showing(int position, ReportBasisTag basis = kAccrualBasis) {
    return [=](ReportDefTag& report) {
        auto& entries = report.hMemTxDict->entries;
        const auto entry = std::ranges::find(entries, ColumnId(position), &MemTxDictEntryTag::id);
        entry->shown = true;
        entry->displayPosition = int(entries.size());
        report.basis = basis;
    };
}

void InTheirCurrency(ReportDefTag& report) { report.showInTransCurrency = true; }

TEST(OtherCurrencies, KeepFiguresOfTheirOwn) {
    constexpr int kReceivablesByAge = 12, kAccountDetail = 19, kLedger = 42, kIncomeByCustomer = 54,
                  kRealizedGains = 386;
    Abroad books;
    ReportOf gains(kRealizedGains, "2024-01-01", "2024-02-29");
    EXPECT_EQ(gains.Lines({kColRealizedAmount, kColRealizedGain}), std::vector<std::string>{"60.01 10.00"});
    // 300 less the widget's cost, 4.00 at home.
    EXPECT_EQ(ReportOf(kIncomeByCustomer, "2024-01-01", "2024-02-29", InTheirCurrency).Row("TOTAL"),
              "292.00");
    // On a cash basis what was paid of the invoice is just what was received.
    ReportOf paid(kAccountDetail, "2024-01-01", "2024-02-29", Showing(kColForeignBalance, kCashBasis));
    EXPECT_EQ(paid.Row("Total Receivables", {kColBalance, kColForeignBalance}), "0.00 0.00");

    // 30.00 of the 99.99 that are open at home are 60.00 of the 199.99 crowns.
    books.Payment("Berg", "2024-03-10", 30);
    EXPECT_EQ(ReportOf(kReceivablesByAge, "", "2024-03-15", InTheirCurrency).Row("TOTAL"),
              "0.00 0.00 0.00 139.99 0.00 139.99");
    ReportOf ledger(kLedger, "2024-01-01", "2024-03-15", Showing(kColForeignOpenBalance));
    EXPECT_EQ(ledger.Row("Total Receivables", {kColForeignOpenBalance}), "139.99");
}

}  // namespace
