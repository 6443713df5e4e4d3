// Whether a value lies in what a filter asks for.
#pragma once
#include "host/criteria/memfilters.h"
#include "host/criteria/txcritedit.h"

template <class T>
bool Fits(const T& value, const T& first, const T& second, FilterMode mode) {
    switch (mode) {
        case FilterMode::Equal:
            return !(value < first) && !(first < value);
        case FilterMode::AtMost:
            return !(first < value);
        case FilterMode::AtLeast:
            return !(value < first);
        case FilterMode::Below:
            return value < first;
        case FilterMode::Between:
            return !(value < first) && !(second < value);
        default:
            return true;
    }
}

bool LiesIn(DateCritTag range, DateType32 date);  // no date lies only in "all"

// What the user has chosen, without what follows from it anew each day: the dates of named ranges, and the
// day up to which is aged. Two reports with the same choices may show different days.
DateCritTag AsChosen(DateCritTag range);
TCritEditTag AsChosen(const TCritEditTag& filter);
