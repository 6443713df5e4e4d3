// The runs that take their reports from a configuration file.
#include <charconv>
#include <fstream>

#include "engine/definitions/standardreports.h"
#include "host/windows/dialogs.h"
#include "testsupport/exportreporttest.h"
#include "testsupport/internal/exportrequest.h"

namespace {

using Request = ExportReportTestingStructTag;
using Exporter = bool (*)(const Request&);

// ---- One line

// The number that the text begins with.
std::optional<int> LeadingNumber(TString text) {
    text.TrimLeft();
    const std::string_view digits = text;
    int number = 0;
    const bool found =
        std::from_chars(digits.data(), digits.data() + digits.size(), number).ec == std::errc();
    return found ? std::optional(number) : std::nullopt;
}

ExportTestKind KindNamed(const TString& word) {
    using enum ExportTestKind;
    constexpr std::pair<const char*, ExportTestKind> kKinds[] = {
        {"CSV", Csv}, {"EXCEL", Spreadsheet}, {"PDF", Pdf}, {"DISPLAY", Display}, {"XML", Xml}};
    for (const auto& [name, kind] : kKinds)
        if (GlueCompare(word, name) == 0) return kind;
    return Spreadsheet;
}

// Month, day and year, whatever the regional order.
std::optional<DateType32> DateOf(const TString& field) {
    constexpr std::size_t kLongestDate = 19;
    const std::vector<TString> parts = field.Tokenize("/\\ ");
    if (field.Length() > kLongestDate || parts.size() < 3) return std::nullopt;
    const auto month = LeadingNumber(parts[0]), day = LeadingNumber(parts[1]), year = LeadingNumber(parts[2]);
    if (!month || !day || !year) return std::nullopt;
    const DateType32 date = CreateDate(*day, *month, *year);
    return date.ValidDate() ? std::optional(date) : std::nullopt;
}

void TakeCustomDates(Request& request, const TString& fromField, const TString& toField) {
    const std::optional<DateType32> from = DateOf(fromField), to = DateOf(toField);
    if (from && to) {
        request.from = *from;
        request.to = *to;
        return;
    }
    WZWarnMsgO(
        "Export Report Test: Error in getting dates, please check format. Continuing with ignoring CUSTOM "
        "date setting and making it ALL");
    request.dateMacro = stdreports::kAllDates;
}

// ---- The file

struct Tally {
    int succeeded = 0, counted = 0;
};

std::optional<TString> ChooseExportTestConfigFile() {
    return DoFileOpenDlg(GetWZClientWind(), "Open Export Report Test Config",
                         {{"Text Files (*.TXT)", "*.TXT"}, {"All Files (*.*)", "*.*"}}, "txt",
                         "HAP_NO_HAP_ID");
}

bool IsPassedOver(const std::string& line) { return line.size() < 2 || line.starts_with("//"); }

// Answers why the line failed; null: it did not.
const char* RunLine(const TString& line, const TString& folder, Exporter exporter) {
    Request request;
    if (!GetExportReportTestStruct(request, line)) return "does not begin with a report number";
    if (ExportTestTitle(request.report).IsEmpty()) return "names no report";
    request.folder = folder;
    try {
        if (exporter(request)) return nullptr;
    } catch (const std::exception& error) {
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "%s failed: %s", line, error.what());
    }
    return "was not exported";
}

Tally RunLines(std::istream& lines, const TString& folder, Exporter exporter) {
    Tally tally;
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        line = line.substr(0, line.find('\r'));
        if (IsPassedOver(line)) continue;
        ++tally.counted;
        if (const char* problem = RunLine(line, folder, exporter)) {
            const TString text = Util::FormatText("Line %d %s: %s", number, problem, line);
            Util::Ops::Log(Util::Ops::kWarning, Util::Ops::kOrdinary, "Export Report Test: %s", text);
            WriteReportLog(folder, text + "\r\n");
        } else {
            ++tally.succeeded;
        }
    }
    return tally;
}

HRESULT RunConfiguration(const TString& given, Exporter exporter) {
    const std::optional<TString> file = given.IsEmpty() ? ChooseExportTestConfigFile() : given;
    if (!file) return IsHeadless() ? E_INVALIDARG : S_OK;
    std::error_code error;
    const std::filesystem::path path = std::filesystem::absolute(Util::ToPath(*file), error);
    std::ifstream lines(path);
    const bool opened = lines.is_open() && !std::filesystem::is_directory(path, error);
    Tally tally;
    if (opened)
        tally = RunLines(lines, (path.parent_path() / "").string(), exporter);
    else
        WZWarnMsgO(Util::FormatText("Export Report Test: Error in opening test config file %s", *file));
    WZWarnMsgO(Util::FormatText("Export Report Test: %d out of %d reports generated successfully.",
                                tally.succeeded, tally.counted));
    return opened && !lines.bad() && tally.succeeded == tally.counted ? S_OK : E_FAIL;
}

}  // namespace

bool GetExportReportTestStruct(Request& request, const TString& line) {
    enum { kNumber, kKind, kDateFilter, kMacro, kFrom, kTo, kFields };
    std::vector<TString> fields = line.Tokenize(",");
    fields.resize(kFields);
    const std::optional<int> number = LeadingNumber(fields[kNumber]);
    if (!number || *number < 0) return false;
    request.report = StandardReportType(*number);
    request.kind = KindNamed(fields[kKind]);
    request.noDateFilter = GlueCompare(fields[kDateFilter], "DATEFILTER") != 0;
    if (request.noDateFilter) return true;
    request.dateMacro = LeadingNumber(fields[kMacro]).value_or(stdreports::kAllDates);
    if (request.dateMacro == stdreports::kCustomDates) TakeCustomDates(request, fields[kFrom], fields[kTo]);
    return true;
}

HRESULT ExportReportsForTest(const TString& file) {
    return RunConfiguration(file,
                            [](const Request& request) { return ExportTestReport(request, true).succeeded; });
}

HRESULT ExportReportSnapshotsForTest(const TString& file) {
    return RunConfiguration(file, ExportTestReportSnapshot);
}
