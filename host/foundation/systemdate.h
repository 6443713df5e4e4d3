// Another day as today, for what is made up for later: a report that was due yesterday is yesterday's.
#pragma once

#include "host/foundation/dates.h"

class AsOfDay {  // ends with the object
public:
    explicit AsOfDay(DateType32 today);
    ~AsOfDay();
    AsOfDay(const AsOfDay&) = delete;
    AsOfDay& operator=(const AsOfDay&) = delete;

private:
    DateType32 former;
};
