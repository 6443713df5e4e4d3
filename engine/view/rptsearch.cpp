#include "engine/view/rptsearch.h"

#include "engine/report/txdict.h"
#include "engine/view/repview.h"
#include "engine/view/treekinds.h"
#include "host/foundation/progress.h"
#include "host/journal/readscope.h"

namespace {

// Tests rows of one view, all against the same state of the company file.
class RowMatcher {
public:
    RowMatcher(ReportTag* view, Util::CaseSensitivity letterCase)
        : view_(view),
          report_(view->tree->hReport),
          letterCase_(letterCase),
          firstCell_(int(view->tree->rowTitleColumns)),
          shownColumns_(ShownColumns(report_->hTransDict.get())) {}

    bool CanRead() const { return oneState_.IsSound(); }

    bool Matches(int row) const {
        const int entry = int(view_->displayRows[std::size_t(row)].entry);
        return HasTransColumns(view_->tree) ? FindInTxLine(row, view_->rows[std::size_t(entry)])
                                            : FindInSummaryRow(entry);
    }

private:
    bool Contains(const TString& text) const {
        return CRptSearch::TextContainsSearchString(text, report_->search.text, letterCase_);
    }

    bool FindInTitle(const RowEntry& entry) const { return entry.title && Contains(*entry.title); }

    bool FindInRowHeaders(const RowEntry& entry) const {
        const bool showsTitles =
            std::any_of(view_->cols.begin(), view_->cols.begin() + firstCell_,
                        [](const ColEntry& column) { return column.bits.Has(ColBit::Shown); });
        return showsTitles && FindInTitle(entry);
    }

    bool FindInSummaryRow(int entry) const {
        if (FindInRowHeaders(view_->rows[std::size_t(entry)])) return true;
        for (int column = firstCell_; column < std::ssize(view_->cols); ++column) {
            const bool isShown = view_->cols[std::size_t(column)].bits.Has(ColBit::Shown);
            if (isShown && Contains(SummaryCellText(view_, entry, column).text)) return true;
        }
        return false;
    }

    bool FindInTxLine(int row, const RowEntry& entry) const {
        if (entry.kind != RowKind::Lines) return FindInTitle(entry) || FindInTxTotalLine(row, entry);
        return (HasTitledRows(view_->tree) && FindInRowHeaders(entry)) || FindInTxTransLine(row);
    }

    bool FindInTxTransLine(int row) const {
        if (TransLine* drawn = nullptr; view_->readBehind && view_->readBehind->Retrieve(row, 0, drawn))
            return FindInCells(drawn, std::nullopt);
        TransFillTAG request = RptLineRequest(view_, row);
        request.columns = shownColumns_;
        return FindInCells(RptFetchLine(view_, request, nullptr).get(), std::nullopt);
    }

    bool FindInTxTotalLine(int row, const RowEntry& entry) const {
        TransFillTAG request = RptLineRequest(view_, row);
        return FindInCells(RptFetchLine(view_, request, nullptr).get(),
                           entry.kind == RowKind::Total ? ColBit::TotalLines : ColBit::OpeningLines);
    }

    // `only`: the columns that have this bit.
    bool FindInCells(const TransLine* line, std::optional<ColBit> only) const {
        if (!line) return false;
        return std::any_of(view_->cols.begin() + firstCell_, view_->cols.end(), [&](const ColEntry& column) {
            return (!only || column.bits.Has(*only)) && FindInCell(line->GetCell(int(column.colID)));
        });
    }

    bool FindInCell(const TransCell& cell) const {
        const CellText shown = TransCellText(view_, cell, report_->format.numberFlags);
        return shown.shape != CellText::Bitmap && Contains(shown.text);
    }

    ReportTag* view_;
    const ReportDefTag* report_;
    Util::CaseSensitivity letterCase_;
    int firstCell_;  // the columns before it hold row titles
    std::vector<int> shownColumns_;
    ReadScope oneState_;
};

int LastRow(const ReportTag* view) { return int(view->displayRows.size()) - 1; }

// The second range is walked when the first has no hit and was not cancelled.
bool FindInEither(ReportTag* view, int& row, std::pair<int, int> first, std::pair<int, int> second,
                  Util::CaseSensitivity letterCase) {
    if (CRptSearch::FindFirstRowWithSubStringForRange(view, row, first.first, first.second, letterCase))
        return true;
    return CRptSearch::FindFirstRowWithSubStringForRange(view, row, second.first, second.second, letterCase);
}

}  // namespace

bool CRptSearch::TextContainsSearchString(TString text, const TString& searched, Case letterCase) {
    text.Trim();
    return !text.IsEmpty() && !searched.IsEmpty() &&
           Util::FindString(text, searched, 0, letterCase) != Util::npos;
}

bool CRptSearch::FindFirstRowWithSubStringForRange(ReportTag* view, int& row, int from, int to,
                                                   Case letterCase) {
    if (std::min(from, to) < 0 || std::max(from, to) > LastRow(view)) return false;
    const RowMatcher matcher(view, letterCase);
    const int step = from <= to ? 1 : -1;
    for (int at = from; at != to + step && matcher.CanRead() && Percent(1, false); at += step) {
        if (!matcher.Matches(at)) continue;
        row = at;
        return true;
    }
    return false;
}

bool CRptSearch::FindFirstRowWithSubString(ReportTag* view, int& row, Case letterCase) {
    return FindFirstRowWithSubStringForRange(view, row, 0, LastRow(view), letterCase);
}

bool CRptSearch::FindNextRowWithSubString(ReportTag* view, int& row, Case letterCase) {
    const int current = view->tree->hReport->search.current, last = LastRow(view);
    if (current >= last) return FindFirstRowWithSubString(view, row, letterCase);
    return FindInEither(view, row, {current + 1, last}, {0, current}, letterCase);
}

bool CRptSearch::FindPrevRowWithSubString(ReportTag* view, int& row, Case letterCase) {
    const int current = view->tree->hReport->search.current, last = LastRow(view);
    if (current > last) return FindFirstRowWithSubString(view, row, letterCase);
    return FindInEither(view, row, {current - 1, 0}, {last, current}, letterCase);
}

void RptSearchFindAllRows(ReportTag* view, std::set<int>& rows, int first, int last,
                          Util::CaseSensitivity letterCase) {
    rows.clear();
    const RowMatcher matcher(view, letterCase);
    for (int row = std::max(first, 0); row <= std::min(last, LastRow(view)); ++row)
        if (matcher.Matches(row)) rows.insert(row);
}
