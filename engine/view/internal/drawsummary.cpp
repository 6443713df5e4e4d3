// Draws the body of a summary report: row titles, and a figure or text for each column.
#include "engine/report/questions.h"
#include "engine/view/internal/drawbody.h"
#include "engine/view/internal/summaryformulas.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewgeometry.h"
#include "host/shell/reporttypes.h"

namespace {

// Columns whose figures come from other columns of the row.
bool HasColumnFormula(int kind) {
    return kind == kTotalColumn || kind == kPercentOfColumn || kind == kDifferenceColumn ||
           kind == kPercentChangeColumn || kind == kPercentOfFixedColumn;
}

// Draws all row titles first and the cells afterwards. Both passes share rows_, which the
// constructor fills, so the row range and the search hits are fixed before Draw starts.
class SummaryBody {
public:
    SummaryBody(ReportTag* view, CReportDraw* renderer)
        : view_(view),
          renderer_(renderer),
          report_(ReportOf(view)),
          rows_(RowsToDraw(view, renderer)),
          titles_(int(view->tree->rowTitleColumns)) {}

    void Draw() {
        DrawRowTitles(view_, renderer_, rows_);
        if (report_->stdReportType == rpt::kUnrealizedGainsAndLosses)
            renderer_->FinishRowTitles(rows_.last + 1);
        else
            renderer_->FinishRowTitles();
        renderer_->InitializeSummaryBody();
        for (int row = rows_.first; row <= rows_.last; ++row) {
            DrawRow(row);
            // The renderer can end the body early by answering false; FinishSummaryBody is still
            // called, with the last row of the range.
            if (!renderer_->AfterSummaryRow(row, true)) break;
        }
        renderer_->FinishSummaryBody(rows_.last);
    }

private:
    void DrawRow(int row) {
        RowEntry& entry = EntryOf(view_, row);
        renderer_->SetCurrentRowEntryHandle(&entry);
        // Only hits that DrawRowTitles did not use up are left, such as rows without a title. This
        // has to come before the cells, or the background would cover them.
        if (rows_.hits.erase(row)) renderer_->DrawSearchRowBackground(row);
        if (!renderer_->PrepareSummaryRow(row, std::int16_t(entry.height))) return;
        if (entry.kind != RowKind::Title) DrawCells(row);
        if (entry.bits.Has(RowBit::GrandTotal)) renderer_->FormatGrandTotalRow(row);
    }

    void DrawCells(int row) {
        const int end = std::min(int(renderer_->endColumn), int(view_->cols.size()));
        // Starts at the number of data columns scrolled past and then counts shown columns only.
        // With one title column and firstColumn 2, cols[3] gets number 2; if cols[4] is hidden,
        // cols[5] gets 3.
        int number = int(renderer_->firstColumn);
        for (int column = titles_ + int(renderer_->firstColumn); column < end; ++column) {
            ColEntry& entry = view_->cols[column];
            if (!entry.bits.Has(ColBit::Shown)) continue;
            renderer_->SetCurrentColEntryHandle(&entry);
            if (RECT cell; RepViewGetCellRect(view_, row, column, cell)) renderer_->PutVerticalLine(cell);
            DrawCell(row, column, number++);
            renderer_->AfterColumnInRow(column);
        }
    }

    void DrawCell(int row, int column, int number) {
        const RowEntry& entry = EntryOf(view_, row);
        const CellText cell = SummaryCellText(view_, row, column, renderer_->GetNumFormat());
        // Text cells are finished in this branch: they take no part in the red flag, the total
        // lines or the selection below.
        if (cell.shape == CellText::Text) {
            renderer_->PrepareSmryTransCol(kDataFont, number, row);
            if (cell.text.IsEmpty()) return;
            renderer_->PutCellText(cell.text, int(cell.format), kDataFont, cell.type, number, row);
            renderer_->DrawVisualCue(row, column);
            return;
        }
        const int font = entry.bits.Has(RowBit::GrandTotal) ? kTotalFont : kDataFont;
        renderer_->FormatSmryNumberCell(row, column, std::int16_t(font));
        if (report_->format.numberFlags & kRedNegatives) renderer_->SetTheRedFlag(cell.negative);
        // An empty amount puts no text, yet its lines and the selection are still drawn.
        if (!cell.text.IsEmpty()) PutAmount(cell, font, row, column, number);
        DrawLines(row, column, number);
        if (row == view_->curRow && column == view_->curCol) renderer_->SelectSummaryCell(column, row);
    }

