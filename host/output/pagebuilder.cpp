#include "host/output/internal/pagebuilder.h"

#include <QTextLayout>

#include "host/foundation/qttexts.h"
#include "host/output/internal/linedrawing.h"
#include "host/output/internal/printunits.h"

namespace {

constexpr std::int32_t kRoomAboveFooter = 6000;
constexpr QChar kPageNumberMark[] = {QChar(27), QChar(2)};
constexpr std::uint16_t kSectionBlock = 8;

using HeaderLines = std::map<std::uint16_t, PrintHeaderLine>;

// Lines of a text that is wrapped to a width, between words where that is possible.
QStringList Wrapped(QString text, const QFont& font, double width) {
    text.replace('\n', QChar::LineSeparator);
    QTextLayout layout(text, font);
    layout.setTextOption([] {
        QTextOption option;
        option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
        return option;
    }());
    QStringList lines;
    layout.beginLayout();
    for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
        line.setLineWidth(width);
        QString words = text.mid(line.textStart(), line.textLength());
        while (!words.isEmpty() && words.back().isSpace()) words.chop(1);
        lines << words;
    }
    layout.endLayout();
    return lines;
}

// A line of the page header or footer as it stands on the paper. What is too long for its place beside the
// others goes on below.
class HeaderLine {
public:
    struct Text {
        const PrintHeaderText* text;
        int alignment;
        QStringList lines;
    };

    // Page headers keep their size when the report's columns are made smaller.
    HeaderLine(const PrintHeaderLine& line, const PrintFonts& fonts, std::int32_t width) {
        for (const auto& [text, alignment] : {std::pair(&line.left, Qt::AlignLeft),
                                              {&line.centre, Qt::AlignHCenter},
                                              {&line.right, Qt::AlignRight}})
            if (!text->text.IsEmpty()) texts_.push_back({text, alignment, {}});
        std::ranges::sort(texts_, {}, [&](const Text& t) { return WidthOf(t, fonts); });
        std::int32_t taken = 0;  // by the wider one of those beside it
        for (Text& text : texts_) {
            const std::int32_t room = width - taken * (text.alignment == Qt::AlignHCenter ? 2 : 1);
            const std::int32_t used = WidthOf(text, fonts);
            text.lines = used <= room ? QStringList(ToQt(text.text->text))
                                      : Wrapped(ToQt(text.text->text), fonts.Font(text.text->font, false),
                                                Dots(std::max(room, width / 3)));
            taken = used + kGap;
            height_ =
                std::max(height_, std::int32_t(text.lines.size()) * fonts.LineHeight(text.text->font, false));
        }
    }
    const std::vector<Text>& Texts() const { return texts_; }
    std::int32_t Height() const { return height_; }

private:
    static constexpr std::int32_t kGap = 7000;
    static std::int32_t WidthOf(const Text& text, const PrintFonts& fonts) {
        return fonts.TextWidth(text.text->font, text.text->text, false);
    }

    std::vector<Text> texts_;
    std::int32_t height_ = 0;
};

std::int32_t HeightOf(const HeaderLines& lines, const PrintFonts& fonts, std::int32_t width) {
    std::int32_t height = 0;
    for (const auto& [number, line] : lines) height += HeaderLine(line, fonts, width).Height();
    return height;
}

const PrintLineLayout* LayoutOf(const JobContent& content, const PrintLineValues& line) {
    const auto found = content.blocks.find(line.block);
    return found == content.blocks.end() ? nullptr : &found->second;
}

std::int32_t HeightOf(const PrintTitleLine& title, const JobContent& content) {
    if (const auto* spacer = std::get_if<PrintSpacer>(&title)) return spacer->height;
    const auto* line = std::get_if<PrintLineValues>(&title);
    const PrintLineLayout* layout = line ? LayoutOf(content, *line) : nullptr;
    return layout ? LineHeightOf(*layout) : 0;
}

}  // namespace

PageBuilder::PageBuilder(PageDevice& itsDevice, const PageArea& itsArea, const JobContent& itsContent,
                         const PrintFonts& itsFonts)
    : device(itsDevice), area(itsArea), content(itsContent), fonts(itsFonts) {}

// --- pages

// First cell of the strip that the last title line stands for; sections without titles belong to the strip
// before.
std::uint32_t PageBuilder::StripOfTitles() const {
    for (auto title = content.titles.rbegin(); title != content.titles.rend(); ++title) {
        if (const auto* line = std::get_if<PrintLineValues>(&*title)) return line->stripFirst;
    }
    return strip.value_or(0);
}

// A report narrower than the page stands in its middle, below the header.
std::int32_t PageBuilder::ColumnsLeft() const {
    if (!content.columns || content.columns->cells.empty()) return area.left;
    const PrintCell& last = content.columns->cells.back();
    return area.left + std::max(0, area.width - last.x - last.width) / 2;
}

PageBuilder::Frame PageBuilder::NextFrame() const {
    Frame next;
    const bool firstOfStrip = !strip || *strip != StripOfTitles();
    next.header = firstOfStrip || !(content.formats.options & kNoHeaderOnLaterPages);
    next.footer = !firstOfStrip || !(content.formats.options & kNoFooterOnFirstPage);
    if (next.header) next.bodyTop += HeightOf(content.headers, fonts, area.width);
    for (const PrintTitleLine& title : content.titles) next.bodyTop += HeightOf(title, content);
    const std::int32_t footer = next.footer ? HeightOf(content.footers, fonts, area.width) : 0;
    next.bodyBottom = area.height - (footer > 0 ? footer + kRoomAboveFooter : 0);
    return next;
}

