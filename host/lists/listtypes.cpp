#include "host/lists/listtypes.h"

namespace {

constexpr std::uint32_t Types(std::initializer_list<int> types) {
    std::uint32_t bits = 0;
    for (int type : types) bits |= 1u << type;
    return bits;
}

constexpr std::uint32_t From(int first, int last) {
    std::uint32_t bits = 0;
    for (int type = first; type <= last; ++type) bits |= 1u << type;
    return bits;
}

struct GroupRow {
    AccntTypeType group;
    std::uint32_t types;  // bit n = account type n
};

constexpr GroupRow kGroups[] = {
    {AccntTypeType::Any, From(0, 15)},
    {AccntTypeType::BalanceSheet, From(0, 9)},
    {AccntTypeType::Assets, From(0, 4)},
    {AccntTypeType::CurrentAssets, Types({0, 1, 2})},
    {AccntTypeType::LiabilitiesAndEquity, From(5, 14)},
    {AccntTypeType::Liabilities, From(5, 8)},
    {AccntTypeType::CurrentLiabilities, Types({5, 6, 7})},
    {AccntTypeType::EquityGroup, From(9, 14)},
    {AccntTypeType::IncomeAndExpense, From(10, 14)},
    {AccntTypeType::OrdinaryIncomeExpense, Types({10, 11, 12})},
    {AccntTypeType::GrossProfit, Types({10, 11})},
    {AccntTypeType::OtherIncomeExpense, Types({13, 14})},
    {AccntTypeType::AllIncome, Types({10, 13})},
    {AccntTypeType::NotJobCost, From(0, 9) | Types({15})},
};

}  // namespace

bool WzEnumerations::DoAccntTypesMatch(AccntTypeType type, AccntTypeType group) {
    if (type == group) return true;
    const int number = static_cast<int>(type);
    if (number < 0 || type > AccntTypeType::NonPosting) return false;
    for (const GroupRow& row : kGroups) {
        if (row.group == group) return row.types >> number & 1u;
    }
    return false;
}
