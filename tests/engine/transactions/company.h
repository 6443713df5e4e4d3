// The books whose figures the tests of transaction reports show.
#pragma once
#include "tests/support/reportof.h"

struct SmallBooks : Company {
    std::uint32_t check = Check("Landlord", "2024-01-05", {{"Rent", 600}, {"Supplies", 400}});
    std::uint32_t invoice = Invoice("Alpha", "2024-01-10", {{"Sales", 300}, {"Sales", 200}},
                                    {.number = "12", .due = "2024-02-09"});
    std::uint32_t payment = Payment("Alpha", "2024-01-20", 200, {{invoice, 200}});
    std::uint32_t deposit = Deposit("2024-02-12", {{"Sales", 300}});
};

// For what only other programs enter.
inline void Write(const char* sql, std::initializer_list<std::int64_t> values) {
    DBMgr::Statement statement(sql);
    int place = 0;
    for (const std::int64_t value : values) statement.Bind(++place, value);
    if (statement.Run() < 0) throw std::runtime_error(sql);
}
