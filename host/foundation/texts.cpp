/*
 * Implements the shared text type and the comparing, searching, cutting and escaping built on it.
 * A TString is a pointer to a buffer that copies share, null when empty; reading goes through a
 * string_view, and changes in place go through Own, which first separates the buffer from other
 * holders. Positions are bytes, while the functions that must respect characters step through the
 * UTF-8 with the utf8 helpers. Comparing and searching without case fold one character at a time,
 * so no folded copy is made and positions stay those of the original.
 */
#include "host/foundation/texts.h"

#include <QtCore/QString>

#include "host/foundation/internal/utf8.h"

namespace Util {
namespace {

constexpr std::string_view kWhiteSpace = " \t\r\n\v\f";

bool IsAscii(std::string_view text) {
    // Bytes of longer UTF-8 characters have the high bit set and are negative as signed char,
    // whether or not plain char is signed.
    return std::ranges::all_of(text, [](char c) { return static_cast<signed char>(c) >= 0; });
}

int Sign(std::strong_ordering order) { return order < 0 ? -1 : order > 0 ? 1 : 0; }

// The letter that one with an accent stands with. Beyond the Latin and Greek alphabets marks make other
// letters.
char32_t WithoutAccent(char32_t letter) {
    // Letters that Unicode does not split into base and accent, paired by position: ø stands with
    // o, ß with s. The last pair is Cyrillic and needs its place here because the range below ends
    // before that alphabet.
    constexpr std::u32string_view kUndivided = U"æðđħıłøœßŧþ\u0451", kPlain = U"addhiloostt\u0435";
    static_assert(kUndivided.size() == kPlain.size());
    if (letter < 0x80) return letter;
    if (const std::size_t at = kUndivided.find(letter); at != npos) return kPlain[at];
    const bool mayHaveAccent = letter < 0x400 || (letter >= 0x1E00 && letter < 0x2000);
    const QString parts = mayHaveAccent ? QChar::decomposition(letter) : QString();
    // Goes on with the first part, so a letter with several accents ends at its bare letter.
    return parts.isEmpty() ? letter : WithoutAccent(utf8::Fold(parts.front().unicode()));
}

// As keyboards have it: amounts and names may hold other blanks and apostrophes.
char32_t Typed(char32_t letter) {
    // Both sides of a search pass through here, so a typed "1 000" finds an amount grouped with a
    // no-break space.
    if (letter == U'\u00a0' || letter == U'\u202f') return U' ';
    return letter == U'\u2019' ? U'\'' : utf8::Fold(letter);
}

TString InsertArguments(std::string_view pattern, std::span<const TString> args) {
    std::string out;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        const char digit = pattern[i] == '%' && i + 1 < pattern.size() ? pattern[i + 1] : '\0';
        // Without a digit this wraps to a huge number, which the range test on the digit keeps
        // from being used. Just one digit is read: "%12" with the single argument "x" gives "x2",
        // and "%3" with two arguments stays as it is.
        const auto index = static_cast<std::size_t>(digit - '1');
        if (digit >= '1' && digit <= '9' && index < args.size()) {
            out += std::string_view(args[index]);
            ++i;
        } else {
            out += pattern[i];
        }
    }
    return TString(std::string_view(out));
}

}  // namespace

TString::TString(const char* text) : TString(std::string_view(text ? text : "")) {}

// With n above 0 at most n bytes are read, so the text needs no closing zero within them.
TString::TString(const char* text, std::size_t n) {
    if (!text) return;
    std::size_t length = 0;
    while ((n == 0 || length < n) && text[length] != '\0') ++length;
    std::string_view taken(text, length);
    if (n != 0 && length == n && !IsAscii(taken)) {  // the limit may stand inside the last character
        // Goes back to the start of the last character and decodes it; a value above
        // kLastCharacter means it is incomplete, and it is dropped. "aé" is the bytes 61 C3 A9:
        // with n = 2 only "a" is left, with n = 3 both stay.
        std::size_t last = length - 1;
        while (last > 0 && !utf8::IsStart(taken[last])) --last;
        std::size_t end = last;
        if (utf8::Next(taken, end) > utf8::kLastCharacter) taken = taken.substr(0, last);
    }
    *this = TString(taken);
}

TString::TString(std::string_view text) {
    // An empty text gets no buffer, so it costs no allocation.
    if (!text.empty()) buffer = std::make_shared<std::string>(text);
}

TString::TString(const std::string& text) : TString(std::string_view(text)) {}

std::string& TString::Own() {
    // Call this before each write. It may replace the buffer, so a view of the old text lives on
    // only if someone else still holds that buffer.
    if (!buffer)
        buffer = std::make_shared<std::string>();
    else if (buffer.use_count() > 1)
        buffer = std::make_shared<std::string>(*buffer);
    return *buffer;
}

