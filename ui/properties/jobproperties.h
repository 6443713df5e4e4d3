// Settings of job and time reports: the columns that set estimates against what happened, and how time is
// grouped.
#pragma once
#include "ui/properties/summaryproperties.h"
#include "ui/properties/transactionproperties.h"

// The column switches of a job report, kept beside those of the report's own block.
enum class JobColumn {
    ActCost,
    ActRevenue,
    DollarDifference,
    PctDifference,
    QtySold,
    Cost,
    SalesPrice,
    PctMarkup,
    PctMargin,
    PctActualMargin,
    EstCost,
    EstRevenue,
    CostDifference,
    CostPctDifference,
    PctComplete,
    EarnedRevenue,
    WIPDifference,
    RevenueDifference,
    RevenuePctDifference,
    Billed,
    Unbilled,
    NotBillable,
    Estimated
};
class JobColumns {
public:
    JobColumns(ReportDefTag* report, bool whenFree);
    const bool& operator[](JobColumn column) const { return shown_[std::size_t(column)]; }
    std::int32_t Set(JobColumn column, bool on);  // answers 0, as the setters do

private:
    JobTimeBlock* block_;  // null: a free object
    std::array<bool, 23> shown_;
};

// Free objects show every column.
class CRPProfitability : public virtual CReportProperties {
public:
    explicit CRPProfitability(ReportDefTag* report);

    const bool& GetShowActCost() const { return columns_[JobColumn::ActCost]; }
    std::int32_t SetShowActCost(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::ActCost, on);
    }
    const bool& GetShowActRevenue() const { return columns_[JobColumn::ActRevenue]; }
    std::int32_t SetShowActRevenue(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::ActRevenue, on);
    }
    const bool& GetShowDollarDifference() const { return columns_[JobColumn::DollarDifference]; }
    std::int32_t SetShowDollarDifference(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::DollarDifference, on);
    }
    const bool& GetShowPctDifference() const { return columns_[JobColumn::PctDifference]; }
    std::int32_t SetShowPctDifference(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::PctDifference, on);
    }

protected:
    JobColumns columns_;
};

class CRPItemProfitability : public virtual CRPProfitability {
public:
    explicit CRPItemProfitability(ReportDefTag* report);

    const bool& GetShowQtySold() const { return columns_[JobColumn::QtySold]; }
    std::int32_t SetShowQtySold(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::QtySold, on);
    }
    const bool& GetShowCost() const { return columns_[JobColumn::Cost]; }
    std::int32_t SetShowCost(const bool& on, CBFunctor0 = {}) { return columns_.Set(JobColumn::Cost, on); }
    const bool& GetShowSalesPrice() const { return columns_[JobColumn::SalesPrice]; }
    std::int32_t SetShowSalesPrice(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::SalesPrice, on);
    }
    const bool& GetShowPctMarkup() const { return columns_[JobColumn::PctMarkup]; }
    std::int32_t SetShowPctMarkup(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::PctMarkup, on);
    }
    const bool& GetShowPctMargin() const { return columns_[JobColumn::PctMargin]; }
    std::int32_t SetShowPctMargin(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::PctMargin, on);
    }
    const bool& GetShowPctActualMargin() const { return columns_[JobColumn::PctActualMargin]; }
    std::int32_t SetShowPctActualMargin(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::PctActualMargin, on);
    }
};

// Estimates against actuals, and work in progress.
class CRPEstimatesVsActuals : public virtual CRPProfitability {
public:
    explicit CRPEstimatesVsActuals(ReportDefTag* report);

