/*
 * Judges a command by its name and arguments without running it: what is wrong with them, what
 * kind of work it does, and whether it merely opens something. ObjectionTo stops at the first
 * objection it finds, while WorkOf and OnlyOpensAWindow look the command up again, so no result is
 * kept between calls. Report commands answer for their own arguments; the helpers here cover the
 * others, whose CommandUse says what they take and need.
 */
#include "app/commandcheck.h"

#include "engine/definitions/standardreports.h"
#include "engine/manager/reportcommands.h"
#include "host/foundation/asciitexts.h"
#include "host/windows/window.h"

namespace {

// What the program itself stores with the desktop and on the icon bar, beside reports.
constexpr const char* kCenters[] = {"rptnav",      "ReportNavigator", "payme",
                                    "moneybar",    "expense_tracker", "lead_center",
                                    "wz_calendar", "todo_center",     "launch_appshell_plugin"};

// Null when the name is unknown or stands for a command of another kind, as dynamic_cast passes
// null on. prev_recon_report is looked up under last_recon_report, so both names get the same
// checks.
const ReportOpeningCommand* AsReportCommand(const CCommandAndArgs& command) {
    const bool isOtherName = GlueCompare(command.Command(), "prev_recon_report") == 0;
    return dynamic_cast<const ReportOpeningCommand*>(
        WZCommands.Find(isOtherName ? "last_recon_report" : command.Command()));
}

bool IsRangeWithoutEnds(std::int64_t code) { return code == stdreports::kAllDates || IsNamedRange(code); }

// The dates of memorized_rpt and stdreport_byid count only when all that belongs to them is there.
TString ObjectionToDates(const CCommandAndArgs& command) {
    constexpr const char* kRange = "defaultdaterangeid";
    constexpr const char* kEnds[] = {"defaultdaterangelow", "defaultdaterangehigh"};
    const CArguments& arguments = command.Arguments();
    const bool hasEnds = arguments.Has(kEnds[0]) || arguments.Has(kEnds[1]);
    std::int64_t range = -1;
    if (!arguments.GetLong(kRange, range) && !hasEnds && !arguments.Has("calendartype")) return {};

    const auto isDate = [&](const char* name) {
        DateType32 date;
        return StringToDate(arguments.GetString(name), date);
    };
    // The text has to be the number exactly as it would be printed: 13 passes, while 013 and 13x
    // do not.
    const bool isNumber = arguments.GetString(kRange) == TString(std::to_string(range));
    // A custom range needs both ends, and both must read as dates. Another range must come without
    // either end and be one that IsRangeWithoutEnds knows, so a single low date beside it is
    // refused.
    const bool fits = range == stdreports::kCustomDates ? std::ranges::all_of(kEnds, isDate)
                                                        : !hasEnds && IsRangeWithoutEnds(range);
    const bool needsCalendar = GlueCompare(command.Command(), "memorized_rpt") == 0;
    if (isNumber && fits && (!needsCalendar || arguments.Has("calendartype"))) return {};
    return "Its dates are written defaultdaterangeid=13&calendartype=1&defaultdaterangelow=2024/1/1&"
           "defaultdaterangehigh=2024/12/31, or as the number of another range without the last two.";
}

// A report is also opened by the name of a template file, which is brought in first.
bool BringsInTemplate(const CArguments& arguments) {
    return arguments.GetString("ID").Find("CR") != Util::npos;
}

// What begins with a number and goes on would name something else than was meant.
TString ObjectionToNumbers(const CArguments& arguments) {
    for (const char* name : {"RecordNumber", "ID", "account", "type", "ShareReport"}) {
        TString value;
        if (name == std::string_view("ID") && BringsInTemplate(arguments)) continue;
        if (arguments.GetString(name, value) && !NumberIn<std::int64_t>(value))
            return ParamString("%1 is a number, not \"%2\".", {name, value});
    }
    return {};
}

TString ObjectionToMissing(const CArguments& arguments, const CommandUse& use) {
    // Each choice is met by one of its names. A choice must not be empty: front() is read as soon
    // as none of its names was given.
    for (const auto& choice : use.needs) {
        if (std::ranges::any_of(choice, [&](const char* name) { return arguments.Has(name); })) continue;
        TString names = choice.front();
        for (const char* name : std::span(choice).subspan(1)) names += TString(" or ") + name;
        return ParamString("It needs the argument %1.", {names});
    }
    return {};
}

}  // namespace

TString ObjectionTo(const CCommandAndArgs& command) {
    if (const auto* report = AsReportCommand(command)) return report->ObjectionTo(command.Arguments());
    const WZCommand* found = WZCommands.Find(command.Command());
    if (!found) return {};  // running it says so
    const CommandUse use = found->Use();
    TString objection = ObjectionToOthers(command.Arguments(), use.arguments);
    if (objection.IsEmpty()) objection = ObjectionToNumbers(command.Arguments());
    // A missing argument counts only when headless; the dates come last, once nothing else was
    // objected to.
    if (objection.IsEmpty() && IsHeadless()) objection = ObjectionToMissing(command.Arguments(), use);
    return objection.IsEmpty() ? ObjectionToDates(command) : objection;
}

CommandWork WorkOf(const CCommandAndArgs& command) {
    if (AsReportCommand(command)) return CommandWork::OpensReport;
    const WZCommand* found = WZCommands.Find(command.Command());
    // Starts at 0, and only a positive number turns a command into work in a window. An unknown
    // command counts as such work too.
    std::int64_t shares = 0;
    command.Arguments().GetLong("ShareReport", shares);
    return shares > 0 || !found ? CommandWork::InAWindow : found->Use().work;
}

bool OnlyOpensAWindow(const CCommandAndArgs& command) {
    // A center is recognised by its name alone. A report must also pass ObjectionTo, and one that
    // brings in a template is left out because it does more than open.
    const auto isIt = [&](const char* center) { return GlueCompare(center, command.Command()) == 0; };
    return std::ranges::any_of(kCenters, isIt) ||
           (WorkOf(command) == CommandWork::OpensReport && ObjectionTo(command).IsEmpty() &&
            !BringsInTemplate(command.Arguments()));
}
