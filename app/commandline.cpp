/*
 * Turns the program's arguments into a CommandLine, or into one sentence that says why they cannot
 * be understood. ParseCommandLine walks through them once, finds each option in kOptions and lets
 * its function change the shared Parser; what is no option and has no leading dash becomes the
 * company file. The first mistake ends the walk, and the half-filled line is dropped. Nothing is
 * opened or run here.
 */
#include "app/commandline.h"

#include <charconv>

#include "host/foundation/platform.h"

// The options are listed here by hand and again in kOptions, so a new or renamed one has to be
// changed in both places.
const char* const kUsage =
    "reports [options] [company file]\n"
    "\n"
    "  --run COMMAND          run a command, such as \"wzw:pandl_standard\"; may be repeated\n"
    "  --export FILE          write the report in front to FILE and close it; its ending chooses the form:\n"
    "                         csv, xlsx, pdf, xml or xaml\n"
    "  --list-commands        show the names of all commands\n"
    "  --create FILE          make an empty company, named like the file\n"
    "  --create-sample FILE   make the sample company, up to today\n"
    "  --scale N              ... with every transaction N times\n"
    "  --run-schedules        run the scheduled reports that are due\n"
    "  --today YYYY-MM-DD     take this day for today\n"
    "  --user NAME            open the company file as this user\n"
    "  --multi-user           let other users of this computer work in the company file, too\n"
    "  --settings FILE        use this settings file\n"
    "  --headless             show no window and ask nothing\n"
    "  --help                 show this text\n"
    "\n"
    "Dates of a report: --run \"wzw:pandl_standard?From=2024/1/1&To=2024/12/31\"\n"
    "An & inside a text is written %26: --run \"wzw:memorized_rpt?ReportTitle=R%26D\"\n"
    "Exit codes: 0 done, 1 wrong arguments, 2 company file not opened or made, 3 command refused or failed,\n"
    "            4 file not written, 5 no display, 6 company file in use (--run-schedules)\n";

namespace {

using Util::TString;

struct Parser {
    CommandLine line;
    TString mistake;

    void SetToday(const TString& text) {
        if (!StringToDateFormat(text, kDateIso, line.today))
            mistake = text + " is not a date like 2024-03-15.";
    }

    // from_chars must use up the whole text: 12x stops before the x and is refused, as are an
    // empty text, 0, -3 and a number too large for int.
    void SetScale(const TString& text) {
        const std::string_view digits = text;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), line.scale);
        if (error != std::errc() || end != digits.data() + digits.size() || line.scale < 1)
            mistake = text + " is not a number above 0, or too large.";
    }

    // Given twice, the later file replaces the earlier one.
    void SetNewFile(TString& file, const TString& text) {
        if (text.IsEmpty()) mistake = "The new company file needs a name.";
        file = text;
        line.headless = true;
    }

    // Nobody may be asked while a file is written.
    void AddStep(CommandLine::Step::Kind kind, const TString& text) {
        // Paths are compared in resolved form, so report.csv and ./report.csv are one file.
        // weakly_canonical also takes files that do not exist yet, which an export may be about to
        // make.
        const auto pathOf = [](const TString& file) {
            std::error_code unknown;
            return std::filesystem::weakly_canonical(std::filesystem::absolute(Util::ToPath(file), unknown),
                                                     unknown);
        };
        const auto isSame = [&](const CommandLine::Step& step) {
            return step.kind == kind && pathOf(step.text) == pathOf(text);
        };
        if (kind == CommandLine::Step::Export && std::ranges::any_of(line.steps, isSame))
            mistake = "Two reports cannot be written to one file, " + text + ".";
        line.steps.push_back({kind, text});
        if (kind != CommandLine::Step::Run) line.headless = true;
    }
};

// When hasValue is false, apply gets an empty text and the next argument is left for the loop. The
// functions are lambdas without captures, which is what lets them stand in a constexpr table as
// plain pointers; all they change is the Parser.
struct Option {
    const char* name;
    bool hasValue;
    void (*apply)(Parser& parser, const TString& value);
};

constexpr Option kOptions[] = {
    {"--run", true, [](Parser& p, const TString& v) { p.AddStep(CommandLine::Step::Run, v); }},
    {"--export", true, [](Parser& p, const TString& v) { p.AddStep(CommandLine::Step::Export, v); }},
    {Util::kRunSchedulesArgument, false,
     [](Parser& p, const TString& v) { p.AddStep(CommandLine::Step::RunSchedules, v); }},
    {"--list-commands", false,
     [](Parser& p, const TString&) { p.line.listCommands = p.line.headless = true; }},
    {"--create", true, [](Parser& p, const TString& v) { p.SetNewFile(p.line.newCompany, v); }},
    {"--create-sample", true, [](Parser& p, const TString& v) { p.SetNewFile(p.line.newSample, v); }},
    {"--scale", true, [](Parser& p, const TString& v) { p.SetScale(v); }},
    {"--today", true, [](Parser& p, const TString& v) { p.SetToday(v); }},
    {"--user", true, [](Parser& p, const TString& v) { p.line.user = v; }},
    {"--multi-user", false, [](Parser& p, const TString&) { p.line.multiUser = true; }},
    {"--settings", true, [](Parser& p, const TString& v) { p.line.settings = v; }},
    {"--help", false, [](Parser& p, const TString&) { p.line.help = true; }},
    {"--headless", false, [](Parser& p, const TString&) { p.line.headless = true; }},
};

// Names must match in full: --run=x is not found and ends as an unknown option. The pointer leads
// into kOptions and stays valid.
const Option* FindOption(const TString& name) {
    for (const Option& option : kOptions)
        if (name == option.name) return &option;
    return nullptr;
}

}  // namespace

std::optional<CommandLine> ParseCommandLine(std::span<const char* const> arguments, TString& mistake) {
    Parser parser;
    // The walk begins at index 0, so the program's own name must not be among the arguments; it
    // would be taken for the company file. With --scale 3 books, the option takes 3 by moving i
    // on, and books becomes the company file. A value is taken whatever it looks like: --run
    // --help stores --help as a command.
    for (std::size_t i = 0; i < arguments.size() && parser.mistake.IsEmpty(); ++i) {
        const TString argument = arguments[i];
        const Option* option = FindOption(argument);
        if (!option && argument[0] == '-')
            parser.mistake = "There is no option " + argument + ".";
        else if (!option && !parser.line.companyFile.IsEmpty())
            parser.mistake = "Only one company file can be open.";
        else if (!option)
            parser.line.companyFile = argument;
        else if (option->hasValue && i + 1 == arguments.size())
            parser.mistake = argument + " needs a value.";
        else
            option->apply(parser, option->hasValue ? TString(arguments[++i]) : TString());
    }
    mistake = parser.mistake;
    return mistake.IsEmpty() ? std::optional(parser.line) : std::nullopt;
}
