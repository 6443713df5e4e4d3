#include "ui/properties/summaryproperties.h"

#include "ui/properties/bindings.h"
#include "ui/properties/internal/settingtable.h"

using properties::Setting;

namespace {

constexpr std::tuple kBalanceSheetSummary = {
    Setting{&CRPBalanceSheetSummary::GetShowPrevPeriod, &CRPBalanceSheetSummary::SetShowPrevPeriod},
    Setting{&CRPBalanceSheetSummary::GetShowPrevPeriodChange,
            &CRPBalanceSheetSummary::SetShowPrevPeriodChange},
    Setting{&CRPBalanceSheetSummary::GetShowPrevPeriodPctChange,
            &CRPBalanceSheetSummary::SetShowPrevPeriodPctChange},
    Setting{&CRPBalanceSheetSummary::GetShowPrevYear, &CRPBalanceSheetSummary::SetShowPrevYear},
    Setting{&CRPBalanceSheetSummary::GetShowPrevYearChange, &CRPBalanceSheetSummary::SetShowPrevYearChange},
    Setting{&CRPBalanceSheetSummary::GetShowPrevYearPctChange,
            &CRPBalanceSheetSummary::SetShowPrevYearPctChange},
    Setting{&CRPBalanceSheetSummary::GetShowPctOfRow, &CRPBalanceSheetSummary::SetShowPctOfRow},
    Setting{&CRPBalanceSheetSummary::GetShowPctOfColumn, &CRPBalanceSheetSummary::SetShowPctOfColumn},
};
constexpr std::tuple kSummary = {
    Setting{&CRPSummary::GetShowYTD, &CRPSummary::SetShowYTD},
    Setting{&CRPSummary::GetShowPctOfYTD, &CRPSummary::SetShowPctOfYTD},
};
constexpr std::tuple kProfitAndLossSummary = {
    Setting{&CRPProfitAndLossSummary::GetShowPctOfIncome, &CRPProfitAndLossSummary::SetShowPctOfIncome},
    Setting{&CRPProfitAndLossSummary::GetShowPctOfExpense, &CRPProfitAndLossSummary::SetShowPctOfExpense},
};
constexpr std::tuple kPayrollSummary = {
    Setting{&CRPPayrollSummary::GetShowHours, &CRPPayrollSummary::SetShowHours},
    Setting{&CRPPayrollSummary::GetShowRate, &CRPPayrollSummary::SetShowRate},
};
constexpr std::tuple kSalesByItemSummary = {
    Setting{&CRPSalesByItemSummary::GetShowPctOfSales, &CRPSalesByItemSummary::SetShowPctOfSales},
    Setting{&CRPSalesByItemSummary::GetShowAvgPrice, &CRPSalesByItemSummary::SetShowAvgPrice},
    Setting{&CRPSalesByItemSummary::GetShowCOGS, &CRPSalesByItemSummary::SetShowCOGS},
    Setting{&CRPSalesByItemSummary::GetShowAvgCOGS, &CRPSalesByItemSummary::SetShowAvgCOGS},
    Setting{&CRPSalesByItemSummary::GetShowGrossMargin, &CRPSalesByItemSummary::SetShowGrossMargin},
    Setting{&CRPSalesByItemSummary::GetShowGrossMarginPct, &CRPSalesByItemSummary::SetShowGrossMarginPct},
};
constexpr std::tuple kCustomSummary = {
    Setting{&CRPCustomSummary::GetDisplayColumnsFor, &CRPCustomSummary::SetDisplayColumnsFor},
};
constexpr std::tuple kBudget = {
    Setting{&CRPBudget::GetShowActuals, &CRPBudget::SetShowActuals},
    Setting{&CRPBudget::GetShowBudgetDifference, &CRPBudget::SetShowBudgetDifference},
    Setting{&CRPBudget::GetShowPctOfBudget, &CRPBudget::SetShowPctOfBudget},
    Setting{&CRPBudget::GetShowOnlyBudgetedRows, &CRPBudget::SetShowOnlyBudgetedRows},
};
constexpr std::tuple kCashFlowForecast = {
    Setting{&CRPCashFlowForecast::GetDelayReceiptsDays, &CRPCashFlowForecast::SetDelayReceiptsDays},
};

}  // namespace

