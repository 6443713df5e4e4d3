// Sets of numbers and orders made of several conditions.
#pragma once

#include "host/foundation/status.h"

// One bit for each record number of a list or item of a pick list.
class WZBitMapTag {
public:
    explicit WZBitMapTag(std::size_t size = 0);  // all clear. Lists: record count + 1
    std::size_t Size() const;

    // Outside the size: no effect, false.
    void Set(std::size_t bit);
    void Clear(std::size_t bit);
    bool Test(std::size_t bit) const;

    void SetAll();
    void ClearAll();
    std::size_t Count() const;
    std::size_t First(std::size_t from = 0) const;  // the next set bit, Util::npos = none
    bool operator==(const WZBitMapTag&) const = default;

private:
    std::vector<bool> bits;
};

void InitBitMap(WZBitMapTag& map, std::size_t size);  // empties it
std::size_t CountBitsInMap(const WZBitMapTag& map);
std::size_t GetBitMapSize(const WZBitMapTag& map);

namespace Util {

template <class T>
struct SortCondition {
    virtual ~SortCondition() = default;
    virtual int Compare(const T& a, const T& b) const = 0;  // negative: a comes first
};

// An order made of conditions: the first answer other than 0 decides. Usable with std::stable_sort.
template <class T>
class SortSpec {
public:
    void AddSortCondition(std::unique_ptr<SortCondition<T>> condition) {  // null: logged, ignored
        if (Ops::Verify(condition != nullptr, "condition != nullptr"))
            conditions.push_back(std::move(condition));
    }
    bool IsLessThan(const T& a, const T& b) const {
        for (const auto& condition : conditions)
            if (const int order = condition->Compare(a, b); order != 0) return order < 0;
        return false;
    }

private:
    std::vector<std::unique_ptr<SortCondition<T>>> conditions;
};

}  // namespace Util
