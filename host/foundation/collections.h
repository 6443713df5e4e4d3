// Sets of numbers.
#pragma once

#include "host/foundation/status.h"

// One bit for each record number of a list or item of a pick list.
class WZBitMapTag {
public:
    explicit WZBitMapTag(std::size_t size = 0);  // all clear. Lists: record count + 1

    // Outside the size: no effect.
    void Set(std::size_t bit);
    void Clear(std::size_t bit);

    std::size_t Count() const;
    std::size_t First(std::size_t from = 0) const;  // the next set bit, Util::npos = none
    bool operator==(const WZBitMapTag&) const = default;

private:
    std::vector<bool> bits;
};
