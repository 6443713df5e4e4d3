// The sample company as a test's company: it has something for every report. Today is 15 March 2024.
#pragma once
#include "tests/support/company.h"

class RichCompany : public Company {
public:
    RichCompany();

private:
    Today today_{"2024-03-15"};
};

// The same after what happens only now and then: money that came with an invoice, a retention on a second
// account of receivables, a write-off by journal entry, refunds, a bill for two customers, a closed order, an
// inactive item with stock, customers of several types, terms, ways to pay and billed costs.
class EventfulCompany : public RichCompany {
public:
    EventfulCompany();

private:
    void TakeMoneyWithAnInvoice();
    void RetainAPart();
    void WriteOffAndRefund();
    void BuyForTwo();
    void GiveUpAnItem();
    void SayHowOthersPay();
};
