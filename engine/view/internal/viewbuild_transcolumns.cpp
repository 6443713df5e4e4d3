// Columns of transaction reports: those that the column dictionary shows, in the user's order.
#include "engine/report/questions.h"
#include "engine/report/txcolumns.h"
#include "engine/report/txdict.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewbuild.h"
#include "engine/view/internal/viewgeometry.h"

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

int WithTitle(ReportTag* view, const GDrawDeviceType& device, const TransColTAG& column, int proposed) {
    const int title = column.title ? device.TextWidth(*column.title) : 0;
    TreeTAG* tree = view->tree;
    // Without a callback the title is the lower bound: 60 proposed and a title of 75 give 75. With
    // one, the callback gets both numbers and its answer stands, unless it is 0, which keeps the
    // proposed width. The title is measured in the font the caller has selected.
    if (!tree->callBackProc) return std::max(proposed, title);
    const int wanted = int(tree->callBackProc(tree, ReportMsgTag::GetColWidth, proposed, title));
    return wanted ? wanted : proposed;
}

// What the user chose stays, and what comments were written on.
bool KeepsWidth(const TransColTAG& column, const ReportDefTag* report) {
    // Without a width above 0 there is nothing to keep, so even a column marked OwnWidth is
    // measured.
    return column.auxValue > 0 && (column.flags.Has(TxColBit::OwnWidth) || IsCommentedReport(report));
}

// Other columns of texts grow with the texts of the lines, up to double width. Of a long report a thousand
// lines tell, from all over it: the first ones may be entries without names.
class SomeLines {
public:
    explicit SomeLines(ReportTag* view) : view_(view) {}

    void Fit(TransColTAG& column) {
        if (HoldsNumbers(column.kind)) return;
        // The width so far is the floor and its double the ceiling: from 80, texts of 130 give
        // 130, texts of 200 give 160 and texts of 50 leave 80. So auxValue must be set, and not
        // negative, before the call.
        column.auxValue = std::clamp(WidthOfTexts(column), column.auxValue, 2 * column.auxValue);
    }

    // What the column needs for its texts. Other lines may hold longer ones: it keeps half its width.
    int Least(const TransColTAG& column) {
        constexpr int kFewLetters = 10;
        const FormatTAG& format = ReportOf(view_)->format;
        const int texts =
            std::max(WidthOfTexts(column), kFewLetters * format.fonts[kTransactionFont].metrics.averageWidth);
        return view_->displayRows.size() > kMany ? std::max(texts, column.auxValue / 2) : texts;
    }

private:
    int WidthOfTexts(const TransColTAG& column) {
        constexpr int kSpace = 8;
        const FormatTAG& format = ReportOf(view_)->format;
        int widest = 0;
        for (const std::unique_ptr<TransLine>& line : Lines()) {
            TString text;
            if (!line->GetText(int(column.id), text) || text.IsEmpty()) continue;
            const int usual = line->UseFontIndex() ? line->GetFontIndex() : int(kTransactionFont);
            UseFont(format, line->GetCell(int(column.id)).highlighted ? kHighlighted : usual);
            widest = std::max(widest, device_.TextWidth(text));
        }
        return widest + kSpace;
    }

    void UseFont(const FormatTAG& format, int section) {
        // section_ remembers which font device_ holds, so a run of texts in one font selects it
        // once. Selecting a font on device_ elsewhere would break this.
        if (std::exchange(section_, section) == section) return;
        device_.SelectFont(section == kHighlighted ? RptHighlightFont(format.fonts[kTransactionFont])
                                                   : format.fonts[std::size_t(section)].font);
    }

    const std::vector<std::unique_ptr<TransLine>>& Lines() {
        // 700 display rows give a step of 100, so the blocks join and each row is looked at. 5000
        // give a step of 500, so rows 0 to 99, 500 to 599 and so on are looked at, 1000 in all.
        const std::size_t rows = view_->displayRows.size(),
                          step = std::max(kTogether, rows * kTogether / kMany);
        // next_ is a member: the first call fetches the lines, and later calls for other columns
        // skip the loop and get the same ones.
        for (; next_ < rows; next_ += step) {
            for (std::size_t row = next_; row < std::min(rows, next_ + kTogether); ++row) {
                if (EntryOf(view_, int(row)).kind != RowKind::Lines) continue;
                TransFillTAG request = RptLineRequest(view_, int(row));
                if (std::unique_ptr<TransLine> line = RptFetchLine(view_, request, nullptr))
                    lines_.push_back(std::move(line));
            }
        }
        return lines_;
    }

