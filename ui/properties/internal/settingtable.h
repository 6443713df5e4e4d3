// Tables of settings: the pairs of getter and setter that are copied and compared one after another.
#pragma once
#include "host/criteria/ranges.h"
#include "ui/properties/reportproperties.h"

namespace properties {

template <class Owner, class T>
struct Setting {
    const T& (Owner::*get)() const;
    std::int32_t (Owner::*set)(const T& value, CBFunctor0 caller);
};

template <class T>
bool AreEqual(const T& a, const T& b) {
    return a == b;
}
// Nobody has changed a report by looking at it on another day.
inline bool AreEqual(const DateCritTag& a, const DateCritTag& b) { return AsChosen(a) == AsChosen(b); }
inline bool AreEqual(const CTCritEditWrapper& a, const CTCritEditWrapper& b) {
    return AsChosen(*a) == AsChosen(*b);
}

// Each value goes through its setter: a refused one leaves the old value.
template <class Owner, class Table>
void CopySettings(Owner& to, const Owner& from, const Table& table) {
    std::apply([&](const auto&... setting) { ((to.*setting.set)((from.*setting.get)(), {}), ...); }, table);
}

template <class Owner, class Table>
bool HaveEqualSettings(const Owner& a, const Owner& b, const Table& table) {
    return std::apply(
        [&](const auto&... setting) { return (AreEqual((a.*setting.get)(), (b.*setting.get)()) && ...); },
        table);
}

// What a family's class adds; an object of another family has none of it.
template <class Family, class AreEqual, class Copy>
auto Own(AreEqual areEqual, Copy copy) {
    return FamilySettings{[=](const CReportProperties& a, const CReportProperties& b) {
                              const auto* same = dynamic_cast<const Family*>(&b);
                              return same && std::invoke(areEqual, dynamic_cast<const Family&>(a), *same);
                          },
                          [=](CReportProperties& to, const CReportProperties& from) {
                              const auto* same = dynamic_cast<const Family*>(&from);
                              if (same) std::invoke(copy, dynamic_cast<Family&>(to), *same);
                          }};
}

template <class Family, class Table>
auto Own(const Table& table) {
    return Own<Family>(
        [&table = table](const Family& a, const Family& b) { return HaveEqualSettings(a, b, table); },
        [&table = table](Family& to, const Family& from) { CopySettings(to, from, table); });
}

}  // namespace properties
