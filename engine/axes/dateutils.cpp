#include "engine/axes/dateutils.h"

#include "host/criteria/txcritedit.h"
#include "host/foundation/settings.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"

namespace {

constexpr int kDateAxisFamilies[] = {1, 26};  // eight date axes each, days to years
constexpr int kAxesInFamily = 8;

// Axis types of these numbers: half months, months, quarters, years.
bool WalksInMonths(AxisType axis) { return axis >= 5 && axis <= 8; }

constexpr int kAllDates = 0, kThisYear = 5;  // DateCritTag::range

}  // namespace

bool AxisIsDateFunc(AxisType axis) {
    return std::ranges::any_of(kDateAxisFamilies, [&](int first) {
        return int(axis) >= first && int(axis) < first + kAxesInFamily;
    });
}

DateFuncTypeType RptAxisToDateFunc(ReportDefTag* report, AxisType axis) {
    if (!AxisIsDateFunc(axis)) {
        ErrorHandler(175, 2056);
        return kDays;
    }
    const int period =
        int(axis) - (int(axis) >= kDateAxisFamilies[1] ? kDateAxisFamilies[1] : kDateAxisFamilies[0]);
    if (report->calendarType == kCalendarYear) {
        if (period == kFiscalQuarters) return kCalendarQuarters;
        if (period == kFiscalYears) return kCalendarYears;
    }
    return DateFuncTypeType(period);
}

const PeriodFuncTag& PeriodsOf(ReportDefTag* report, AxisType axis) {
    return PeriodFuncTable[RptAxisToDateFunc(report, axis)];
}

bool RptDateRangeIsAll(const ReportDefTag* report) {
    const DateCritTag& dates = report->dateCrit;
    const bool openStart = dates.from.IsZero() || dates.from == LowDate();
    const bool openEnd = dates.to.IsZero() || dates.to.IsHigh();
    return dates.range == kAllDates || (dates.range == kCustomRange && openStart && openEnd);
}

namespace {

// Moves a range back by one period of the report's columns. A date inside its period stays as far into it.
class PreviousPeriod {
public:
    PreviousPeriod(const PeriodFuncTag& period, bool inMonths) : period_(period), inMonths_(inMonths) {}

    RVDateRangeTag Of(RVDateRangeTag old) const {
        RVDateRangeTag moved = old;
        period_.Prev(moved.from, false);
        period_.Prev(moved.to, true);
        moved.from = AdjustFrom(old.from, moved.from);
        moved.to = AdjustTo(old, moved);
        return moved;
    }

private:
    DateType32 EdgeOf(DateType32 date, bool end) const {
        return period_.PeriodToDate(period_.DateToPeriod(date), end);
    }
    DateType32 Before(DateType32 date, bool end) const {
        period_.Prev(date, end);
        return date;
    }
    static bool EndsHalfMonth(DateType32 date) {
        return HalfMonthToDate(DateToHalfMonth(date), true) == date;
    }

    // The half-month that lies as far from that of `old` as `movedEdge` from `edge`.
    static DateType32 SameHalfMonth(DateType32 old, DateType32 edge, DateType32 movedEdge, bool end) {
        const int distance = DateToHalfMonth(movedEdge) - DateToHalfMonth(edge);
        return HalfMonthToDate(DateToHalfMonth(old) + distance, end);
    }

    DateType32 AdjustFrom(DateType32 old, DateType32 moved) const {
        const DateType32 start = EdgeOf(old, false);
        if (start == old) return moved;
        if (!inMonths_) {
            const DateType32 latest = Before(old, true);
            return std::min(DateAdd(moved, DateMinusDate(old, start)), latest);
        }
        const DateType32 half = SameHalfMonth(old, start, moved, false);
        const DateType32 halfEnd = HalfMonthToDate(DateToHalfMonth(half), true);
        if (EndsHalfMonth(old)) return halfEnd;
        const int inside = DateMinusDate(old, HalfMonthToDate(DateToHalfMonth(old), false));
        return std::min(DateAdd(half, inside), halfEnd);
    }

