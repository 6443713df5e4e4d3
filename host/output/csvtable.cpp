#include "host/output/internal/csvtable.h"

namespace {

constexpr std::uint16_t kBodySection = 6;
constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

// A spreadsheet would take a name or memo that begins so for a formula, and run it. Negative amounts, marks
// like "-SPLIT-" and phone numbers are none.
bool LooksLikeFormula(std::string_view text) {
    if (text.empty() || std::string_view("=+-@\t").find(text.front()) == std::string_view::npos) return false;
    const auto holdsOnly = [&](std::string_view letters) {
        return text.find_first_not_of(letters, 1) == text.npos;
    };
    if (text.front() == '+') return !holdsOnly("0123456789 ()/-");
    if (text.front() != '-') return true;
    const bool isMark = text.ends_with('-') && holdsOnly("ABCDEFGHIJKLMNOPQRSTUVWXYZ-");
    return !isMark && !holdsOnly("0123456789.,%");
}

// Ends the record's field that begins at `start`. Spreadsheets leave control characters out, and would find
// the formula behind them.
void EndField(std::string& record, std::size_t start) {
    const auto isControl = [](char c) {
        return (c >= 0 && c < ' ' && c != '\t' && c != '\r' && c != '\n') || c == 127;
    };
    record.erase(std::remove_if(record.begin() + std::ptrdiff_t(start), record.end(), isControl),
                 record.end());
    if (LooksLikeFormula(std::string_view(record).substr(start))) record.insert(start, 1, '\'');
    const auto needsQuotes = [](char c) { return c == ',' || c == '"' || c == '\r' || c == '\n'; };
    if (std::any_of(record.begin() + std::ptrdiff_t(start), record.end(), needsQuotes)) {
        std::string quoted = "\"";
        for (const char c : std::string_view(record).substr(start)) quoted.append(c == '"' ? 2 : 1, c);
        record.replace(start, std::string::npos, quoted + '"');
    }
    record += ',';
}

// The first of the columns, which stand from left to right, that has its middle at x or behind it.
std::size_t FirstColumnFrom(const std::vector<PrintCell>& columns, std::int32_t x) {
    const auto middle = [](const PrintCell& column) { return column.x + column.width / 2; };
    return std::size_t(std::ranges::lower_bound(columns, x, {}, middle) - columns.begin());
}

}  // namespace

CsvTable::CsvTable(const Util::TString& path, const JobContent& itsContent)
    : file(path, OutputFile::Replaces::Chosen), content(itsContent) {
    file.Write(kByteOrderMark);
}

bool CsvTable::PutRecord() {
    if (!record.empty()) record.pop_back();  // the comma behind the last field
    record += "\r\n";
    const bool written = file.Write(record);
    record.clear();
    return written;
}

// The texts of all title cells that cover a column, from top to bottom.
bool CsvTable::PutTitles() {
    titled = true;
    if (!content.columns) return true;
    const std::vector<PrintCell>& columns = content.columns->cells;
    std::vector<std::string> titles(columns.size());
    for (const PrintTitleLine& title : content.titles) {
        const auto* line = std::get_if<PrintLineValues>(&title);
        const auto layout = line ? content.blocks.find(line->block) : content.blocks.end();
        if (layout == content.blocks.end()) continue;
        for (std::size_t i = 0; i < std::min(line->cells.size(), layout->second.cells.size()); ++i) {
            const PrintCell& cell = layout->second.cells[i];
            std::string text;
            AddPlainText(text, line->cells[i], cell, content.formats);
            if (text.empty()) continue;
            const std::size_t end = FirstColumnFrom(columns, cell.x + cell.width);
            for (std::size_t column = FirstColumnFrom(columns, cell.x); column < end; ++column)
                titles[column] += titles[column].empty() ? text : " " + text;
        }
    }
    for (const std::string& title : titles) {
        const std::size_t start = record.size();
        record += title;
        EndField(record, start);
    }
    return PutRecord();
}

bool CsvTable::PutLine(const PrintLineValues& line) {
    if (line.block != kBodySection) return true;  // comments and filters are for readers on paper
    if (!titled && !PutTitles()) return false;
    const auto layout = content.blocks.find(kBodySection);
    if (layout == content.blocks.end()) return true;
    for (std::size_t i = 0; i < std::min(line.cells.size(), layout->second.cells.size()); ++i) {
        const std::size_t start = record.size();
        AddPlainText(record, line.cells[i], layout->second.cells[i], content.formats);
        EndField(record, start);
    }
    return PutRecord();
}

bool CsvTable::Finish(bool keep) {
    if (!keep) return true;
    return (titled || PutTitles()) && file.Commit();
}
