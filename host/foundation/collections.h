#pragma once
#include "host/foundation/texts.h"
// one bit for each record number of a list or item of a pick list; copyable
class WZBitMapTag {
public:
    explicit WZBitMapTag(std::size_t size = 0);  // all clear. Lists: record count + 1
    std::size_t Size() const;
    // outside the size: no effect, false
    void Set(std::size_t);
    void Clear(std::size_t);
    bool Test(std::size_t) const;
    void SetAll();
    void ClearAll();
    std::size_t Count() const;
    std::size_t First(std::size_t from = 0) const;  // next set bit, Util::npos = none
    bool operator==(const WZBitMapTag&) const = default;
};
void InitBitMap(WZBitMapTag&, std::size_t size);  // empties it
std::size_t CountBitsInMap(const WZBitMapTag&);
std::size_t GetBitMapSize(const WZBitMapTag&);

namespace Util {
template <class T>
struct SortCondition {
    virtual ~SortCondition() = default;
    virtual int Compare(const T& a, const T& b) const = 0;
};
template <class T>
class SortSpec {  // first answer other than 0 decides
public:
    void AddSortCondition(std::unique_ptr<SortCondition<T>>);  // null: logged, ignored
    bool IsLessThan(const T& a, const T& b) const;             // usable with std::stable_sort
};
}  // namespace Util
