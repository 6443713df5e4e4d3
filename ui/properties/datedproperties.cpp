/*
 * Keeps a second date range equal in the settings, the report and its filter, and words the
 * default subtitles of audit trails. A setter has its owner validate the value, changes the range
 * and calls Changed, which sends the range through the owner's SetTCritEdit, writes it to the
 * report and tells the listeners. The owners override SetTCritEdit to read the range back from the
 * filter, so a filter set from outside arrives too. They also override SetCalendarType, and in
 * both the base class must accept the value before the range follows.
 */
#include "ui/properties/datedproperties.h"

#include "engine/axes/dateutils.h"
#include "host/foundation/stringresources.h"
#include "ui/properties/bindings.h"
#include "ui/properties/internal/settingtable.h"

using properties::Setting;

namespace {

constexpr int kSubtitles = 25300, kBooksClosed = 1, kBooksOpen = 2, kEnteredModified = 5;
constexpr std::uint16_t kSubtitleWords = 1, kOnlyTheEnd = 8;

constexpr std::tuple kAuditTrail = {
    Setting{&CRPAuditTrail::GetEnteredModifiedDateCrit, &CRPAuditTrail::SetEnteredModifiedDateCrit},
    Setting{&CRPAuditTrail::GetShowDeletedTransactions, &CRPAuditTrail::SetShowDeletedTransactions},
};
constexpr std::tuple kPayrollLiabilities = {
    Setting{&CRPPayrollLiabilities::GetPaidThroughDateCrit, &CRPPayrollLiabilities::SetPaidThroughDateCrit},
};

}  // namespace

// The two member pointers select the fields, which lets one class serve both the entered and the
// paid through dates. The owner's CReportProperties part must already be built, since its report
// is read here; without a report the range keeps its default.
SecondDateRange::SecondDateRange(CReportProperties& owner, DateCritTag ReportDefValues::*inReport,
                                 DateCritTag TCritEditTag::*inFilter)
    : owner_(owner), inReport_(inReport), inFilter_(inFilter) {
    if (const ReportDefTag* report = owner.GetReportHandle()) dates_ = report->*inReport;
}

// The filter takes the range over, and with it the report; then the listeners hear of it.
void SecondDateRange::Changed(const CSimpleAdvisorSite& changed, const CBFunctor0& caller) {
    // The dates must already be in dates_ at this point. The owner's SetTCritEdit comes back to
    // TakeFromFilter, which would otherwise fetch the old range from the filter.
    CTCritEditWrapper filter = owner_.GetTCritEdit();
    (*filter).*inFilter_ = dates_;
    owner_.SetTCritEdit(filter);
    if (ReportDefTag* report = owner_.GetReportHandle()) {
        report->*inReport_ = dates_;
        SetDateInRptCrit(report, report->dateCrit);
    }
    // One change can touch the other parts: a new range moves both dates, and a new date makes the
    // range custom. So all four sites are told, and the caller is spared only at the site it
    // changed itself.
    for (const CSimpleAdvisorSite* site : {&critSite, &rangeSite, &fromSite, &toSite})
        site == &changed ? site->AdviseAllExcept(caller) : site->AdviseAll();
}

// A refused value returns before anything is assigned, so the range, the filter and the listeners
// stay untouched. The other setters with a status keep to the same order.
std::int32_t SecondDateRange::SetCrit(const DateCritTag& dates, const CBFunctor0& caller) {
    const std::int32_t status = owner_.ValidateDateCrit(dates);
    if (status < 0) return status;
    dates_ = dates;
    Changed(critSite, caller);
    return status;
}

std::int32_t SecondDateRange::SetRange(std::int8_t range, const CBFunctor0& caller) {
    const std::int32_t status = owner_.ValidateDateRange(range);
    if (status < 0) return status;
    dates_.range = range;
    // Runs after the new range is in the record, because it works from that record, and before
    // Changed, so that the filter and the report receive the expanded form.
    ExpandDateCrit(&dates_);
    Changed(rangeSite, caller);
    return status;
}

std::int32_t SecondDateRange::SetFrom(DateType32 date, const CBFunctor0& caller) {
    const std::int32_t status = owner_.ValidateDate(date);
    if (status < 0) return status;
    dates_.from = date;
    // A date chosen by itself no longer follows from a named range, so the old name must not stay
    // beside it.
    dates_.range = kCustomRange;
    Changed(fromSite, caller);
    return status;
}

