
#include "host/shell/internal/menurows.h"
#include "host/foundation/asciitexts.h"
#include "host/foundation/status.h"
#include "host/foundation/stringresources.h"
#include "host/shell/reporttitles.h"

namespace menurows {
namespace {

using Util::TString;

enum Column { kPath, kCommand, kNumber, kReport, kText, kShortcut, kColumns };

// The cells between tabs; missing ones are empty.
std::array<std::string_view, kColumns> Cells(std::string_view line) {
    std::array<std::string_view, kColumns> cells;
    for (std::string_view& cell : cells) {
        const std::size_t tab = line.find('\t');
        cell = line.substr(0, tab);
        if (tab == Util::npos) break;
        line.remove_prefix(tab + 1);
    }
    return cells;
}

std::vector<Row> ReadRows() {
    std::vector<Row> rows;
    const auto text = ReadResourceFile("menus/main.tsv");
    if (!Util::Ops::Verify(text.has_value(), "the menu table is there")) return rows;
    for (const TString& line : text->Tokenize("\r\n")) {
        if (line[0] == ';') continue;
        const auto cells = Cells(line);
        const std::int32_t report = LeadingNumber(cells[kReport], -1);
        rows.push_back({cells[kPath], cells[kCommand], LeadingNumber(cells[kNumber], 0), report,
                        cells[kText].empty() && report >= 0
                            ? GetIndStringC(HINSTANCE::Engine, kReportTitles, report)
                            : TString(cells[kText]),
                        cells[kShortcut]});
    }
    return rows;
}

std::string Key(std::string_view command) { return AsciiLower(command.substr(0, command.find('?'))); }

// "&Open" -> "Open", "Profit && Loss" -> "Profit & Loss". Texts of reports are titles, where "&" is itself.
TString WithoutLetterMark(const Row& row) {
    if (row.report >= 0) return row.text;
    std::string out;
    for (std::size_t i = 0; i < row.text.Length(); ++i) {
        if (row.text[i] == '&' && row.text[++i] == '\0') break;
        out += row.text[i];
    }
    return TString(out);
}

}  // namespace

const std::vector<Row>& All() {
    static const std::vector<Row> rows = ReadRows();
    return rows;
}

TString TextOf(const TString& command) {
    static const std::unordered_map<std::string, TString> texts = [] {
        std::unordered_map<std::string, TString> read;
        // A row with arguments speaks for its command only when there is none without.
        for (const bool withArguments : {false, true}) {
            for (const Row& row : All()) {
                if ((row.command.Find("?") != Util::npos) == withArguments)
                    read.try_emplace(Key(row.command), WithoutLetterMark(row));
            }
        }
        return read;
    }();
    const auto found = texts.find(Key(command));
    return found == texts.end() ? TString() : found->second;
}

const Row* FindNumber(std::int32_t number) {
    for (const Row& row : All())
        if (number != 0 && row.number == number) return &row;
    return nullptr;
}

}  // namespace menurows
