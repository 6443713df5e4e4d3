// The one road from a cell to its text.
#include "engine/view/internal/viewaxes.h"
#include "engine/view/reporttext.h"
#include "host/foundation/asciitexts.h"
#include "host/foundation/settings.h"
#include "host/shell/reporttypes.h"

namespace {

constexpr unsigned kOpenLeft = kTextLeft | DT_NOCLIP;
constexpr unsigned kOpenRight = kTextRight | DT_NOCLIP;
constexpr unsigned kSeveralLines = DT_NOPREFIX;

CellDataType TypeOf(const BalType& amount, unsigned flags, bool plain) {
    if (plain) return kCellPlainAmount;
    if ((amount.GetMbits() & (kBalPercent | kBalQuantity)) || (flags & kMoneyQuantity)) return kCellRatio;
    return amount.IsNegative() ? kCellNegativeAmount : kCellAmount;
}

bool HasNothingToShow(unsigned short numberFormat, const BalType& amount) {
    if (amount.GetMbits() & kBalBlank) return true;
    if (!(numberFormat & kHideZero) || (amount.GetMbits() & kBalOverflow)) return false;
    return amount.IsZero() || (amount.GetMbits() & kBalNoValue);
}

CellText NumberText(const ReportDefTag* report, unsigned short numberFormat, const BalType& amount,
                    unsigned flags, unsigned alignment) {
    const bool plain = HasFormat(report->format, FormatBit::PlainAmounts);
    CellText cell;
    cell.shape = CellText::Number;
    cell.format = alignment;
    cell.type = TypeOf(amount, flags, plain);
    cell.negative = amount.IsNegative();
    cell.amount = amount;
    if (HasNothingToShow(numberFormat, amount)) return cell;
    cell.text = RptMoney2Str(numberFormat, amount, flags | (plain ? unsigned(kMoneyPlain) : 0));
    return cell;
}

CellText PlainText(TString text, unsigned alignment, CellDataType type = kCellText) {
    CellText cell;
    cell.text = std::move(text);
    cell.format = alignment;
    cell.type = type;
    return cell;
}

// What is nothing but a number, such as an exchange rate, is one in workbooks, too.
CellText RightText(const TString& text) {
    TString plain = text;
    plain.ReplaceFirst(GetRegionalFormat().decimalPoint, ".");
    return PlainText(text, kOpenRight, NumberIn<double>(plain) ? kCellPlainAmount : kCellText);
}

CellText MarkText(int checkKind) {
    CellText cell;
    cell.shape = CellText::CheckMark;
    cell.checkKind = checkKind;
    return cell;
}

// Percentages keep one form, whatever the report does to its amounts.
bool IsRatio(int columnKind) {
    return columnKind == kPercentOfColumn || columnKind == kPercentChangeColumn ||
           columnKind == kPercentOfFixedColumn;
}

TString TextFromReportKind(ReportTag* view, const RowEntry& row, const ColEntry& column) {
    NodeCount nodes[2] = {row.node, column.node};
    TString text;
    if (view->tree->callBackProc)
        view->tree->callBackProc(view->tree, ReportMsgTag::GetCellText, &nodes[0], &text);
    return text;
}

}  // namespace

CellText SummaryCellText(ReportTag* view, int row, int column) {
    return SummaryCellText(view, row, column, ReportOf(view)->format.numberFlags);
}

CellText SummaryCellText(ReportTag* view, int row, int column, unsigned short numberFormat) {
    const RowEntry& r = view->rows[row];
    const ColEntry& c = view->cols[column];
    if (r.kind == RowKind::Title || c.kind == kRowTitleColumn) return {};
    if (c.kind == kTextColumn) return RightText(TextFromReportKind(view, r, c));

    const ReportDefTag* report = ReportOf(view);
    BalType amount = ShownAmount(view, row, column);
    if (IsRatio(c.kind)) {
        amount.SetMbits(amount.GetMbits() | kBalPercent);
        return NumberText(report, numberFormat, amount, kMoneyPercent | kMoneyTwoDecimals, kOpenRight);
    }
    if (report->bits3.Has(RptBit3::AmountsAreQuantities)) amount.SetKind(1);
    const bool isPrice = report->stdReportType == rpt::kItemPricesByPriceRule;
    return NumberText(report, numberFormat, amount, isPrice ? kMoneyQuantity | kMoneyTwoDecimals : 0,
                      kOpenRight);
}

