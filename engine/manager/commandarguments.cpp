// What a report command may say besides its name: "wzw:pandl_itemized?From=2024/1/1&To=2024/1/31&Type=1".
#include <cstring>

#include "engine/manager/internal/manager.h"
#include "host/foundation/settings.h"
#include "host/shell/command.h"

namespace {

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
    if (!from && type == rpt::kBalanceSheetDetail && !arguments.Has("From")) from = kBeforeAllBalances;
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
        {},  // both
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

}  // namespace

std::optional<ReportWishes> WishesOf(StandardReportType type, const CArguments& arguments) {
    const bool ignored = UtilGetPrivateProfileString("INSIGHTS", "TabVisible", "1").Left(1) == "0";
    if (ignored || arguments.IsEmpty()) return std::nullopt;
    const std::optional<DateCritTag> dates = DatesOf(type, arguments);
    if (!dates) return std::nullopt;
    ReportWishes wishes{*dates, std::nullopt};
    std::int64_t side = 0;
    arguments.GetLong("Type", side);
    const bool hasSides = type != rpt::kSalesByCustomerDetail && type != rpt::kBalanceSheetDetail;
    if (side == 0 || !hasSides) return wishes;  // the report's own filter fits

    constexpr unsigned kExplicit = 1;
    TCritEditTag& filter = wishes.filter.emplace();
    filter.dateCrit = *dates;
    filter.critAccount.sel = kExplicit;
    filter.critAccount.list = EdListSelHandle(AccountsOfSide(side));
    filter.critSwitch1 = !PrefsTag::Current().GetInventory();
    return wishes;
}
