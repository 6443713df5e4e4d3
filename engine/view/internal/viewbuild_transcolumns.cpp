// Columns of transaction reports: those that the column dictionary shows, in the user's order.
#include "engine/definitions/txdict.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewbuild.h"

namespace {

bool HoldsNumbers(TransCellKind kind) {
    switch (kind) {
        case TransCellKind::Date:
        case TransCellKind::Amount:
        case TransCellKind::Quantity:
        case TransCellKind::Long:
        case TransCellKind::Short:
        case TransCellKind::QtyWithCents:
        case TransCellKind::ULong:
        case TransCellKind::Duration:
            return true;
        default:
            return false;
    }
}

int WidthOfCharacters(const FormatTAG& format, const TransColTAG& column) {
    const FontMetrics& letters = format.fonts[kTransactionFont].metrics;
    const int letter = HoldsNumbers(column.kind) ? letters.nine : letters.averageWidth;
    return column.width * letter + 3;
}

// A column that was shown before keeps its width, which the user may have chosen.
int ChooseWidth(ReportTag* view, const GDrawDeviceType& device, const TransColTAG& column) {
    if (column.auxValue > 0) return column.auxValue;
    const int proposed = WidthOfCharacters(ReportOf(view)->format, column);
    const int title = column.title ? device.TextWidth(*column.title) : 0;
    TreeTAG* tree = view->tree;
    if (!tree->callBackProc) return std::max(proposed, title);
    const int wanted = int(tree->callBackProc(tree, ReportMsgTag::GetColWidth, proposed, title));
    return wanted ? wanted : proposed;
}

// Columns of texts that are shown for the first time grow with the texts of the first lines, up to double
// width.
class FirstLines {
public:
    explicit FirstLines(ReportTag* view) : view_(view) {
        device_.SelectFont(ReportOf(view)->format.fonts[kTransactionFont].font);
    }

    void Fit(TransColTAG& column) {
        if (HoldsNumbers(column.kind)) return;
        constexpr int kSpace = 8;
        int widest = 0;
        for (const std::unique_ptr<TransLine>& line : Lines())
            if (TString text; line->GetText(int(column.id), text))
                widest = std::max(widest, device_.TextWidth(text));
        column.auxValue = std::clamp(widest + kSpace, column.auxValue, 2 * column.auxValue);
    }

private:
    const std::vector<std::unique_ptr<TransLine>>& Lines() {
        constexpr std::size_t kEnough = 40;
        const int rows = int(view_->displayRows.size());
        for (; next_ < rows && lines_.size() < kEnough; ++next_) {
            if (EntryOf(view_, next_).kind != RowKind::Lines) continue;
            TransFillTAG request = RptLineRequest(view_, next_);
            if (std::unique_ptr<TransLine> line = RptFetchLine(view_, request, nullptr))
                lines_.push_back(std::move(line));
        }
        return lines_;
    }

    ReportTag* view_;
    GDrawTempDevice device_;
    int next_ = 0;
    std::vector<std::unique_ptr<TransLine>> lines_;
};

ColEntry MakeColumn(const TransColTAG& column, bool commented) {
    ColEntry entry;
    entry.colID = unsigned(column.id);
    entry.kind = int(column.kind);
    entry.titles[0] = column.title;
    entry.width = column.auxValue;
    entry.numberWidth = commented ? 40 : 0;
    entry.bits = {ColBit::Shown, ColBit::Selectable};
    entry.bits.Set(ColBit::OpeningLines, column.flags.Has(TxColBit::OpeningLine));
    entry.bits.Set(ColBit::TotalLines, column.flags.Has(TxColBit::TotalLine));
    entry.bits.Set(ColBit::NoLine, !column.flags.Has(TxColBit::LineAboveTotal));
    entry.bits.Set(ColBit::NoTitleLine, column.flags.Has(TxColBit::NoTitleLine));
    entry.bits.Set(ColBit::LineUnderText, column.flags.Has(TxColBit::LineUnderText));
    entry.bits.Set(ColBit::MultiLine, column.flags.Has(TxColBit::MultiLine));
    return entry;
}

bool RowTitlesSelectable(const ReportTag* view) {
    if (view->tree->treeKind == 0) return false;
    const bool rowsCollapse = view->tree->treeKind == 2 && IsInventoryRowCollapseEnabled() &&
                              !ReportOf(view)->bits.Has(RptBit::CollapseIsForColumns);
    return !rowsCollapse;
}

}  // namespace

bool BuildTransCols(ReportTag* view) {
    TransDictTAG* dictionary = ReportOf(view)->hTransDict.get();
    if (!dictionary) return true;

    GDrawTempDevice device;
    device.SelectFont(ReportOf(view)->format.fonts[kColumnLabelFont].font);
    FirstLines firstLines(view);
    std::vector<const TransColTAG*> shown;
    for (TransColTAG& column : dictionary->columns) {
        if (!column.flags.Has(TxColBit::Shown) || column.displayPosition < 1) continue;
        const bool isNew = column.auxValue == 0;
        column.auxValue = ChooseWidth(view, device, column);
        if (isNew) firstLines.Fit(column);
        shown.push_back(&column);
    }
    std::stable_sort(shown.begin(), shown.end(), [](const TransColTAG* a, const TransColTAG* b) {
        return a->displayPosition < b->displayPosition;
    });

    ColEntry rowTitles;
    rowTitles.kind = kRowTitleColumn;
    rowTitles.bits.Set(ColBit::Shown);
    rowTitles.bits.Set(ColBit::Selectable, RowTitlesSelectable(view));
    view->cols.assign(view->tree->rowTitleColumns, rowTitles);
    for (const TransColTAG* column : shown)
        view->cols.push_back(MakeColumn(*column, IsCommentedReport(ReportOf(view))));
    return true;
}
