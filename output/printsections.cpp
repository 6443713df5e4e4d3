#include "output/internal/printsections.h"

#include "engine/manager/filterbarswitches.h"
#include "storage/snapshots/rptsnapshot.h"
#include "ui/customise/filterbar.h"

namespace {

constexpr std::uint16_t kSection = 8;
constexpr std::int32_t kRoomAbove = 6000, kEndlessWidth = 288000;
constexpr short kHeadingPoints = 10, kTextPoints = 8, kBoldWeight = 700, kPlain = 400;

// Lines of wrapped text below each other, without column titles.
class Section {
public:
    // The widths of all columns but the last, which takes the rest of the page.
    Section(const PrintRun& itsRun, std::initializer_list<std::pair<short, const char*>> columns)
        : run(itsRun) {
        const std::int32_t page = run.IsPaged() ? run.pageWidth : kEndlessWidth;
        std::int32_t x = 0;
        for (const auto& [weight, widest] : columns) {
            LOGFONTA font;
            SetLF(font, weight == kBoldWeight ? kHeadingPoints : kTextPoints, weight, "Arial");
            PrintCell cell;
            cell.font = run.service->WprCreatePrintFont(run.job, font);
            cell.x = x;
            cell.width = page - x;
            if (widest) run.service->WprMeasureText(run.job, widest, cell.font, cell.width);
            cell.height = cell.secondHeight = run.service->WprGetFontLineHeight(run.job, cell.font);
            x += cell.width;
            layout.cells.push_back(cell);
        }
    }

    bool Begin() const {
        run.service->WprSetPrintBlock(run.job, kSection, layout);
        run.service->WprSetColumnHeaderLine(run.job, 0, PrintSpacer{kRoomAbove});
        for (std::uint16_t line = 1; line < 10; ++line) {
            run.service->WprSetColumnHeaderLine(run.job, line, std::monostate());
        }
        return run.service->WprNewPage(run.job);
    }

    bool Put(std::initializer_list<TString> texts) const {
        PrintLineValues line;
        line.block = kSection;
        for (const TString& text : texts) line.cells.push_back({text});
        return run.service->WprOutputPrintLine(run.job, &line);
    }

private:
    const PrintRun& run;
    PrintLineLayout layout;
};

}  // namespace

bool PrintFootnotesSection(const PrintRun& run) {
    if (!run.report->pFootnotes) return true;
    const CFootnoteDataModelStore& comments = run.report->pFootnotes->store;
    if (comments.GetFootnoteCount() == 0) return true;
    const Section section(run, {{kBoldWeight, "99.     "}, {kPlain, nullptr}});
    if (!section.Begin()) return false;
    for (int i = 0; i < comments.GetFootnoteCount(); ++i) {
        FootnoteRecord comment;
        if (!comments.GetFootnote(i, comment)) continue;
        if (!section.Put({Util::FormatText("%d.", i + 1), comment.data})) return false;
    }
    return true;
}

bool PrintFiltersSection(const PrintRun& run) {
    const PrintOutputKind output = run.service->WprGetOutputKind(run.job);
    const bool wanted = output != kNoOutput && output != kCsvFile && run.report->pFilterBar &&
                        CanShowShowFilters(run.report) && IsFiltersShown(run.report);
    if (!wanted) return true;
    const FilterPairs filters = run.report->pFilterBar->GetReportFilterSettings(run.report);
    if (filters.empty()) return true;
    const Section section(run, {{kBoldWeight, nullptr}});
    if (!section.Begin() || !section.Put({"Filters applied on this Report:"})) return false;
    return std::ranges::all_of(
        filters, [&](const auto& filter) { return section.Put({filter.first + ": " + filter.second}); });
}
