// Measures how long reports take on a company of a million lines, beside the plain query that reads the same
// lines. The company file is named on the command line and made when there is none.
//
//     reports_bench [FILE [REPORT]]
//     reports_bench --stock [FILE [REPORT]]      stock and list reports, on a company of their own
#include <sys/resource.h>

#include <chrono>
#include <cstdio>
#include <fstream>

#include "app/enginebinding.h"
#include "app/mainwindow.h"
#include "app/reportfile.h"
#include "bench/largecompany.h"
#include "bench/stockcompany.h"
#include "engine/manager/rptmgr.h"
#include "engine/view/repview.h"
#include "host/business/services.h"
#include "host/journal/companydb.h"
#include "host/shell/companyfile.h"
#include "host/windows/messages.h"
#include "host/windows/window.h"
#include "storage/snapshots/rptsnapshot.h"
#include "ui/customise/filterbar.h"

namespace {

struct Measured {
    const char* name;
    StandardReportType type;
    DateType32 from;
    bool detail;
    const char* query;
};

constexpr const char* kTotals =
    "SELECT date, account_id, amount FROM line WHERE posting = 1 AND date BETWEEN ? AND 20241231";
constexpr const char* kLines =
    "SELECT t.view, t.number, t.doc_number, l.date, l.account_id, l.other_id, l.name_id, l.memo, l.amount"
    " FROM line l JOIN trans t ON t.id = l.trans_id WHERE l.posting = 1 AND l.date BETWEEN ? AND 20241231"
    " ORDER BY l.date, t.number, l.line_no";

constexpr const char* kCommented = "Commented Report";

const Measured kReports[] = {
    {"Profit & Loss", rpt::kProfitAndLoss, CreateDate(1, 1, 2024), false, kTotals},
    {"Balance Sheet", rpt::kBalanceSheet, {}, false, kTotals},
    {"A/R Aging Summary",
     rpt::kReceivablesAgingSummary,
     {},
     false,
     "SELECT l.date, l.due_date, l.name_id, l.open_amount FROM line l JOIN account a ON a.id = l.account_id"
     " WHERE a.type = 1 AND l.posting = 1 AND l.date BETWEEN ? AND 20241231"},
    {"Sales by Customer Summary", rpt::kSalesByCustomerSummary, CreateDate(1, 1, 2024), false,
     "SELECT date, source_name_id, amount FROM line WHERE item_id IS NOT NULL AND kind = 0 AND posting = 1"
     " AND date BETWEEN ? AND 20241231"},
    {"General Ledger", rpt::kGeneralLedger, CreateDate(1, 1, 2024), true, kLines},
    {"Transaction List by Date", rpt::kTransactionListByDate, CreateDate(1, 1, 2024), true,
     "SELECT t.view, t.date, t.doc_number, l.account_id, l.other_id, l.source_name_id, l.memo, l.amount"
     " FROM trans t JOIN line l ON l.trans_id = t.id AND l.line_no = 0 WHERE t.date BETWEEN ? AND 20241231"
     " ORDER BY t.date, t.number"},
    {"Audit Trail", rpt::kAuditTrail, CreateDate(1, 1, 2000), true, kLines},
};

constexpr const char* kMovements =
    "SELECT date, item_id, quantity, amount FROM line NOT INDEXED"
    " WHERE item_id IS NOT NULL AND date BETWEEN ? AND 20241231";

const Measured kStockReports[] = {
    {"Valuation Summary", rpt::kValuationSummary, {}, false, kMovements},
    {"Stock Status by Item", rpt::kStockStatusByItem, CreateDate(1, 1, 2024), false, kMovements},
    {"Valuation Detail", rpt::kValuationDetail, CreateDate(1, 1, 2024), true,
     "SELECT t.view, t.doc_number, l.date, l.item_id, l.source_name_id, l.on_hand, l.amount"
     " FROM movement l JOIN trans t ON t.id = l.trans_id WHERE l.date BETWEEN ? AND 20241231"
     " ORDER BY l.item_id, l.date, t.number"},
    {"Customer Contact List",
     rpt::kCustomerContactList,
     {},
     true,
     "SELECT id, name, contact, phone FROM name WHERE type = 0 AND id > ? ORDER BY name"},
    {"Item Listing",
     rpt::kItemListing,
     {},
     true,
     "SELECT id, name, description, sales_price FROM item WHERE id > ? ORDER BY name"},
};

double SecondsOf(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

int ReadAll(const Measured& measured) {
    DBMgr::Statement read(measured.query);
    read.Bind(1, std::int64_t{measured.from.GetYmd()});
    int lines = 0;
    std::int64_t sum = 0;
    for (; read.Step(); ++lines) sum += read.Int(0);
    return sum != 0 ? lines : 0;
}

HWND Open(const Measured& measured) {
    constexpr std::int8_t kOwnDates = 13;
    DateCritTag dates;
    dates.range = kOwnDates;
    dates.from = measured.from;
    dates.to = CreateDate(31, 12, 2024);
    const HWND window = CreateStdReport(measured.type, &dates, nullptr, {}, nullptr, 0, false, false);
    if (!window) throw std::runtime_error(measured.name);
    ProcessPendingMessages();
    return window;
}

void Close() { RptDestroy(WindowData<ReportDefTag>(WMFrontWindow())); }

// The most memory that was in use since the last call.
double PeakMegabytes() {
    double peak = 0;
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmHWM:")) peak = std::atof(line.c_str() + 6) / 1024;
    std::ofstream("/proc/self/clear_refs") << 5;
    return peak;
}

void Measure(const Measured& measured) {
    int lines = ReadAll(measured);  // the second time the file is in memory
    const double query = SecondsOf([&] { lines = ReadAll(measured); });
    PeakMegabytes();
    const double open = SecondsOf([&] { Open(measured); });
    std::printf("%-26s %8d lines   query %6.2f s   on screen %6.2f s", measured.name, lines, query, open);
    double all = open;
    if (measured.detail) {
        const std::filesystem::path file = std::filesystem::temp_directory_path() / "halcyra-bench.csv";
        all += SecondsOf([&] { WriteReportFile(file.string()); });
        std::printf("   to the last line %6.2f s", all);
        std::filesystem::remove(file);
    } else {
        Close();
    }
    std::printf("   %5.1f times   %4.0f MB\n", all / query, PeakMegabytes());
    std::fflush(stdout);
}

int MeasureStockReports(const std::string& wanted) {
    for (const Measured& measured : kStockReports)
        if (wanted.empty() || wanted == measured.name) Measure(measured);
    CompanyFile::Close(OpenMode::Silent);
    StopEngine();
    return 0;
}

// A text that is nowhere, so that every row is looked at.
void MeasureSearch(const Measured& measured) {
    const ReportDefTag* report = WindowData<ReportDefTag>(Open(measured));
    const double search = SecondsOf([&] {
        report->pFilterBar->barWindow->TriggerSearch("no such text", true);
        ProcessPendingMessages();
    });
    std::printf("Search in %-16s %8zu rows    to the end %6.2f s\n", measured.name,
                report->tree.hRV->displayRows.size(), search);
    Close();
}

// The ledger of the last eleven days has some 15,000 rows.
void MeasureCommentedReport() {
    ReportDefTag* live =
        WindowData<ReportDefTag>(Open({"", rpt::kGeneralLedger, CreateDate(21, 12, 2024), true, ""}));
    const auto timed = [](const char* step, const std::function<void()>& work) {
        const std::clock_t start = std::clock();
        const double seconds = SecondsOf(work);
        std::printf("   %s %.2f s (processor %.2f s)", step, seconds,
                    double(std::clock() - start) / CLOCKS_PER_SEC);
    };
    std::printf("%-26s %8zu rows ", kCommented, live->tree.hRV->displayRows.size());
    ReportDefTag* frozen = nullptr;
    TString title = kCommented;
    timed("frozen", [&] {
        frozen = CloneReport(live);
        if (!frozen || !ShowSnapshot(frozen, title, true)) throw std::runtime_error(kCommented);
    });
    timed("saved", [&] { SaveAsNewSnapshot(frozen, title); });
    const std::int32_t id = frozen->snapshotID;
    RptDestroy(frozen);
    timed("opened", [&] { frozen = ReportSnapshotMgr::GetInstance()->OpenSnapshot(id, true); });
    if (!frozen) throw std::runtime_error(kCommented);
    RptDestroy(frozen);
    RptDestroy(live);
    ReportSnapshotMgr::GetInstance()->DeleteSnapshot(id);
    std::printf("\n");
}

}  // namespace

int main(int argc, char** argv) {
    const bool stock = argc > 1 && std::string_view(argv[1]) == "--stock";
    const int first = stock ? 2 : 1;
    const char* usualFile = stock ? "demo/Stock Company.wzw" : "demo/Large Company.wzw";
    const Util::TString file = argc > first ? argv[first] : usualFile;
    const std::string wanted = argc > first + 1 ? argv[first + 1] : "";
    SetSystemDate(CreateDate(31, 12, 2024));
    const bool headless = true;
    WindowSystem windows(argc, argv, headless);
    StartShell();
    StartBusiness();
    BindEngine();
    StartEngine();
    OpenMainWindow();
    Util::Status status;
    if (!std::filesystem::exists(Util::ToPath(file)))
        status = stock ? CreateStockCompany(file) : CreateLargeCompany(file);
    if (status) status = CompanyFile::Open(file, {}, false, OpenMode::Silent);
    if (!status) return (std::fprintf(stderr, "%s: %s\n", file.c_str(), status.Text().c_str()), 1);
    Open(kReports[0]);  // the first report also brings fonts and texts
    Close();
    if (stock) return MeasureStockReports(wanted);
    for (const Measured& measured : kReports)
        if (wanted.empty() || wanted == measured.name) Measure(measured);
    if (wanted.empty() || wanted == "Search")
        MeasureSearch(*std::ranges::find(kReports, rpt::kGeneralLedger, &Measured::type));
    if (wanted.empty() || wanted == kCommented) MeasureCommentedReport();
    CompanyFile::Close(OpenMode::Silent);
    StopEngine();
}