std::int32_t SecondDateRange::SetTo(DateType32 date, const CBFunctor0& caller) {
    const std::int32_t status = owner_.ValidateDate(date);
    if (status < 0) return status;
    dates_.to = date;
    dates_.range = kCustomRange;
    Changed(toSite, caller);
    return status;
}

// There is no check here; the owners call it only after their base class has accepted the
// calendar. The empty caller means that no particular listener is spared.
void SecondDateRange::SetCalendar(CalendarTypeTag calendar) {
    dates_.calendar = std::uint8_t(calendar);
    ExpandDateCrit(&dates_);
    Changed(critSite, {});
}

// Copies and does nothing more. A call to Changed from here would set the filter again, which
// leads back here without end.
void SecondDateRange::TakeFromFilter() { dates_ = (*owner_.GetTCritEdit()).*inFilter_; }

CRPAuditTrail::CRPAuditTrail(ReportDefTag* report)
    : CReportProperties(report),
      CRPTransaction(report),
      range_(*this, &ReportDefTag::enteredDateCrit, &TCritEditTag::enteredDateCrit) {
    own_.push_back(properties::Own<CRPAuditTrail>(kAuditTrail));
    if (!report) return;
    showDeleted_ = report->bits.Has(RptBit::ShowDeletedTransactions);
    // Null serves here, because range_ has already loaded its dates from the report. Settings
    // without a report return earlier and get no default subtitle from this class.
    UpdateDefaultSubtitle(nullptr);
}

void CRPAuditTrail::UpdateDefaultSubtitle(const ReportDefTag* report) {
    const DateCritTag& dates = report ? report->enteredDateCrit : range_.Get();
    const TString words = DateRangeFormat(dates.from, dates.to, kSubtitleWords);
    const TString pattern = GetIndStringC(HINSTANCE::Engine, kSubtitles, kEnteredModified);
    // If the pattern cannot be loaded, the subtitle set before stays.
    if (!pattern.IsEmpty()) SetDefaultSubtitle(ParamString(pattern, {words}));
}

std::int32_t CRPAuditTrail::SetCalendarType(const CalendarTypeTag& calendar, CBFunctor0 caller) {
    const std::int32_t status = CReportProperties::SetCalendarType(calendar, caller);
    if (status >= 0) range_.SetCalendar(calendar);
    return status;
}

std::int32_t CRPAuditTrail::SetTCritEdit(const CTCritEditWrapper& filter, CBFunctor0 caller) {
    const std::int32_t status = CReportProperties::SetTCritEdit(filter, caller);
    if (status >= 0) range_.TakeFromFilter();
    return status;
}

std::int32_t CRPAuditTrail::SetShowDeletedTransactions(const bool& on, CBFunctor0) {
    // Sets the member and the bit in the report together.
    return StoreFlag(showDeleted_, on, &ReportDefTag::bits, RptBit::ShowDeletedTransactions);
}

CReportProperties::BinderPtr CRPAuditTrail::EnteredModifiedDateRangeBinder() {
    using S = CRPAuditTrail;
    return properties::Bind(this, &S::GetEnteredModifiedDateRange, &S::SetEnteredModifiedDateRange,
                            &S::ValidateDateRange, &S::AdviseEnteredModifiedDateRange,
                            &S::UnadviseEnteredModifiedDateRange);
}

CReportProperties::BinderPtr CRPAuditTrail::EnteredModifiedFromDateBinder() {
    using S = CRPAuditTrail;
    return properties::Bind(this, &S::GetEnteredModifiedFromDate, &S::SetEnteredModifiedFromDate,
                            &S::ValidateDate, &S::AdviseEnteredModifiedFromDate,
                            &S::UnadviseEnteredModifiedFromDate);
}

CReportProperties::BinderPtr CRPAuditTrail::EnteredModifiedToDateBinder() {
    using S = CRPAuditTrail;
    // Getter and setter are virtual, and a call through a member pointer still finds the override.
    // On a closing date audit trail this field therefore shows an unlimited end as empty.
    return properties::Bind(this, &S::GetEnteredModifiedToDate, &S::SetEnteredModifiedToDate,
                            &S::ValidateDate, &S::AdviseEnteredModifiedToDate,
                            &S::UnadviseEnteredModifiedToDate);
}

CReportProperties::BinderPtr CRPAuditTrail::ShowDeletedTransactionsBinder() {
    using S = CRPAuditTrail;
    // No validator and no listeners are given, so Bind passes empty functors for them.
    return properties::Bind(this, &S::GetShowDeletedTransactions, &S::SetShowDeletedTransactions);
}

