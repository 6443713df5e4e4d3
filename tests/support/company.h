// A small company for tests, made in a few lines: a new file in a folder of its own, with accounts, names and
// items that come into being when they are first named.
//
//     Company company;
//     const auto invoice = company.Invoice("Abel", "2024-01-10", {{"Sales", 500}});
//     company.Payment("Abel", "2024-01-20", 200, {{invoice, 200}});
//
// Amounts are in whole currency units, entered as a user would: positive.
#pragma once
#include "host/journal/documents.h"

class Company {
public:
    Company();
    ~Company();
    Company(const Company&) = delete;
    Company& operator=(const Company&) = delete;

    struct Line {
        const char* account;
        double amount;
        const char* name = "";
        const char* className = "";
    };
    struct ItemLine {
        const char* item;
        double quantity;
        double amount = 0;  // 0: what the item says
    };
    struct Paid {
        std::uint32_t document;
        double amount;
    };
    using Lines = std::vector<Line>;

    // Each answers the id of the new transaction; 0: refused.
    std::uint32_t Invoice(const char* customer, const char* date, const Lines& lines);
    std::uint32_t CreditMemo(const char* customer, const char* date, const Lines& lines);
    std::uint32_t Bill(const char* vendor, const char* date, const Lines& lines);
    std::uint32_t Check(const char* payee, const char* date, const Lines& lines);
    std::uint32_t Journal(const char* date, const Lines& lines);  // debits positive
    std::uint32_t Payment(const char* customer, const char* date, double amount,
                          const std::vector<Paid>& paid);
    std::uint32_t PayBill(const char* vendor, const char* date, const std::vector<Paid>& paid);
    std::uint32_t Buy(const char* vendor, const char* date, const std::vector<ItemLine>& lines);
    std::uint32_t Sell(const char* customer, const char* date, const std::vector<ItemLine>& lines);

    // An account's type follows from its name: Checking, Receivables, Payables, Stock, Sales ..., else
    // expense.
    CAccnt Account(const char* name);
    CName Name(const char* name, NameTypeType type);
    CItem Part(const char* name, double cost, double price);
    CClass Class(const char* name);

    // Sum of all posted lines up to a date, in cents.
    std::int64_t Balance(const char* account, const char* until = "9999-12-31");

    const std::filesystem::path& Folder() const { return folder; }
    Util::TString Path() const;
    void Reopen();

private:
    std::uint32_t Save(CTransDocument& document, const char* date, const Lines& lines, int sign);
    std::uint32_t SaveItems(CTransDocument& document, const char* date, const std::vector<ItemLine>& lines,
                            int sign);
    std::filesystem::path folder;
};

DateType32 Day(const char* isoDate);
BalType Money(double amount);
