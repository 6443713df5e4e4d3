// Settings of summary reports: the order of their rows and the columns they compare with.
//
// Each option is a column that the report can show. The classes build on each other, and families of reports
// with further settings join them; every class hands the report to all its bases.
#pragma once
#include "ui/properties/reportproperties.h"

// Common base of the summaries that can be sorted. Inheritance here and in the classes below is
// virtual, so that a report joining two branches, as CRPTripSummary does with CRPTrip and
// CRPSummary, has one set of base settings and one columns_. In return the most derived class
// constructs all virtual bases, so its constructor has to name each of them and pass the report
// on.
class CRPSortableSummary : public virtual CReportProperties {
public:
    explicit CRPSortableSummary(ReportDefTag* report);

    // The entry of the page's sort list: the default sort ID for the report's own order, 1 for the order by
    // total. Reports may bring further orders of their own, which stay allowed.
    const int& GetSortBy() const { return sortBy_; }
    std::int32_t SetSortBy(const int& entry, CBFunctor0 caller = {});
    std::int32_t ValidateSortBy(const int& entry) const;
    const int& GetDefaultSortID() const { return defaultSortID_; }
    std::int32_t SetDefaultSortID(const int& entry, CBFunctor0 caller = {});
    // The default obeys the same rule as the current order: an entry refused for one is refused
    // for the other.
    std::int32_t ValidateDefaultSortID(const int& entry) const { return ValidateSortBy(entry); }
    const bool& GetSortOrder() const { return isDescending_; }
    std::int32_t SetSortOrder(const bool& isDescending, CBFunctor0 caller = {});

    BinderPtr SortByBinder();
    BinderPtr SortOrderBinder();

protected:
    // The flag comes as a pointer to member, so one function serves the setters of all derived
    // classes: SetShowYTD(true) arrives here as &CompareColTag::ytd with on true. A further column
    // needs a flag in CompareColTag and a getter and setter, but no member of its own.
    std::int32_t SetColumn(bool CompareColTag::*column, bool on);
    // Protected because the derived getters return references straight into it. Such a reference
    // shows later changes of the flag and must not outlive this object.
    CompareColTag columns_;

private:
    bool HasEqualOwn(const CRPSortableSummary& other) const;
    void CopyOwn(const CRPSortableSummary& other);
    int sortBy_ = 0;
    int defaultSortID_ = 0;
    bool isDescending_ = false;
};

// Adds comparisons with the previous period and year and the shares of row and column, but no
// data: each option is a flag in the inherited columns_.
class CRPBalanceSheetSummary : public virtual CRPSortableSummary {
public:
    explicit CRPBalanceSheetSummary(ReportDefTag* report);

    const bool& GetShowPrevPeriod() const { return columns_.prevPeriod; }
    // The callback is accepted but not passed on, here and in the other setters that forward to
    // SetColumn. Whoever passes one must not wait for it.
    std::int32_t SetShowPrevPeriod(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::prevPeriod, on);
    }
    const bool& GetShowPrevPeriodChange() const { return columns_.prevPeriodChange; }
    // Names the flag of the change alone; the previous period's amount and the change in percent
    // have flags and setters of their own.
    std::int32_t SetShowPrevPeriodChange(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::prevPeriodChange, on);
    }
    const bool& GetShowPrevPeriodPctChange() const { return columns_.prevPeriodPctChange; }
    std::int32_t SetShowPrevPeriodPctChange(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::prevPeriodPctChange, on);
    }
    const bool& GetShowPrevYear() const { return columns_.prevYear; }
    std::int32_t SetShowPrevYear(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::prevYear, on);
    }
    const bool& GetShowPrevYearChange() const { return columns_.prevYearChange; }
    std::int32_t SetShowPrevYearChange(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::prevYearChange, on);
    }
    const bool& GetShowPrevYearPctChange() const { return columns_.prevYearPctChange; }
    std::int32_t SetShowPrevYearPctChange(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::prevYearPctChange, on);
    }
    const bool& GetShowPctOfRow() const { return columns_.pctOfRow; }
    std::int32_t SetShowPctOfRow(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::pctOfRow, on);
    }
    const bool& GetShowPctOfColumn() const { return columns_.pctOfColumn; }
    std::int32_t SetShowPctOfColumn(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::pctOfColumn, on);
    }
};

// Adds the year to date to the comparisons and is the base of the profit and loss, payroll, sales,
// 1099 and custom summaries. Budgets stay outside: CRPBudget derives from CRPSortableSummary and
// so has none of these options.
class CRPSummary : public virtual CRPBalanceSheetSummary {
public:
    explicit CRPSummary(ReportDefTag* report);

    const bool& GetShowYTD() const { return columns_.ytd; }
    std::int32_t SetShowYTD(const bool& on, CBFunctor0 = {}) { return SetColumn(&CompareColTag::ytd, on); }
    const bool& GetShowPctOfYTD() const { return columns_.pctYtd; }
    std::int32_t SetShowPctOfYTD(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::pctYtd, on);
    }
};

