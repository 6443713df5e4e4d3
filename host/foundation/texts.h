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

// UTF-8. Copies share one buffer; who writes gets a buffer of its own
class TString {
public:
    TString() = default;                       // empty; costs nothing
    TString(const char* text);                 // null = empty
    TString(const char* text, std::size_t n);  // at most n bytes; n = 0: the whole text
    TString(std::string_view text);
    TString(const std::string& text);
    static TString FromWide(std::u16string_view text);

    const char* c_str() const;  // never null; good until this text changes or ends
    operator std::string_view() const;
    bool IsEmpty() const;
    std::size_t Length() const;     // bytes
    std::size_t CharCount() const;  // characters
    void Empty();
    TString& operator+=(std::string_view);
    friend TString operator+(const TString&, const TString&);
    char operator[](std::size_t byte) const;
    // Both compare bytes: the order of std::map keys. For users' words: CompareStrings.
    std::strong_ordering operator<=>(const TString&) const;
    template <std::convertible_to<std::string_view> T>
    friend bool operator==(const TString& a, const T& b) {
        return std::string_view(a) == std::string_view(b);
    }

    // first n bytes; -1 = all, 0 = empty; never cuts inside a character
    TString Left(std::int32_t n) const;
    TString Mid(std::size_t pos, std::size_t n = npos) const;
    TString LeftChars(std::size_t characters) const;  // limits that users see (60, 99, 100 characters)
    std::size_t Find(std::string_view part, std::size_t start = 0,
                     CaseSensitivity = CaseSensitivity::Exact) const;
    bool ReplaceFirst(std::string_view what, std::string_view with);
    void RemoveChar(char c);  // every one
    // white space: blank, tab, CR, LF, VT, FF
    void TrimLeft();
    void TrimRight();
    void Trim();
    // runs of delimiters give no empty tokens
    std::vector<TString> Tokenize(const char* delimiters) const;
    // like FormatText, replaces the text
    template <class... A>
    void Format(const char* format, const A&... args);
    void FormatPositional(const TString& pattern, const std::vector<TString>& args);  // like ParamString
    // false: missing; logged, text unchanged
    bool LoadStringA(HINSTANCE module, int block, int entry);
};

// printf directives, checked against the arguments' types: %s takes TString or const char* (null prints
// nothing), %d %u %x %c any integer of any width (length letters are skipped), %f %g %e doubles, %%; width,
// precision and * work. A missing or unfitting argument prints "?". A user's text is always an argument,
// never the format.
template <class... A>
TString FormatText(const char* format, const A&... args);

// -1, 0, 1
int CompareStrings(const TString& a, const TString& b, CaseSensitivity = CaseSensitivity::Ignore);
std::size_t FindString(const TString& text, const TString& part, std::size_t start, CaseSensitivity);
// npos: not there; an empty part is found at start
std::size_t FindCharacter(const TString& text, char c, std::size_t start = 0);
void TrimLeft(TString&);
void TrimRight(TString&);
TString EncodeURIComponent(const TString&);  // keeps A-Z a-z 0-9 - _ . ~, everything else %XX
// exact inverse; a "%" without two hexadecimal digits stays
TString DecodeURIComponent(const TString&);
std::filesystem::path ToPath(const TString&);
}  // namespace Util

int GlueCompare(const Util::TString& a, const Util::TString& b);  // = CompareStrings, case ignored
int DocCompare(const Util::TString& a, const Util::TString& b);   // document numbers: -1, 0, 1
// "%1" to "%9"
Util::TString ParamString(const Util::TString& pattern, std::initializer_list<Util::TString> args);
// longer texts end in "..." inside the limit
Util::TString StrGetEllipsizedPrefix(const Util::TString&, std::size_t characters);
Util::TString ConvertCRLFToSpaces(const Util::TString&);  // CR LF, CR and LF: one blank each
Util::TString StripChars(const Util::TString&, char c);
// 0 "", 1 cleared "*", 2 reconciled "✓", other "x"
Util::TString FormatClearedString(int mark);

struct AddressDetailType {
    Util::TString address1, address2, city, state, postalCode;
};
class AddressBlockParser {
public:
    static AddressDetailType Parse(const Util::TString& block);
};
