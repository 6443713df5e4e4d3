// The second date range of audit trails and payroll liabilities, as options of their Display pages.
#pragma once
#include "ui/customise/displaypage.h"
#include "ui/properties/datedproperties.h"

namespace pageoptions {

inline constexpr Option kEnteredModified[] = {
    Shown<&CRPAuditTrail::EnteredModifiedDateRangeBinder>({displayobjects::kEnteredDates}, AllDateRanges),
    Shown<&CRPAuditTrail::EnteredModifiedFromDateBinder>({displayobjects::kEnteredFrom}),
    Shown<&CRPAuditTrail::EnteredModifiedToDateBinder>({displayobjects::kEnteredTo}),
    Reverted<&CRPAuditTrail::GetEnteredModifiedDateCrit, &CRPAuditTrail::SetEnteredModifiedDateCrit>(),
};

inline constexpr Option kPaidThrough[] = {
    Shown<&CRPPayrollLiabilities::PaidThroughDateRangeBinder>({displayobjects::kPaidDates}, AllDateRanges),
    Shown<&CRPPayrollLiabilities::PaidThroughFromDateBinder>({displayobjects::kPaidFrom}),
    Shown<&CRPPayrollLiabilities::PaidThroughToDateBinder>({displayobjects::kPaidTo}),
    Reverted<&CRPPayrollLiabilities::GetPaidThroughDateCrit,
             &CRPPayrollLiabilities::SetPaidThroughDateCrit>(),
};

}  // namespace pageoptions
