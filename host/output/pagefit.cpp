#include "host/output/src/pagefit.h"

#include <cmath>

namespace {

constexpr double kSmallestWidth = 0.10, kSmallestStep = 0.50, kTallestLines = 1.25;

std::int32_t EndOf(const PrintCell& cell) { return cell.x + cell.width; }

// Whether a strip may begin with this column: not in the middle of a group title.
bool MayBegin(const PrintCell& column, const PrintLineLayout* groups) {
    if (!groups) return true;
    return std::none_of(groups->cells.begin(), groups->cells.end(), [&](const PrintCell& group) {
        return column.x > group.x && column.x < EndOf(group);
    });
}

}  // namespace

std::uint32_t CountStrips(const PrintLineLayout& columns, const PrintLineLayout* groups,
                          std::uint32_t rowTitleColumns, double pageWidth) {
    const std::size_t titles = std::min<std::size_t>(rowTitleColumns, columns.cells.size());
    const bool more = titles < columns.cells.size();
    const double titleWidth = more && titles > 0 ? columns.cells[titles].x : 0;
    const bool repeated = titleWidth < pageWidth;
    const double room = repeated ? pageWidth - titleWidth : pageWidth;
    std::uint32_t strips = 1;
    std::size_t start = repeated ? titles : 0, breakAt = start;
    for (std::size_t i = start; i < columns.cells.size(); ++i) {
        if (i > start && MayBegin(columns.cells[i], groups)) breakAt = i;
        if (EndOf(columns.cells[i]) - columns.cells[start].x <= room || i == start) continue;
        start = breakAt > start ? breakAt : i;
        ++strips;
    }
    return strips;
}

void PageFit::FitWidth(const PrintLineLayout& columns, const PrintLineLayout* groups,
                       std::uint32_t rowTitleColumns, std::int32_t pageWidth, std::uint32_t pagesWide) {
    width = 1;
    if (columns.cells.empty()) return;
    if (pagesWide == 1) {
        const double whole = double(pageWidth) / EndOf(columns.cells.back());
        width = std::min(1.0, std::floor(whole * 1000) / 1000);
        return;
    }
    for (int hundredths = 100; hundredths >= int(kSmallestWidth * 100); --hundredths) {
        width = hundredths / 100.0;
        // Smaller columns on the same page are the same columns on a larger page.
        if (CountStrips(columns, groups, rowTitleColumns, pageWidth / width) <= pagesWide) return;
    }
}

void PageFit::FitWidthIfLegible(const PrintLineLayout& columns, std::uint32_t rowTitleColumns,
                                std::int32_t pageWidth) {
    // A further strip without row titles would show figures that belong to nothing.
    constexpr double kSmallestLegible = 0.55;
    FitWidth(columns, nullptr, rowTitleColumns, pageWidth, 1);
    if (width < (rowTitleColumns == 0 ? kSmallestLegible : kTightest)) width = 1;
}

bool PageFit::StepSmaller(std::uint32_t pages, std::uint32_t wanted) {
    const double proposed = std::floor(steps * std::sqrt(double(wanted) / std::max(1u, pages)) * 100) / 100;
    steps = std::max(kSmallestStep, std::min(proposed, steps - 0.01));
    stepped = true;
    return steps > kSmallestStep;
}

bool PageFit::StepTaller(std::uint32_t pages, std::uint32_t wanted) {
    const double next = lines == 0 ? double(wanted) / std::max(1u, pages) : lines * 1.05;
    if (next > kTallestLines) {
        if (lines != 0) return false;
        lines = kTallestLines;
        return true;
    }
    lines = next;
    return true;
}

std::int32_t PageFit::CallerThousandths() const {
    return std::int32_t(std::lround((stepped ? steps : width) * 1000));
}
std::int32_t PageFit::LineThousandths() const { return std::int32_t(std::lround(lines * 1000)); }
