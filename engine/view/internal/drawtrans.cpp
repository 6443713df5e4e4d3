// Draws the body of a report of lines: each line, and the headings and totals of their groups.
#include "engine/report/txdict.h"
#include "engine/view/internal/drawbody.h"
#include "engine/view/internal/rowsofnodes.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewgeometry.h"
#include "host/journal/companydb.h"
#include "host/journal/readscope.h"

namespace {

constexpr int kUseOwnFont = -1;
constexpr std::string_view kWhiteSpace = " \t\r\n\v\f";
constexpr unsigned kTitleRight = DT_SINGLELINE | DT_BOTTOM | DT_NOPREFIX | DT_RIGHT;

class TransBody {
public:
    TransBody(ReportTag* view, CReportDraw* renderer)
        : view_(view),
          renderer_(renderer),
          report_(ReportOf(view)),
          titled_(HasTitledRows(view->tree)),
          onScreen_(renderer->GetOutputKind() == kScreen),
          rows_(RowsToDraw(view, renderer)),
          first_(int(view->tree->rowTitleColumns) + int(renderer->firstColumn)),
          end_(std::min(int(renderer->endColumn), int(view->cols.size()))),
          shown_(ShownColumns(report_->hTransDict.get())) {}

    void Draw() {
        renderer_->InitializeRowTitles();
        if (titled_) {
            DrawRowTitles(view_, renderer_, rows_);
            renderer_->FinishRowTitles();
        }
        renderer_->InitializeTransBody();
        const ReadScope oneState;  // whoever has the report drawn looks at how it ends
        for (int row = rows_.first; row <= rows_.last; ++row) {
            RowEntry& entry = EntryOf(view_, row);
            const int entryIndex = int(view_->displayRows[row].entry);
            renderer_->SetCurrentRowEntryHandle(&entry);
            if (renderer_->PrepareTransRow(row, entryIndex, std::int16_t(entry.height))) {
                if (entry.kind == RowKind::Lines)
                    DrawLine(row);
                else
                    DrawGroupRow(row);
            }
            if (!renderer_->AfterTxRow(entryIndex, row)) break;
        }
        renderer_->FinishTransBody(rows_.last);
    }

private:
    // A line of the list. The cache keeps it as long as it is likely to be drawn again.
    const TransLine* FetchLine(int row, TransFillTAG& request) {
        const bool cached = renderer_->CacheRows() || IsCommentedReport(report_);
        if (TransLine* line = nullptr;
            cached && view_->readBehind && view_->readBehind->Retrieve(row, 0, line)) {
            TraceRow("DrawTransReport() (hRV=0x%08x) retrieved row %d from the read-behind cache", view_,
                     row);
            return line;
        }
        owned_.reset();
        if (cached && view_->readAhead) view_->readAhead->ClearHelper(row, 0, &owned_);
        const bool wasReadAhead = owned_ != nullptr;
        if (!wasReadAhead) owned_ = RptFetchLine(view_, request, renderer_);
        const TransLine* line = owned_.get();
        if (!line || !cached || !view_->readBehind) return line;
        view_->readBehind->Store(row, 0, owned_);
        TraceRow(wasReadAhead
                     ? "DrawTransReport() (hRV=0x%08x) moved row %d from read-ahead to read-behind cache"
                     : "DrawTransReport() (hRV=0x%08x) inserted row %d into the read-behind cache",
                 view_, row);
        return line;
    }

    std::unique_ptr<CTransFormula> FetchFormula(const TransFillTAG& request, ReportMsgTag message) {
        TreeTAG* tree = view_->tree;
        if (!renderer_->NeedsFormula() || !tree->callBackProc) return nullptr;
        if (!rowsOfNodes_) rowsOfNodes_.emplace(view_);
        FormulaRequest asked{request, *rowsOfNodes_};
        return tree->callBackProc(tree, message, static_cast<TransFillTAG*>(&asked), renderer_)
            .Take<CTransFormula>();
    }

    void DrawLine(int row) {
        TransFillTAG request = RptLineRequest(view_, row);
        request.columns = shown_;
        const TransLine* line = FetchLine(row, request);
        if (!line) return;
        const std::unique_ptr<CTransFormula> formulas =
            FetchFormula(request, ReportMsgTag::GetTransLineFormula);
        const int font = line->UseFontIndex() ? line->GetFontIndex() : kUseOwnFont;
        renderer_->PrepareTransLineRow(row, std::int32_t(view_->displayRows[row].entry), std::int16_t(font));
        if (!titled_) rows_.DrawBackground(renderer_, row);
        renderer_->PutRowSeperator(row);
        int number = 1;
        for (int column = first_; column < end_; ++column, ++number) {
            if (RECT place; onScreen_ && column != first_ && RepViewGetCellRect(view_, row, column, place))
                renderer_->PutVerticalLine(place);
            const ColEntry& entry = BeginCell(row, column);
            const TransCell& cell = line->GetCell(int(entry.colID));
            if (cell.highlighted) renderer_->SetBoldFont();
            PutCell(cell, formulas.get(), font, row, column, number);
            if (HasLineBelow(cell, row, entry)) renderer_->PutSubtotalLine(number, row);
            if (cell.highlighted) renderer_->SetNormalFont();
            renderer_->AfterTranslineColumnInRow(column, row);
        }
    }

    ColEntry& BeginCell(int row, int column) {
        ColEntry& entry = view_->cols[column];
        renderer_->SetCurrentColEntryHandle(&entry);
        renderer_->BeforeTranslineCell(column, std::int32_t(view_->displayRows[row].entry));
        return entry;
    }

