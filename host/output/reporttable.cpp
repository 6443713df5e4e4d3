#include "host/output/reporttable.h"

#include "host/foundation/qttexts.h"

Util::TString Legible(Util::TString text) {
    const auto isAscii = [](char c) { return static_cast<signed char>(c) >= 0; };
    if (std::ranges::all_of(std::string_view(text), isAscii)) return text;
    return FromQt(ToQt(text).remove(QChar(0xFFFE)).remove(QChar(0xFFFF)));
}

namespace {

// Keeps the text at a line, the lines above it empty.
void PutLine(std::vector<Util::TString>& lines, std::int32_t line, const char* text) {
    const auto place = std::size_t(std::max(0, line));
    if (lines.size() <= place) lines.resize(place + 1);
    lines[place] = Legible(text);
}

template <class Titled>
std::size_t MostLines(const std::vector<Titled>& all) {
    std::size_t lines = 0;
    for (const Titled& one : all) lines = std::max(lines, one.titles.size());
    return lines;
}

}  // namespace

std::size_t ReportTable::TitleLines() const { return MostLines(columns); }
std::size_t ReportTable::GroupLines() const { return MostLines(groups); }

void ReportTableRecorder::TakeRows(std::int32_t first, std::int32_t count) {
    firstRow = first;
    rowLimit = count;
}

void ReportTableRecorder::InitializeMainReport(std::int32_t) {
    recorded = taken = 0;
    recordedFrom = firstRow;
}
void ReportTableRecorder::FinishMainReport() { table.rows.resize(recorded); }

void ReportTableRecorder::GetRowRange(std::int32_t, std::int32_t, std::int32_t rowCount,
                                      std::int32_t* first) {
    *first = firstRow;
    lastRow = std::int32_t(std::min<std::int64_t>(rowCount, std::int64_t(firstRow) + rowLimit)) - 1;
}

void ReportTableRecorder::GetColRange(std::int32_t, std::int32_t, std::int32_t columnCount) {
    firstColumn = 0;
    endColumn = columnCount;
}

// --- header and titles

void ReportTableRecorder::PutText(const char* text, int, int, int side, int line) {
    constexpr int kMiddle = 2;
    ReportTable::Header& header = table.header;
    Util::TString* const titles[] = {&header.company, &header.title, &header.subtitle};
    Util::TString* const dates[] = {&header.time, &header.date, &header.basis};
    if (line < 1 || line > 3) return;
    *(side == kMiddle ? titles : dates)[line - 1] = Legible(text);
}

void ReportTableRecorder::BeforeTwoTitlesText(std::int16_t groupColumns) {
    CReportDraw::BeforeTwoTitlesText(groupColumns);
    const std::size_t first =
        table.groups.empty() ? 0 : table.groups.back().first + table.groups.back().count;
    table.groups.push_back({first, 0, {}});
}

void ReportTableRecorder::BeforeTwoTitlesTextSpecialized(bool shown, int) {
    if (shown && !table.groups.empty()) ++table.groups.back().count;
}

void ReportTableRecorder::PutTwoTitlesText(const char* text, int, int, std::int32_t line) {
    if (!table.groups.empty()) PutLine(table.groups.back().titles, line, text);
}

void ReportTableRecorder::PutColumnTitle(const char* text, std::int16_t width, int, std::int32_t columnNumber,
                                         std::int16_t line, std::int32_t column) {
    if (columnNumber < 1) return;
    const auto place = std::size_t(columnNumber) - 1;
    if (table.columns.size() <= place) table.columns.resize(place + 1);
    table.columns[place].entry = column;
    table.columns[place].width = width;
    if (text) PutLine(table.columns[place].titles, line, text);
}

void ReportTableRecorder::UnderlineColumnTitle(std::int32_t columnNumber, std::int32_t) {
    const auto place = std::size_t(columnNumber) - 1;
    if (place < table.columns.size()) table.columns[place].underlined = true;
}

void ReportTableRecorder::SetFooterFormat(const char* text, std::int16_t pageNumberStyle, bool showPageNumber,
                                          bool showText, std::int16_t alignment) {
    table.footer = {Legible(text), pageNumberStyle, showPageNumber, showText, alignment};
}

// --- rows. They come twice: first their titles, then their cells

ReportTable::Row& ReportTableRecorder::RowAt(std::int32_t row) {
    const auto place = std::size_t(std::max(0, row - recordedFrom));
    for (; recorded <= place; ++recorded) {
        if (recorded == table.rows.size()) table.rows.emplace_back();
        ReportTable::Row& added = table.rows[recorded];
        added.cells.clear();
        added = {recordedFrom + std::int32_t(recorded), {}, 0, false, std::move(added.cells)};
    }
    return table.rows[place];
}

