#include "host/foundation/internal/utf8.h"

#include <QtCore/QChar>

namespace utf8 {
namespace {

int TrailBytes(unsigned char first) {
    if (first >= 0xC2 && first <= 0xDF) return 1;
    if (first >= 0xE0 && first <= 0xEF) return 2;
    if (first >= 0xF0 && first <= 0xF4) return 3;
    return 0;
}

}  // namespace

char32_t Next(std::string_view text, std::size_t& at) {
    const auto first = static_cast<unsigned char>(text[at++]);
    if (first < 0x80) return first;
    const int trail = TrailBytes(first);
    const char32_t damaged = kLastCharacter + first;
    if (trail == 0 || at + static_cast<std::size_t>(trail) > text.size()) return damaged;
    char32_t character = first & (0x3F >> trail);
    for (int i = 0; i < trail; ++i) {
        const char next = text[at + static_cast<std::size_t>(i)];
        if (IsStart(next)) return damaged;
        character = character << 6 | (static_cast<unsigned char>(next) & 0x3F);
    }
    at += static_cast<std::size_t>(trail);
    return character;
}

char32_t Fold(char32_t character) {
    if (character < 0x80) return character >= 'A' && character <= 'Z' ? character + ('a' - 'A') : character;
    return character > kLastCharacter ? character : QChar::toCaseFolded(character);
}

void Append(std::string& text, char32_t character) {
    const auto put = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (character < 0x80) {
        put(character);
    } else if (character < 0x800) {
        put(0xC0 | character >> 6);
        put(0x80 | (character & 0x3F));
    } else if (character < 0x10000) {
        put(0xE0 | character >> 12);
        put(0x80 | (character >> 6 & 0x3F));
        put(0x80 | (character & 0x3F));
    } else if (character <= kLastCharacter) {
        put(0xF0 | character >> 18);
        put(0x80 | (character >> 12 & 0x3F));
        put(0x80 | (character >> 6 & 0x3F));
        put(0x80 | (character & 0x3F));
    }
}

std::size_t BorderBefore(std::string_view text, std::size_t at) {
    if (at >= text.size()) return text.size();
    std::size_t border = at;
    while (border > 0 && at - border < 4 && !IsStart(text[border])) --border;
    return IsStart(text[border]) ? border : at;
}

}  // namespace utf8
