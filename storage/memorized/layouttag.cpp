// The first tag of a memorized report: axes, dates, basis and comparison columns; and whether this company
// can have such a report.
#include "engine/definitions/companyneeds.h"
#include "engine/report/axiskinds.h"
#include "engine/report/reportkeys.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"
#include "storage/memorized/internal/tags.h"

namespace memorized {
namespace {

using namespace axis;

// ---- Axes that a report of a kind can be given

constexpr AxisType kOfLines[] = {kBalanceSheet,   kSummaryBalanceSheet,
                                 kIncomeExpense,  kAccounts,
                                 kCustomers,      kCustomerTypes,
                                 kVendors,        kVendorTypes,
                                 kEmployees,      kPayees,
                                 kClasses,        kItemTypes,
                                 kItems,          kShippingMethods,
                                 kSalesReps,      kTerms,
                                 kPaymentMethods, kSalesTaxCodes,
                                 kTaxLines,       kOnlinePayments,
                                 kRealizedGains,  kUnrealizedGains,
                                 kSites,          kTransactionTypes,
                                 kItemsByCategory};
bool IsPeriods(AxisType axisType) { return axisType <= axis::kYears; }
bool IsOfLines(AxisType axisType) { return IsPeriods(axisType) || std::ranges::count(kOfLines, axisType); }

constexpr AxisType kOfStock[] = {kInventoryItems, kValuationSummary, kValuationDetail, kInventoryAgingItems,
                                 kItemsByCategory};

// Reports with rows or columns of their own are computed for these alone, except that unrealized gains can be
// totalled by anything. The definition is still that of the type.
bool CanBeRows(const ReportDefTag& report, AxisType rows) {
    switch (report.reportType) {
        case RT_SUMMARY:
        case RT_TRANS:
            // Trips have nothing but their vehicle and their job; the type says which of them are the rows.
            return !dynamic_cast<const CTripReportDef*>(&report) && IsOfLines(rows) &&
                   IsOfLines(report.rowAxisType) &&
                   (IsOfLines(report.colAxisType) || report.colAxisType == kUnrealizedGainColumns);
        case RT_FORECAST:
            return rows >= kForecastDays && rows <= kForecastYears;
        case RT_INV_SUMMARY:
        case RT_INV_WORKSHEET:
        case RT_INV_DETAIL:
            // With or without categories, as the company had it.
            return std::ranges::count(kOfStock, rows) && std::ranges::count(kOfStock, report.rowAxisType) &&
                   (rows == kItemsByCategory || report.rowAxisType == kItemsByCategory);
        default:
            return false;
    }
}

bool CanBeColumns(const ReportDefTag& report, AxisType columns) {
    if (report.reportType != RT_SUMMARY) return false;
    if (dynamic_cast<const CTripReportDef*>(&report)) return IsPeriods(columns);
    return IsOfLines(columns) && IsOfLines(report.colAxisType);
}

AxisType PresentRowAxis(StandardReportType type, AxisType stored) {
    constexpr AxisType kFormerAuditTrail{106};
    if (type == rpt::kJobCostsByVendorAndJobDetail && stored == kVendors) return kVendorThenJob;
    return stored == kFormerAuditTrail ? kAuditTrail : stored;
}

// ---- What the company must use

// The message that says what is missing; 0: nothing.
int MissingForStored(StandardReportType type, AxisType rows, AxisType columns) {
    constexpr int kNotWithReceiving = 19600;
    const bool splitsReceipts = PrefsTag::Current().GetEnhancedInventoryReceiving();
    if (type == rpt::kPurchasesByItemSummary && columns == kSummary && splitsReceipts)
        return kNotWithReceiving;
    return MissingFeature(type, rows, columns);
}

// Purchase orders are open or not; there is no day as of which they were.
void DropDatedOpenBalances(ReportDefTag& report) {
    constexpr int kOptionIgnored = 48;
    if (!HasProperty(&report, DDM::ReportKeyTag::OpenOrders) || !report.bits.Has(RptBit::DatedOpenBalances))
        return;
    WZInfoMsgO(MsgText(HINSTANCE::Engine, texts::kWarnings, kOptionIgnored));
    report.bits.Set(RptBit::DatedOpenBalances, false);
}

void TakeAxes(Payload& p, ReportDefTag& report, AxisType rows, AxisType columns) {
    if (const int message = MissingForStored(report.stdReportType, rows, columns)) return p.Refuse(message);
    if (rows != report.rowAxisType && !CanBeRows(report, rows)) return p.Fail();
    if (columns != report.colAxisType && !CanBeColumns(report, columns)) return p.Fail();
    report.rowAxisType = rows;
    report.colAxisType = columns;
}

bool IsCalendar(unsigned calendar) {
    return calendar == kCalendarYear || calendar == kFiscalYear || calendar == kTaxYear ||
           calendar == kExpiryDates;
}

}  // namespace

void LayoutContents(Payload& p, Settings& s) {
    using std::uint16_t;
    ReportDefTag& report = s.report;
    AxisType rows = report.rowAxisType, columns = report.colAxisType;
    p.Number<uint16_t>(rows);
    p.Choice<uint16_t>(report.includedRows, kIncludeNonZero);
    p.Number<std::uint32_t>(report.rowAxisOptions);
    p.Number<uint16_t>(columns);
    p.Choice<uint16_t>(report.includedColumns, kIncludeNonZero);

    p.DateRangeId(report.dateCrit);
    p.Number<std::uint8_t>(report.dateCrit.calendar, IsCalendar);
    p.Date(report.dateCrit.from);
    p.Date(report.dateCrit.to);
    p.Choice<uint16_t>(report.basis, kNoBasis);
    p.Number<uint16_t>(report.calendarType, IsCalendar);

    CompareColTag& c = report.compareOptions;
    p.Switches(c.noActual, c.qty, c.qtyOnly);
    p.Switches(c.prevPeriod, c.prevPeriodPctChange, c.prevPeriodChange);
    p.Switches(c.prevYear, c.prevYearPctChange, c.prevYearChange, c.ytd, c.pctYtd);
    p.Switches(c.pctOfIncome, c.pctOfExpense, c.pctOfRow, c.pctOfColumn);
    p.Switches(c.budget, c.overBudget, c.pctOfBudget);
    p.Bits(report.bits, RptBit::NoLayoutToolbar, RptBit::HeaderHidden, RptBit::RowsCollapsed,
           RptBit::DatedOpenBalances, RptBit::OnlyBudgetedRows);
    if (!p.IsRead()) return;

    DropDatedOpenBalances(report);
    TakeAxes(p, report, PresentRowAxis(report.stdReportType, rows), columns);
}

}  // namespace memorized