// Shares of income and of expense are two flags of their own, apart from the shares of row and
// column that come from the base.
class CRPProfitAndLossSummary : public virtual CRPSummary {
public:
    explicit CRPProfitAndLossSummary(ReportDefTag* report);

    const bool& GetShowPctOfIncome() const { return columns_.pctOfIncome; }
    std::int32_t SetShowPctOfIncome(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::pctOfIncome, on);
    }
    const bool& GetShowPctOfExpense() const { return columns_.pctOfExpense; }
    std::int32_t SetShowPctOfExpense(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::pctOfExpense, on);
    }
};

// Hours and rate are column flags too, so this class has no data members.
class CRPPayrollSummary : public virtual CRPSummary {
public:
    explicit CRPPayrollSummary(ReportDefTag* report);

    const bool& GetShowHours() const { return columns_.hours; }
    std::int32_t SetShowHours(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::hours, on);
    }
    const bool& GetShowRate() const { return columns_.rate; }
    std::int32_t SetShowRate(const bool& on, CBFunctor0 = {}) { return SetColumn(&CompareColTag::rate, on); }
};

// Free, it shows all six columns.
class CRPSalesByItemSummary : public virtual CRPSummary {
public:
    explicit CRPSalesByItemSummary(ReportDefTag* report);

    const bool& GetShowPctOfSales() const { return columns_.pctOfSales; }
    std::int32_t SetShowPctOfSales(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::pctOfSales, on);
    }
    const bool& GetShowAvgPrice() const { return columns_.avgPrice; }
    std::int32_t SetShowAvgPrice(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::avgPrice, on);
    }
    const bool& GetShowCOGS() const { return columns_.cogs; }
    std::int32_t SetShowCOGS(const bool& on, CBFunctor0 = {}) { return SetColumn(&CompareColTag::cogs, on); }
    const bool& GetShowAvgCOGS() const { return columns_.avgCogs; }
    std::int32_t SetShowAvgCOGS(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::avgCogs, on);
    }
    const bool& GetShowGrossMargin() const { return columns_.grossMargin; }
    std::int32_t SetShowGrossMargin(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::grossMargin, on);
    }
    const bool& GetShowGrossMarginPct() const { return columns_.grossMarginPct; }
    std::int32_t SetShowGrossMarginPct(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::grossMarginPct, on);
    }
};

// Has the settings of CRPSummary and no more. Being a class of its own, it can still be told from
// other summaries by a dynamic_cast.
class CRP1099Summary : public virtual CRPSummary {
public:
    explicit CRP1099Summary(ReportDefTag* report);
};

// Its choice has three values where a column flag has two. It therefore lies in a member here
// instead of columns_, with a setter and a binder of its own.
class CRPCustomSummary : public virtual CRPSummary {
public:
    explicit CRPCustomSummary(ReportDefTag* report);

    const char& GetDisplayColumnsFor() const {
        return displayColumnsFor_;
    }  // 0 amounts, 1 quantities, 2 both
    std::int32_t SetDisplayColumnsFor(const char& what, CBFunctor0 caller = {});
    BinderPtr DisplayColumnsForBinder();

private:
    char displayColumnsFor_ = 0;
};

// Budgets and forecasts. They need a range with both ends.
class CRPBudget : public virtual CRPSortableSummary {
public:
    explicit CRPBudget(ReportDefTag* report);
    // Overridden rather than added, so that a check made through a CReportProperties reference
    // applies the budget's rule too.
    std::int32_t ValidateDate(const DateType32& date) const override;
    std::int32_t ValidateDateRange(const std::int8_t& range) const override;

    const bool& GetShowActuals() const { return showActuals_; }
    // Actuals are kept in a member of this class, while the difference and the percentage below
    // are flags in columns_. Hence this setter cannot forward to SetColumn as they do.
    std::int32_t SetShowActuals(const bool& on, CBFunctor0 caller = {});
    const bool& GetShowBudgetDifference() const { return columns_.overBudget; }
    std::int32_t SetShowBudgetDifference(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::overBudget, on);
    }
    const bool& GetShowPctOfBudget() const { return columns_.pctOfBudget; }
    std::int32_t SetShowPctOfBudget(const bool& on, CBFunctor0 = {}) {
        return SetColumn(&CompareColTag::pctOfBudget, on);
    }
    // Rows and columns without a budget are left out.
    const bool& GetShowOnlyBudgetedRows() const { return showOnlyBudgetedRows_; }
    std::int32_t SetShowOnlyBudgetedRows(const bool& on, CBFunctor0 caller = {});

private:
    bool showActuals_ = false;
    bool showOnlyBudgetedRows_ = false;
};

// Derives from CReportProperties directly and so has neither a sort order nor comparison columns.
class CRPCashFlowForecast : public virtual CReportProperties {
public:
    explicit CRPCashFlowForecast(ReportDefTag* report);

    const int& GetDelayReceiptsDays() const { return delayReceiptsDays_; }  // customers pay that much later
    std::int32_t SetDelayReceiptsDays(const int& days, CBFunctor0 caller = {});
    BinderPtr DelayReceiptsDaysBinder();

private:
    // In whole days; 0 is no delay.
    int delayReceiptsDays_ = 0;
};
