// Whether a value is among a few that are named where it is asked.
#pragma once
#include <algorithm>
#include <initializer_list>
#include <type_traits>

namespace Util {

template <class T>
constexpr bool IsOneOf(T value, std::initializer_list<std::type_identity_t<T>> choices) {
    return std::ranges::find(choices, value) != choices.end();
}

}  // namespace Util
