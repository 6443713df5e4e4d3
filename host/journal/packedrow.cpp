#include "host/journal/internal/packedrow.h"

namespace journal {
namespace {

// What a column begins with: nothing more, a number of so many bytes, or a text with its length before it.
constexpr char kNull = 0, kLongestWholeNumber = 8, kText = 9;

// Takes a whole number's bytes, whatever they are, and drops those that are not its own.
std::int64_t NumberFrom(const char* bytes, char count) {
    std::uint64_t number = 0;
    std::memcpy(&number, bytes, sizeof number);
    const int others = 8 * (kLongestWholeNumber - count);
    return std::int64_t(number << others) >> others;
}

}  // namespace

static_assert(std::endian::native == std::endian::little);

void RowPacker::Add(std::string_view text) {
    bytes += kText;
    Add(std::int64_t(text.size()));
    bytes += text;
}

PackedRow::PackedRow(const char* bytes, int columns) {
    const auto takeNumber = [&] {
        const char count = *bytes++;
        const std::int64_t number = count == kNull ? 0 : NumberFrom(bytes, count);
        bytes += count;
        return number;
    };
    for (Cell& cell : std::span(cells).first(std::size_t(columns))) {
        cell = {0, "", *bytes == kNull};
        if (*bytes != kText) {
            cell.number = takeNumber();
            continue;
        }
        ++bytes;
        cell.number = takeNumber();
        cell.text = bytes;
        bytes += cell.number;
    }
}

}  // namespace journal
