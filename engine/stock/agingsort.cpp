#include "engine/stock/agingsort.h"

#include "engine/axes/dateutils.h"
#include "host/lists/taxlines.h"

// From the aging date back in steps of the interval, the last step as long as the report's last column.
CAgingDateSort::CAgingDateSort(ReportDefTag* report, std::int32_t keyComponent, std::int32_t keyField,
                               bool isDescending)
    : CSort(keyComponent, keyField, isDescending) {
    constexpr int kUsualInterval = 30;
    const int interval = report->agingInterval < 1 ? kUsualInterval : report->agingInterval;
    const int through = std::max(report->agingThrough, 0);
    DateType32 start = RptAgingDate(report);
    buckets.emplace_back(start, HighDate());
    for (int day = 1; day <= through; day += interval) {
        const int length = std::min(interval, through - day + 1);
        const DateType32 end = DateSub(start, 1);
        start = DateSub(start, length);
        buckets.emplace_back(start, end);
    }
    buckets.emplace_back(LowDate(), DateSub(start, 1));
}

std::int16_t CAgingDateSort::GetAgingBucket(DateType32 date) const {
    const auto found = std::ranges::find_if(
        buckets, [&](const auto& bucket) { return bucket.first <= date && date <= bucket.second; });
    return std::int16_t(found - buckets.begin());
}

int CAgingDateSort::Compare(const void* a, const void* b) const {
    const int first = GetAgingBucket(SortKeyGet<DateType32>(a)),
              second = GetAgingBucket(SortKeyGet<DateType32>(b));
    return Directed(first < second ? -1 : first > second);
}

int CPositiveBalTypeSort::Compare(const void* a, const void* b) const {
    constexpr int kValuesOnly = 1;
    return Directed(
        BalPickyCompare(BalAbs(SortKeyGet<BalType>(a)), BalAbs(SortKeyGet<BalType>(b)), kValuesOnly));
}

int CTaxLineSort::Compare(const void* a, const void* b) const {
    const auto text = [](const void* key) {
        return GetTaxIDPtr()->GetTaxString(SortKeyGet<std::int16_t>(key));
    };
    return Directed(GlueCompare(text(a), text(b)));
}

int CompareCodeNames(int names, const void* a, const void* b) {
    const auto name = [&](const void* key) {
        const auto code = SortKeyGet<std::int32_t>(key);
        return code == 0 ? TString() : GetIndStringC(GetWZListsInstance(), names, code);
    };
    return GlueCompare(name(a), name(b));
}
