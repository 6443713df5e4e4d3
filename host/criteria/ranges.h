// Whether a value lies in what a filter asks for.
#pragma once
#include "host/criteria/memfilters.h"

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
