/*
 * Checks the bag of single filters that a report filter can be split into and put together from
 * again. The bag also goes through a byte buffer, and can become a filter that judges list
 * elements. Writing back touches the fields that were offered, so a page has to offer what it
 * shows.
 */
#include "host/criteria/memfilters.h"

#include "tests/support/companylists.h"

namespace {

using MemorizableFilters = CompanyLists;
constexpr ComponentType kOwn = ComponentType::Own;

// Eleven members are set here, but nine filters come out of them, so some filters hold more than
// one member.
TCritEditTag Filled() {
    TCritEditTag crit;
    crit.dateCrit.range = 3;
    crit.critAccount.sel = 20;
    crit.critAmount = BalCreate(0, 500, 0);
    crit.critExtraA = 2;
    crit.critMemo = "rent";
    crit.critDocFrom = "10";
    crit.critDocTo = "20";
    crit.critSwitch2 = 1;
    crit.critNameText[2] = "NV";
    crit.custFieldData[31] = "red";
    crit.view.set(std::size_t(TViewType::Check)).set(std::size_t(TViewType::Bill));
    return crit;
}

TEST_F(MemorizableFilters, CarryAReportFilterBothWays) {
    const TCritEditTag crit = Filled();
    CMemorizableFilterBag bag(crit);
    EXPECT_EQ(bag.Filters().size(), 9u);
    TCritEditTag back;
    for (const auto& filter : bag.Filters()) bag.Offer(kOwn, filter->field);
    bag.WriteToTCritEdit(back);
    EXPECT_TRUE(back == crit);
    EXPECT_TRUE(CMemorizableFilterBag(TCritEditTag()).Filters().empty());
}

TEST_F(MemorizableFilters, LeaveAloneWhatThePageDidNotShow) {
    TCritEditTag crit = Filled();
    CMemorizableFilterBag bag;
    // Field 10 is the memo. It is offered while the bag has no filter for it, which clears it; the
    // document number is not offered and keeps its value.
    bag.Offer(kOwn, 10);
    bag.WriteToTCritEdit(crit);
    EXPECT_EQ(crit.critMemo, "");
    EXPECT_EQ(crit.critDocFrom, "10");
}

TEST_F(MemorizableFilters, AreStoredAndReadAgain) {
    CMemorizableFilterBag bag;
    bag.dictionaryId = GetDictID(EdListTypeType::Accnts, 0);
    bag.Add(std::make_unique<CLongMemorizableFilter>(kOwn, 1, 0));
    bag.Add(std::make_unique<CStringMemorizableFilter>(kOwn, 9, "main"));
    bag.Add(std::make_unique<CEdListMemorizableFilter>(kOwn, 2, EdListTypeType::Accnts, 0, 25u));
    UTagBufWriter out;
    ASSERT_TRUE(bag.Write(out));
    CMemorizableFilterBag read;
    UTagBufReader in(out.Bytes());
    ASSERT_TRUE(read.Read(in, *GetElDictionary(bag.dictionaryId)));
    EXPECT_TRUE(read == bag);
    // The last 5 bytes are missing. Reading has to fail and leave the bag as the reading before
    // had filled it.
    UTagBufReader cut(std::span(out.Bytes()).first(out.Size() - 5));
    EXPECT_FALSE(read.Read(cut, *GetElDictionary(bag.dictionaryId)));
    EXPECT_TRUE(read == bag);
}

TEST_F(MemorizableFilters, SelectListElements) {
    const CAccnt rent = Account("Rent", AccntTypeType::Expense);
    CAccnt travel = Account("Travel", AccntTypeType::Expense);
    travel.SetHidden(true);
    ASSERT_TRUE(travel.WriteToDisk());
    CMemorizableFilterBag bag;
    bag.Add(std::make_unique<CLongMemorizableFilter>(kOwn, 1, 0));  // active elements
    bag.Add(std::make_unique<CEdListMemorizableFilter>(kOwn, 2, EdListTypeType::Accnts, 0, 25u));
    // An element has to pass both filters: Travel is an expense but hidden, and Sales is active
    // but income.
    const auto filter = bag.CreateFilterBag();
    EXPECT_TRUE(filter->Passes(rent));
    EXPECT_FALSE(filter->Passes(travel));
    EXPECT_FALSE(filter->Passes(Account("Sales", AccntTypeType::Income)));
}

}  // namespace