    static constexpr int kHighlighted = -2;                      // beside the sections
    static constexpr std::size_t kMany = 1000, kTogether = 100;  // neighbours are read at once
    ReportTag* view_;
    // A device of its own, so that changing fonts here leaves the column label font selected on
    // the one BuildTransCols measures titles with.
    GDrawTempDevice device_;
    int section_ = -1;  // none yet
    std::size_t next_ = 0;
    std::vector<std::unique_ptr<TransLine>> lines_;
};

// Where the columns take more than the width of a page, those of texts give back what they don't need.
void Narrow(ReportTag* view, const GDrawDeviceType& device, SomeLines& lines,
            const std::vector<const TransColTAG*>& shown, const std::vector<TransColTAG*>& fresh) {
    constexpr int kLettersOfAPage = 150;
    int total = 0;
    // Columns with a kept width count toward the page too, though only the fresh ones can shrink.
    for (const TransColTAG* column : shown) total += column->auxValue + kColumnGap;
    if (total <= kLettersOfAPage * ReportOf(view)->format.fonts[kTransactionFont].metrics.averageWidth)
        return;
    for (TransColTAG* column : fresh) {
        if (HoldsNumbers(column->kind) || column->flags.Has(TxColBit::LineUnderText)) continue;
        // The minimum keeps this from widening a column, and WithTitle keeps room for the title
        // when there is no callback: 200 wide, with texts of 90 and a title of 120, gives 120. The
        // loop does not stop once the page fits.
        column->auxValue = std::min(column->auxValue, WithTitle(view, device, *column, lines.Least(*column)));
    }
}

// On cash basis a line comes once for each payment, with what is open of it now every time.
bool IsRepeated(const TransColTAG& column, const ReportDefTag* report) {
    return report->basis == kCashBasis &&
           (column.id == ColumnId(kColOpenBalance) || column.id == ColumnId(kColForeignOpenBalance));
}

ColEntry MakeColumn(const TransColTAG& column, const ReportDefTag* report) {
    // A sum over repeated lines would count the same balance more than once: 40 open on a line
    // that comes for two payments would add up to 80. Such a column gets neither the total nor the
    // line above it.
    const bool isTotalled = !IsRepeated(column, report);
    ColEntry entry;
    entry.colID = unsigned(column.id);
    entry.kind = int(column.kind);
    entry.titles[0] = column.title;
    entry.width = column.auxValue;
    entry.numberWidth = IsCommentedReport(report) ? 40 : 0;
    entry.bits = {ColBit::Shown, ColBit::Selectable};
    entry.bits.Set(ColBit::OpeningLines, column.flags.Has(TxColBit::OpeningLine));
    entry.bits.Set(ColBit::TotalLines, isTotalled && column.flags.Has(TxColBit::TotalLine));
    entry.bits.Set(ColBit::NoLine, !isTotalled || !column.flags.Has(TxColBit::LineAboveTotal));
    entry.bits.Set(ColBit::NoTitleLine, column.flags.Has(TxColBit::NoTitleLine));
    entry.bits.Set(ColBit::LineUnderText, column.flags.Has(TxColBit::LineUnderText));
    entry.bits.Set(ColBit::MultiLine, column.flags.Has(TxColBit::MultiLine));
    return entry;
}

bool HoldsTotals(const TransColTAG& column) {
    return column.flags.Has(TxColBit::OpeningLine) || column.flags.Has(TxColBit::TotalLine);
}

int WidestGroupTitle(const ReportTag* view, GDrawDeviceType& device, int longest) {
    constexpr std::size_t kMany = 1000;
    // Leaves the row label font on the caller's device, so column titles have to be measured
    // before this.
    device.SelectFont(ReportOf(view)->format.fonts[kRowLabelFont].font);
    int widest = 0;
    for (const RowEntry& row : std::span(view->rows).first(std::min(kMany, view->rows.size())))
        if (row.title && !row.title->IsEmpty())
            widest = std::max(widest, RowTitleIndent(row) + device.TextWidth(*row.title) + kColumnGap);
    return std::min(widest, longest);
}

