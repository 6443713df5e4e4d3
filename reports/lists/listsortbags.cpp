#include "reports/lists/listsortbags.h"

#include "engine/definitions/ddm.h"
#include "engine/stock/agingsort.h"
#include "host/shell/reporttypes.h"
#include "reports/lists/internal/listfields.h"

using namespace listfields;
using enum ComponentType;

namespace {

template <class Sort>
std::unique_ptr<CSort> SortOf(const DictEntryTag& entry, bool descending) {
    return std::make_unique<Sort>(std::int32_t(entry.component), entry.field, descending);
}

std::unique_ptr<CListReportSortBag> BagOfType(StandardReportType type) {
    if (type == rpt::kPayrollItemListing) return std::make_unique<CPayrollListReportSortBag>();
    if (type >= rpt::kTimeSummary1 && type <= rpt::kLastJobTimeReport)
        return std::make_unique<CTqvListReportSortBag>();
    return std::make_unique<CListReportSortBag>();
}

}  // namespace

std::unique_ptr<CSort> CListReportSortBag::CreateSort(const DictEntryTag& entry, ComponentType component,
                                                      bool descending) {
    if (component == Own && entry.field == account::kTaxLine &&
        HasProperty(report_->stdReportType, DDM::ReportKeyTag::SortsTaxLines))
        return SortOf<CTaxLineSort>(entry, descending);
    return CSortBag::CreateSort(entry, component, descending);
}

std::unique_ptr<CSort> CPayrollListReportSortBag::CreateSort(const DictEntryTag& entry,
                                                             ComponentType component, bool descending) {
    if (component != Payroll) return CListReportSortBag::CreateSort(entry, component, descending);
    switch (entry.field) {
        case payitem::kAmount:
        case payitem::kAnnualLimit:
            return SortOf<CPositiveBalTypeSort>(entry, descending);
        case payitem::kTaxTracking:
            return SortOf<CW2TrackingSort>(entry, descending);
        case payitem::kPaymentSchedule:
            return SortOf<PaymentScheduleSort>(entry, descending);
        default:
            return CListReportSortBag::CreateSort(entry, component, descending);
    }
}

std::unique_ptr<CSort> CTqvListReportSortBag::CreateSort(const DictEntryTag& entry, ComponentType component,
                                                         bool descending) {
    if (component == Job && entry.field == job::kJobStatus) return SortOf<CJobStatusSort>(entry, descending);
    return CListReportSortBag::CreateSort(entry, component, descending);
}

std::unique_ptr<CListReportSortBag> MakeListSortBag(ListReportDefTag* report) {
    const CListReportSortInfo* sort = report->pListReportSort.get();
    const bool ofUnits = report->stdReportType == rpt::kUnitSetsWithRelatedUnits;
    if (!sort || (sort->useDefault && !ofUnits)) return nullptr;
    std::unique_ptr<CListReportSortBag> bag = BagOfType(report->stdReportType);
    bag->SetReport(report);
    const auto sortBy = [&](ComponentType component, int field, bool descending) {
        InitializeSortBag(*bag, field, component, report->listType, report->listSubtype, descending);
    };
    if (sort->useDefault) {
        sortBy(Own, unit::kUnitSet, sort->descending);
        sortBy(Own, unit::kSize, false);
    } else if (ofUnits && sort->component == Own && sort->field == unit::kRelatedQuantity) {
        sortBy(Own, unit::kSize, sort->descending);  // "12 ea" is a text, which would come before "6 ea"
    } else {
        sortBy(sort->component, sort->field, sort->descending);
    }
    return bag;
}