CRPSortableSummary::CRPSortableSummary(ReportDefTag* report) : CReportProperties(report) {
    own_.push_back(
        properties::Own<CRPSortableSummary>(&CRPSortableSummary::HasEqualOwn, &CRPSortableSummary::CopyOwn));
    if (!report) return;
    columns_ = report->compareOptions;
    sortBy_ = int(report->summarySortBy);
    defaultSortID_ = int(report->defaultSummarySortBy);
    isDescending_ = report->summarySortDescending;
}

bool CRPSortableSummary::HasEqualOwn(const CRPSortableSummary& other) const {
    return sortBy_ == other.sortBy_ && defaultSortID_ == other.defaultSortID_ &&
           isDescending_ == other.isDescending_;
}

// The order that the other report has is accepted whatever it is: rank sorts have numbers of their own.
void CRPSortableSummary::CopyOwn(const CRPSortableSummary& other) {
    Store(0, sortBy_, other.sortBy_, &ReportDefTag::summarySortBy);
    Store(0, defaultSortID_, other.defaultSortID_, &ReportDefTag::defaultSummarySortBy);
    SetSortOrder(other.isDescending_);
}

std::int32_t CRPSortableSummary::ValidateSortBy(const int& entry) const {
    constexpr int kDefault = 0, kTotal = 1;
    const bool isKnown = entry == kDefault || entry == kTotal || entry == defaultSortID_ || entry == sortBy_;
    return isKnown ? 0 : E_INVALIDARG;
}

std::int32_t CRPSortableSummary::SetSortBy(const int& entry, CBFunctor0) {
    return Store(ValidateSortBy(entry), sortBy_, entry, &ReportDefTag::summarySortBy);
}

std::int32_t CRPSortableSummary::SetDefaultSortID(const int& entry, CBFunctor0) {
    return Store(ValidateSortBy(entry), defaultSortID_, entry, &ReportDefTag::defaultSummarySortBy);
}

std::int32_t CRPSortableSummary::SetSortOrder(const bool& isDescending, CBFunctor0) {
    return Store(0, isDescending_, isDescending, &ReportDefTag::summarySortDescending);
}

std::int32_t CRPSortableSummary::SetColumn(bool CompareColTag::*column, bool on) {
    if (ReportDefTag* report = GetReportHandle()) report->compareOptions.*column = on;
    columns_.*column = on;
    return 0;
}

CReportProperties::BinderPtr CRPSortableSummary::SortByBinder() {
    using S = CRPSortableSummary;
    return properties::Bind(this, &S::GetSortBy, &S::SetSortBy, &S::ValidateSortBy);
}

CReportProperties::BinderPtr CRPSortableSummary::SortOrderBinder() {
    return properties::Bind(this, &CRPSortableSummary::GetSortOrder, &CRPSortableSummary::SetSortOrder);
}

CRPBalanceSheetSummary::CRPBalanceSheetSummary(ReportDefTag* report)
    : CReportProperties(report), CRPSortableSummary(report) {
    own_.push_back(properties::Own<CRPBalanceSheetSummary>(kBalanceSheetSummary));
}

CRPSummary::CRPSummary(ReportDefTag* report)
    : CReportProperties(report), CRPSortableSummary(report), CRPBalanceSheetSummary(report) {
    own_.push_back(properties::Own<CRPSummary>(kSummary));
}

CRPProfitAndLossSummary::CRPProfitAndLossSummary(ReportDefTag* report)
    : CReportProperties(report),
      CRPSortableSummary(report),
      CRPBalanceSheetSummary(report),
      CRPSummary(report) {
    own_.push_back(properties::Own<CRPProfitAndLossSummary>(kProfitAndLossSummary));
}

CRPPayrollSummary::CRPPayrollSummary(ReportDefTag* report)
    : CReportProperties(report),
      CRPSortableSummary(report),
      CRPBalanceSheetSummary(report),
      CRPSummary(report) {
    own_.push_back(properties::Own<CRPPayrollSummary>(kPayrollSummary));
}

