/*
 * Turns fields into little-endian bytes and back, and frames them as nested records. Reads take
 * their bytes through ReadBytes, so an overrun gives zeros or empty text and clears good. The
 * writer leaves the size in a header at 0 until End fills it in, so each Begin needs its End. The
 * reader copies the content of a record into a buffer of its own, which Leave drops again.
 */
#include "host/foundation/records.h"

#include "host/foundation/status.h"

namespace {

constexpr std::size_t kLongestText = 0xFFFF;
constexpr std::size_t kDeepestNesting = 32;
constexpr std::size_t kHeaderSize = 8;

std::span<const std::byte> BytesOf(std::string_view text) {
    return std::as_bytes(std::span(text.data(), text.size()));
}

}  // namespace

SerializedRecordBuffer::SerializedRecordBuffer(std::span<const std::byte> source)
    : bytes(source.begin(), source.end()) {}

void SerializedRecordBuffer::WriteBytes(std::span<const std::byte> more) {
    bytes.insert(bytes.end(), more.begin(), more.end());
}

std::vector<std::byte> SerializedRecordBuffer::ReadBytes(std::size_t count) {
    // A short read gives nothing, not the part that is left: with 3 bytes remaining, asking for 4
    // moves to the end, so later fields are not read from a shifted place.
    if (count > Remaining()) {
        Skip(count);
        return {};
    }
    const auto from = bytes.begin() + static_cast<std::ptrdiff_t>(position);
    position += count;
    return {from, from + static_cast<std::ptrdiff_t>(count)};
}

void SerializedRecordBuffer::WriteZeros(std::size_t count) { bytes.resize(bytes.size() + count); }

void SerializedRecordBuffer::Skip(std::size_t count) {
    // Tested before the move, because Remaining shrinks as position grows.
    if (count > Remaining()) good = false;
    position += std::min(count, Remaining());
}

void SerializedRecordBuffer::PatchU16(std::size_t at, std::uint16_t value) {
    if (!Util::Ops::Verify(at + 2 <= bytes.size(), "at + 2 <= bytes.size()")) return;
    bytes[at] = static_cast<std::byte>(value);
    bytes[at + 1] = static_cast<std::byte>(value >> 8);
}

void SerializedRecordBuffer::WriteFixed(const Util::TString& text, std::size_t width) {
    if (width == 0) return;
    // One byte is kept back for the NUL. With width 8, "abc" becomes 3 bytes and 5 zeros.
    const Util::TString kept = text.Mid(0, width - 1);
    WriteBytes(BytesOf(kept));
    WriteZeros(width - kept.Length());
}

Util::TString SerializedRecordBuffer::ReadFixed(std::size_t width) {
    const std::vector<std::byte> field = ReadBytes(width);
    const std::string_view text(reinterpret_cast<const char*>(field.data()), field.size());
    return text.substr(0, text.find('\0'));
}

void SerializedRecordBuffer::PutNumber(std::uint64_t number, std::size_t width) {
    // Lowest byte first: 0x1234 in two bytes is 34 12. Negative numbers arrive sign-extended, so
    // cutting them to their width keeps their value.
    for (std::size_t i = 0; i < width; ++i) bytes.push_back(static_cast<std::byte>(number >> (8 * i)));
}

std::uint64_t SerializedRecordBuffer::TakeNumber(std::size_t width) {
    std::uint64_t number = 0;
    const std::vector<std::byte> field = ReadBytes(width);
    for (std::size_t i = 0; i < field.size(); ++i)
        number |= std::to_integer<std::uint64_t>(field[i]) << (8 * i);
    return number;
}

void SerializedRecordBuffer::Put(const DateType32& date) { *this << date.Get(); }
void SerializedRecordBuffer::Put(const BalType& amount) {
    *this << amount.GetMbits() << amount.GetWZDecimal().GetInternalToUInt64();
}
void SerializedRecordBuffer::Put(const TimeType& duration) {
    *this << duration.Minutes() << std::uint8_t(duration.IsEmpty() ? 0 : 1);
}
void SerializedRecordBuffer::Put(const DateCritTag& range) {
    *this << range.range << range.calendar << range.from << range.to;
}
void SerializedRecordBuffer::Put(const Util::TString& text) {
    // The length has two bytes. A longer text would make it wrap, and the reader would take the
    // rest of the text for the next fields.
    const Util::TString kept = text.Mid(0, kLongestText);
    *this << static_cast<std::uint16_t>(kept.Length());
    WriteBytes(BytesOf(kept));
}

void SerializedRecordBuffer::Take(DateType32& date) { date.Set(static_cast<std::uint32_t>(TakeNumber(4))); }
void SerializedRecordBuffer::Take(BalType& amount) {
    // Read in a statement of its own, since the order in which arguments are evaluated is not
    // fixed.
    const auto marks = static_cast<std::uint8_t>(TakeNumber(1));
    amount = BalType(WZDecimal64(TakeNumber(8)), marks);
}
void SerializedRecordBuffer::Take(TimeType& duration) {
    const auto minutes = static_cast<std::int32_t>(TakeNumber(4));
    duration = TakeNumber(1) != 0 ? TimeType::FromMinutes(minutes) : TimeType();
}
void SerializedRecordBuffer::Take(DateCritTag& range) {
    *this >> range.range >> range.calendar >> range.from >> range.to;
}
void SerializedRecordBuffer::Take(Util::TString& text) {
    const std::vector<std::byte> field = ReadBytes(TakeNumber(2));
    text = std::string_view(reinterpret_cast<const char*>(field.data()), field.size());
}

void UTagBufWriter::Begin(std::int16_t tag, std::int16_t version) {
    buffer << tag << version << std::int32_t(0);
    open.push_back(buffer.Size());
}

void UTagBufWriter::End() {
    if (!Util::Ops::Verify(!open.empty(), "!open.empty()")) return;
    // The size covers the headers and contents of inner records too. The four bytes before the
    // content hold it, low half first.
    const std::size_t content = open.back(), size = buffer.Size() - content;
    open.pop_back();
    buffer.PatchU16(content - 4, static_cast<std::uint16_t>(size));
    buffer.PatchU16(content - 2, static_cast<std::uint16_t>(size >> 16));
}

UTagBufReader::UTagBufReader(std::span<const std::byte> bytes) { open.emplace_back(bytes); }

bool UTagBufReader::Next(std::int16_t& tag, std::int16_t& version) {
    SerializedRecordBuffer& around = open.back();
    if (damaged || around.Remaining() == 0) return false;
    std::int32_t size = 0;
    const bool hasHeader = around.Remaining() >= kHeaderSize;
    if (hasHeader) around >> tag >> version >> size;
    const bool fits = hasHeader && size >= 0 && static_cast<std::size_t>(size) <= around.Remaining();
    // The outermost buffer counts in open.size(), so 32 records can be open at once and a 33rd is
    // refused. Once set, damaged stays.
    if (!around.Good() || !fits || open.size() > kDeepestNesting) {
        damaged = true;
        return false;
    }
    // Reading the content also moves the outer buffer past it, so after Leave the next record
    // follows. The new entry may move the buffers in memory: around must not be used after this.
    open.emplace_back(around.ReadBytes(static_cast<std::size_t>(size)));
    return true;
}

void UTagBufReader::Leave() {
    // The first buffer has to stay, because Next and Fields use open.back() unchecked.
    if (Util::Ops::Verify(open.size() > 1, "open.size() > 1")) open.pop_back();
}
