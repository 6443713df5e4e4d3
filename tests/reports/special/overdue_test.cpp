// Who is late with his invoices.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "reports/special/overduetracker.h"
#include "tests/support/company.h"

namespace {

class OverdueCustomers : public testing::Test {
protected:
    static void Remind(Company& in, const char* dueDays) {
        in.Prefer({{"RemindInvoiceDueDays", dueDays}, {"RemindInvoiceAlmostDueDays", "5"}});
    }
    // Overdue and almost due, each with its days.
    static std::string Owes(const CName& name) {
        ARAgingTxn& tracker = ARAgingTxn::GetInstance();
        tracker.GetAgingMap();
        BalType overdue, almostDue;
        if (!tracker.HasCustomer(name) || !tracker.GetCustomer(name)->GetTotalAmount(overdue, almostDue))
            return "nothing";
        return ParamString("%1 (%2) %3 (%4)",
                           {Money2Str(overdue), tracker.GetOverdueDays(name, ARAgingTxn::Overdue),
                            Money2Str(almostDue), tracker.GetOverdueDays(name, ARAgingTxn::AlmostDue)})
            .c_str();
    }

    Today today{"2024-01-15"};
    Company company;
    CName abel = company.Name("Abel", NameTypeType::Customer);
};

TEST_F(OverdueCustomers, FollowTheBooksTheListAndTheReminderDays) {
    Remind(company, "0");
    const std::pair<const char*, double> invoices[] = {
        {"2024-01-14", 1234.56}, {"2024-01-15", 200}, {"2024-01-20", 300}, {"2024-01-21", 400}};
    for (const auto& [due, amount] : invoices)
        company.Invoice("Abel", "2024-01-02", {{"Sales", amount}}, {.due = due});
    company.Invoice("Abel:Deck", "2024-01-05", {{"Sales", 9}}, {.due = "2024-01-05"});
    const CName deck = company.Name("Abel:Deck", NameTypeType::Customer);
    EXPECT_EQ(Owes(abel), "1,234.56 (1) 500.00 (0)");
    EXPECT_EQ(Owes(deck), "9.00 (10) 0.00 ()");

    company.Payment("Abel", "2024-01-15", 234.56);
    EXPECT_EQ(Owes(abel), "1,000.00 (1) 500.00 (0)");
    Remind(company, "1");
    EXPECT_EQ(Owes(abel), "0.00 () 1,500.00 (1)");

    for (const bool inactive : {true, false}) {
        ASSERT_TRUE(abel.SetHidden(inactive) && abel.WriteToDisk());
        EXPECT_EQ(Owes(deck), inactive ? "nothing" : "9.00 (10) 0.00 ()");
        EXPECT_EQ(Owes(abel), inactive ? "nothing" : "0.00 () 1,500.00 (1)");
    }
}

TEST_F(OverdueCustomers, OweWhatTheyWereBilledInTheirCurrency) {
    company.Prefer({{"UseMultiCurrency", "1"}});
    const std::uint32_t home = company.Invoice("Abel", "2023-12-01", {{"Sales", 70}});
    CCurrency euro(kNewElement);
    euro.SetName("Euro");
    ASSERT_TRUE(euro.WriteToDisk());
    company.Sql("UPDATE currency SET code = 'EUR' WHERE id = ?", {euro.GetRecNum()});
    company.Sql("UPDATE name SET currency_id = ? WHERE id = ?", {euro.GetRecNum(), abel.GetRecNum()});
    journal::Entry entry;
    ASSERT_TRUE(journal::ReadEntry(company.Invoice("Abel", "2023-12-02", {{"Sales", 220}}), entry));
    entry.header[journal::Trans::Currency] = euro.GetRecNum();
    entry.header.exchangeRate = 1.1;
    entry.lines[0][journal::Line::ForeignAmount] = 20000;
    entry.lines[1][journal::Line::ForeignAmount] = -20000;
    ASSERT_TRUE(journal::Save(entry, TActionType::Changed));
    company.Invoice("Baker", "2023-12-01", {{"Sales", 50}});
    const auto billed = [&](const char* customer) {
        std::vector<std::string> amounts;
        const std::int32_t record = company.Name(customer, NameTypeType::Customer).GetRecNum();
        for (const OpenInvoiceRecord& invoice :
             ARAgingTxn::GetInstance().GetAgingMap()->at(record).GetInvoices())
            amounts.push_back(std::string(invoice.transactionId == home ? "home " : "") +
                              invoice.billed.c_str());
        return amounts;
    };
    EXPECT_THAT(billed("Abel"), testing::UnorderedElementsAre("home 70.00 USD", "200.00 EUR"));
    EXPECT_THAT(billed("Baker"), testing::ElementsAre("50.00"));
}

TEST_F(OverdueCustomers, AreReachedForTheirJobsToo) {
    company.Invoice("Abel:Deck", "2024-01-05", {{"Sales", 9}}, {.due = "2024-01-05"});
    const std::int32_t deck = company.Name("Abel:Deck", NameTypeType::Customer).GetRecNum();
    ASSERT_EQ(DBMgr::Statement("UPDATE name SET phone = '555-9' WHERE name = 'Abel'").Run(), 1);
    company.Reopen();
    EXPECT_EQ(ARAgingTxn::GetInstance().GetAgingMap()->at(deck).GetPhone(), "555-9");
}

TEST_F(OverdueCustomers, AreJudgedByTheDaysOfTheOpenCompany) {
    Remind(company, "30");
    company.Invoice("Abel", "2024-01-02", {{"Sales", 70}}, {.due = "2024-01-14"});
    ARAgingTxn::SetOverdueDays(0);
    EXPECT_EQ(Owes(abel), "70.00 (1) 0.00 ()");
    company.Reopen();
    EXPECT_EQ(ARAgingTxn::GetOverdueDays(), ARAgingTxn::kNotRead);
    ARAgingTxn::SetAlmostOverdueDays(2);
    EXPECT_EQ(Owes(CName(abel.GetRecNum())), "0.00 () 70.00 (1)");
}

TEST_F(OverdueCustomers, ANewNoteStandsBeforeTheEarlierOnes) {
    ASSERT_TRUE(ARAgingTxn::ModifyCustomerNotes("Pays late.", abel.GetRecNum()));
    ASSERT_TRUE(ARAgingTxn::PrependNoteToCustomer(TxnNoteType::PhoneCall, abel.GetRecNum()));
    Util::TString notes;
    ASSERT_TRUE(ARAgingTxn::GetCustomerNotes(notes, abel.GetRecNum()));
    EXPECT_THAT(notes.c_str(),
                testing::MatchesRegex("[-0-9]+ [0-9:]+: Phone call to customer\n\nPays late."));

    // Notes that can be written but not read.
    for (const char* sql :
         {"CREATE TEMP VIEW customer_note AS SELECT name_id, json('{') AS notes FROM main.customer_note",
          "CREATE TEMP TRIGGER takes INSTEAD OF INSERT ON customer_note BEGIN SELECT 1; END"})
        ASSERT_GE(DBMgr::Statement(sql).Run(), 0);
    EXPECT_FALSE(ARAgingTxn::PrependNoteToCustomer(TxnNoteType::Email, abel.GetRecNum()));
}

}  // namespace
