// A company with something for every report: a garden shop in its third year.
//
// Customers with jobs, two classes, sales tax, stock, estimates and orders, part payments, credits, a euro
// account, reconciled statements, a budget and a closing date. Today is 15 March 2024; years begin in
// January.
#pragma once
#include "tests/support/company.h"

class RichCompany : public Company {
public:
    RichCompany();

private:
    void AddLists();
    void AddSalesTax();
    void AddMonth(std::int32_t month);
    void SellTaxed(const char* customer, DateType32 date, double amount);
    void AddOrders(int year);
    void AddBudget();
    void Reconcile();

    Today today_{"2024-03-15"};
    std::uint32_t invoice_ = 0, bill_ = 0;  // of last month
};
