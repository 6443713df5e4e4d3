// Texts: the one text type of the program, and what is done with texts everywhere.
//
// A text is UTF-8. Lengths and positions count bytes, so what Find answers fits Left and Mid; a cut that
// would fall inside a character moves back to where that character begins.
#pragma once

#include <algorithm>
#include <array>
#include <bitset>
#include <compare>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <source_location>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

enum class HINSTANCE : std::uint8_t;  // which module's resources: stringresources.h

namespace Util {

enum class CaseSensitivity : int { Ignore = 0, Exact = 1 };
inline constexpr std::size_t npos = static_cast<std::size_t>(-1);

// Copies share one buffer; who writes gets a buffer of its own.
class TString {
public:
    TString() = default;                       // empty; costs nothing
    TString(const char* text);                 // null = empty
    TString(const char* text, std::size_t n);  // at most n bytes; n = 0: the whole text
    TString(std::string_view text);
    TString(const std::string& text);

    const char* c_str() const;  // never null; good until this text changes or ends
    operator std::string_view() const;
    bool IsEmpty() const;
    std::size_t Length() const;     // bytes
    std::size_t CharCount() const;  // characters
    void Empty();
    TString& operator+=(std::string_view more);
    friend TString operator+(const TString& a, const TString& b);
    char operator[](std::size_t byte) const;  // 0 behind the end

    // Both compare bytes: the order of std::map keys. For users' words: CompareStrings.
    std::strong_ordering operator<=>(const TString& other) const;
    template <std::convertible_to<std::string_view> T>
    friend bool operator==(const TString& a, const T& b) {
        return std::string_view(a) == std::string_view(b);
    }

    TString Left(std::int32_t n) const;  // first n bytes; -1 = all, 0 = empty
    TString Mid(std::size_t pos, std::size_t n = npos) const;
    TString LeftChars(std::size_t characters) const;  // limits that users see (60, 99, 100 characters)
    std::size_t Find(std::string_view part, std::size_t start = 0,
                     CaseSensitivity = CaseSensitivity::Exact) const;
    bool ReplaceFirst(std::string_view what, std::string_view with);
    void RemoveChar(char c);  // every one

    // White space is blank, tab, CR, LF, VT and FF.
    void TrimLeft();
    void TrimRight();
    void Trim();

    std::vector<TString> Tokenize(const char* delimiters) const;  // runs of delimiters give no empty tokens

    // Both replace the text: like FormatText, like ParamString.
    template <class... A>
    void Format(const char* format, const A&... args);
    void FormatPositional(const TString& pattern, const std::vector<TString>& args);

    // Takes a string resource. False: missing; logged, text unchanged.
    bool LoadStringA(HINSTANCE module, int block, int entry);

private:
    std::string& Own();  // the buffer to write into, shared with nobody

    std::shared_ptr<std::string> buffer;  // null = empty
};

// One argument of FormatText, as the directives see it. Texts are only borrowed for the call.
class FormatArgument {
public:
    template <class T>
    requires(std::integral<T> || std::is_enum_v<T>) FormatArgument(T number)
        : value(Number{static_cast<std::int64_t>(number),
                       static_cast<std::uint64_t>(number) & (~std::uint64_t(0) >> (64 - 8 * sizeof(T)))}) {}
    FormatArgument(double number) : value(number) {}
    FormatArgument(const char* text) : value(std::string_view(text ? text : "")) {}
    FormatArgument(const std::string& text) : value(std::string_view(text)) {}
    FormatArgument(std::string_view text) : value(text) {}
    FormatArgument(const TString& text) : value(std::string_view(text)) {}

    struct Number {
        std::int64_t asSigned;
        std::uint64_t asUnsigned;  // in the width of the argument's own type
    };
    std::variant<Number, double, std::string_view> value;
};
TString FormatArguments(const char* format, std::span<const FormatArgument> args);

// printf directives, checked against the arguments' types: %s takes texts (null prints nothing), %d %u %x %c
// any integer of any width (length letters are skipped), %f %g %e doubles, %%; width, precision and * work. A
// missing or unfitting argument prints "?". A user's text is always an argument, never the format.
template <class... A>
TString FormatText(const char* format, const A&... args) {
    const std::array<FormatArgument, sizeof...(A)> list{FormatArgument(args)...};
    return FormatArguments(format, list);
}

template <class... A>
void TString::Format(const char* format, const A&... args) {
    *this = FormatText(format, args...);
}

// The order in which users expect words: -1, 0, 1. It is the same on every machine, whatever its locale.
int CompareStrings(const TString& a, const TString& b, CaseSensitivity = CaseSensitivity::Ignore);

// npos: not there. An empty part is found at start.
std::size_t FindString(const TString& text, const TString& part, std::size_t start, CaseSensitivity);

TString EncodeURIComponent(const TString& text);  // keeps A-Z a-z 0-9 - _ . ~, everything else becomes %XX
TString DecodeURIComponent(const TString& text);  // exact inverse; a "%" without two hexadecimal digits stays

std::filesystem::path ToPath(const TString& path);

}  // namespace Util

int GlueCompare(const Util::TString& a, const Util::TString& b);  // = CompareStrings, case ignored

// The order of document numbers: runs of digits count as numbers, so INV-9 comes before INV-10. -1, 0, 1.
int DocCompare(const Util::TString& a, const Util::TString& b);

// Puts the arguments in the places "%1" to "%9", in any order and any number of times. Inserted text is not
// read again; any other "%" stays.
Util::TString ParamString(const Util::TString& pattern, std::initializer_list<Util::TString> args);

// Texts that are longer than so many characters end in "..." inside the limit.
Util::TString StrGetEllipsizedPrefix(const Util::TString& text, std::size_t characters);

Util::TString ConvertCRLFToSpaces(const Util::TString& text);  // CR LF, CR and LF: one blank each
Util::TString StripChars(const Util::TString& text, char c);

struct AddressDetailType {
    Util::TString address1, address2, city, state, postalCode;
};

// Takes an address apart that was typed as lines: "Abel Ltd / 12 Main St / Floor 3 / Salem, OR 97301" gives
// 12 Main St, Floor 3, Salem, OR, 97301.
class AddressBlockParser {
public:
    static AddressDetailType Parse(const Util::TString& block);
};