    void PutAmount(const CellText& cell, int font, int row, int column, int number) {
        // The renderer gets the formula together with the formatted text. A cell written this way
        // gets no visual cue.
        if (const CellFormula formula = FormulaOf(row, column)) {
            renderer_->PutFormulaCell(formula.get(), cell.text, std::int16_t(view_->cols[column].width),
                                      int(cell.format), cell.type, number, row);
            return;
        }
        renderer_->PutCellText(cell.text, int(cell.format), font, cell.type, number, row);
        renderer_->DrawVisualCue(row, column);
    }

    CellFormula FormulaOf(int row, int column) {
        // A forecast column gets its formula even if the renderer wants none elsewhere or the
        // column lies in a collapsed group.
        const bool ofForecast = renderer_->NeedsFormulaForCashFlowForecast(column);
        if (!ofForecast && (!renderer_->NeedsFormula() || InCollapsedGroup(view_->cols[column])))
            return nullptr;
        // Built at the first formula and kept for the rest of the draw, so output without formulas
        // does not pay for it.
        if (!places_) places_.emplace(view_);
        if (ofForecast) return SmryTransFormula(*places_, column, row);
        // The column's formula goes before the row's: where a total row crosses such a column, the
        // row formula is used only if the column yields none.
        if (HasColumnFormula(view_->cols[column].kind))
            if (CellFormula formula = GetSummaryColFormula(*places_, column, row)) return formula;
        if (EntryOf(view_, row).kind != RowKind::Total) return nullptr;
        return GetSummaryRowFormula(*places_, column, row);
    }

    // The columns that its figures are made of are not written.
    bool InCollapsedGroup(const ColEntry& column) const {
        // Where folding is not allowed, the collapsed bits of a node have no say.
        if (!IsHorizontalCollapseAllowed(report_)) return false;
        const NodeTAG& node = ColumnNodes(view_)[column.node];
        return node.bits.Has(NodeBit::Collapsed) && node.bits2.Has(NodeBit2::LevelCollapsed);
    }

    bool HasValue(int row, int column) const {
        const BalType amount =
            FindBalVal(view_, view_->cells, view_->rows, view_->cols, NodeCount(row), NodeCount(column));
        // Looks at the status bits of the amount, not at its size.
        return !(amount.GetMbits() & kBalNoValue);
    }

    void DrawLines(int row, int column, int number) {
        const RowEntry& entry = EntryOf(view_, row);
        if (!entry.bits.Has(RowBit::GrandTotalLine)) return;
        // A line is left out only if row and column both ask for it; one of them is not enough.
        if (entry.bits.Has(RowBit::NoLine) && view_->cols[column].bits.Has(ColBit::NoLine)) return;
        if (entry.bits.Has(RowBit::GrandTotal)) {
            // A grand total draws its lines by its own value. Another row draws the line above the
            // total that follows, so the value of the next row decides: of 9 rows, row 7 looks at
            // row 8, and row 8 has no next row and draws no subtotal line.
            if (HasValue(row, column)) renderer_->PutTotalLines(number, row);
        } else if (row + 1 < int(view_->rows.size()) && HasValue(row + 1, column)) {
            renderer_->PutSubtotalLine(number, row);
        }
    }

    ReportTag* view_;
    CReportDraw* renderer_;
    const ReportDefTag* report_;
    DrawnRows rows_;
    int titles_;
    std::optional<SummaryPlaces> places_;  // once a formula is wanted
};

}  // namespace

void DrawSummaryReport(ReportTag* view, CReportDraw* renderer) { SummaryBody(view, renderer).Draw(); }
