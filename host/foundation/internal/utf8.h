// Walking through UTF-8 texts character by character.
#pragma once

#include <string>
#include <string_view>

namespace utf8 {

inline constexpr char32_t kLastCharacter = 0x10FFFF;

// Whether a character begins at this byte.
inline bool IsStart(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) != 0x80; }

// The next character of `text`, which must not be at its end; moves `at` behind it. A damaged byte is
// answered as a number above all characters, so that damaged texts still have an order.
char32_t Next(std::string_view text, std::size_t& at);

// The character without its case.
char32_t Fold(char32_t character);

void Append(std::string& text, char32_t character);

// The greatest border of characters that is not behind `at`.
std::size_t BorderBefore(std::string_view text, std::size_t at);

}  // namespace utf8
