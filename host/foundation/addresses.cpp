// Taking typed addresses apart.
#include "host/foundation/texts.h"

namespace {

using Util::TString;

constexpr std::size_t kShortestPostalCode = 5;
constexpr std::size_t kLongestState = 3;

bool HasDigit(const TString& text) {
    return std::string_view(text).find_first_of("0123456789") != Util::npos;
}

// Where the last word of a trimmed text begins.
std::size_t LastWord(const TString& text) {
    const std::size_t blank = std::string_view(text).find_last_of(" \t");
    return blank == Util::npos ? 0 : blank + 1;
}

bool EndsInPostalCode(const TString& line) {
    const TString word = line.Mid(LastWord(line));
    return word.CharCount() >= kShortestPostalCode && HasDigit(word);
}

TString Trimmed(TString text) {
    text.Trim();
    return text;
}

void SplitCityLine(const TString& line, AddressDetailType& address) {
    const std::size_t code = LastWord(line);
    address.postalCode = line.Mid(code);
    const TString place = Trimmed(line.Mid(0, code));
    const std::size_t comma = std::string_view(place).rfind(',');
    const std::size_t word = LastWord(place);
    if (comma != Util::npos) {
        address.city = Trimmed(place.Mid(0, comma));
        address.state = Trimmed(place.Mid(comma + 1));
    } else if (word > 0 && place.Mid(word).CharCount() <= kLongestState) {
        address.city = Trimmed(place.Mid(0, word));
        address.state = place.Mid(word);
    } else {
        address.city = place;
    }
}

}  // namespace

AddressDetailType AddressBlockParser::Parse(const Util::TString& block) {
    std::vector<TString> lines = block.Tokenize("\r\n");
    for (TString& line : lines) line.Trim();
    std::erase_if(lines, [](const TString& line) { return line.IsEmpty(); });
    AddressDetailType address;
    if (lines.empty()) return address;

    const auto fromBelow = std::find_if(lines.rbegin(), lines.rend(), EndsInPostalCode);
    std::size_t cityLine = lines.size() - 1;
    if (fromBelow != lines.rend()) {
        cityLine = static_cast<std::size_t>(lines.rend() - fromBelow) - 1;
        SplitCityLine(lines[cityLine], address);
    } else {
        address.city = lines.back();
    }

    std::size_t street = 0;
    if (cityLine > 1 && !HasDigit(lines[0])) street = 1;  // the addressee
    if (street < cityLine) address.address1 = lines[street];
    for (std::size_t i = street + 1; i < cityLine; ++i) {
        if (!address.address2.IsEmpty()) address.address2 += ", ";
        address.address2 += lines[i];
    }
    return address;
}
