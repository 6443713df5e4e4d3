// Sort keys whose order is not that of their stored value.
#pragma once
#include "engine/report/rptdef.h"
#include "host/criteria/sortbags.h"

// Dates by the aging bucket that they fall into: current first, then the older ones. Inside a bucket all
// dates are equal.
class CAgingDateSort : public CSort {
public:
    CAgingDateSort(ReportDefTag* report, std::int32_t keyComponent, std::int32_t keyField, bool isDescending);
    int Compare(const void* a, const void* b) const override;
    std::int16_t GetAgingBucket(DateType32 date) const;  // the number of buckets when none holds the date

private:
    std::vector<std::pair<DateType32, DateType32>> buckets;
};

// Amounts by their size alone.
class CPositiveBalTypeSort : public CSort {
public:
    using CSort::CSort;
    int Compare(const void* a, const void* b) const override;
};

// Lines of the income-tax form (i16) by their text.
class CTaxLineSort : public CSort {
public:
    using CSort::CSort;
    int Compare(const void* a, const void* b) const override;
};

// Codes (i32) by the names that the lists give them; `Names` is the block of those texts.
int CompareCodeNames(int names, const void* a, const void* b);
template <int Names>
class TCodeNameSort : public CSort {
public:
    using CSort::CSort;
    int Compare(const void* a, const void* b) const override {
        return Directed(CompareCodeNames(Names, a, b));
    }
};
using CJobStatusSort = TCodeNameSort<7104>;
using CW2TrackingSort = TCodeNameSort<7106>;
using PaymentScheduleSort = TCodeNameSort<7107>;