    void PutCell(const TransCell& cell, const CTransFormula* formulas, int font, int row, int column,
                 int number) {
        if (const TString* text = std::get_if<TString>(&cell.value); text && text->IsEmpty()) return;
        CellText text = TransCellText(view_, cell, renderer_->GetNumFormat());
        if (text.shape == CellText::CheckMark) {
            if (text.checkKind) renderer_->PutCheckMark(text.checkKind, number, row);
            return;
        }
        if (text.text.IsEmpty()) return;
        if (text.shape == CellText::Bitmap) return renderer_->PutBitmap(text.text.c_str(), number, row);
        if (text.shape == CellText::Number && (report_->format.numberFlags & kRedNegatives))
            renderer_->SetTheRedFlag(text.negative);
        const auto formula =
            formulas ? formulas->byPosition.find(unsigned(number)) : Formulas::const_iterator();
        if (formulas && formula != formulas->byPosition.end()) {
            renderer_->PutFormulaCell(&formula->second, text.text, std::int16_t(view_->cols[column].width),
                                      int(text.format), text.type, number, row);
            return;
        }
        const bool isBlank = std::string_view(text.text).find_first_not_of(kWhiteSpace) == Util::npos;
        renderer_->PutCellText(std::move(text.text), int(text.format), font, text.type, number, row);
        if (!isBlank) renderer_->DrawVisualCue(row, column);
    }

    // The last transaction of a group has a line under what the total adds up.
    bool HasLineBelow(const TransCell& cell, int row, const ColEntry& column) const {
        switch (cell.kind) {
            case TransCellKind::Amount:
            case TransCellKind::Quantity:
            case TransCellKind::QtyWithCents:
            case TransCellKind::Duration:
            case TransCellKind::UnitText:
                break;
            case TransCellKind::Text:
            case TransCellKind::TextRight:
                return column.bits.Has(ColBit::LineUnderText);
            default:
                return false;
        }
        const bool isLastLine =
            row + 1 < int(view_->displayRows.size()) && EntryOf(view_, row + 1).kind != RowKind::Lines;
        return isLastLine && EntryOf(view_, row).bits.Has(RowBit::GrandTotalLine) &&
               !column.bits.Has(ColBit::NoLine);
    }

    // Heading or total of a group, with the amounts that some columns show there.
    void DrawGroupRow(int row) {
        RowEntry& entry = EntryOf(view_, row);
        const bool isTotal = entry.kind == RowKind::Total;
        TransFillTAG request = RptLineRequest(view_, row);
        const std::unique_ptr<TransLine> line = RptFetchLine(view_, request, renderer_);
        const int font = !isTotal                             ? int(kRowLabelFont)
                         : entry.bits.Has(RowBit::GrandTotal) ? int(kTotalFont)
                                                              : int(kDataFont);
        if (isTotal)
            renderer_->PrepareEndBalTransRow(row, std::int16_t(font));
        else
            renderer_->PrepareBegBalTransRow(row);
        if (!titled_) rows_.DrawBackground(renderer_, row);
        if (line) {
            const std::unique_ptr<CTransFormula> formulas =
                isTotal ? FetchFormula(request, ReportMsgTag::GetTransFooterFormula) : nullptr;
            DrawGroupCells(row, *line, formulas.get(), font);
        }
        DrawGroupTitle(row);
        if (entry.bits.Has(RowBit::GrandTotal)) renderer_->FormatGrandTotalRow(row);
    }

    void DrawGroupCells(int row, const TransLine& line, const CTransFormula* formulas, int font) {
        const RowEntry& entry = EntryOf(view_, row);
        const ColBit shows = entry.kind == RowKind::Total ? ColBit::TotalLines : ColBit::OpeningLines;
        int number = 1;
        for (int column = first_; column < end_; ++column, ++number) {
            const ColEntry& target = BeginCell(row, column);
            if (target.bits.Has(shows)) {
                const TransCell& cell = line.GetCell(int(target.colID));
                renderer_->FixFirstTotalStartsAt(cell.kind != TransCellKind::Date ||
                                                 shows == ColBit::TotalLines);
                PutCell(cell, formulas, font, row, column, number);
                renderer_->AfterTransDataCell(std::int16_t(font));
                if (entry.bits.Has(RowBit::GrandTotal))
                    renderer_->PutTotalLines(number, row);
                else if (entry.bits.Has(RowBit::GrandTotalLine))
                    renderer_->PutSubtotalLine(number, row);
            }
            renderer_->AfterColumnInRow(column);
        }
    }

    void DrawGroupTitle(int row) {
        const RowEntry& entry = EntryOf(view_, row);
        const char* title = entry.title ? entry.title->c_str() : nullptr;
        renderer_->BeforeTransTotalTitle(title, std::int32_t(view_->displayRows[row].entry));
        if (title && !titled_) {
            renderer_->PutRowTitle(title, 0, kTitleRight, entry.depth, row);
            renderer_->PutRowSeperator(row);
        }
        renderer_->AfterTransTotalTitle();
    }

    using Formulas = std::map<unsigned, ReportCellFormulaType>;

    ReportTag* view_;
    CReportDraw* renderer_;
    const ReportDefTag* report_;
    bool titled_, onScreen_;
    DrawnRows rows_;
    int first_, end_;
    std::vector<int> shown_;                  // positions in the dictionary
    std::unique_ptr<TransLine> owned_;        // the line being drawn, unless a cache has it
    std::optional<RowsOfNodes> rowsOfNodes_;  // once a formula is wanted
};

}  // namespace

void DrawTransReport(ReportTag* view, CReportDraw* renderer) { TransBody(view, renderer).Draw(); }