bool PageBuilder::BeginPage() {
    frame = NextFrame();
    strip = StripOfTitles();
    y = frame.bodyTop;
    open = true;
    if (counting) {
        ++countedPages;
        return true;
    }
    painter = device.NextPage();
    if (!painter) return false;
    ++pageNumber;
    if (frame.header) DrawHeaderLines(content.headers, 0);
    DrawTitles(frame.header ? HeightOf(content.headers, fonts, area.width) : 0);
    if (frame.footer)
        DrawHeaderLines(content.footers, area.height - HeightOf(content.footers, fonts, area.width));
    return true;
}

void PageBuilder::EndPage() { open = false; }

bool PageBuilder::Finish() {
    if (pageNumber == 0 && !BeginPage()) return false;
    EndPage();
    return true;
}

std::uint32_t PageBuilder::RoomLeft() const {
    const Frame next = open ? frame : NextFrame();
    return std::uint32_t(std::max(0, next.bodyBottom - (open ? y : next.bodyTop)));
}

std::uint32_t PageBuilder::UsableHeight() const {
    const Frame page = open ? frame : NextFrame();
    return std::uint32_t(std::max(0, page.bodyBottom - page.bodyTop));
}

void PageBuilder::SetCounting(bool on) {
    counting = on;
    TakeCountedPages();
}

int PageBuilder::TakeCountedPages() {
    open = false;  // the next count begins on a page of its own
    strip.reset();
    return std::exchange(countedPages, 0);
}

// --- header, footer and titles

void PageBuilder::DrawHeaderText(const PrintHeaderText& text, QString words, int alignment,
                                 std::int32_t top) const {
    words.replace(QString(kPageNumberMark, 2), QString::number(pageNumber));
    painter->setFont(fonts.Font(text.font, false));
    painter->setPen(ToQColor(text.colour));
    const QRectF line(Dots(area.left), Dots(area.top + top), Dots(area.width),
                      Dots(fonts.LineHeight(text.font, false)));
    painter->drawText(line, alignment | Qt::AlignBottom | Qt::TextSingleLine | Qt::TextDontClip, words);
}

void PageBuilder::DrawHeaderLines(const HeaderLines& lines, std::int32_t top) const {
    for (const auto& [number, line] : lines) {
        const HeaderLine placed(line, fonts, area.width);
        for (const HeaderLine::Text& text : placed.Texts()) {
            std::int32_t below = top;
            for (const QString& words : text.lines) {
                DrawHeaderText(*text.text, words, text.alignment, below);
                below += fonts.LineHeight(text.text->font, false);
            }
        }
        top += placed.Height();
    }
}

void PageBuilder::DrawTitles(std::int32_t top) const {
    for (const PrintTitleLine& title : content.titles) {
        const auto* line = std::get_if<PrintLineValues>(&title);
        if (const PrintLineLayout* layout = line ? LayoutOf(content, *line) : nullptr) {
            DrawCells({*painter, fonts, content.formats, ColumnsLeft(), area.top + top}, *line, *layout);
        }
        top += HeightOf(title, content);
    }
}

// --- body

bool PageBuilder::PutLine(const PrintLineValues& line) {
    const PrintLineLayout* layout = LayoutOf(content, line);
    if (!layout) return true;  // nothing tells where its cells stand
    if (line.block == kSectionBlock) return PutWrapped(line, *layout);
    const std::int32_t height = LineHeightOf(*layout);
    if (open && y > frame.bodyTop && y + height > frame.bodyBottom) EndPage();
    if (!open && !BeginPage()) return false;
    if (!counting) {
        const bool wraps = content.linesPerRow > 1;
        DrawCells({*painter, fonts, content.formats, ColumnsLeft(), area.top + y, wraps}, line, *layout);
    }
    y += height;
    return true;
}

// A line of a section is as high as its longest text and may run over several pages.
bool PageBuilder::PutWrapped(const PrintLineValues& line, const PrintLineLayout& layout) {
    struct Column {
        const PrintCell* cell;
        QStringList lines;
    };
    std::vector<Column> columns;
    qsizetype count = 0;
    std::int32_t height = 0;
    for (std::size_t i = 0; i < std::min(line.cells.size(), layout.cells.size()); ++i) {
        const PrintCell& cell = layout.cells[i];
        const QString text = ToQt(PrintedText(line.cells[i], cell, content.formats));
        columns.push_back({&cell, Wrapped(text, fonts.Font(cell.font), Dots(cell.width))});
        count = std::max(count, columns.back().lines.size());
        height = std::max(height, fonts.LineHeight(cell.font));
    }
    for (qsizetype row = 0; row < count; ++row) {
        if (open && y > frame.bodyTop && y + height > frame.bodyBottom) EndPage();
        if (!open && !BeginPage()) return false;
        for (const Column& column : columns) {
            if (counting || row >= column.lines.size()) continue;
            painter->setFont(fonts.Font(column.cell->font));
            painter->setPen(ToQColor(column.cell->colour));
            const double base = Dots(area.top + y) + fonts.Metrics(column.cell->font).ascent();
            painter->drawText(QPointF(Dots(area.left + column.cell->x), base), column.lines[row]);
        }
        y += height;
    }
    return true;
}
