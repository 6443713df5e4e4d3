// What the number of a report type is. The numbers themselves stand in reporttypes.h, which only those read
// who name one: a new type then compiles little anew.
#pragma once
#include <cstdint>
#include <initializer_list>

namespace WzEnumerations {
enum StandardReportType : std::uint32_t {};
}

namespace rpt {

using Type = WzEnumerations::StandardReportType;

constexpr bool IsOneOf(Type type, std::initializer_list<Type> types) {
    for (Type one : types) {
        if (one == type) return true;
    }
    return false;
}

// Those that every report's record begins with.
inline constexpr Type kCustomDetail{23}, kNoReportType{9999};

}  // namespace rpt