// Groups are titled over the columns in front of their first amount. Where the user has moved an amount
// there, the narrow column that always stays first makes room for the titles.
void LeaveRoomForTitles(const ReportTag* view, GDrawDeviceType& device,
                        const std::vector<const TransColTAG*>& shown, TransColTAG& first) {
    constexpr int kLongestTitle = 40;  // in letters
    const FormatTAG& format = ReportOf(view)->format;
    if (first.flags.Has(TxColBit::OwnWidth)) return;
    int room = 0;
    for (const TransColTAG* column : shown) {
        if (HoldsTotals(*column)) break;
        room += column->auxValue + kColumnGap;
    }
    const int longest = kLongestTitle * format.fonts[kRowLabelFont].metrics.averageWidth;
    // With letters 6 wide the limit is 240. A room of 90 and a widest title of 170 add 80 to the
    // first column. Titles that fit already add nothing, as the difference is cut off at 0.
    if (room < longest) first.auxValue += std::max(0, WidestGroupTitle(view, device, longest) - room);
}

bool RowTitlesSelectable(const ReportTag* view) {
    // The exact opposite of RepViewRowCollapseEnabled: where rows collapse, their titles are not
    // selectable. A change to one condition has to be made in the other.
    if (view->tree->treeKind == 0) return false;
    const bool rowsCollapse = view->tree->treeKind == 2 && IsInventoryRowCollapseEnabled() &&
                              !ReportOf(view)->bits.Has(RptBit::CollapseIsForColumns);
    return !rowsCollapse;
}

}  // namespace

// Needs view->rows and view->displayRows from BuildRows, since widths are measured on them. The
// widths are written to auxValue in the dictionary's own columns, where KeepsWidth finds them on
// the next build, and are then copied into view->cols. Without a dictionary view->cols stays as it
// was and the result is still true.
bool BuildTransCols(ReportTag* view) {
    TransDictTAG* dictionary = ReportOf(view)->hTransDict.get();
    if (!dictionary) return true;

    GDrawTempDevice device;
    device.SelectFont(ReportOf(view)->format.fonts[kColumnLabelFont].font);
    SomeLines lines(view);
    std::vector<const TransColTAG*> shown;
    std::vector<TransColTAG*> fresh;
    for (TransColTAG& column : dictionary->columns) {
        if (!column.flags.Has(TxColBit::Shown) || column.displayPosition < 1) continue;
        shown.push_back(&column);
        if (KeepsWidth(column, ReportOf(view))) continue;
        // The order counts: Fit takes the width set here as its lower bound.
        column.auxValue = WithTitle(view, device, column, WidthOfCharacters(ReportOf(view)->format, column));
        lines.Fit(column);
        fresh.push_back(&column);
    }
    Narrow(view, device, lines, shown, fresh);
    // Columns with equal positions stay in dictionary order. Sorting has to precede the test of
    // shown.front() and the making of the entries.
    std::ranges::stable_sort(shown, [](const TransColTAG* a, const TransColTAG* b) {
        return a->displayPosition < b->displayPosition;
    });

    TransColTAG& margin = dictionary->columns[kColMargin];
    const bool isTitledThere = ReportOf(view)->reportType == RT_TRANS && !HasTitledRows(view->tree);
    if (isTitledThere && !shown.empty() && shown.front() == &margin)
        LeaveRoomForTitles(view, device, shown, margin);

    ColEntry rowTitles;
    rowTitles.kind = kRowTitleColumn;
    rowTitles.bits.Set(ColBit::Shown);
    rowTitles.bits.Set(ColBit::Selectable, RowTitlesSelectable(view));
    // Row title columns come first, so a data column's index in view->cols is its place in shown
    // plus rowTitleColumns.
    view->cols.assign(view->tree->rowTitleColumns, rowTitles);
    for (const TransColTAG* column : shown) view->cols.push_back(MakeColumn(*column, ReportOf(view)));
    return true;
}
