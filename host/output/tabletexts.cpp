#include "host/output/internal/tabletexts.h"

#include "host/output/internal/figures.h"
#include "host/output/internal/rowprogress.h"
#include "host/output/outputfile.h"
#include "host/windows/dialogs.h"

namespace {

// Text of an element or attribute; characters that XML does not allow are left out.
std::string EscapedText(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        switch (c) {
            case '&':
                escaped += "&amp;";
                break;
            case '<':
                escaped += "&lt;";
                break;
            case '>':
                escaped += "&gt;";
                break;
            case '"':
                escaped += "&quot;";
                break;
            case '\t':  // in an attribute a parser reads these two as blanks
                escaped += "&#9;";
                break;
            case '\n':
                escaped += "&#10;";
                break;
            default:
                if (static_cast<unsigned char>(c) >= ' ') escaped += c;
        }
    }
    return escaped;
}

// ` name="value"`, nothing for an empty value.
std::string Attribute(const char* name, std::string_view value) {
    return value.empty() ? std::string() : std::string(" ") + name + "=\"" + EscapedText(value) + "\"";
}

Util::TString Joined(const std::vector<Util::TString>& lines) {
    Util::TString joined;
    for (const Util::TString& line : lines) {
        if (!line.IsEmpty()) joined = joined.IsEmpty() ? line : joined + " " + line;
    }
    return joined;
}

// Ends a file after its last text. False: something could not be written, and the user was told.
bool Finish(OutputFile::Writer& file, const Util::TString& path) {
    if (file.Commit()) return true;
    WarnMsgO(MsgText("%1 cannot be written: %2").Arg(path).Arg(file.Error()));
    return false;
}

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

class XmlWriter : public CountingRows<CReportXmlWriter> {
public:
    std::uint16_t GetNumFormat() override { return 0; }  // exact figures
    bool SaveXml(const Util::TString& path) override {
        OutputFile::Writer file(path);
        file.Write(Titles());
        for (const ReportTable::Row& row : Table().rows) file.Write(Row(row));
        file.Write("</report>\n");
        return Finish(file, path);
    }

private:
    std::string Titles() const {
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

    static std::string Row(const ReportTable::Row& row) {
        std::string text = " <row" + Attribute("n", std::to_string(row.number + 1)) +
                           Attribute("level", std::to_string(row.level)) + Attribute("title", row.title) +
                           ">";
        for (std::size_t i = 0; i < row.cells.size(); ++i) {
            const ReportTable::Cell& cell = row.cells[i];
            if (cell.text.IsEmpty()) continue;
            const std::string figure = FigureOf(cell) ? PlainFigure(cell.text) : std::string();
            text += "<cell" + Attribute("column", std::to_string(i + 1)) + Attribute("type", TypeName(cell)) +
                    Attribute("rule", RuleName(cell.rule)) + ">" +
                    (figure.empty() ? EscapedText(cell.text) : figure) + "</cell>";
        }
        return text + "</row>\n";
    }
};

// --- XAML: the report as it looks

class XamlText {
public:
    XamlText(const ReportTable& itsTable, std::uint32_t deepestLevel)
        : table(itsTable), levels(int(std::max(1u, deepestLevel))) {}

    std::string Make() const {
        std::string text =
            "<FlowDocument xmlns=\"http://schemas.microsoft.com/winfx/2006/xaml/presentation\" "
            "FontFamily=\"Arial\" FontSize=\"11\">\n";
        const ReportTable::Header& header = table.header;
        for (const Util::TString* line : {&header.company, &header.title, &header.subtitle}) {
            if (!line->IsEmpty()) {
                text += " <Paragraph TextAlignment=\"Center\" FontWeight=\"Bold\">" + EscapedText(*line) +
                        "</Paragraph>\n";
            }
        }
        text += " <Table>\n  <TableRowGroup>\n" + GroupTitles() + Titles();
        for (const ReportTable::Row& row : table.rows) text += Row(row);
        return text + "  </TableRowGroup>\n </Table>\n</FlowDocument>\n";
    }

private:
    static std::string Cell(std::string_view words, const std::string& look, const std::string& span = {}) {
        return "<TableCell" + span + "><Paragraph" + look + ">" + EscapedText(words) +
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

    const ReportTable& table;
    const int levels;
};

class XamlWriter : public CountingRows<CReportXamlWriter> {
public:
    Util::TString SaveXaml(std::uint32_t, std::uint32_t deepestLevel, const Util::TString& path) override {
        const std::string text = XamlText(Table(), deepestLevel).Make();
        OutputFile::Writer file(path);
        file.Write(text);
        return Finish(file, path) ? Util::TString(text) : Util::TString();
    }
};

class XamlStringWriter : public CReportXamlStringWriter {
public:
    void GetXaml(std::uint32_t deepestLevel, std::string& text) override {
        text = XamlText(Table(), deepestLevel).Make();
    }
};

}  // namespace

std::unique_ptr<CReportXmlWriter> MakeXmlWriter() { return std::make_unique<XmlWriter>(); }
std::unique_ptr<CReportXamlWriter> MakeXamlWriter() { return std::make_unique<XamlWriter>(); }
std::unique_ptr<CReportXamlStringWriter> MakeXamlStringWriter() {
    return std::make_unique<XamlStringWriter>();
}