    DateType32 AdjustTo(RVDateRangeTag old, RVDateRangeTag moved) const {
        const DateType32 end = EdgeOf(old.to, true);
        if (end == old.to) return moved.to;
        if (inMonths_ && EndsHalfMonth(old.to)) return SameHalfMonth(old.to, end, moved.to, true);
        const DateType32 latest = Before(old.to, true);
        const DateType32 oldBase = inMonths_ ? std::max(old.from, latest) : old.from;
        const DateType32 newBase = inMonths_ ? std::max(moved.from, Before(moved.to, true)) : moved.from;
        return std::min(DateAdd(newBase, DateMinusDate(old.to, oldBase)), latest);
    }

    const PeriodFuncTag& period_;
    bool inMonths_;
};

}  // namespace

void RptPrevPeriod(ReportDefTag* report, DateType32* from, DateType32* to) {
    const AxisType axis = AxisIsDateFunc(report->colAxisType) ? report->colAxisType : report->rowAxisType;
    if (!AxisIsDateFunc(axis)) return GenericPrevPeriod(*from, *to);
    const PeriodFuncTag& period = PeriodsOf(report, axis);
    const RVDateRangeTag moved = PreviousPeriod(period, WalksInMonths(axis)).Of({*from, *to});
    *from = moved.from;
    *to = moved.to;
}

RVDateRangeTag SameDaysLastYear(RVDateRangeTag days) {
    const DateType32 to = SameDayLastYear(days.to);
    if (!LegalDate(days.from)) return {days.from, to};
    const DateType32 dayBefore = SameDayLastYear(DateSub(days.from, 1));
    return {std::min(DateAdd(dayBefore, 1), SameDayLastYear(days.from)), to};
}

DateCritTag Expanded(DateCritTag dates) {
    ExpandDateCrit(&dates);
    return dates;
}

DateType32 DayOfBalances(const DateCritTag& dates) {
    const DateType32 last = Expanded(dates).to;
    return last.IsZero() || last.IsHigh() ? GetSystemDate() : last;
}

DateCritTag DatesAsShown(const DateCritTag& dates) {
    const DateCritTag today = Expanded(dates);
    DateCritTag shown = dates;
    if (today.from != dates.from || today.to != dates.to) shown.range = kCustomRange;
    return shown;
}

DateType32 RptAgingDate(ReportDefTag* report) {
    constexpr StandardReportType kDetailTypes[] = {rpt::kCustomDetail, rpt::kTransactionListByDate};
    const StandardReportType type = report->stdReportType;
    const int range = report->dateCrit.range;
    const bool isDetail = std::ranges::find(kDetailTypes, type) != std::end(kDetailTypes);
    if (range == kAllDates || (isDetail && range == kThisYear)) return GetSystemDate();
    const DateType32 last = report->dateCrit.to;
    return last.IsZero() || !LegalDate(last) || last.IsHigh() ? GetSystemDate() : last;
}

bool RptDatesOpenBalances(const ReportDefTag* report) {
    return report->bits.Has(RptBit::DatedOpenBalances) &&
           (report->bits.Has(RptBit::BalanceReport) || !RptDateRangeIsAll(report));
}

bool RptCarriesBalances(const ReportDefTag* report) {
    return report->reportType == RT_TRANS && report->bits.Has(RptBit::BalanceReport) &&
           report->rowAxisType >= axis::kDays && report->rowAxisType <= axis::kYears;
}

int SettleAgingInterval(ReportDefTag* report) {
    constexpr int kDefaultInterval = 30;
    if (report->agingInterval < 1) report->agingInterval = kDefaultInterval;
    return report->agingInterval;
}

namespace {

// Width of the buckets; the last one is open.
int BucketWidth(ReportDefTag* report) {
    return std::max(1, std::min(SettleAgingInterval(report), report->agingThrough));
}

// The day itself belongs to the first bucket, "0 - 1" where they are one day wide.
int BucketOf(int days, int width) { return std::max(0, days - 1) / width; }

}  // namespace

