// Measures every report command on a company of a million lines: the year 2024, to the screen and on to the
// last line of its CSV. The General Ledger is the yardstick; some reports also stand beside the plain query
// that reads the same lines. The company file is made when there is none.
//
//     reports_bench [--stock] [--keep FOLDER] [FILE [NAME...]]
//
// --stock   a company of 20,000 items and 40,000 names
// --keep    the CSV files stay in this folder, to compare two builds
// NAME      only these, and no yardstick unless it is named: "journal", "search", "commented", or a command
//           with arguments of its own, "journal?From=2023/1/1&To=2024/12/31"
#include <malloc.h>
#include <unistd.h>

#include <cstdio>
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

// ---- Instruments

struct Time {
    double wall = 0;       // seconds
    double processor = 0;  // of all threads
    double own = 0;        // of the main thread: what `wall` would come near on an idle machine
};

double Seconds(clockid_t clock) {
    timespec now{};
    clock_gettime(clock, &now);
    return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}

Time Now() {
    return {Seconds(CLOCK_MONOTONIC), Seconds(CLOCK_PROCESS_CPUTIME_ID), Seconds(CLOCK_THREAD_CPUTIME_ID)};
}

Time Since(const Time& start) {
    const Time now = Now();
    return {now.wall - start.wall, now.processor - start.processor, now.own - start.own};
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
    std::optional<Time> ledger;  // of the same dates
    double megabytes = 0;
};

// None: no report opened. Throws when its file is not written.
std::optional<Result> Measure(const BenchCommand& command, const fs::path& folder) {
    Result result;
    result.name = command.name;
    ForgetPeak();
    const Time start = Now();
    const ReportDefTag* report = Open(command.text);
    result.open = Since(start);
    if (!report) return std::nullopt;
    result.rows = report->tree.hRV->displayRows.size();

    std::string file = command.name.c_str();
    std::ranges::replace(file, '/', '-');
    if (WriteReportFile((folder / (file + ".csv")).string()) != ReportFileResult::Written)
        throw std::runtime_error(file + ".csv was not written");
    result.all = Since(start);
    result.megabytes = PeakMegabytes();
    return result;
}

// ---- The table

class Table {
public:
    // What a window takes without any lines is no part of the comparison with a query.
    Table(fs::path kept, const BenchCommand& emptyReport) : keep(std::move(kept)) {
        if (const std::optional<Result> empty = MeasureInFolder(emptyReport)) window = empty->all;
        std::printf("%-36s %7s %20s  %20s  %17s  %4s  %17s\n", "wall, processor, main thread", "rows",
                    "on screen (s)", "last line (s)", "times the ledger", "MB", "times the query");
        std::printf("%-36s %28s  %6.2f %6.2f %6.2f\n", "a window without lines, left out there", "",
                    window.wall, window.processor, window.own);
    }

    void Add(const BenchCommand& command) {
        const MessageCollector boxes;
        const Time query = command.query ? TimeOfQuery(command.query) : Time();
        std::optional<Result> result = MeasureInFolder(command);
        if (result) {
            if (std::string_view(command.name).starts_with(kYardstick)) ledger = result->all;
            result->ledger = ledger;
            results.push_back(*result);
            Print(*result);
            if (command.query) PrintRatio(Without(window, result->all), query);
        } else {
            const TString said = boxes.Messages().empty() ? TString() : boxes.Messages().front().text;
            std::printf("%-36s opens no report  %.70s", command.name.c_str(),
                        ConvertCRLFToSpaces(said).c_str());
        }
        std::printf("\n");
        std::fflush(stdout);
    }

    void PrintExtremes() {
        PrintFirst("The slowest", [](const Result& result) { return result.all.wall; });
        PrintFirst("The largest", [](const Result& result) { return result.megabytes; });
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

    static Time Without(const Time& part, const Time& whole) {
        return {std::max(0.0, whole.wall - part.wall), std::max(0.0, whole.processor - part.processor),
                std::max(0.0, whole.own - part.own)};
    }

    static void PrintRatio(const Time& time, const Time& yardstick) {
        std::printf("  %5.1f %5.1f %5.1f", time.wall / yardstick.wall, time.processor / yardstick.processor,
                    time.own / yardstick.own);
    }

    static void Print(const Result& result) {
        std::printf("%-36s %7zu", result.name.c_str(), result.rows);
        for (const Time& time : {result.open, result.all})
            std::printf(" %6.2f %6.2f %6.2f ", time.wall, time.processor, time.own);
        if (result.ledger)
            PrintRatio(result.all, *result.ledger);
        else
            std::printf("%19s", "");
        std::printf("  %4.0f", result.megabytes);
    }

    void PrintFirst(const char* title, double (*by)(const Result&)) {
        constexpr std::size_t kShown = 5;
        if (results.size() <= kShown) return;
        std::ranges::sort(results, std::greater{}, by);
        std::printf("\n%s\n", title);
        for (const Result& result : std::span(results).first(kShown)) {
            Print(result);
            std::printf("\n");
        }
    }

    fs::path keep;
    Time window;
    std::optional<Time> ledger;
    std::vector<Result> results;
};

// ---- What is done with a report

// A text that is nowhere, so that every row is looked at.
void MeasureSearch() {
    ReportDefTag* report = OpenOrThrow(CommandNamed(kYardstick, false).text);
    const Time time = TimeOf([&] {
        report->pFilterBar->barWindow->TriggerSearch("no such text", true);
        ProcessPendingMessages();
    });
    std::printf("%-26s %8zu rows    to the end %.2f s (processor %.2f s)\n", "Search in the ledger",
                report->tree.hRV->displayRows.size(), time.wall, time.processor);
    RptDestroy(report);
}

// The ledger of the last eleven days has some 15,000 rows.
void MeasureCommentedReport() {
    constexpr const char* kCommentedTitle = "Commented Report";
    ReportDefTag* live = OpenOrThrow("general_ledger?From=2024/12/21&To=2024/12/31");
    const auto timed = [](const char* step, const std::function<void()>& work) {
        const Time time = TimeOf(work);
        std::printf("   %s %.2f s (processor %.2f s)", step, time.wall, time.processor);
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
    Table table(request.keep, {"empty_report", "pandl_standard?From=1990/1/1&To=1990/1/1"});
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
    const Request request = RequestOf({argv, std::size_t(argc)});
    SetSystemDate(CreateDate(31, 12, 2024));
    const bool headless = true;
    WindowSystem windows(argc, argv, headless);
    StartShell();
    StartBusiness();
    BindEngine();
    StartEngine();
    OpenMainWindow();
    FillMenus();
    const Util::Status status = OpenCompany(request);
    if (!status) return (std::fprintf(stderr, "%s: %s\n", request.file.c_str(), status.Text().c_str()), 1);
    Run(request);
    CompanyFile::Close(OpenMode::Silent);
    StopEngine();
}
