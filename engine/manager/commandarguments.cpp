// What a report command may say besides its name: "wzw:pandl_itemized?From=2024/1/1&To=2024/1/31&Type=1".
#include "engine/manager/src/manager.h"
#include "host/foundation/settings.h"
#include "host/shell/command.h"

namespace {

constexpr unsigned kProfitAndLossDetail = 4, kBalanceSheetDetail = 8, kSalesByCustomerDetail = 44;

// "2024/1/31"; anything else counts as absent.
std::optional<DateType32> DateArgument(const CArguments& arguments, const char* name) {
    int year = 0, month = 0, day = 0, end = 0;
    const TString text = arguments.GetString(name);
    const int parts = std::sscanf(text.c_str(), "%d/%d/%d%n", &year, &month, &day, &end);
    if (parts != 3 || std::size_t(end) != std::strlen(text.c_str())) return std::nullopt;
    return CreateDate(day, month, year);
}

std::optional<DateCritTag> DatesOf(unsigned type, const CArguments& arguments) {
    constexpr std::int8_t kCustomDates = 13;
    const DateType32 kBeforeAllBalances = CreateDate(10, 5, 1900);
    std::optional<DateType32> from = DateArgument(arguments, "From");
    if (!from && type == kBalanceSheetDetail && !arguments.Has("From")) from = kBeforeAllBalances;
    const std::optional<DateType32> to = DateArgument(arguments, "To");
    if (!from || !to) return std::nullopt;

    std::int64_t range = 0;
    arguments.GetLong("Macro", range);
    DateCritTag dates;
    if (range > 0) {
        dates.range = std::int8_t(range);
        dates.calendar = kFiscalYear;
    } else {
        dates.range = kCustomDates;
        dates.from = *from;
        dates.to = *to;
    }
    return dates;
}

// "Type": which side of the profit and loss.
std::vector<std::int32_t> AccountsOfSide(std::int64_t side) {
    using enum AccntTypeType;
    static const std::vector<AccntTypeType> kSides[] = {
        {Income, CostOfGoodsSold, Expense, OtherIncome, OtherExpense},
        {Income, OtherIncome},
        {CostOfGoodsSold, Expense, OtherExpense},
        {Income},
    };
    std::vector<std::int32_t> accounts;
    if (side < 0 || side >= std::ssize(kSides)) return accounts;
    for (std::int32_t record : GetAccntListPtr()->GetIndex()) {
        if (record != 0 && std::ranges::count(kSides[side], CAccnt(record).GetType()) != 0)
            accounts.push_back(record);
    }
    return accounts;
}

void Select(TCritEditTag& filter, unsigned type, std::int64_t side) {
    constexpr unsigned kExplicit = 1, kBalanceSheetAccounts = 3, kIncomeAndExpense = 20, kTradedItems = 8,
                       kCustomersAndJobs = 3;
    constexpr std::uint8_t kSalesSide = 2;
    if (type == kSalesByCustomerDetail) {
        filter.critItem.sel = kTradedItems;
        filter.critItem.flags.nonBlank = true;
        filter.critName.sel = kCustomersAndJobs;
        filter.critItemSide = kSalesSide;
    } else if (type == kBalanceSheetDetail) {
        filter.critAccount.sel = kBalanceSheetAccounts;
    } else if (type == kProfitAndLossDetail && side == 0) {
        filter.critAccount.sel = kIncomeAndExpense;
    } else {
        filter.critAccount.sel = kExplicit;
        filter.critAccount.list = EdListSelHandle(AccountsOfSide(side));
    }
    filter.critSwitch1 = !PrefsTag::Current().GetInventory();
}

}  // namespace

std::optional<ReportWishes> WishesOf(StandardReportType type, const CArguments& arguments) {
    const bool ignored = UtilGetPrivateProfileString("INSIGHTS", "TabVisible", "1").Left(1) == "0";
    if (ignored || arguments.IsEmpty()) return std::nullopt;
    const std::optional<DateCritTag> dates = DatesOf(type, arguments);
    if (!dates) return std::nullopt;
    std::int64_t side = 0;
    arguments.GetLong("Type", side);
    ReportWishes wishes{*dates, {}};
    wishes.filter.dateCrit = *dates;
    Select(wishes.filter, type, side);
    return wishes;
}