CRPClosingDateAuditTrail::CRPClosingDateAuditTrail(ReportDefTag* report)
    : CReportProperties(report), CRPTransaction(report), CRPAuditTrail(report) {
    // The closing date is the end of the report's main range, not of the entered range, and is
    // taken once, here. The subtitle set next replaces the one the CRPAuditTrail constructor made
    // from the entered range.
    if (report) closingDate_ = report->dateCrit.to;
    UpdateDefaultSubtitle();
}

const DateType32& CRPClosingDateAuditTrail::GetEnteredModifiedToDate() const {
    // The function returns a reference, so the empty date must outlive the call.
    static const DateType32 noLimit;
    const DateType32& to = CRPAuditTrail::GetEnteredModifiedToDate();
    return to.IsHigh() ? noLimit : to;
}

std::int32_t CRPClosingDateAuditTrail::SetEnteredModifiedToDate(const DateType32& date, CBFunctor0 caller) {
    // The reverse of the getter: an empty date is stored as the highest one, so the filter always
    // compares against a real end. Clearing the field thus stores HighDate(), and reading it gives
    // an empty date again.
    return CRPAuditTrail::SetEnteredModifiedToDate(date.IsZero() ? HighDate() : date, caller);
}

void CRPClosingDateAuditTrail::UpdateDefaultSubtitle() {
    // The start is left empty because the flags, 1 | 8 = 9, ask for the end alone.
    const TString day = DateRangeFormat({}, closingDate_, kSubtitleWords | kOnlyTheEnd);
    // A zero closing date means that the books were never closed, which has a text of its own.
    const int entry = closingDate_.IsZero() ? kBooksOpen : kBooksClosed;
    const TString subtitle = ParamString(GetIndStringC(HINSTANCE::Engine, kSubtitles, entry), {day});
    if (!subtitle.IsEmpty()) SetDefaultSubtitle(subtitle);
}

// Needs no test for a null report, since range_ makes that test itself.
CRPPayrollLiabilities::CRPPayrollLiabilities(ReportDefTag* report)
    : CReportProperties(report),
      range_(*this, &ReportDefTag::paidThruDateCrit, &TCritEditTag::paidThruDateCrit) {
    own_.push_back(properties::Own<CRPPayrollLiabilities>(kPayrollLiabilities));
}

std::int32_t CRPPayrollLiabilities::SetCalendarType(const CalendarTypeTag& calendar, CBFunctor0 caller) {
    const std::int32_t status = CReportProperties::SetCalendarType(calendar, caller);
    if (status >= 0) range_.SetCalendar(calendar);
    return status;
}

std::int32_t CRPPayrollLiabilities::SetTCritEdit(const CTCritEditWrapper& filter, CBFunctor0 caller) {
    const std::int32_t status = CReportProperties::SetTCritEdit(filter, caller);
    if (status >= 0) range_.TakeFromFilter();
    return status;
}

CReportProperties::BinderPtr CRPPayrollLiabilities::PaidThroughDateRangeBinder() {
    using S = CRPPayrollLiabilities;
    return properties::Bind(this, &S::GetPaidThroughDateRange, &S::SetPaidThroughDateRange,
                            &S::ValidateDateRange, &S::AdvisePaidThroughDateRange,
                            &S::UnadvisePaidThroughDateRange);
}

CReportProperties::BinderPtr CRPPayrollLiabilities::PaidThroughFromDateBinder() {
    using S = CRPPayrollLiabilities;
    return properties::Bind(this, &S::GetPaidThroughFromDate, &S::SetPaidThroughFromDate, &S::ValidateDate,
                            &S::AdvisePaidThroughFromDate, &S::UnadvisePaidThroughFromDate);
}

CReportProperties::BinderPtr CRPPayrollLiabilities::PaidThroughToDateBinder() {
    using S = CRPPayrollLiabilities;
    return properties::Bind(this, &S::GetPaidThroughToDate, &S::SetPaidThroughToDate, &S::ValidateDate,
                            &S::AdvisePaidThroughToDate, &S::UnadvisePaidThroughToDate);
}

// As the most derived class it must hand the report to each virtual base, including those it
// reaches only through CRPSummary.
CRPPayrollLiabilitiesSummary::CRPPayrollLiabilitiesSummary(ReportDefTag* report)
    : CReportProperties(report),
      CRPPayrollLiabilities(report),
      CRPSortableSummary(report),
      CRPBalanceSheetSummary(report),
      CRPSummary(report) {}

CRPPayrollLiabilitiesDetail::CRPPayrollLiabilitiesDetail(ReportDefTag* report)
    : CReportProperties(report), CRPPayrollLiabilities(report), CRPTransaction(report) {}
