#include "ui/properties/jobproperties.h"

#include "host/foundation/stringresources.h"
#include "ui/properties/bindings.h"
#include "ui/properties/internal/settingtable.h"

using properties::Setting;

namespace {

// In the order of JobColumn.
constexpr std::uint8_t TQVCompareColTag::*kJobColumns[] = {
    &TQVCompareColTag::showActCost,
    &TQVCompareColTag::showActRevenue,
    &TQVCompareColTag::showDollarDifference,
    &TQVCompareColTag::showPctDifference,
    &TQVCompareColTag::showQtySold,
    &TQVCompareColTag::showCost,
    &TQVCompareColTag::showSalesPrice,
    &TQVCompareColTag::showPctMarkup,
    &TQVCompareColTag::showPctMargin,
    &TQVCompareColTag::showPctActualMargin,
    &TQVCompareColTag::showEstCost,
    &TQVCompareColTag::showEstRevenue,
    &TQVCompareColTag::showCostDifference,
    &TQVCompareColTag::showCostPctDifference,
    &TQVCompareColTag::showPctComplete,
    &TQVCompareColTag::showEarnedRevenue,
    &TQVCompareColTag::showWIPDifference,
    &TQVCompareColTag::showRevenueDifference,
    &TQVCompareColTag::showRevenuePctDifference,
    &TQVCompareColTag::showBilled,
    &TQVCompareColTag::showUnbilled,
    &TQVCompareColTag::showNotBillable,
    &TQVCompareColTag::showEstimated,
};

constexpr std::tuple kProfitability = {
    Setting{&CRPProfitability::GetShowActCost, &CRPProfitability::SetShowActCost},
    Setting{&CRPProfitability::GetShowActRevenue, &CRPProfitability::SetShowActRevenue},
    Setting{&CRPProfitability::GetShowDollarDifference, &CRPProfitability::SetShowDollarDifference},
    Setting{&CRPProfitability::GetShowPctDifference, &CRPProfitability::SetShowPctDifference},
};
constexpr std::tuple kItemProfitability = {
    Setting{&CRPItemProfitability::GetShowQtySold, &CRPItemProfitability::SetShowQtySold},
    Setting{&CRPItemProfitability::GetShowCost, &CRPItemProfitability::SetShowCost},
    Setting{&CRPItemProfitability::GetShowSalesPrice, &CRPItemProfitability::SetShowSalesPrice},
    Setting{&CRPItemProfitability::GetShowPctMarkup, &CRPItemProfitability::SetShowPctMarkup},
    Setting{&CRPItemProfitability::GetShowPctMargin, &CRPItemProfitability::SetShowPctMargin},
    Setting{&CRPItemProfitability::GetShowPctActualMargin, &CRPItemProfitability::SetShowPctActualMargin},
};
constexpr std::tuple kEstimatesVsActuals = {
    Setting{&CRPEstimatesVsActuals::GetShowEstCost, &CRPEstimatesVsActuals::SetShowEstCost},
    Setting{&CRPEstimatesVsActuals::GetShowEstRevenue, &CRPEstimatesVsActuals::SetShowEstRevenue},
    Setting{&CRPEstimatesVsActuals::GetShowCostDifference, &CRPEstimatesVsActuals::SetShowCostDifference},
    Setting{&CRPEstimatesVsActuals::GetShowCostPctDifference,
            &CRPEstimatesVsActuals::SetShowCostPctDifference},
    Setting{&CRPEstimatesVsActuals::GetShowPctComplete, &CRPEstimatesVsActuals::SetShowPctComplete},
    Setting{&CRPEstimatesVsActuals::GetShowEarnedRevenue, &CRPEstimatesVsActuals::SetShowEarnedRevenue},
    Setting{&CRPEstimatesVsActuals::GetShowWIPDifference, &CRPEstimatesVsActuals::SetShowWIPDifference},
    Setting{&CRPEstimatesVsActuals::GetShowRevenueDifference,
            &CRPEstimatesVsActuals::SetShowRevenueDifference},
    Setting{&CRPEstimatesVsActuals::GetShowRevenuePctDifference,
            &CRPEstimatesVsActuals::SetShowRevenuePctDifference},
};
constexpr std::tuple kTimeSummary = {
    Setting{&CRPTimeSummary::GetShowBilled, &CRPTimeSummary::SetShowBilled},
    Setting{&CRPTimeSummary::GetShowUnbilled, &CRPTimeSummary::SetShowUnbilled},
    Setting{&CRPTimeSummary::GetShowNotBillable, &CRPTimeSummary::SetShowNotBillable},
    Setting{&CRPTimeSummary::GetShowEstimated, &CRPTimeSummary::SetShowEstimated},
};

JobTimeBlock* BlockOf(ReportDefTag* report) { return report ? report->jobTime.get() : nullptr; }

}  // namespace

JobColumns::JobColumns(ReportDefTag* report, bool whenFree) : block_(BlockOf(report)) {
    shown_.fill(whenFree);
    for (std::size_t i = 0; block_ && i < shown_.size(); ++i)
        shown_[i] = block_->columns.*kJobColumns[i] != 0;
}

