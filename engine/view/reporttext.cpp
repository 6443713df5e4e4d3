#include "engine/view/reporttext.h"

#include "engine/axes/axisfuncs.h"
#include "engine/report/reportkeys.h"
#include "engine/view/internal/viewaxes.h"
#include "host/journal/openbalance.h"

namespace {

constexpr int kPageTexts = 3850;
constexpr int kBasisTexts = 7700;
enum BasisText { kThousandsNote = 1, kAccrual = 16, kCash = 17 };

// What the print service replaces by the number of the page.
const TString kPageNumberMark = "\x1b\x02";

// Number format of a report -> flags of Money2Str.
constexpr struct {
    unsigned short format;
    unsigned money;
} kMoneyFlags[] = {
    {kNoCents, kMoneyNoCents},
    {kDivideBy1000, kMoneyThousands},
    {kTrailingMinus, kMoneyTrailingMinus},
    {kParentheses, kMoneyParentheses},
    {kHideZero, kMoneyHideZero},
};

}  // namespace

TString RptMoney2Str(unsigned short numberFormat, const BalType& amount, unsigned flags) {
    for (const auto& [format, money] : kMoneyFlags)
        if (numberFormat & format) flags |= money;
    return Money2Str(amount, flags);
}

TString RptFormatHeaderDate(DateType32 date, int dateFormat) { return FormatDate(date, dateFormat); }

bool RptOnlyLastDayCounts(const DateCritTag& dates, bool asOf) {
    const DateType32 first = dates.from;
    if (asOf || first.GetDay() == 0 || first.GetMonth() == 0 || first.GetYear() == 0) return true;
    return first.GetDay() == 1 && first.GetMonth() == 1 && first.GetYear() < 1902;
}

TString RptFormatDatesSubtitle(const DateCritTag& dates, bool asOf) {
    constexpr int kReportTexts = 9450, kAllTransactions = 1;
    constexpr int kLongNames = 1, kOnlyLastDay = 8;  // styles of DateRangeFormat
    if (dates.from.IsZero() && dates.to.IsZero())
        return GetIndStringC(HINSTANCE::Engine, kReportTexts, kAllTransactions);
    if (RptOnlyLastDayCounts(dates, asOf))
        return DateRangeFormat(dates.from, LastDay(dates.to), kLongNames | kOnlyLastDay);
    return DateRangeFormat(dates.from, dates.to, kLongNames);
}

TString RptFormatHeaderTime(unsigned time) {
    int hour = 0, minute = 0, second = 0;
    DateTimeToHMS(time, hour, minute, second);
    const int shownHour = hour % 12 == 0 ? 12 : hour % 12;
    return Util::FormatText("%d:%02d %s", shownHour, minute, hour < 12 ? "AM" : "PM");
}

TString RptFormatPageNumber(int style) {
    return ParamString(GetIndStringC(HINSTANCE::Engine, kPageTexts, style + 1), {kPageNumberMark});
}

TString RptFormatBasisText(ReportBasisTag basis, bool showBasis, bool thousands) {
    TString text;
    if (showBasis && basis != kNoBasis)
        text = GetIndStringC(HINSTANCE::Engine, kBasisTexts, basis == kCashBasis ? kCash : kAccrual);
    if (!thousands) return text;
    if (!text.IsEmpty()) text += " ";
    return text + GetIndStringC(HINSTANCE::Engine, kBasisTexts, kThousandsNote);
}

bool IsNameSummaryReportType(StandardReportType type) {
    return HasProperty(type, DDM::ReportKeyTag::NameSummary);
}

namespace {

// The report's whole range, as far as it is known; open ends reach to the first and last transaction.
RVDateRangeTag RangeOfReport(const ReportTag* view) {
    const DateCritTag& dates = view->tree->titleDateCrit;
    RVDateRangeTag range{dates.from, dates.to};
    if (range.from.IsZero() && !GetEarliestTransDate(range.from)) range.from = LowDate();
    if (range.to.IsZero() && !GetLatestTransDate(range.to)) range.to = GetSystemDate();
    return range;
}

}  // namespace

TString* RptFormatTitle(const ReportTag* view, CReportStrings& strings, const LabelTAG& label,
                        int dateStyle) {
    switch (int(label.kind)) {
        case kTextLabel:
            return label.text;
        case 3:
        case kDatesLabel:
        case 9:
        case 10:
            break;
        default:
            return nullptr;
    }
    TString text = DateRangeFormat(label.dates.from, label.dates.to, std::uint16_t(dateStyle));
    if (text.IsEmpty()) {
        const RVDateRangeTag range = RangeOfReport(view);
        text = DateRangeFormat(range.from, range.to, std::uint16_t(dateStyle));
    }
    return strings.AddString(text);
}

int RptChooseDateFormat(DateType32 first, DateType32 last) {
    const int years = std::abs(last.GetYear() - first.GetYear());
    if (years > 0) return years > 1 ? 8 : 7;
    const int months = std::abs(last.GetMonth() - first.GetMonth());
    if (months > 1) return 6;
    if (months == 1) {
        const auto place = [](DateType32 d) {
            return DaysInMonth(d.GetMonth(), d.GetYear()) * d.GetMonth() + d.GetDay();
        };
        return std::abs(place(first) - place(last)) >= 7 ? 5 : 3;
    }
    const int days = std::abs(last.GetDay() - first.GetDay());
    if (days <= 1) return days;
    if (days <= 5) return 2;
    if (days == 6) return 3;
    return days <= 25 ? 4 : 5;
}

std::vector<TString> RptBreakNote(const TString& note) {
    constexpr std::size_t kMostCharacters = 75;
    std::vector<TString> lines;
    TString rest = note;
    for (rest.Trim(); !rest.IsEmpty(); rest.Trim()) {
        const TString chunk = rest.LeftChars(kMostCharacters);
        const std::string_view line = chunk;
        std::size_t end = line.size();
        if (end < rest.Length()) {
            const std::size_t item = line.rfind(';'), word = line.rfind(' ');
            if (item != std::string_view::npos)
                end = item + 1;
            else if (word != std::string_view::npos)
                end = word;
        }
        lines.push_back(TString(line.substr(0, end)));
        rest = rest.Mid(end);
    }
    return lines;
}
