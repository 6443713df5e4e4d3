#include "host/output/internal/tabletexts.h"

#include "host/foundation/xml.h"
#include "host/output/internal/figures.h"
#include "host/output/internal/rowprogress.h"
#include "host/output/outputfile.h"

namespace {

// ` name="value"`, nothing for an empty value.
std::string Attribute(const char* name, std::string_view value) {
    return value.empty() ? std::string() : std::string(" ") + name + "=\"" + Util::XmlEscaped(value) + "\"";
}

Util::TString Joined(const std::vector<Util::TString>& lines) {
    Util::TString joined;
    for (const Util::TString& line : lines) {
        if (!line.IsEmpty()) joined = joined.IsEmpty() ? line : joined + " " + line;
    }
    return joined;
}

// Writes the rows into a file while the report is drawn. Of a long one only few are in the memory at a time.
template <class Drawn>
class RowsToFile : public CountingRows<Drawn> {
public:
    explicit RowsToFile(const Util::TString& itsPath)
        : path(itsPath), file(itsPath, OutputFile::Replaces::Chosen) {}

    bool AfterSummaryRow(std::int32_t row, bool inBody) override {
        return (!inBody || WriteRows(row)) && CountingRows<Drawn>::AfterSummaryRow(row, inBody);
    }
    bool AfterTxRow(std::int32_t entryIndex, std::int32_t row) override {
        return WriteRows(row) && CountingRows<Drawn>::AfterTxRow(entryIndex, row);
    }

protected:
    virtual std::string Head() const = 0;  // all before the first row
    virtual std::string Line(const ReportTable::Row& row) const = 0;

    // False: something could not be written, and the user was told.
    bool Finish(std::string_view end) {
        if (WriteRows(std::numeric_limits<std::int32_t>::max()) && file.Write(end) && file.Commit())
            return true;
        OutputFile::TellNotWritten(path, file.Error());
        return false;
    }

private:
    bool WriteRows(std::int32_t last) {
        if (!std::exchange(begun, true)) file.Write(Head());
        while (const std::optional<ReportTable::Row> row = this->TakeNextRow(last)) file.Write(Line(*row));
        return file.Error().IsEmpty();
    }

    const Util::TString path;
    OutputFile::Writer file;
    bool begun = false;
};

// --- XML

const char* TypeName(const ReportTable::Cell& cell) {
    switch (cell.type) {
        case kCellAmount:
        case kCellNegativeAmount:
        case kCellPlainAmount:
            return "amount";
        case kCellRatio:
            return std::string_view(cell.text).find('%') != std::string_view::npos ? "ratio" : "amount";
        case kCellInteger:
            return "integer";
        case kCellDate:
            return "date";
        case kCellDateTime:
            return "time";
        default:
            return "text";
    }
}

const char* RuleName(ReportTable::Rule rule) {
    return rule == ReportTable::Rule::Total ? "double" : rule == ReportTable::Rule::Subtotal ? "single" : "";
}

class XmlWriter : public RowsToFile<CReportXmlWriter> {
public:
    using RowsToFile::RowsToFile;
    std::uint16_t GetNumFormat() override { return 0; }  // exact figures
    bool SaveXml() override { return Finish("</report>\n"); }

private:
    std::string Head() const override {
        const ReportTable::Header& header = Table().header;
        std::string text = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<report" +
                           Attribute("company", header.company) + Attribute("title", header.title) +
                           Attribute("subtitle", header.subtitle) + Attribute("date", header.date) +
                           Attribute("time", header.time) + Attribute("basis", header.basis) + ">\n";
        for (std::size_t i = 0; i < Table().columns.size(); ++i) text += Column(i);
        return text;
    }

    std::string Column(std::size_t place) const {
        Util::TString group;
        for (const ReportTable::Group& one : Table().groups) {
            if (place >= one.first && place < one.first + one.count) group = Joined(one.titles);
        }
        return " <column" + Attribute("n", std::to_string(place + 1)) + Attribute("group", group) +
               Attribute("title", Joined(Table().columns[place].titles)) + "/>\n";
    }

    std::string Line(const ReportTable::Row& row) const override {
        std::string text = " <row" + Attribute("n", std::to_string(row.number + 1)) +
                           Attribute("level", std::to_string(row.level)) + Attribute("title", row.title) +
                           ">";
        for (std::size_t i = 0; i < row.cells.size(); ++i) {
            const ReportTable::Cell& cell = row.cells[i];
            if (cell.text.IsEmpty()) continue;
            const std::string figure = FigureOf(cell) ? PlainFigure(cell.text) : std::string();
            text += "<cell" + Attribute("column", std::to_string(i + 1)) + Attribute("type", TypeName(cell)) +
                    Attribute("rule", RuleName(cell.rule)) + ">" +
                    (figure.empty() ? Util::XmlEscaped(cell.text) : figure) + "</cell>";
        }
        return text + "</row>\n";
    }
};

// --- XAML: the report as it looks

class XamlText {
public:
    XamlText(const ReportTable& itsTable, std::uint32_t deepestLevel)
        : table(itsTable), levels(int(std::max(1u, deepestLevel))) {}