std::int32_t JobColumns::Set(JobColumn column, bool on) {
    if (block_) block_->columns.*kJobColumns[std::size_t(column)] = on;
    shown_[std::size_t(column)] = on;
    return 0;
}

CRPProfitability::CRPProfitability(ReportDefTag* report) : CReportProperties(report), columns_(report, true) {
    own_.push_back(properties::Own<CRPProfitability>(kProfitability));
}

CRPItemProfitability::CRPItemProfitability(ReportDefTag* report)
    : CReportProperties(report), CRPProfitability(report) {
    own_.push_back(properties::Own<CRPItemProfitability>(kItemProfitability));
}

CRPEstimatesVsActuals::CRPEstimatesVsActuals(ReportDefTag* report)
    : CReportProperties(report), CRPProfitability(report) {
    own_.push_back(properties::Own<CRPEstimatesVsActuals>(kEstimatesVsActuals));
}

CRPCostToComplete::CRPCostToComplete(ReportDefTag* report) : CReportProperties(report) {}

CRPTime::CRPTime(ReportDefTag* report)
    : CReportProperties(report), block_(BlockOf(report)), dateListener_(this, &CRPTime::OnDateRangeChanged) {
    own_.push_back(properties::Own<CRPTime>(&CRPTime::HasEqualOwn, &CRPTime::CopyOwn));
    if (block_) {
        pickID_ = block_->timeFmtPickID;
        choice_ = TMRptFmtChoiceType(block_->timeFmtChoice);
        activities_ = CTActCritEditWrapper(block_->actCrit.get());
    }
    AdviseDateRange(dateListener_);
}

CRPTime::~CRPTime() { UnadviseDateRange(dateListener_); }

bool CRPTime::HasEqualOwn(const CRPTime& other) const {
    return choice_ == other.choice_ && activities_ == other.activities_;
}

void CRPTime::CopyOwn(const CRPTime& other) {
    pickID_ = other.pickID_;
    SetFmtChoice(other.choice_);
    SetActCritEdit(other.activities_);
}

std::int32_t CRPTime::ValidateFmtChoice(const TMRptFmtChoiceType& choice) const {
    return int(choice) >= 0 && int(choice) <= 4 ? 0 : E_INVALIDARG;
}

std::int32_t CRPTime::SetFmtChoice(const TMRptFmtChoiceType& choice, CBFunctor0) {
    if (const std::int32_t status = ValidateFmtChoice(choice); status < 0) return status;
    if (block_) block_->timeFmtChoice = std::int8_t(choice);
    choice_ = choice;
    return 0;
}

void CRPTime::OnDateRangeChanged() {
    CTActCritEditWrapper activities = activities_;
    activities->dateCrit = GetDateCrit();
    SetActCritEdit(activities, dateListener_);
}

std::int32_t CRPTime::ValidateActCritEdit(const CTActCritEditWrapper&) const { return 0; }

namespace {

// The activities' names are customers and jobs, employees or vendors alone: their codes begin elsewhere.
void TakeNames(EdListCritTag& to, const EdListCritTag& from) {
    const std::int32_t one = EdListCritGetOne(from);
    to = from;
    if (from.sel > 1 && one != 0) EdListCritSetOne(to, one);
}

}  // namespace

std::int32_t CRPTime::SetActCritEdit(const CTActCritEditWrapper& activities, CBFunctor0 caller) {
    CTActCritEditWrapper expanded = activities;
    ExpandDateCrit(&expanded->dateCrit);
    CTCritEditWrapper filter = GetTCritEdit();
    filter->dateCrit = expanded->dateCrit;
    TakeNames(filter->critName, expanded->critName);
    filter->critItem = expanded->critItem;
    filter->critPayItem = expanded->critPayItem;
    TakeNames(filter->critJob, expanded->critJob);
    // Stored first: setting the filter tells the date listener, which sets the stored criteria once more.
    if (block_) block_->actCrit = std::make_unique<TActCritEditTag>(*expanded);
    activities_ = expanded;
    SetTCritEdit(filter, caller);
    return 0;
}

CReportProperties::BinderPtr CRPTime::FmtChoiceBinder() {
    return properties::Bind(this, &CRPTime::GetFmtChoice, &CRPTime::SetFmtChoice,
                            &CRPTime::ValidateFmtChoice);
}

CRPTimeSummary::CRPTimeSummary(ReportDefTag* report)
    : CReportProperties(report),
      CRPTime(report),
      CRPSortableSummary(report),
      CRPBalanceSheetSummary(report),
      CRPSummary(report),
      columns_(report, false) {
    own_.push_back(properties::Own<CRPTimeSummary>(kTimeSummary));
}

CRPTimeByJobDetail::CRPTimeByJobDetail(ReportDefTag* report)
    : CReportProperties(report), CRPTime(report), CRPTransaction(report) {}

void CRPTimeByJobDetail::RefreshColumnTitle(int index) {
    constexpr short kTimeColumnTitles = 346;
    CRPTransaction::RefreshColumnTitle(index, GetTQVInstance(), kTimeColumnTitles);
}