CRPSalesByItemSummary::CRPSalesByItemSummary(ReportDefTag* report)
    : CReportProperties(report),
      CRPSortableSummary(report),
      CRPBalanceSheetSummary(report),
      CRPSummary(report) {
    own_.push_back(properties::Own<CRPSalesByItemSummary>(kSalesByItemSummary));
    if (report) return;
    for (auto column : {&CompareColTag::pctOfSales, &CompareColTag::avgPrice, &CompareColTag::cogs,
                        &CompareColTag::avgCogs, &CompareColTag::grossMargin, &CompareColTag::grossMarginPct})
        columns_.*column = true;
}

CRP1099Summary::CRP1099Summary(ReportDefTag* report)
    : CReportProperties(report),
      CRPSortableSummary(report),
      CRPBalanceSheetSummary(report),
      CRPSummary(report) {}

CRPCustomSummary::CRPCustomSummary(ReportDefTag* report)
    : CReportProperties(report),
      CRPSortableSummary(report),
      CRPBalanceSheetSummary(report),
      CRPSummary(report) {
    own_.push_back(properties::Own<CRPCustomSummary>(kCustomSummary));
    if (columns_.qty) displayColumnsFor_ = columns_.qtyOnly ? 1 : 2;
}

std::int32_t CRPCustomSummary::SetDisplayColumnsFor(const char& what, CBFunctor0) {
    if (what >= 0 && what <= 2) {
        SetColumn(&CompareColTag::qty, what != 0);
        SetColumn(&CompareColTag::qtyOnly, what == 1);
    }
    displayColumnsFor_ = what;
    return 0;
}

CReportProperties::BinderPtr CRPCustomSummary::DisplayColumnsForBinder() {
    return properties::Bind(this, &CRPCustomSummary::GetDisplayColumnsFor,
                            &CRPCustomSummary::SetDisplayColumnsFor);
}

CRPBudget::CRPBudget(ReportDefTag* report) : CReportProperties(report), CRPSortableSummary(report) {
    own_.push_back(properties::Own<CRPBudget>(kBudget));
    if (!report) return;
    showActuals_ = !report->compareOptions.noActual;
    showOnlyBudgetedRows_ = report->bits.Has(RptBit::OnlyBudgetedRows);
}

std::int32_t CRPBudget::ValidateDate(const DateType32& date) const {
    return date.IsZero() ? E_INVALIDARG : CReportProperties::ValidateDate(date);
}

std::int32_t CRPBudget::ValidateDateRange(const std::int8_t& range) const {
    constexpr std::int8_t kAll = 0;
    return range == kAll ? E_INVALIDARG : CReportProperties::ValidateDateRange(range);
}

std::int32_t CRPBudget::SetShowActuals(const bool& on, CBFunctor0) {
    SetColumn(&CompareColTag::noActual, !on);
    showActuals_ = on;
    return 0;
}

std::int32_t CRPBudget::SetShowOnlyBudgetedRows(const bool& on, CBFunctor0) {
    return StoreFlag(showOnlyBudgetedRows_, on, &ReportDefTag::bits, RptBit::OnlyBudgetedRows);
}

CRPCashFlowForecast::CRPCashFlowForecast(ReportDefTag* report) : CReportProperties(report) {
    own_.push_back(properties::Own<CRPCashFlowForecast>(kCashFlowForecast));
    if (report) delayReceiptsDays_ = report->delayReceiptsDays;
}

std::int32_t CRPCashFlowForecast::SetDelayReceiptsDays(const int& days, CBFunctor0) {
    return Store(0, delayReceiptsDays_, days, &ReportDefTag::delayReceiptsDays);
}

CReportProperties::BinderPtr CRPCashFlowForecast::DelayReceiptsDaysBinder() {
    using F = CRPCashFlowForecast;
    return properties::Bind(this, &F::GetDelayReceiptsDays, &F::SetDelayReceiptsDays);
}
