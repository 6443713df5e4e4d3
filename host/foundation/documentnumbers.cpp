// The order of document numbers.
#include "host/foundation/internal/utf8.h"
#include "host/foundation/texts.h"

namespace {

bool IsDigit(std::string_view text, std::size_t at) {
    return at < text.size() && text[at] >= '0' && text[at] <= '9';
}

// The run of digits at `at` without leading zeros; moves `at` behind it.
std::string_view TakeDigits(std::string_view text, std::size_t& at) {
    while (IsDigit(text, at) && text[at] == '0') ++at;
    const std::size_t from = at;
    while (IsDigit(text, at)) ++at;
    return text.substr(from, at - from);
}

int OrderOf(auto a, auto b) { return a < b ? -1 : a > b ? 1 : 0; }

}  // namespace

int DocCompare(const Util::TString& a, const Util::TString& b) {
    const std::string_view left = a, right = b;
    std::size_t i = 0, j = 0;
    while (i < left.size() && j < right.size()) {
        int order = 0;
        if (IsDigit(left, i) && IsDigit(right, j)) {
            const std::string_view x = TakeDigits(left, i), y = TakeDigits(right, j);
            order = x.size() != y.size() ? OrderOf(x.size(), y.size()) : OrderOf(x, y);
        } else {
            order = OrderOf(utf8::Fold(utf8::Next(left, i)), utf8::Fold(utf8::Next(right, j)));
        }
        if (order != 0) return order;
    }
    return OrderOf(left.size() - i, right.size() - j);
}
