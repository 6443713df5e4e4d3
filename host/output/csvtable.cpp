#include "host/output/src/csvtable.h"

namespace {

constexpr std::uint16_t kBody = 6;
constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

std::string Field(std::string_view text) {
    if (text.find_first_of(",\"\r\n") == std::string_view::npos) return std::string(text);
    std::string quoted = "\"";
    for (const char c : text) {
        if (c == '"') quoted += '"';
        quoted += c;
    }
    return quoted + '"';
}

// The title cell stands over this body cell.
bool Covers(const PrintCell& title, const PrintCell& body) {
    const std::int32_t middle = body.x + body.width / 2;
    return middle >= title.x && middle < title.x + title.width;
}

}  // namespace

CsvTable::CsvTable(const Util::TString& path, const JobContent& itsContent)
    : file(path), content(itsContent) {
    file.Write(kByteOrderMark);
}

bool CsvTable::PutRecord(const std::vector<Util::TString>& fields) {
    std::string record;
    for (const Util::TString& field : fields) {
        if (&field != &fields.front()) record += ',';
        record += Field(field);
    }
    return file.Write(record + "\r\n");
}

// The texts of all title cells that cover a column, from top to bottom.
bool CsvTable::PutTitles() {
    titled = true;
    if (!content.columns) return true;
    const std::vector<PrintCell>& columns = content.columns->cells;
    std::vector<Util::TString> titles(columns.size());
    for (const PrintTitleLine& title : content.titles) {
        const auto* line = std::get_if<PrintLineValues>(&title);
        const auto layout = line ? content.blocks.find(line->block) : content.blocks.end();
        if (layout == content.blocks.end()) continue;
        for (std::size_t column = 0; column < titles.size(); ++column) {
            for (std::size_t i = 0; i < std::min(line->cells.size(), layout->second.cells.size()); ++i) {
                const PrintCell& cell = layout->second.cells[i];
                if (!Covers(cell, columns[column])) continue;
                const Util::TString text = PlainText(line->cells[i], cell, content.formats);
                if (text.IsEmpty()) continue;
                titles[column] = titles[column].IsEmpty() ? text : titles[column] + " " + text;
            }
        }
    }
    return PutRecord(titles);
}

bool CsvTable::PutLine(const PrintLineValues& line) {
    if (line.block != kBody) return true;  // comments and filters are for readers on paper
    if (!titled && !PutTitles()) return false;
    const auto layout = content.blocks.find(kBody);
    if (layout == content.blocks.end()) return true;
    std::vector<Util::TString> fields;
    for (std::size_t i = 0; i < std::min(line.cells.size(), layout->second.cells.size()); ++i) {
        fields.push_back(PlainText(line.cells[i], layout->second.cells[i], content.formats));
    }
    return PutRecord(fields);
}

bool CsvTable::Finish(bool keep) {
    if (!keep) return true;
    return (titled || PutTitles()) && file.Commit();
}
