// Measures every report command on a company of a million lines; see kUsage.
#include <malloc.h>
#include <unistd.h>

#include <cstdio>
#include <cstring>
#include <ctime>
#include <fstream>

#include "app/enginebinding.h"
#include "app/mainwindow.h"
#include "app/reportfile.h"
#include "bench/commands.h"
#include "bench/largecompany.h"
#include "bench/stockcompany.h"
#include "engine/manager/creation.h"
#include "engine/view/repview.h"
#include "host/business/services.h"
#include "host/foundation/progress.h"
#include "host/journal/companydb.h"
#include "host/shell/command.h"
#include "host/shell/companyfile.h"
#include "host/shell/menutable.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "host/windows/window.h"
#include "storage/snapshots/rptsnapshot.h"
#include "ui/customise/filterbar.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* kUsage =
    "reports_bench [--stock] [--keep FOLDER] [FILE [NAME...]]\n"
    "\n"
    "Opens every report for the year 2024, writes it to a CSV file, then to a workbook, and prints how long\n"
    "that took. On an idle machine this takes some six minutes, and one more at first, when the company is\n"
    "made.\n"
    "\n"
    "  FILE           the company, by default \"demo/Large Company.wzw\"; made when there is none\n"
    "  NAME...        only these reports: \"journal\", or \"journal?From=2023/1/1&To=2024/12/31\"; also\n"
    "                 \"search\" and \"commented\"\n"
    "  --stock        a company of 20,000 items and 40,000 names: \"demo/Stock Company.wzw\"\n"
    "  --keep FOLDER  leaves the files there, to compare two builds\n"
    "\n"
    "    build/reports_bench \"demo/Large Company.wzw\" general_ledger\n";

// ---- Instruments

struct Time {           // in seconds
    double wait = 0;    // by the clock
    double work = 0;    // of all processors
    double silent = 0;  // the longest that the window was neither painted nor heard its user
};

double Seconds(clockid_t clock) {
    timespec now{};
    clock_gettime(clock, &now);
    return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}

// Takes the place of the box with the bar: whenever this is painted, the program gives a sign.
class Signs : public ProgressDisplay {
public:
    static void Forget() { last = Work(), longest = 0; }
    static double LongestSilence() { return Note(), longest; }

    void Show(const TString&, const TString&, bool) override { Note(); }
    bool Step(double) override { return Note(), true; }
    void Hide() override {}
    void StatusText(const TString&) override {}

private:
    static double Work() { return Seconds(CLOCK_THREAD_CPUTIME_ID); }  // other programs do not count
    static void Note() {
        const double now = Work();
        longest = std::max(longest, now - std::exchange(last, now));
    }
    static inline double last = 0, longest = 0;
};

Time Now() {
    Signs::Forget();
    return {Seconds(CLOCK_MONOTONIC), Seconds(CLOCK_PROCESS_CPUTIME_ID)};
}

Time Since(const Time& start) {
    return {Seconds(CLOCK_MONOTONIC) - start.wait, Seconds(CLOCK_PROCESS_CPUTIME_ID) - start.work,
            Signs::LongestSilence()};
}

Time TimeOf(const std::function<void()>& work) {
    const Time start = Now();
    work();
    return Since(start);
}

// What earlier reports have freed does not count for the next.
void ForgetPeak() {
    malloc_trim(0);
    std::ofstream("/proc/self/clear_refs") << 5;
}

double PeakMegabytes() {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmHWM:")) return std::atof(line.c_str() + 6) / 1024;
    return 0;
}

Time TimeOfQuery(const char* query) {
    const auto readAll = [query] {
        DBMgr::Statement read(query);
        while (read.Step()) read.Int(0);
    };
    readAll();  // the second time the file is in memory
    return TimeOf(readAll);
}

// ---- One report

// Null: the command opened none.
ReportDefTag* Open(const TString& command) {
    const HWND before = WMFrontWindow();
    ExecuteCommand(CCommandAndArgs(command));
    ProcessPendingMessages();
    return WMFrontWindow() != before ? WindowData<ReportDefTag>(WMFrontWindow()) : nullptr;
}

ReportDefTag* OpenOrThrow(const TString& command) {
    ReportDefTag* report = Open(command);
    if (!report) throw std::runtime_error(command.c_str());
    return report;
}

struct Result {
    TString name;
    std::size_t rows = 0;
    Time open, all;
    double query = 0;  // the work of the plain query; 0: there is none
    double megabytes = 0;
    Time workbook;
    double workbookMegabytes = 0;
    bool hasWorkbook = false;  // a sheet does not hold the columns of every report
};