    const bool& GetShowEstCost() const { return columns_[JobColumn::EstCost]; }
    std::int32_t SetShowEstCost(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::EstCost, on);
    }
    const bool& GetShowEstRevenue() const { return columns_[JobColumn::EstRevenue]; }
    std::int32_t SetShowEstRevenue(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::EstRevenue, on);
    }
    const bool& GetShowCostDifference() const { return columns_[JobColumn::CostDifference]; }
    std::int32_t SetShowCostDifference(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::CostDifference, on);
    }
    const bool& GetShowCostPctDifference() const { return columns_[JobColumn::CostPctDifference]; }
    std::int32_t SetShowCostPctDifference(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::CostPctDifference, on);
    }
    const bool& GetShowPctComplete() const { return columns_[JobColumn::PctComplete]; }
    std::int32_t SetShowPctComplete(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::PctComplete, on);
    }
    const bool& GetShowEarnedRevenue() const { return columns_[JobColumn::EarnedRevenue]; }
    std::int32_t SetShowEarnedRevenue(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::EarnedRevenue, on);
    }
    const bool& GetShowWIPDifference() const { return columns_[JobColumn::WIPDifference]; }
    std::int32_t SetShowWIPDifference(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::WIPDifference, on);
    }
    const bool& GetShowRevenueDifference() const { return columns_[JobColumn::RevenueDifference]; }
    std::int32_t SetShowRevenueDifference(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::RevenueDifference, on);
    }
    const bool& GetShowRevenuePctDifference() const { return columns_[JobColumn::RevenuePctDifference]; }
    std::int32_t SetShowRevenuePctDifference(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::RevenuePctDifference, on);
    }
};

class CRPCostToComplete : public virtual CReportProperties {
public:
    explicit CRPCostToComplete(ReportDefTag* report);
};

// What every time report adds: how time is grouped, and a filter over activities that follows the report's
// dates and is carried into the report's own filter.
class CRPTime : public virtual CReportProperties {
public:
    explicit CRPTime(ReportDefTag* report);
    ~CRPTime() override;
    CRPTime(const CRPTime&) = delete;  // it listens to itself
    CRPTime& operator=(const CRPTime&) = delete;

    const std::int16_t& GetFmtChoicePickID() const { return pickID_; }  // -1: no choice
    const TMRptFmtChoiceType& GetFmtChoice() const { return choice_; }
    std::int32_t SetFmtChoice(const TMRptFmtChoiceType& choice, CBFunctor0 caller = {});
    std::int32_t ValidateFmtChoice(const TMRptFmtChoiceType& choice) const;
    const CTActCritEditWrapper& GetActCritEdit() const { return activities_; }
    std::int32_t SetActCritEdit(const CTActCritEditWrapper& activities, CBFunctor0 caller = {});
    std::int32_t ValidateActCritEdit(const CTActCritEditWrapper& activities) const;  // every filter
    BinderPtr FmtChoiceBinder();

private:
    bool HasEqualOwn(const CRPTime& other) const;
    void CopyOwn(const CRPTime& other);
    void OnDateRangeChanged();

    JobTimeBlock* block_;
    std::int16_t pickID_ = -1;
    TMRptFmtChoiceType choice_{};
    CTActCritEditWrapper activities_;
    CBFunctor0 dateListener_;
};

class CRPTimeSummary : public virtual CRPTime, public virtual CRPSummary {
public:
    explicit CRPTimeSummary(ReportDefTag* report);

    const bool& GetShowBilled() const { return columns_[JobColumn::Billed]; }
    std::int32_t SetShowBilled(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::Billed, on);
    }
    const bool& GetShowUnbilled() const { return columns_[JobColumn::Unbilled]; }
    std::int32_t SetShowUnbilled(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::Unbilled, on);
    }
    const bool& GetShowNotBillable() const { return columns_[JobColumn::NotBillable]; }
    std::int32_t SetShowNotBillable(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::NotBillable, on);
    }
    const bool& GetShowEstimated() const { return columns_[JobColumn::Estimated]; }
    std::int32_t SetShowEstimated(const bool& on, CBFunctor0 = {}) {
        return columns_.Set(JobColumn::Estimated, on);
    }

private:
    JobColumns columns_;
};

class CRPTimeByJobDetail : public virtual CRPTime, public virtual CRPTransaction {
public:
    explicit CRPTimeByJobDetail(ReportDefTag* report);

protected:
    void RefreshColumnTitle(int index) override;  // its columns are worded by the job and time texts
};
