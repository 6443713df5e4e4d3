// One walk over the view with a renderer: column titles first, then the body.
#include "engine/report/questions.h"
#include "engine/view/footnotemodel.h"
#include "engine/view/internal/columncollapse.h"
#include "engine/view/internal/drawbody.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewgeometry.h"
#include "engine/view/internal/viewlayout.h"
#include "engine/view/reportfonts.h"
#include "engine/view/rptsearch.h"

namespace {

// DT_BOTTOM takes effect only together with DT_SINGLELINE, and DT_NOPREFIX keeps an ampersand in a
// title from turning into an underline.
constexpr unsigned kTitleLeft = DT_SINGLELINE | DT_BOTTOM | DT_NOPREFIX;
constexpr unsigned kTitleCentred = kTitleLeft | DT_CENTER;
constexpr int kLinesOfGroupTitles = 3;

// Copies the renderer's column range in its constructor, so it is made only after GetColRange.
// firstColumn counts from the first column behind the row titles, while endColumn is an index into
// cols: with one title column and firstColumn 2, drawing starts at cols[3].
class TitleDrawing {
public:
    TitleDrawing(ReportTag* view, CReportDraw* renderer)
        : view_(view),
          renderer_(renderer),
          titles_(int(view->tree->rowTitleColumns)),
          first_(titles_ + int(renderer->firstColumn)),
          end_(std::min(renderer->endColumn, std::int32_t(view->cols.size()))) {
        const ReportDefTag* report = ReportOf(view);
        marks_ = !IsCommentedReport(report) && renderer->GetOutputKind() == kScreen &&
                 IsHorizontalCollapseAllowed(report);
        if (marks_) SetupCollapseMarks(view);
    }

    void Draw() {
        const bool groups = view_->bits.Has(ViewBit::GroupTitles);
        // The background must be painted once and before the texts: DrawGroupTitles does it if
        // there are groups, otherwise the line after InitializeColumnTitles.
        if (groups) DrawGroupTitles();
        renderer_->InitializeColumnTitles();
        if (!groups) renderer_->DrawColumnTitleBackground();
        for (int column = 0; column < titles_; ++column) {
            renderer_->SetCurrentColEntryHandle(&view_->cols[column]);
            renderer_->BeforeColumnTitleSpecialized();
            for (int line = view_->colTitleLines - 1; line >= 0; --line)
                renderer_->PreColumnTitles(column, line);
            renderer_->AfterColumnTitle(std::int16_t(view_->cols[column].width));
        }
        // Numbers run over the shown columns alone, so a hidden one leaves no gap.
        int number = 1;
        for (int column = first_; column < end_; ++column)
            if (view_->cols[column].bits.Has(ColBit::Shown)) DrawColumnTitle(column, number++);
        renderer_->FinishColumnTitles(std::int16_t(view_->colTitleLines));
    }

private:
    // A scrolled report may begin inside a group: its title then covers what is left of it.
    void DrawGroupTitles() {
        renderer_->InitializeTwoTitles();
        renderer_->DrawColumnTitleBackground();
        // Each group spans as many columns as there are sub-column nodes, so the remainder gives
        // the place within a group. With groups of 3 and one title column, a draw from column 3
        // has position 2 and rest 1; the next step is column 4 with position 3, rest 3 and group
        // 1.
        const int size = int(SubColumnNodes(view_).size());
        for (int column = first_; column < end_;) {
            const int position = column - titles_, rest = size - position % size;
            renderer_->SetCurrentColEntryHandle(&view_->cols[column]);
            renderer_->BeforeTwoTitlesText(std::int16_t(rest));
            for (int c = column; c < std::min(column + rest, end_); ++c)
                renderer_->BeforeTwoTitlesTextSpecialized(view_->cols[c].bits.Has(ColBit::Shown),
                                                          view_->cols[c].width);
            renderer_->UnderlineTwoTitles(std::int16_t(view_->twoTitleLines));
            DrawMark(column);
            if (!view_->tree->flags.Has(TreeBit::NoColumnTitles))
                DrawGroupLines(std::size_t(position / size));
            renderer_->AfterTwoTitlesColumn(std::int16_t(rest));
            column += rest;
        }
        renderer_->FinishTwoTitles(std::int16_t(view_->twoTitleLines));
    }