bool Write(const BenchCommand& command, const fs::path& folder, const char* ending) {
    std::string file = command.name.c_str();
    std::ranges::replace(file, '/', '-');
    return WriteReportFile((folder / (file + ending)).string()) == ReportFileResult::Written;
}

// None: no report opened. Throws when it is not written as CSV.
std::optional<Result> Measure(const BenchCommand& command, const fs::path& folder) {
    Result result;
    result.name = command.name;
    ForgetPeak();
    const Time start = Now();
    const ReportDefTag* report = Open(command.text);
    result.open = Since(start);
    if (!report) return std::nullopt;
    result.rows = report->tree.hRV->displayRows.size();

    if (!Write(command, folder, ".csv")) throw std::runtime_error(command.name.c_str());
    result.all = Since(start);
    result.megabytes = PeakMegabytes();

    ForgetPeak();
    result.workbook = TimeOf([&] {
        ReportDefTag* again = OpenOrThrow(command.text);
        result.hasWorkbook = Write(command, folder, ".xlsx");
        if (!result.hasWorkbook) RptDestroy(again);  // else it is closed
    });
    result.workbookMegabytes = PeakMegabytes();
    return result;
}

// ---- The table

class Table {
public:
    explicit Table(fs::path kept) : keep(std::move(kept)) {
        std::printf(
            "Seconds until a report is on the screen, and until the last line of its file is written. The "
            "plain\n"
            "query reads the same lines and does nothing with them.\n"
            "  wait   by the clock; longer when other programs are busy\n"
            "  work   of all processors; the same then\n"
            "  times  how often the plain query could have run: the work for the CSV file by that of "
            "the query\n"
            "  silent the longest work without a sign of how far it is\n\n"
            "%-36s %7s  %20s  %25s  %13s  %25s\n"
            "%-36s %7s  %6s %6s %6s  %6s %6s %6s %4s  %6s %6s  %6s %6s %6s %4s\n",
            "", "", "on the screen", "as CSV", "plain query", "as workbook", "report", "rows", "wait", "work",
            "silent", "wait", "work", "silent", "MB", "work", "times", "wait", "work", "silent", "MB");
    }

    void Add(const BenchCommand& command) {
        const MessageCollector boxes;
        const double query = command.query ? TimeOfQuery(command.query).work : 0;
        if (std::optional<Result> result = MeasureInFolder(command)) {
            result->query = query;
            results.push_back(*result);
            Print(*result);
        } else {
            const TString said = boxes.Messages().empty() ? TString() : boxes.Messages().front().text;
            std::printf("%-36s opens no report  %.70s\n", command.name.c_str(),
                        ConvertCRLFToSpaces(said).c_str());
        }
        std::fflush(stdout);
    }

    void PrintExtremes() {
        PrintFirst("The slowest", [](const Result& result) { return result.all.work; });
        PrintFirst("The largest", [](const Result& result) { return result.megabytes; });
        PrintFirst("The longest silent", [](const Result& result) {
            return std::max({result.open.silent, result.all.silent, result.workbook.silent});
        });
        PrintFirst("The slowest workbooks for their CSV file",
                   [](const Result& result) { return result.workbook.work / result.all.work; });
    }

private:
    std::optional<Result> MeasureInFolder(const BenchCommand& command) const {
        const fs::path folder =
            keep.empty() ? fs::temp_directory_path() / ("halcyra-bench-" + std::to_string(getpid())) : keep;
        fs::create_directories(folder);
        const std::optional<Result> result = Measure(command, folder);
        if (keep.empty()) fs::remove_all(folder);
        return result;
    }

    static void Print(const Result& result) {
        std::printf("%-36s %7zu", result.name.c_str(), result.rows);
        for (const Time& time : {result.open, result.all}) Print(time);
        std::printf(" %4.0f", result.megabytes);
        if (result.query > 0)
            std::printf("  %6.2f %6.1f", result.query, result.all.work / result.query);
        else
            std::printf("  %6s %6s", "", "");
        Print(result.workbook);
        std::printf(" %4.0f%s\n", result.workbookMegabytes, result.hasWorkbook ? "" : "  no workbook");
    }
    static void Print(const Time& time) {
        std::printf("  %6.2f %6.2f %6.2f", time.wait, time.work, time.silent);
    }

    void PrintFirst(const char* title, double (*by)(const Result&)) {
        constexpr std::size_t kShown = 5;
        if (results.size() <= kShown) return;
        std::ranges::sort(results, std::greater{}, by);
        std::printf("\n%s\n", title);
        for (const Result& result : std::span(results).first(kShown)) Print(result);
    }

    fs::path keep;
    std::vector<Result> results;
};

