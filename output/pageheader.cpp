// The lines at the top and bottom of every printed page.
#include "engine/view/repdraw.h"
#include "output/internal/printrun.h"

namespace {

enum Alignment : unsigned { kLeft = 4, kRight = 8, kCentred = 12, kAlignmentBits = 0x1C };

// The header's texts, as every output of the report words them.
class HeaderTexts : public CReportDrawFakeScreen {
public:
    explicit HeaderTexts(ReportTag* view) {
        // A header that the user has folded away on the screen still belongs on paper.
        const FlagSet<ViewBit> before = view->bits;
        view->bits.Set(ViewBit::HeaderShown);
        SetReportHandle(view);
        ExportReportHeader(view, this);
        view->bits = before;
    }
    TString company, title, subtitle, time, date, basis;

    int GetOutputKind() override { return 1; }  // the time is that of printing
    void PutText(const char* text, int, int, int side, int line) override {
        constexpr int kMiddle = 2;
        TString* const middle[] = {&company, &title, &subtitle};
        TString* const left[] = {&time, &date, &basis};
        if (line >= 1 && line <= 3) *(side == kMiddle ? middle : left)[line - 1] = text;
    }
};

class PageLines {
public:
    explicit PageLines(const PrintRun& itsRun)
        : run(itsRun), format(itsRun.report->format), alignment(format.flags & kAlignmentBits) {}

    void SetHeader() {
        const HeaderTexts texts(run.view);
        std::uint16_t line = 0;
        line += Put(line, texts.company, kCompanyFont, texts.time, kTimeFont);
        line += Put(line, texts.title, kTitleFont, texts.date, kDateFont);
        Put(line, texts.subtitle, kSubtitleFont, texts.basis, kBasisFont);
    }

    // The extra line and the page number share a line; a long one begins above it.
    void SetFooter() {
        const TString number = Shows(kShowPageNumber) ? RptFormatPageNumber(PageNumberStyle()) : TString();
        TString text;
        if (Shows(kShowExtraFooterLine))
            text = (format.extraFooterLine + format.extraFooterLine2).LeftChars(100);
        std::uint16_t line = 1;
        if (!text.IsEmpty()) {
            const bool sharesLine = !number.IsEmpty() && alignment != kCentred;
            const std::size_t fitting = Fitting(text, number, sharesLine);
            if (fitting < text.Length()) {
                SetFooterLine(line++, text.Left(std::int32_t(fitting)), {});
                text = text.Mid(fitting);
            }
        }
        if (alignment == kCentred) {
            if (!text.IsEmpty()) SetFooterLine(line++, text, {});
            if (!number.IsEmpty()) SetFooterLine(line, number, {});
        } else if (!text.IsEmpty() || !number.IsEmpty()) {
            SetFooterLine(line, text, number);
        }
    }

private:
    bool Shows(FormatFlag part) const { return (format.flags & part) != 0; }
    int PageNumberStyle() const { return int(format.flags >> 5 & 7); }
    PrintHeaderText Text(const TString& text, FontSection font) const {
        return {text, run.fonts[font], run.Colour(font)};
    }
    std::size_t Fitting(const TString& text, const TString& number, bool sharesLine) const {
        return run.service->WprFitHeaderText(run.job, text, run.fonts[kPageNumberFont], number, sharesLine);
    }

    // Answers how many lines were set: an empty one takes no room.
    std::uint16_t Put(std::uint16_t number, const TString& main, FontSection mainFont, const TString& side,
                      FontSection sideFont) {
        if (main.IsEmpty() && side.IsEmpty()) return 0;
        const PrintHeaderText first = Text(main, mainFont), second = Text(side, sideFont);
        PrintHeaderLine line;
        if (alignment == kLeft) {
            line = {first, {}, second};
        } else if (alignment == kRight) {
            line = {second, {}, first};
        } else {
            line = {second, first, {}};
        }
        run.service->WprSetHeaderLineText(run.job, true, number, line);
        return 1;
    }

    void SetFooterLine(std::uint16_t number, const TString& text, const TString& pageNumber) {
        const PrintHeaderText first = Text(text, kPageNumberFont), second = Text(pageNumber, kPageNumberFont);
        PrintHeaderLine line;
        if (alignment == kCentred) {
            line = {{}, first, {}};
        } else if (alignment == kRight) {
            line = {second, {}, first};
        } else {
            line = {first, {}, second};
        }
        run.service->WprSetHeaderLineText(run.job, false, number, line);
    }

    const PrintRun& run;
    const FormatTAG& format;
    const unsigned alignment;
};

}  // namespace

void SetPageHeader(const PrintRun& run) {
    PageLines lines(run);
    lines.SetHeader();
    lines.SetFooter();
}
