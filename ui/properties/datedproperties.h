// Settings of reports with a second date range: audit trails (entered or last modified) and payroll
// liabilities (paid through). The range lives in the settings, in the report and in its filter; every change
// reaches all three.
#pragma once
#include "ui/properties/summaryproperties.h"
#include "ui/properties/transactionproperties.h"

// A date range held as a member by settings that need one besides the main range. Setters with a
// status return a negative one and change nothing when the owner refuses the value. An owner must
// override SetTCritEdit and call TakeFromFilter there, or a filter set from outside leaves this
// copy behind.
class SecondDateRange {
public:
    SecondDateRange(CReportProperties& owner, DateCritTag ReportDefValues::*inReport,
                    DateCritTag TCritEditTag::*inFilter);
    SecondDateRange(const SecondDateRange&) = delete;  // it belongs to its owner
    // A reference to the live range: what it shows changes with the next setter, so copy it to
    // keep an old value.
    const DateCritTag& Get() const { return dates_; }
    std::int32_t SetCrit(const DateCritTag& dates, const CBFunctor0& caller);
    std::int32_t SetRange(std::int8_t range, const CBFunctor0& caller);
    // Setting either end also turns the range into a custom one.
    std::int32_t SetFrom(DateType32 date, const CBFunctor0& caller);
    std::int32_t SetTo(DateType32 date, const CBFunctor0& caller);
    // Expands the range anew under the given calendar, so its dates may move although no date was
    // set.
    void SetCalendar(CalendarTypeTag calendar);
    void TakeFromFilter();  // the filter was set

    // Listeners to the range as a whole; the three sites below serve its parts. A change made
    // through any setter is announced at all four.
    CSimpleAdvisorSite critSite;
    CSimpleAdvisorSite rangeSite;
    CSimpleAdvisorSite fromSite;
    CSimpleAdvisorSite toSite;

private:
    void Changed(const CSimpleAdvisorSite& changed, const CBFunctor0& caller);
    // Held by reference, so the owner must outlive the range; as a member of its owner it does.
    CReportProperties& owner_;
    DateCritTag ReportDefValues::*inReport_;
    DateCritTag TCritEditTag::*inFilter_;
    // The working copy that the getters return. Setters change it first and then carry it to the
    // filter and the report.
    DateCritTag dates_;
};

// Audit trails by the day on which transactions were entered or last modified. The default subtitle says the
// range.
class CRPAuditTrail : public virtual CRPTransaction {
public:
    // Accepts null; the range and the flag then keep their defaults.
    explicit CRPAuditTrail(ReportDefTag* report);
    std::int32_t SetCalendarType(const CalendarTypeTag& calendar, CBFunctor0 caller = {}) override;
    std::int32_t SetTCritEdit(const CTCritEditWrapper& filter, CBFunctor0 caller = {}) override;

    // Gives the stored range with the end as it is, so in a closing date audit trail without a
    // limit the end is the highest date here, not an empty one.
    const DateCritTag& GetEnteredModifiedDateCrit() const { return range_.Get(); }
    std::int32_t SetEnteredModifiedDateCrit(const DateCritTag& dates, CBFunctor0 caller = {}) {
        return range_.SetCrit(dates, caller);
    }
    void AdviseEnteredModifiedDateCrit(CBFunctor0 listener) { range_.critSite.Advise(listener); }
    void UnadviseEnteredModifiedDateCrit(CBFunctor0 listener) { range_.critSite.Unadvise(listener); }
    // Returned by reference into the range, as the binders expect getters of this form.
    const std::int8_t& GetEnteredModifiedDateRange() const { return range_.Get().range; }
    std::int32_t SetEnteredModifiedDateRange(const std::int8_t& range, CBFunctor0 caller = {}) {
        return range_.SetRange(range, caller);
    }
    void AdviseEnteredModifiedDateRange(CBFunctor0 listener) { range_.rangeSite.Advise(listener); }
    void UnadviseEnteredModifiedDateRange(CBFunctor0 listener) { range_.rangeSite.Unadvise(listener); }
    const DateType32& GetEnteredModifiedFromDate() const { return range_.Get().from; }
    std::int32_t SetEnteredModifiedFromDate(const DateType32& date, CBFunctor0 caller = {}) {
        return range_.SetFrom(date, caller);
    }
    void AdviseEnteredModifiedFromDate(CBFunctor0 listener) { range_.fromSite.Advise(listener); }
    void UnadviseEnteredModifiedFromDate(CBFunctor0 listener) { range_.fromSite.Unadvise(listener); }
    // Virtual, as is its setter, so that a derived trail can present the end differently from how
    // it is stored.
    virtual const DateType32& GetEnteredModifiedToDate() const { return range_.Get().to; }
    virtual std::int32_t SetEnteredModifiedToDate(const DateType32& date, CBFunctor0 caller = {}) {
        return range_.SetTo(date, caller);
    }
    void AdviseEnteredModifiedToDate(CBFunctor0 listener) { range_.toSite.Advise(listener); }
    void UnadviseEnteredModifiedToDate(CBFunctor0 listener) { range_.toSite.Unadvise(listener); }