// ---- What is done with a report

// A text that is nowhere, so that every row is looked at.
void MeasureSearch() {
    ReportDefTag* report = OpenOrThrow(CommandNamed("general_ledger", false).text);
    const Time time = TimeOf([&] {
        report->pFilterBar->barWindow->TriggerSearch("no such text", true);
        ProcessPendingMessages();
    });
    std::printf("%-26s %8zu rows    to the end %.2f s (work %.2f s)\n", "Search in the ledger",
                report->tree.hRV->displayRows.size(), time.wait, time.work);
    RptDestroy(report);
}

// The ledger of the last eleven days has some 15,000 rows.
void MeasureCommentedReport() {
    constexpr const char* kCommentedTitle = "Commented Report";
    ReportDefTag* live = OpenOrThrow("general_ledger?From=2024/12/21&To=2024/12/31");
    const auto timed = [](const char* step, const std::function<void()>& work) {
        const Time time = TimeOf(work);
        std::printf("   %s %.2f s (work %.2f s)", step, time.wait, time.work);
    };
    std::printf("%-26s %8zu rows ", kCommentedTitle, live->tree.hRV->displayRows.size());
    ReportDefTag* frozen = nullptr;
    TString title = kCommentedTitle;
    timed("frozen", [&] {
        frozen = CloneReport(live);
        if (!frozen || !ShowSnapshot(frozen, title, true)) throw std::runtime_error(kCommentedTitle);
    });
    timed("saved", [&] { SaveAsNewSnapshot(frozen, title); });
    const std::int32_t id = frozen->snapshotID;
    RptDestroy(frozen);
    timed("opened", [&] { frozen = ReportSnapshotMgr::GetInstance()->OpenSnapshot(id, true); });
    if (!frozen) throw std::runtime_error(kCommentedTitle);
    RptDestroy(frozen);
    RptDestroy(live);
    ReportSnapshotMgr::GetInstance()->DeleteSnapshot(id);
    std::printf("\n");
}

// ---- The run

struct Request {
    bool stock = false;
    fs::path keep;
    TString file;
    std::vector<TString> names;
};

Request RequestOf(std::span<char* const> arguments) {
    Request request;
    for (std::size_t i = 1; i < arguments.size(); ++i) {
        const TString argument = arguments[i];
        if (argument == "--stock")
            request.stock = true;
        else if (argument == "--keep" && i + 1 < arguments.size())
            request.keep = arguments[++i];
        else if (request.file.IsEmpty())
            request.file = argument;
        else
            request.names.push_back(argument);
    }
    if (request.file.IsEmpty())
        request.file = request.stock ? "demo/Stock Company.wzw" : "demo/Large Company.wzw";
    return request;
}

Util::Status OpenCompany(const Request& request) {
    Util::Status status;
    if (!fs::exists(Util::ToPath(request.file)))
        status = request.stock ? CreateStockCompany(request.file) : CreateLargeCompany(request.file);
    return status ? CompanyFile::Open(request.file, {}, false, OpenMode::Silent) : status;
}

void Run(const Request& request) {
    // The first report also brings fonts, texts and the file into memory.
    RptDestroy(OpenOrThrow(CommandNamed("pandl_standard", request.stock).text));
    Table table(request.keep);
    table.Add({"a window without any lines", "pandl_standard?From=1990/1/1&To=1990/1/1"});
    for (const TString& name : request.names) {
        if (name == "search")
            MeasureSearch();
        else if (name == "commented")
            MeasureCommentedReport();
        else
            table.Add(CommandNamed(name, request.stock));
    }
    if (request.names.empty()) {
        for (const BenchCommand& command : AllReportCommands(request.stock)) table.Add(command);
        MeasureSearch();
        MeasureCommentedReport();
    }
    table.PrintExtremes();
}

}  // namespace

int main(int argc, char** argv) {
    if (argc > 1 && std::strcmp(argv[1], "--help") == 0) return std::fputs(kUsage, stdout) < 0;
    const Request request = RequestOf({argv, std::size_t(argc)});
    SetSystemDate(CreateDate(31, 12, 2024));
    const bool headless = true;
    WindowSystem windows(argc, argv, headless);
    StartShell();
    StartBusiness();
    BindEngine();
    StartEngine();
    OpenMainWindow();
    SetProgressDisplay(std::make_unique<Signs>());
    FillMenus();
    const Util::Status status = OpenCompany(request);
    if (!status) return (std::fprintf(stderr, "%s: %s\n", request.file.c_str(), status.Text().c_str()), 1);
    Run(request);
    CompanyFile::Close(OpenMode::Silent);
    StopEngine();
}
