// What a report command may say besides its name: "wzw:pandl_itemized?From=2024/1/1&To=2024/1/31&Type=1".
#include <cstring>

#include "engine/axes/dateutils.h"
#include "engine/manager/internal/manager.h"
#include "engine/manager/reportcommands.h"
#include "engine/report/questions.h"
#include "host/criteria/selections.h"
#include "host/foundation/settings.h"
#include "host/shell/command.h"
#include "host/shell/reporttypes.h"

namespace {

// "2024/1/31"; anything else counts as absent.
std::optional<DateType32> DateArgument(const CArguments& arguments, const char* name) {
    int year = 0, month = 0, day = 0, end = 0;
    const TString text = arguments.GetString(name);
    const int parts = std::sscanf(text.c_str(), "%d/%d/%d%n", &year, &month, &day, &end);
    if (parts != 3 || std::size_t(end) != std::strlen(text.c_str())) return std::nullopt;
    constexpr int kFirstYear = 1900, kLastYear = 9999;
    if (year < kFirstYear || year > kLastYear || month < 1 || month > 12 || day < 1 || day > 31)
        return std::nullopt;
    const DateType32 date = CreateDate(day, month, year);
    return date.ValidDate() && date.GetDay() == day ? std::optional(date) : std::nullopt;
}

bool HasSides(StandardReportType type) {
    return type != rpt::kSalesByCustomerDetail && type != rpt::kBalanceSheetDetail;
}

bool AreArgumentsIgnored() {
    return UtilGetPrivateProfileString("INSIGHTS", "TabVisible", "1").Left(1) == "0";
}

std::optional<DateCritTag> DatesOf(unsigned type, const CArguments& arguments) {
    const DateType32 kBeforeAllBalances = CreateDate(10, 5, 1900);
    std::optional<DateType32> from = DateArgument(arguments, "From");
    if (!from && type == rpt::kBalanceSheetDetail && !arguments.Has("From")) from = kBeforeAllBalances;
    const std::optional<DateType32> to = DateArgument(arguments, "To");
    if (!from || !to) return std::nullopt;

    std::int64_t range = 0;
    arguments.GetLong("Macro", range);
    DateCritTag dates;
    if (IsNamedRange(range)) {
        dates.range = std::int8_t(range);
        dates.calendar = kFiscalYear;
    } else {
        dates.range = kCustomRange;
        dates.from = *from;
        dates.to = *to;
    }
    return dates;
}

// "Type": which side of the profit and loss, as a selection of accounts.
std::uint32_t AccountsOfSide(std::int64_t side) {
    using namespace criteria;
    constexpr Selection kSides[] = {kNone, kAllIncomeAccounts, kCostAccounts, kIncomeAccounts};
    return side >= 0 && side < std::ssize(kSides) ? kSides[side] : kNone;
}

}  // namespace

bool IsNamedRange(std::int64_t code) {
    if (code < 1 || code > std::numeric_limits<std::int8_t>::max()) return false;
    const DateCritTag dates = Expanded({std::int8_t(code), kFiscalYear, {}, {}});
    return !dates.from.IsZero() || !dates.to.IsZero();
}

std::optional<ReportWishes> WishesOf(StandardReportType type, const CArguments& arguments) {
    if (AreArgumentsIgnored() || arguments.IsEmpty()) return std::nullopt;
    const std::optional<DateCritTag> dates = DatesOf(type, arguments);
    if (!dates) return std::nullopt;
    ReportWishes wishes{*dates, std::nullopt};
    std::int64_t side = 0;
    arguments.GetLong("Type", side);
    if (side == 0 || !HasSides(type)) return wishes;  // the report's own filter fits

    TCritEditTag& filter = wishes.filter.emplace();
    filter.dateCrit = *dates;
    filter.critAccount.sel = AccountsOfSide(side);
    filter.critSwitch1 = !PrefsTag::Current().GetInventory();
    return wishes;
}

TString ObjectionToOthers(const CArguments& arguments, std::span<const char* const> known) {
    for (const auto& [name, value] : arguments.All()) {
        if (std::ranges::any_of(known, [&](const char* one) { return GlueCompare(one, name) == 0; }))
            continue;
        TString list;
        for (const char* one : known) list += (list.IsEmpty() ? TString() : TString(", ")) + one;
        return ParamString("It has no argument %1; it takes %2. An & inside a text is written %3.",
                           {name, list.IsEmpty() ? TString("none") : list, "%26"});
    }
    return {};
}

TString WZReportMenuCommand::ObjectionTo(const CArguments& arguments) const {
    if (arguments.IsEmpty()) return {};
    if (AreArgumentsIgnored()) return "The setting [INSIGHTS] TabVisible has switched its arguments off.";
    if (!ContainsDateSetting(type_)) return ObjectionToOthers(arguments, {});
    constexpr const char* kKnown[] = {"From", "To", "Macro", "Type"};
    const TString unknown = ObjectionToOthers(arguments, std::span(kKnown).first(HasSides(type_) ? 4 : 3));
    if (!unknown.IsEmpty()) return unknown;
    const std::optional<DateCritTag> dates = DatesOf(type_, arguments);
    if (!dates)
        return "It needs both dates, as year/month/day of days that exist: From=2024/1/1&To=2024/12/31.";
    const auto isNumber = [&](const char* argument, const auto& fits) {
        std::int64_t number = 0;
        if (!arguments.GetLong(argument, number)) return true;
        return arguments.GetString(argument) == TString(std::to_string(number)) && fits(number);
    };
    if (!isNumber("Macro", [](std::int64_t code) { return code == 0 || IsNamedRange(code); }))
        return "Macro is not the number of a date range.";
    if (!isNumber("Type", [](std::int64_t side) { return side >= 0 && side <= 3; }))
        return "Type is 1 for income, 2 for costs and expenses, or 3 for ordinary income.";
    return {};
}