    void DrawGroupLines(std::size_t group) {
        if (group >= view_->twoTitles.size()) return;
        int number = view_->twoTitleLines - 1;
        for (int line = kLinesOfGroupTitles - 1; line >= 0; --line)
            if (const TString* text = view_->twoTitles[group][std::size_t(line)]; text && !text->IsEmpty())
                renderer_->PutTwoTitlesText(text->c_str(), kTitleCentred, 2, number--);
    }

    void DrawMark(int column) {
        if (!marks_) return;
        const auto mark = view_->collapseLinks.find(view_->cols[column].node);
        if (mark != view_->collapseLinks.end()) renderer_->DrawCollapseExpand(mark->second, column);
    }

    void DrawColumnTitle(int column, int columnNumber) {
        ColEntry& entry = view_->cols[column];
        renderer_->SetCurrentColEntryHandle(&entry);
        renderer_->BeforeColumnTitleSpecialized();
        // With group titles the mark already stands beside the title of the group.
        if (!view_->bits.Has(ViewBit::GroupTitles)) DrawMark(column);
        // A title wider than its column starts at the left, because centring would cut off its
        // beginning as well as its end.
        const unsigned format = entry.width >= entry.titleWidth ? kTitleCentred : kTitleLeft;
        const bool onScreen = renderer_->GetOutputKind() == kScreen;  // files have no zoom
        const int width = onScreen ? entry.width : Unzoomed(ReportOf(view_), entry.width);
        int number = view_->colTitleLines - 1;
        for (int line = view_->colTitleLines - 1; line >= 0; --line) {
            const TString* text = entry.titles[line];
            const bool hasText = text && !text->IsEmpty();
            renderer_->PutColumnTitle(hasText ? text->c_str() : nullptr, std::int16_t(width), int(format),
                                      columnNumber, std::int16_t(number), column);
            if (hasText) --number;
            const bool isBottomLine = line == view_->colTitleLines - 1;
            if (isBottomLine && !entry.bits.Has(ColBit::NoTitleLine))
                renderer_->UnderlineColumnTitle(columnNumber, view_->colTitleLines);
        }
        renderer_->AfterColumnTitle(std::int16_t(entry.width));
    }

    ReportTag* view_;
    CReportDraw* renderer_;
    int titles_, first_, end_;
    bool marks_ = false;
};

}  // namespace

bool DrawReport(ReportTag* view, CReportDraw* renderer) {
    HowManyShown(view);
    std::int32_t first = 0;
    // The ranges are settled before anything is drawn, as the next steps read lastRow, firstColumn
    // and endColumn from the renderer. The value in first is not used here; RowsToDraw asks for it
    // again.
    renderer->GetRowRange(view->firstRow, view->endRow, std::int32_t(view->displayRows.size()), &first);
    renderer->InitializeMainReport(renderer->lastRow);
    renderer->GetColRange(view->firstCol, view->endCol, std::int32_t(view->cols.size()));
    TitleDrawing(view, renderer).Draw();
    if (HasTransColumns(view->tree))
        DrawTransReport(view, renderer);
    else
        DrawSummaryReport(view, renderer);
    // Comes after the body so that the numbers lie on top of the cells.
    DrawFootnoteReferences(ReportOf(view), renderer);
    renderer->FinishMainReport();
    return true;
}

void DrawnRows::DrawBackground(CReportDraw* renderer, int row) {
    // erase tells whether the row was a hit and uses the hit up in the same step, so whoever looks
    // at hits later no longer finds that row.
    if (hits.erase(row))
        renderer->DrawSearchRowBackground(row);
    else
        renderer->DrawRowBackground(row);
}