CellText TransCellText(const ReportTag* view, const TransCell& cell, unsigned short numberFormat) {
    const ReportDefTag* report = ReportOf(view);
    const auto amount = [&](unsigned flags) {
        const BalType* value = std::get_if<BalType>(&cell.value);
        return NumberText(report, numberFormat, value ? *value : refBalEmptyDollar, flags, kTextRight);
    };
    const auto number = [&] {
        const std::int64_t* value = std::get_if<std::int64_t>(&cell.value);
        return value ? *value : 0;
    };
    const auto text = [&] {
        const TString* value = std::get_if<TString>(&cell.value);
        return value ? *value : TString();
    };
    const auto shown = [&]() -> CellText {
        switch (cell.kind) {
            case TransCellKind::Date: {
                const DateType32* date = std::get_if<DateType32>(&cell.value);
                return PlainText(date ? DateToString(*date, 2) : TString(), kTextLeft, kCellDate);
            }
            case TransCellKind::DateTime:
                return PlainText(DateAndTimeToString(std::uint32_t(number()), 2), kTextLeft, kCellDateTime);
            case TransCellKind::Amount:
                return amount(0);
            case TransCellKind::Quantity:
                return amount(kMoneyQuantity);
            case TransCellKind::QtyWithCents:
                return amount(kMoneyQuantity | kMoneyTwoDecimals);
            case TransCellKind::Long:
            case TransCellKind::Short:
            case TransCellKind::ULong:
                if (!std::holds_alternative<std::int64_t>(cell.value)) return {};
                return PlainText(Util::FormatText("%d", number()), kTextRight, kCellInteger);
            case TransCellKind::Duration: {
                const TimeType* time = std::get_if<TimeType>(&cell.value);
                return PlainText(time ? time->GetDisplayableTime() : TString(), kTextRight, kCellPlainAmount);
            }
            case TransCellKind::Cleared: {
                constexpr int kMarks[] = {0, 4, 2, 5};
                const std::int64_t state = number();
                return MarkText(state >= 0 && state <= 3 ? kMarks[state] : 0);
            }
            case TransCellKind::Checked:
                return MarkText(number() ? 2 : 0);
            case TransCellKind::TextRight:
                return RightText(text());
            case TransCellKind::UnitText:
                return PlainText(text(), kTextLeft);
            case TransCellKind::DictBitmap: {
                CellText picture = PlainText(text(), kTextLeft);
                picture.shape = CellText::Bitmap;
                return picture;
            }
            default:
                return PlainText(text(), view->linesPerRow > 1 ? kSeveralLines : kOpenLeft);
        }
    };
    CellText result = shown();
    if (view->linesPerRow > 1) result.format &= ~DT_BOTTOM;  // all begin on the row's first line
    result.highlighted = cell.highlighted;
    return result;
}

TransFillTAG RptLineRequest(const ReportTag* view, int displayRow) {
    const RowEntry& row = EntryOf(view, displayRow);
    TransFillTAG request;
    request.rowNode = row.node;
    request.rowEntry = view->displayRows[displayRow].entry;
    request.lineOffset = NodeCount(view->displayRows[displayRow].line);
    request.displayRow = NodeCount(displayRow);
    if (row.kind == RowKind::Total)
        request.part = TransFillTAG::Footer;
    else if (row.kind != RowKind::Lines)
        request.part = TransFillTAG::Header;
    return request;
}

std::unique_ptr<TransLine> RptFetchLine(ReportTag* view, TransFillTAG& request, CReportDraw* renderer) {
    TreeTAG* tree = view->tree;
    if (!tree->callBackProc) return nullptr;
    if (request.part == TransFillTAG::Line)
        return tree->callBackProc(tree, ReportMsgTag::GetTransLine, &request, renderer).Take<TransLine>();

    const bool isFooter = request.part == TransFillTAG::Footer;
    const ColBit shows = isFooter ? ColBit::TotalLines : ColBit::OpeningLines;
    if (std::ranges::none_of(view->cols, [&](const ColEntry& c) { return c.bits.Has(shows); }))
        return nullptr;
    const ReportMsgTag message = isFooter ? ReportMsgTag::GetTransFooter : ReportMsgTag::GetTransHeader;
    return tree->callBackProc(tree, message, &request, &view->cells).Take<TransLine>();
}

TString RptCellText(ReportTag* view, int displayRow, int column) {
    if (displayRow < 0 || displayRow >= int(view->displayRows.size())) return {};
    if (column < 0 || column >= int(view->cols.size())) return {};
    const ColEntry& c = view->cols[column];
    const int entry = int(view->displayRows[displayRow].entry);
    if (!HasTransColumns(view->tree)) {
        const CellText cell = SummaryCellText(view, entry, column);
        return cell.text;
    }
    const RowEntry& row = view->rows[entry];
    if (row.kind == RowKind::Total && !c.bits.Has(ColBit::TotalLines)) return {};
    if ((row.kind == RowKind::Title || row.kind == RowKind::Marked) && !c.bits.Has(ColBit::OpeningLines))
        return {};
    TransFillTAG request = RptLineRequest(view, displayRow);
    const std::unique_ptr<TransLine> line = RptFetchLine(view, request, nullptr);
    if (!line) return {};
    const CellText cell =
        TransCellText(view, line->GetCell(int(c.colID)), ReportOf(view)->format.numberFlags);
    return cell.shape == CellText::Bitmap ? TString() : cell.text;
}

bool RepViewCellHasValue(ReportTag* view, int entry, int row, int column) {
    if (!HasTransColumns(view->tree)) {
        const BalType amount =
            FindBalVal(view, view->cells, view->rows, view->cols, NodeCount(entry), NodeCount(column));
        return !(amount.GetMbits() & kBalBlank);
    }
    TString text = RptCellText(view, row, column);
    text.Trim();
    return !text.IsEmpty();
}