    static constexpr const char* kEnd = "  </TableRowGroup>\n </Table>\n</FlowDocument>\n";

    std::string Head() const {
        std::string text =
            "<FlowDocument xmlns=\"http://schemas.microsoft.com/winfx/2006/xaml/presentation\" "
            "FontFamily=\"Arial\" FontSize=\"11\">\n";
        const ReportTable::Header& header = table.header;
        for (const Util::TString* line : {&header.company, &header.title, &header.subtitle}) {
            if (!line->IsEmpty()) {
                text += " <Paragraph TextAlignment=\"Center\" FontWeight=\"Bold\">" +
                        Util::XmlEscaped(*line) + "</Paragraph>\n";
            }
        }
        return text + " <Table>\n  <TableRowGroup>\n" + GroupTitles() + Titles();
    }

    std::string Row(const ReportTable::Row& row) const {
        constexpr int kStep = 14;
        const int indent = std::min(row.level, levels) * kStep;
        std::string text = "   <TableRow" + std::string(row.grandTotal ? " FontWeight=\"Bold\"" : "") + ">" +
                           Cell(row.title, " Margin=\"" + std::to_string(indent) + ",0,0,0\"");
        for (const ReportTable::Cell& cell : row.cells) {
            std::string look = cell.format & DT_RIGHT ? " TextAlignment=\"Right\"" : "";
            if (cell.red) look += " Foreground=\"#CC0000\"";
            if (cell.rule != ReportTable::Rule::None)
                look += " BorderThickness=\"0,0,0,1\" BorderBrush=\"Black\"";
            text += Cell(cell.text, look);
        }
        return text + "</TableRow>\n";
    }

private:
    static std::string Cell(std::string_view words, const std::string& look, const std::string& span = {}) {
        return "<TableCell" + span + "><Paragraph" + look + ">" + Util::XmlEscaped(words) +
               "</Paragraph></TableCell>";
    }

    std::string GroupTitles() const {
        if (table.GroupLines() == 0) return {};
        std::string text = "   <TableRow FontWeight=\"Bold\">" + Cell("", "");
        for (const ReportTable::Group& group : table.groups) {
            if (group.count == 0) continue;
            text += Cell(Joined(group.titles), " TextAlignment=\"Center\"",
                         Attribute("ColumnSpan", std::to_string(group.count)));
        }
        return text + "</TableRow>\n";
    }

    std::string Titles() const {
        std::string text = "   <TableRow FontWeight=\"Bold\">" + Cell("", "");
        for (const ReportTable::Column& column : table.columns) {
            text += Cell(Joined(column.titles), " TextAlignment=\"Center\"");
        }
        return text + "</TableRow>\n";
    }

    const ReportTable& table;
    const int levels;
};

class XamlWriter : public RowsToFile<CReportXamlWriter> {
public:
    XamlWriter(const Util::TString& itsPath, std::uint32_t deepestLevel)
        : RowsToFile(itsPath), text(Table(), deepestLevel) {}
    bool SaveXaml() override { return Finish(XamlText::kEnd); }

private:
    std::string Head() const override { return text.Head(); }
    std::string Line(const ReportTable::Row& row) const override { return text.Row(row); }
    const XamlText text;
};

class XamlStringWriter : public CReportXamlStringWriter {
public:
    void GetXaml(std::uint32_t deepestLevel, std::string& text) override {
        const XamlText parts(Table(), deepestLevel);
        text = parts.Head();
        for (const ReportTable::Row& row : Table().rows) text += parts.Row(row);
        text += XamlText::kEnd;
    }
};

}  // namespace

std::unique_ptr<CReportXmlWriter> MakeXmlWriter(const Util::TString& path) {
    return std::make_unique<XmlWriter>(path);
}
std::unique_ptr<CReportXamlWriter> MakeXamlWriter(const Util::TString& path, std::uint32_t deepestLevel) {
    return std::make_unique<XamlWriter>(path, deepestLevel);
}
std::unique_ptr<CReportXamlStringWriter> MakeXamlStringWriter() {
    return std::make_unique<XamlStringWriter>();
}
