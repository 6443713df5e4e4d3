// Builds the pages of a job from its lines: page header, column titles, body, footer.
//
// A page begins with its first line and ends when the next line does not fit or the caller says so. While
// counting, nothing is drawn.
#pragma once
#include "host/output/internal/pagedevice.h"
#include "host/output/internal/printfonts.h"
#include "host/output/internal/printvalues.h"

// What the caller has told the job. Changes count from the next page or line on.
struct JobContent {
    static constexpr std::uint16_t kTitleLines = 10;
    std::map<std::uint16_t, PrintHeaderLine> headers, footers;
    std::array<PrintTitleLine, kTitleLines> titles;
    std::map<std::uint16_t, PrintLineLayout> blocks;
    const PrintLineLayout* columns = nullptr;  // of the body; the caller's, who changes it while fitting
    std::uint32_t linesPerRow = 1;
    PrintFormats formats;
};

// The printable area of the paper, in units.
struct PageArea {
    std::int32_t left = 0, top = 0, width = 0, height = 0;
};

class PageBuilder {
public:
    PageBuilder(PageDevice& device, const PageArea& area, const JobContent& content, const PrintFonts& fonts);

    // False: nothing can be written any more.
    bool PutLine(const PrintLineValues& line);

    // The next line begins a page. Without a line since the last one nothing changes.
    void EndPage();

    // A report without lines still gets one page.
    bool Finish();

    std::uint32_t RoomLeft() const;      // for further lines on the present page
    std::uint32_t UsableHeight() const;  // for lines on a whole page

    // Begins a page for free drawing. Null: nothing can be written any more.
    QPainter* DrawingPage() { return device.NextPage(); }

    void SetCounting(bool on);
    int TakeCountedPages();  // and starts counting anew

private:
    struct Frame {  // what stands around the body of a page; places from the top of the area
        bool header = true, footer = true;
        std::int32_t bodyTop = 0, bodyBottom = 0;
    };
    std::uint32_t StripOfTitles() const;
    std::int32_t ColumnsLeft() const;
    Frame NextFrame() const;
    bool BeginPage();
    void DrawHeaderLines(const std::map<std::uint16_t, PrintHeaderLine>& lines, std::int32_t top) const;
    void DrawHeaderText(const PrintHeaderText& text, QString words, int alignment, std::int32_t top) const;
    void DrawTitles(std::int32_t top) const;
    bool PutWrapped(const PrintLineValues& line, const PrintLineLayout& layout);

    PageDevice& device;
    const PageArea area;
    const JobContent& content;
    const PrintFonts& fonts;
    QPainter* painter = nullptr;  // of the open page; null while counting
    bool open = false, counting = false;
    Frame frame;         // of the open page
    std::int32_t y = 0;  // where the next line of the open page goes
    int pageNumber = 0, countedPages = 0;
    std::optional<std::uint32_t> strip;  // first cell of the column strip that the last page showed
};