DrawnRows RowsToDraw(ReportTag* view, CReportDraw* renderer) {
    const int count = int(view->displayRows.size());
    std::int32_t first = 0;
    renderer->GetRowRange(view->firstRow, view->endRow, count, &first);
    DrawnRows rows{first, renderer->lastRow, {}};
    ReportDefTag* report = ReportOf(view);
    if (!report->search.text.IsEmpty()) {
        RptSearchFindAllRows(view, rows.hits, rows.first, rows.last, Util::CaseSensitivity::Ignore);
        // Needs the full set of hits, so it runs before drawing begins to take rows out of it.
        UpdateSearchHitNeighbours(report, rows.hits, rows.first, rows.last, count);
    }
    return rows;
}

void DrawRowTitles(ReportTag* view, CReportDraw* renderer, DrawnRows& rows) {
    renderer->InitializeRowTitles();
    for (int row = rows.first; row <= rows.last; ++row) {
        if (!renderer->PrepareSummaryRowTitle(row)) continue;
        RowEntry& entry = EntryOf(view, row);
        for (int column = 0; column < int(view->tree->rowTitleColumns); ++column) {
            ColEntry& title = view->cols[column];
            if (!title.bits.Has(ColBit::Shown)) continue;
            renderer->SetCurrentColEntryHandle(&title);
            renderer->SetCurrentRowEntryHandle(&entry);
            // A row without a title gets no background here and its hit stays in the set, where
            // SummaryBody::DrawRow still finds it.
            if (entry.title) {
                rows.DrawBackground(renderer, row);
                renderer->PutRowTitle(entry.title->c_str(), std::int16_t(title.width), kTitleLeft,
                                      entry.depth, row);
                renderer->PutRowSeperator(row);
            }
            if (HasCollapseMarker(view, entry)) renderer->SelectRowTitleCells(column, row);
            renderer->AfterColumnInRow(column);
        }
        renderer->AfterSummaryRow(row, false);
    }
}

void DrawFootnoteReferences(ReportDefTag* report, CReportDraw* renderer) {
    if (!IsCommentedReport(report) || !report->shownComments) return;
    ReportTag* view = report->tree.hRV;
    int number = 0;
    const auto draw = [&](int row, int column) {
        // Counts a comment even when its cell is out of sight, so a number keeps matching the
        // place in the store while the user scrolls. If the second of three comments is not
        // visible, 1 and 3 are drawn.
        ++number;
        RECT cell{};
        const bool isVisible = RepViewGetCellRect(view, row, column, cell);
        if (isVisible) renderer->DrawFootnoteReference(row, column, cell, number);
    };
    const CFootnoteDataModelStore& comments = report->shownComments->Store();
    for (int i = 0; i < comments.GetFootnoteCount(); ++i)
        if (FootnoteRecord comment; comments.GetFootnote(i, comment)) draw(comment.row, comment.col);
    // The comment being written is not in the store yet and takes the number after the last one;
    // row stays -1 if there is none.
    int row = -1, column = -1;
    report->shownComments->GetActiveCell(row, column);
    if (row >= 0) draw(row, column);
}

void UpdateSearchHitNeighbours(ReportDefTag* report, const std::set<int>& hits, int firstDrawn, int lastDrawn,
                               int rowCount) {
    auto& search = report->search;
    const auto forget = [&] { search.current = search.next = search.previous = kNoSearchHit; };
    if (search.current >= rowCount) return forget();
    const auto current = hits.find(search.current);
    // A present hit that was not found is given up only if its row was among those drawn. Outside
    // them nothing is known about it, so it keeps its neighbours.
    if (current == hits.end()) {
        if (search.current >= firstDrawn && search.current <= lastDrawn) forget();
        return;
    }
    // Going round the ends is right only if hits covers the whole report. With hits 2, 5 and 9 in
    // 12 rows, all drawn, the present hit 9 has next 2 and previous 5; if only rows 2 to 10 were
    // drawn, it has no next. A lone hit in a fully drawn report is its own neighbour on both
    // sides.
    const bool wholeReport = firstDrawn == 0 && lastDrawn == rowCount - 1;
    const auto next = std::next(current);
    search.next = next != hits.end() ? *next : wholeReport ? *hits.begin() : kNoSearchHit;
    search.previous = current != hits.begin() ? *std::prev(current)
                      : wholeReport           ? *hits.rbegin()
                                              : kNoSearchHit;
}