    const bool& GetShowDeletedTransactions() const { return showDeleted_; }
    std::int32_t SetShowDeletedTransactions(const bool& on, CBFunctor0 caller = {});
    // A report passed in is only read for its entered dates; the subtitle is set on these settings
    // either way.
    void UpdateDefaultSubtitle(const ReportDefTag* report);  // null: from the settings' own range

    BinderPtr EnteredModifiedDateRangeBinder();
    BinderPtr EnteredModifiedFromDateBinder();
    BinderPtr EnteredModifiedToDateBinder();
    BinderPtr ShowDeletedTransactionsBinder();

private:
    // Must be built with the owner already usable, which holds because the virtual bases are
    // constructed before the members.
    SecondDateRange range_;
    bool showDeleted_ = false;
};

// Exceptions after the closing date, which the default subtitle names. An empty end means no limit.
class CRPClosingDateAuditTrail : public virtual CRPAuditTrail {
public:
    explicit CRPClosingDateAuditTrail(ReportDefTag* report);
    const DateType32& GetEnteredModifiedToDate() const override;
    // Stores an empty date as the highest one and leaves validation and notification to the
    // inherited setter.
    std::int32_t SetEnteredModifiedToDate(const DateType32& date, CBFunctor0 caller = {}) override;
    // Not an override: it hides the inherited function of the same name, which takes a report. A
    // caller on this class who wants the inherited one must name CRPAuditTrail.
    void UpdateDefaultSubtitle();

private:
    // Set in the constructor and not updated when the main range changes later. Without a report
    // it keeps its default.
    DateType32 closingDate_;
};

// Derives straight from CReportProperties, so that both a summary and a transaction report can be
// built on it.
class CRPPayrollLiabilities : public virtual CReportProperties {
public:
    explicit CRPPayrollLiabilities(ReportDefTag* report);
    // Moves the paid through range to the new calendar along with the main one, but only if the
    // base class accepts it.
    std::int32_t SetCalendarType(const CalendarTypeTag& calendar, CBFunctor0 caller = {}) override;
    std::int32_t SetTCritEdit(const CTCritEditWrapper& filter, CBFunctor0 caller = {}) override;

    // The whole range, for copying it between settings; the getters below give its parts, which
    // the form fields bind to.
    const DateCritTag& GetPaidThroughDateCrit() const { return range_.Get(); }
    std::int32_t SetPaidThroughDateCrit(const DateCritTag& dates, CBFunctor0 caller = {}) {
        return range_.SetCrit(dates, caller);
    }
    void AdvisePaidThroughDateCrit(CBFunctor0 listener) { range_.critSite.Advise(listener); }
    void UnadvisePaidThroughDateCrit(CBFunctor0 listener) { range_.critSite.Unadvise(listener); }
    const std::int8_t& GetPaidThroughDateRange() const { return range_.Get().range; }
    std::int32_t SetPaidThroughDateRange(const std::int8_t& range, CBFunctor0 caller = {}) {
        return range_.SetRange(range, caller);
    }
    void AdvisePaidThroughDateRange(CBFunctor0 listener) { range_.rangeSite.Advise(listener); }
    void UnadvisePaidThroughDateRange(CBFunctor0 listener) { range_.rangeSite.Unadvise(listener); }
    const DateType32& GetPaidThroughFromDate() const { return range_.Get().from; }
    std::int32_t SetPaidThroughFromDate(const DateType32& date, CBFunctor0 caller = {}) {
        return range_.SetFrom(date, caller);
    }
    void AdvisePaidThroughFromDate(CBFunctor0 listener) { range_.fromSite.Advise(listener); }
    void UnadvisePaidThroughFromDate(CBFunctor0 listener) { range_.fromSite.Unadvise(listener); }
    const DateType32& GetPaidThroughToDate() const { return range_.Get().to; }
    // Unlike the closing date audit trail, an empty date is passed on as it is and not turned into
    // the highest one.
    std::int32_t SetPaidThroughToDate(const DateType32& date, CBFunctor0 caller = {}) {
        return range_.SetTo(date, caller);
    }
    void AdvisePaidThroughToDate(CBFunctor0 listener) { range_.toSite.Advise(listener); }
    void UnadvisePaidThroughToDate(CBFunctor0 listener) { range_.toSite.Unadvise(listener); }

    BinderPtr PaidThroughDateRangeBinder();
    BinderPtr PaidThroughFromDateBinder();
    BinderPtr PaidThroughToDateBinder();

private:
    // Loads itself from the report's paid through dates during construction.
    SecondDateRange range_;
};

// Virtual inheritance leaves one CReportProperties under both bases, so the paid through range and
// the summary settings share one report and one filter.
class CRPPayrollLiabilitiesSummary : public virtual CRPPayrollLiabilities, public virtual CRPSummary {
public:
    explicit CRPPayrollLiabilitiesSummary(ReportDefTag* report);
};

// The same joining with transaction settings: a filter set through either base reaches the one
// override of SetTCritEdit that updates the range.
class CRPPayrollLiabilitiesDetail : public virtual CRPPayrollLiabilities, public virtual CRPTransaction {
public:
    explicit CRPPayrollLiabilitiesDetail(ReportDefTag* report);
};
