// The order of document numbers.
#include "host/foundation/internal/utf8.h"
#include "host/foundation/texts.h"

namespace {

bool IsDigit(std::string_view text, std::size_t at) {
    return at < text.size() && text[at] >= '0' && text[at] <= '9';
}

// The run of digits at `at` without leading zeros; moves `at` behind it.
std::string_view TakeNumber(std::string_view text, std::size_t& at) {
    while (IsDigit(text, at) && text[at] == '0') ++at;
    const std::size_t from = at;
    while (IsDigit(text, at)) ++at;
    return text.substr(from, at - from);
}

int Order(auto a, auto b) { return a < b ? -1 : a > b ? 1 : 0; }

}  // namespace

int DocCompare(const Util::TString& a, const Util::TString& b) {
    const std::string_view left = a, right = b;
    std::size_t i = 0, j = 0;
    while (i < left.size() && j < right.size()) {
        int order = 0;
        if (IsDigit(left, i) && IsDigit(right, j)) {
            const std::string_view x = TakeNumber(left, i), y = TakeNumber(right, j);
            order = x.size() != y.size() ? Order(x.size(), y.size()) : Order(x, y);
        } else {
            order = Order(utf8::Fold(utf8::Next(left, i)), utf8::Fold(utf8::Next(right, j)));
        }
        if (order != 0) return order;
    }
    return Order(left.size() - i, right.size() - j);
}