const char* TString::c_str() const { return buffer ? buffer->c_str() : ""; }
TString::operator std::string_view() const {
    return buffer ? std::string_view(*buffer) : std::string_view("");
}
bool TString::IsEmpty() const { return !buffer || buffer->empty(); }
std::size_t TString::Length() const { return buffer ? buffer->size() : 0; }
void TString::Empty() { buffer.reset(); }

std::size_t TString::CharCount() const {
    const std::string_view text = *this;
    std::size_t count = 0;
    // Next moves the position by a whole character, and the loop counts the steps.
    for (std::size_t at = 0; at < text.size(); ++count) utf8::Next(text, at);
    return count;
}

TString& TString::operator+=(std::string_view more) {
    if (more.empty()) return *this;
    // The second holder makes Own copy the buffer, so `more` is still read from the old one. The
    // price is a full copy for each append to a text that has a buffer.
    const std::shared_ptr<std::string> keep = buffer;  // `more` may be a piece of this very text
    Own() += more;
    return *this;
}

TString operator+(const TString& a, const TString& b) {
    TString sum = a;
    sum += b;
    return sum;
}

char TString::operator[](std::size_t byte) const { return byte < Length() ? (*buffer)[byte] : '\0'; }

std::strong_ordering TString::operator<=>(const TString& other) const {
    return std::string_view(*this) <=> std::string_view(other);
}

TString TString::Left(std::int32_t n) const {
    if (n < 0 || static_cast<std::size_t>(n) >= Length()) return *this;
    return Mid(0, static_cast<std::size_t>(n));
}

TString TString::Mid(std::size_t pos, std::size_t n) const {
    const std::string_view text = *this;
    // Compares n with what is left instead of adding first, because pos + n would overflow for the
    // default npos.
    const std::size_t end = n < text.size() - std::min(pos, text.size()) ? pos + n : text.size();
    // Both ends move back to a character's start, so pieces cut at the same position fit together:
    // for "aéb", Mid(0, 2) gives "a" and Mid(2) gives "éb".
    const std::size_t from = utf8::BorderBefore(text, pos);
    return TString(text.substr(from, utf8::BorderBefore(text, end) - from));
}

TString TString::LeftChars(std::size_t characters) const {
    const std::string_view text = *this;
    // A text never has more characters than bytes, so short ones need no counting.
    if (text.size() <= characters) return *this;
    std::size_t at = 0;
    for (std::size_t i = 0; i < characters && at < text.size(); ++i) utf8::Next(text, at);
    return at == text.size() ? *this : TString(text.substr(0, at));
}

std::size_t TString::Find(std::string_view part, std::size_t start, CaseSensitivity sensitivity) const {
    return FindString(*this, part, start, sensitivity);
}

bool TString::ReplaceFirst(std::string_view what, std::string_view with) {
    const std::size_t at = what.empty() ? npos : std::string_view(*this).find(what);
    if (at == npos) return false;
    // As in operator+=, keeps the old buffer alive in case `what` or `with` is a piece of it.
    const std::shared_ptr<std::string> keep = buffer;
    Own().replace(at, what.size(), with);
    return true;
}

void TString::RemoveChar(char c) {
    // Searches first, so a text without c keeps sharing its buffer. c should be ASCII, as removing
    // one byte of a longer character would break the UTF-8.
    if (std::string_view(*this).find(c) != npos) std::erase(Own(), c);
}

void TString::TrimLeft() {
    const std::size_t first = std::string_view(*this).find_first_not_of(kWhiteSpace);
    if (first == npos)
        Empty();
    else if (first > 0)
        Own().erase(0, first);
}

void TString::TrimRight() {
    const std::size_t last = std::string_view(*this).find_last_not_of(kWhiteSpace);
    if (last == npos)
        Empty();
    else if (last + 1 < Length())
        Own().erase(last + 1);
}

void TString::Trim() {
    // The right end goes first, so that the erase at the front has fewer bytes to move.
    TrimRight();
    TrimLeft();
}

std::vector<TString> TString::Tokenize(const char* delimiters) const {
    const std::string_view text = *this;
    std::vector<TString> tokens;
    std::size_t from = text.find_first_not_of(delimiters);
    while (from != npos) {
        const std::size_t end = text.find_first_of(delimiters, from);
        tokens.push_back(text.substr(from, end == npos ? npos : end - from));
        // After the last token end is npos, and a search from there finds nothing, which ends the
        // loop.
        from = text.find_first_not_of(delimiters, end);
    }
    return tokens;
}

void TString::FormatPositional(const TString& pattern, const std::vector<TString>& args) {
    *this = InsertArguments(pattern, args);
}