// All titles may come before the first cell: a row takes the room for its cells only when it is drawn.
ReportTable::Row& ReportTableRecorder::RowWithCells(std::int32_t row) {
    ReportTable::Row& target = RowAt(row);
    if (target.cells.empty()) target.cells.resize(table.columns.size());
    return target;
}

std::optional<ReportTable::Row> ReportTableRecorder::TakeNextRow(std::int32_t last) {
    if (taken == recorded || recordedFrom + std::int32_t(taken) > last) return std::nullopt;
    ReportTable::Row row = std::move(table.rows[taken]);
    if (++taken == recorded) {
        recordedFrom += std::int32_t(recorded);
        recorded = taken = 0;
    }
    return row;
}

bool ReportTableRecorder::PrepareSummaryRow(std::int32_t row, std::int16_t) {
    RowWithCells(row);
    return true;
}

bool ReportTableRecorder::PrepareTransRow(std::int32_t row, std::int32_t, std::int16_t) {
    RowWithCells(row);
    return true;
}

void ReportTableRecorder::FormatGrandTotalRow(std::int32_t row) { RowAt(row).grandTotal = true; }

void ReportTableRecorder::PutRowTitle(const char* text, std::int16_t, int, int indentLevel,
                                      std::int32_t row) {
    ReportTable::Row& target = RowAt(row);
    target.title = Legible(text);
    target.level = indentLevel;
}

// --- cells

void ReportTableRecorder::BeforeTranslineCell(std::int32_t column, std::int32_t) {
    drawnColumn = column;
    red = false;
}

// Summary bodies number the shown columns; in transaction bodies the entry of the cell is known.
ReportTable::Cell* ReportTableRecorder::CellAt(std::int32_t column, std::int32_t row) {
    const auto& columns = table.columns;
    std::size_t place = std::size_t(std::max(0, column));
    if (ofTransactions) {
        const auto isDrawn = [this](const ReportTable::Column& c) { return c.entry == drawnColumn; };
        place = std::size_t(std::ranges::find_if(columns, isDrawn) - columns.begin());
    }
    return place < columns.size() ? &RowWithCells(row).cells[place] : nullptr;
}

ReportTable::Cell* ReportTableRecorder::PutWords(Util::TString text, int format, CellDataType type,
                                                 std::int32_t column, std::int32_t row) {
    ReportTable::Cell* cell = CellAt(column, row);
    if (!cell) return nullptr;
    cell->text = Legible(std::move(text));
    cell->format = format;
    cell->type = type;
    cell->bold = bold;
    cell->red = std::exchange(red, false);
    return cell;
}

void ReportTableRecorder::PutCellText(Util::TString text, int format, int fontSection, CellDataType type,
                                      std::int32_t column, std::int32_t row) {
    if (ReportTable::Cell* cell = PutWords(std::move(text), format, type, column, row))
        cell->fontSection = fontSection;
}

void ReportTableRecorder::PutFormulaCell(const ReportCellFormulaType* formula, const Util::TString& text,
                                         std::int16_t, int format, CellDataType type, std::int32_t column,
                                         std::int32_t row) {
    ReportTable::Cell* cell = PutWords(text, format, type, column, row);
    if (cell && formula) cell->formula = std::make_shared<const ReportCellFormulaType>(*formula);
}

void ReportTableRecorder::PutCheckMark(int checkKind, std::int32_t column, std::int32_t row) {
    constexpr int kCheck = 2, kCleared = 4, kMatched = 5;
    const char* words = checkKind == kCheck     ? "\u2713"
                        : checkKind == kCleared ? "*"
                        : checkKind == kMatched ? "M"
                                                : "";
    if (ReportTable::Cell* cell = PutWords(words, DT_CENTER, kCellText, column, row)) {
        cell->shape = ReportTable::Shape::CheckMark;
    }
}

void ReportTableRecorder::PutBitmap(const char* bitmapName, std::int32_t column, std::int32_t row) {
    if (ReportTable::Cell* cell = PutWords(bitmapName, 0, kCellText, column, row)) {
        cell->shape = ReportTable::Shape::Barcode;
    }
}

void ReportTableRecorder::PutTotalLines(std::int32_t column, std::int32_t row) {
    if (ReportTable::Cell* cell = CellAt(column, row)) cell->rule = ReportTable::Rule::Total;
}

void ReportTableRecorder::PutSubtotalLine(std::int32_t column, std::int32_t row) {
    if (ReportTable::Cell* cell = CellAt(column, row)) cell->rule = ReportTable::Rule::Subtotal;
}
