#include "output/internal/direction.h"

#include <numeric>

#include "engine/view/internal/viewaxes.h"
#include "output/internal/printrun.h"

namespace {

struct Paper {
    int width;  // in pixels of the screen
    int rows;
};
constexpr Paper kUpright = {560, 50}, kAcross = {756, 34};

// The columns as they fall into strips when the page is made.
class Columns {
public:
    explicit Columns(const ReportTag* view)
        : group(view->bits.Has(ViewBit::GroupTitles) ? std::max<std::size_t>(1, SubColumnNodes(view).size())
                                                     : 1) {
        for (std::size_t c = 0; c < view->cols.size(); ++c) {
            const bool isShown = view->cols[c].bits.Has(ColBit::Shown);
            const int width = isShown ? PlainWidth(view, c) + kScreenGap : 0;
            if (c < view->tree->rowTitleColumns)
                titles += width;
            else
                data.push_back(width);
        }
    }
    bool FitBesideTitles(const Paper& paper) const {
        return data.empty() || titles + std::ranges::max(data) <= paper.width / kTightest;
    }
    int StripsOn(const Paper& paper) const {
        if (titles + std::reduce(data.begin(), data.end()) <= paper.width / kOnOnePage) return 1;
        const int room = int(paper.width / kTightest) - titles;
        int strips = 1, used = 0;
        for (std::size_t c = 0; c < data.size(); ++c) {
            const auto first = data.begin() + std::ptrdiff_t(c);
            const int whole =
                c % group == 0 ? std::reduce(first, first + std::ptrdiff_t(std::min(group, data.size() - c)))
                               : 0;
            if (used + (whole <= room ? std::max(whole, data[c]) : data[c]) > room) {
                ++strips;
                used = 0;
            }
            used += data[c];
        }
        return strips;
    }

private:
    static constexpr double kTightest = 0.7, kOnOnePage = 0.6;  // of the screen's width
    const std::size_t group;
    int titles = 0;
    std::vector<int> data;
};

}  // namespace

bool NeedsLandscape(const ReportTag* view) {
    constexpr int kWidestUpright = 1000;  // of lines, which nobody could read in several strips
    if (view->tree->treeKind != 0) return PlainWidth(view) > kWidestUpright;
    const Columns columns(view);
    if (!columns.FitBesideTitles(kUpright)) return true;
    const auto pagesOn = [&](const Paper& paper) {
        return columns.StripsOn(paper) * (int(view->displayRows.size()) / paper.rows + 1);
    };
    return pagesOn(kAcross) < pagesOn(kUpright);
}