// Without case, the first letters that differ even without accents decide, then the length, and
// last the first difference in accents. So "cote" comes before "coté" and "coté" before "cotes":
// the longer word outweighs the accent. Texts that differ only in case answer 0.
int CompareStrings(const TString& a, const TString& b, CaseSensitivity sensitivity) {
    if (sensitivity == CaseSensitivity::Exact) return Sign(a <=> b);
    const std::string_view left = a, right = b;
    std::size_t i = 0, j = 0;
    int accents = 0;  // they decide between words that are the same without them
    while (i < left.size() && j < right.size()) {
        const char32_t x = utf8::Fold(utf8::Next(left, i));
        const char32_t y = utf8::Fold(utf8::Next(right, j));
        if (x == y) continue;
        if (const int order = Sign(WithoutAccent(x) <=> WithoutAccent(y)); order != 0) return order;
        if (accents == 0) accents = Sign(x <=> y);
    }
    // At least one side is used up here, so the one with bytes left is the longer and comes later.
    const int length = Sign(left.size() - i <=> right.size() - j);
    return length != 0 ? length : accents;
}

// Tries the part at one character after another and answers a byte position in the unfolded text.
// Accents still count here, unlike in the first step of CompareStrings.
std::size_t FindString(const TString& text, const TString& part, std::size_t start,
                       CaseSensitivity sensitivity) {
    const std::string_view where = text, what = part;
    if (sensitivity == CaseSensitivity::Exact) return where.find(what, start);
    if (start > where.size()) return npos;
    const auto begins = [&](std::size_t at) {
        std::size_t i = at, j = 0;
        while (j < what.size()) {
            if (i >= where.size()) return false;
            if (Typed(utf8::Next(where, i)) != Typed(utf8::Next(what, j))) return false;
        }
        return true;
    };
    // Tests before looking for the end, so an empty part is also found right behind the last
    // character.
    for (std::size_t at = start;; utf8::Next(where, at)) {
        if (begins(at)) return at;
        if (at >= where.size()) return npos;
    }
}

TString EncodeURIComponent(const TString& text) {
    constexpr char kDigits[] = "0123456789ABCDEF";
    std::string out;
    for (const char c : std::string_view(text)) {
        // Unsigned, because a negative char would give an index outside kDigits. Each byte is
        // written by itself: "é" becomes "%C3%A9".
        const auto byte = static_cast<unsigned char>(c);
        const bool letterOrDigit = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
        if (letterOrDigit || c == '-' || c == '_' || c == '.' || c == '~')
            out += c;
        else
            out += {'%', kDigits[byte >> 4], kDigits[byte & 15]};
    }
    return TString(std::string_view(out));
}

TString DecodeURIComponent(const TString& text) {
    const auto digit = [](char c) {
        if (c >= '0' && c <= '9') return c - '0';
        if (c >= 'A' && c <= 'F') return c - 'A' + 10;
        if (c >= 'a' && c <= 'f') return c - 'a' + 10;
        return -1;
    };
    std::string out;
    for (std::size_t i = 0; i < text.Length(); ++i) {
        // Reading behind the end gives 0, which is no digit, so a cut-off "%4" stays without a
        // length check. "%41" gives 4 << 4 | 1 = 0x41, "A". Decoded text is not read again:
        // "%2541" ends as "%41".
        const int high = text[i] == '%' ? digit(text[i + 1]) : -1;
        const int low = high >= 0 ? digit(text[i + 2]) : -1;
        out += low >= 0 ? static_cast<char>(high << 4 | low) : text[i];
        if (low >= 0) i += 2;
    }
    return TString(std::string_view(out));
}

std::filesystem::path ToPath(const TString& path) {
    const std::string_view text = path;
    // A u8string tells the path that the bytes are UTF-8; a plain string would be taken in the
    // platform's own encoding.
    return std::filesystem::path(std::u8string(text.begin(), text.end()));
}

}  // namespace Util

int GlueCompare(const Util::TString& a, const Util::TString& b) { return Util::CompareStrings(a, b); }

Util::TString ParamString(const Util::TString& pattern, std::initializer_list<Util::TString> args) {
    return Util::InsertArguments(pattern, args);
}

Util::TString StrGetEllipsizedPrefix(const Util::TString& text, std::size_t characters) {
    constexpr std::string_view kDots = "...";
    // Counts characters only when the bytes exceed the limit.
    if (text.Length() <= characters || text.CharCount() <= characters) return text;
    // No room for text beside the dots: a limit of 2 gives "..". With 6, "Invoices" keeps 6 - 3
    // characters and becomes "Inv...".
    if (characters <= kDots.size()) return kDots.substr(0, characters);
    return text.LeftChars(characters - kDots.size()) + kDots;
}

Util::TString ConvertCRLFToSpaces(const Util::TString& text) {
    if (std::string_view(text).find_first_of("\r\n") == Util::npos) return text;
    std::string out;
    for (std::size_t i = 0; i < text.Length(); ++i) {
        // Skips the CR of a pair, and its LF then gives the one blank. In the order LF CR they are
        // two line ends and give two blanks.
        if (text[i] == '\r' && text[i + 1] == '\n') ++i;
        out += text[i] == '\r' || text[i] == '\n' ? ' ' : text[i];
    }
    return Util::TString(std::string_view(out));
}

Util::TString StripChars(const Util::TString& text, char c) {
    // The copy shares the buffer until RemoveChar writes, so the caller's text stays unchanged.
    Util::TString out = text;
    out.RemoveChar(c);
    return out;
}
