// Texts that are written for programs, in files and commands: keys and plain numbers.
#pragma once
#include <charconv>
#include <cmath>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

// Only A to Z change.
inline std::string AsciiLower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c + ('a' - 'A'));
    return lower;
}

// For terminals, which take control characters for orders: "?" in place of each, also of those above 127.
inline std::string Printable(std::string_view text) {
    std::string printable;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const auto byte = static_cast<unsigned char>(text[i]);
        const auto next = static_cast<unsigned char>(i + 1 < text.size() ? text[i + 1] : 0);
        const bool isLong = byte == 0xC2 && next >= 0x80 && next < 0xA0;
        printable += isLong || (byte < ' ' && byte != '\t') || byte == 127 ? '?' : text[i];
        i += isLong;
    }
    return printable;
}

// The number that the text begins with, else `absent`.
inline int LeadingNumber(std::string_view text, int absent = 0) {
    int number = absent;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// None unless all of the text is a number that fits.
template <class Number = int>
std::optional<Number> NumberIn(std::string_view text) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    if constexpr (std::is_floating_point_v<Number>) {
        if (!std::isfinite(number)) return std::nullopt;  // "nan" and "inf" are read as numbers, too
    }
    return number;
}
