#include "ui/customise/otherpages.h"

#include "ui/properties/jobproperties.h"
#include "ui/properties/otherproperties.h"

using namespace displayobjects;
using namespace pageoptions;

namespace {

PickListPtr ComingDateRanges(const CReportProperties& settings) { return DateRangesOf(1543, settings); }

using P = CReportProperties;
using Forecast = CRPCashFlowForecast;
using Job = CRPProfitability;
using Item = CRPItemProfitability;
using Estimates = CRPEstimatesVsActuals;
using Lines = CRPTransaction;

// clang-format off
constexpr Option kForecastOptions[] = {
    Shown<&P::DateRangeBinder>({kDates}, ComingDateRanges),
    Shown<&P::RowAxisBinder>({kRowAxis}),
    Setting<&Forecast::DelayReceiptsDaysBinder, &Forecast::GetDelayReceiptsDays, &Forecast::SetDelayReceiptsDays>({10236}),
};
constexpr Option kActualOptions[] = {
    Switch<&Job::GetShowActCost,    &Job::SetShowActCost>(10241),
    Switch<&Job::GetShowActRevenue, &Job::SetShowActRevenue>(10242),
};
constexpr Option kProfitOptions[] = {
    Switch<&Job::GetShowDollarDifference, &Job::SetShowDollarDifference>(10243),
    Switch<&Job::GetShowPctDifference,    &Job::SetShowPctDifference>(10244),
};
constexpr Option kItemOptions[] = {
    Switch<&Item::GetShowQtySold,         &Item::SetShowQtySold>(10409),
    Switch<&Item::GetShowCost,            &Item::SetShowCost>(10410),
    Switch<&Item::GetShowSalesPrice,      &Item::SetShowSalesPrice>(10411),
    Switch<&Item::GetShowPctMarkup,       &Item::SetShowPctMarkup>(10412),
    Switch<&Item::GetShowPctMargin,       &Item::SetShowPctMargin>(10413),
    Switch<&Item::GetShowPctActualMargin, &Item::SetShowPctActualMargin>(10414),
};
constexpr Option kEstimateOptions[] = {
    Switch<&Estimates::GetShowEstCost,    &Estimates::SetShowEstCost>(10245),
    Switch<&Estimates::GetShowEstRevenue, &Estimates::SetShowEstRevenue>(10246),
};
constexpr Option kDifferenceOptions[] = {
    Switch<&Estimates::GetShowCostDifference,       &Estimates::SetShowCostDifference>(10247),
    Switch<&Estimates::GetShowCostPctDifference,    &Estimates::SetShowCostPctDifference>(10248),
    Switch<&Estimates::GetShowRevenueDifference,    &Estimates::SetShowRevenueDifference>(10249),
    Switch<&Estimates::GetShowRevenuePctDifference, &Estimates::SetShowRevenuePctDifference>(10250),
};
constexpr Option kProgressOptions[] = {
    Switch<&Estimates::GetShowPctComplete,   &Estimates::SetShowPctComplete>(10285),
    Switch<&Estimates::GetShowEarnedRevenue, &Estimates::SetShowEarnedRevenue>(10286),
    Switch<&Estimates::GetShowWIPDifference, &Estimates::SetShowWIPDifference>(10287),
};
constexpr Option kPayChangeOptions[] = {
    Reverted<&Lines::GetSortBy, &Lines::SetSortBy>(),
    Reverted<&Lines::GetDefaultSortBy, &Lines::SetDefaultSortBy>(),
    Setting<&Lines::SortOrderBinder, &Lines::GetSortOrder, &Lines::SetSortOrder>({kAscending, kDescending}),
};
constexpr Option kBinOptions[] = {
    Shown<&P::RSBHiddenOnDisplayBinder>({10315}),
};
// clang-format on

}  // namespace

CRMCashFlowForecastDisplay::CRMCashFlowForecastDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMDisplay(dialog, subFormId) {
    Offer(kForecastOptions);
}

CRMProfitabilityDisplay::CRMProfitabilityDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMDisplay(dialog, subFormId) {
    Offer(kActualOptions);
    Offer(kProfitOptions);
}

CRMItemProfitabilityDisplay::CRMItemProfitabilityDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMProfitabilityDisplay(dialog, subFormId) {
    Offer(kItemOptions);
}

CRMEstimatesVsActualsDisplay::CRMEstimatesVsActualsDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMDisplay(dialog, subFormId) {
    Offer(kEstimateOptions);
    Offer(kDifferenceOptions);
    Offer(kActualOptions);
}

void CRMEstimatesVsActualsDisplay::InitializeFields() {
    CRMDisplay::InitializeFields();
    SetCurrencyLabels();
}

CRMWIPDisplay::CRMWIPDisplay(CReportModifierForm* dialog, short subFormId) : CRMDisplay(dialog, subFormId) {
    Offer(kEstimateOptions);
    Offer(kProgressOptions);
    Offer(kActualOptions);
}

FormClickReturnType CRMUnRealizedGLDisplay::OnObjClick(short objectId, std::int64_t, std::int64_t, short*) {
    constexpr short kModifyRates = 10280;
    auto* settings = WorkingCopyAs<CRPUnrealizedGLProperty>();
    if (settings && objectId == kModifyRates) settings->ShowExchangeRateForm();
    return kClickOrdinary;
}

CRMPayChangeDisplay::CRMPayChangeDisplay(CReportModifierForm* dialog, short subFormId)
    : CRMDisplay(dialog, subFormId) {
    Offer(kPayChangeOptions);
}

CRMRSBDisplay::CRMRSBDisplay(CReportModifierForm* dialog, short subFormId) : CRMDisplay(dialog, subFormId) {
    Util::Ops::Verify(PrefsTag::Current().GetRSB(), "PrefGetPrefHandle()->GetRSB() == true");
    Offer(kBinOptions);
}

bool CRMRSBDisplay::SetOffsets(SubFormTag* subForm) {
    if (!Util::Ops::Verify(GetWorkingCopy() != nullptr, "pReportProperties != NULL")) return true;
    return CRMDisplay::SetOffsets(subForm);
}