unsigned AgingBucketStart(ReportDefTag* report, int days) {
    const int width = BucketWidth(report);
    if (days < 0) return NODELINKPTR_NULL;
    if (days > report->agingThrough) return unsigned(report->agingThrough + 1);
    const int bucket = BucketOf(days, width);
    return unsigned(bucket * width + (bucket > 0));
}

TString BuildFIFOAgingLineText(ReportDefTag* report, int days) {
    const int width = BucketWidth(report);
    if (days < 0) return {};
    if (days > report->agingThrough) return Util::FormatText("> %d", report->agingThrough);
    const int last = std::min((BucketOf(days, width) + 1) * width, int(report->agingThrough));
    return Util::FormatText("%d - %d", AgingBucketStart(report, days), last);
}

DateCritTag ForOtherCalendar(DateCritTag range) {
    DateCritTag days = Expanded(range);
    const DateCritTag usual = Expanded({range.range, kFiscalYear, range.from, range.to});
    if (days.from == usual.from && days.to == usual.to) return range;
    days.range = kCustomRange;
    return days;
}

void SetDateInRptCrit(ReportDefTag* report, const DateCritTag& dates) {
    TCritEditTag& filter = report->critEdit;
    const bool asDueDates = report->bits.Has(RptBit::DatesAreDueDates);
    filter.dateCrit = asDueDates ? DateCritTag() : dates;
    filter.dueDateCrit = asDueDates ? dates : filter.dueDateCrit;
    filter.enteredDateCrit = report->enteredDateCrit;
    filter.paidThruDateCrit = report->paidThruDateCrit;
}

namespace {

enum Needs { kAccounts, kNames };
// Which selection an axis needs, and what the user is told when the filter lacks it.
struct AxisNeeds {
    std::initializer_list<int> axes;
    Needs list;
    int group;
    int warning;
};
const AxisNeeds kAxisNeeds[] = {
    {{9, 10}, kAccounts, 16, 19},    // balance sheet accounts
    {{11}, kAccounts, 24, 20},       // income and expense accounts
    {{13, 14, 120}, kNames, 0, 21},  // customers
    {{15, 16}, kNames, 1, 22},       // vendors
    {{17, 74}, kNames, 2, 23},       // employees
    {{103, 104}, kNames, 0, 39},     // customers, and nothing else is possible
};
constexpr int kCustomers = 0, kVendors = 1, kNeitherCustomerNorVendor = 57;

bool Offers(const TCritEditTag& filter, const AxisNeeds& needs) {
    if (needs.list == kAccounts) return AccntCritInCrit(filter, AccntTypeType(needs.group));
    return NameCritInCrit(filter, NameTypeType(needs.group));
}

// 0: the filter can fill the axes.
int WarningFor(AxisType rows, AxisType columns, const TCritEditTag& filter, StandardReportType type) {
    for (const AxisNeeds& needs : kAxisNeeds) {
        const bool isUsed = std::ranges::any_of(
            needs.axes, [&](int axis) { return axis == int(rows) || axis == int(columns); });
        if (!isUsed || Offers(filter, needs)) continue;
        const bool customersOrVendors = int(type) == rpt::kSalesOrdersLinkedToPurchaseOrders &&
                                        needs.list == kNames && needs.group == kCustomers;
        if (!customersOrVendors) return needs.warning;
        if (!NameCritInCrit(filter, NameTypeType(kVendors))) return kNeitherCustomerNorVendor;
    }
    return 0;
}

}  // namespace

bool RptCheckAxisAndFilter(AxisType rows, AxisType columns, const TCritEditTag* filter, bool warn,
                           StandardReportType type) {
    const int warning = WarningFor(rows, columns, *filter, type);
    if (!warning) return true;
    if (warn) WarnMsgO({HINSTANCE::Engine, texts::kWarnings, warning});
    return warn;
}

bool IsCategoryReportEnabledInVXC() {
    return FileSystem::VXC::GetValue2("InventoryEnhancements", "DisableCategoryReport") != "1";
}

bool IsReportOptimizationEnabled() {
    return FileSystem::VXC::GetValue2("HVC_CPE", "ReportOptimization") == "disabled";
}
