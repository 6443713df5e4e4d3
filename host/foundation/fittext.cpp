#include "host/foundation/fittext.h"

namespace {

using Util::TString;
using WidthOf = std::function<double(const TString&)>;

TString FitStart(const TString& text, double width, const WidthOf& widthOf) {
    if (widthOf(text) <= width) return text;
    std::size_t fits = 0, tooMany = text.CharCount();
    while (tooMany > fits + 1) {
        const std::size_t middle = (fits + tooMany) / 2;
        (widthOf(StrGetEllipsizedPrefix(text, middle)) <= width ? fits : tooMany) = middle;
    }
    return StrGetEllipsizedPrefix(text, fits);
}

// Where the own name of a job, subaccount or other sub-entry begins, with its colon; npos: none.
std::size_t OwnNameIn(std::string_view text) {
    const std::size_t colon = text.rfind(':');
    const bool isInside = colon != Util::npos && colon > 0 && colon + 1 < text.size();
    return isInside && text[colon + 1] != ' ' ? colon : Util::npos;
}

}  // namespace

TString FitText(const TString& text, double width, const WidthOf& widthOf) {
    const std::string_view whole = text;
    const std::size_t colon = OwnNameIn(whole);
    if (colon == Util::npos || widthOf(text) <= width) return FitStart(text, width, widthOf);
    const TString above = whole.substr(0, colon);
    const TString own = FitStart(whole.substr(colon), std::max(width / 2, width - widthOf(above)), widthOf);
    return FitStart(above, width - widthOf(own), widthOf) + own;
}
