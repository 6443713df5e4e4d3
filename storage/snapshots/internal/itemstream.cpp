#include "storage/snapshots/internal/itemstream.h"

namespace snapshot {

void Damaged(const char* what) {
    LogError("ReportSnapshot : The stored report is damaged: %s", what);
    throw badSnapshotExcep();
}

void Writer::Store(std::size_t at, std::uint64_t number, std::size_t width) {
    std::byte* place = bytes_.data() + at;
    for (std::size_t i = 0; i < width; ++i) place[i] = std::byte(number >> 8 * i);
}

void Writer::PutText(std::string_view text) {
    PutBytes(std::as_bytes(std::span(text)));
    Put(std::uint8_t(0));
}

void Writer::PatchWord(std::size_t at, std::size_t word) {
    if (word > std::numeric_limits<std::uint32_t>::max()) throw std::bad_alloc();  // no room in this form
    Store(at, word, sizeof(std::uint32_t));
}

std::size_t Writer::WriteNodeHeader(std::uint32_t id) {
    Put(std::uint64_t(id));  // and a size of 0
    return bytes_.size();
}

void Writer::PatchNodeSize(std::size_t payload) {
    PatchWord(payload - sizeof(std::uint32_t), bytes_.size() - payload);
}

void Writer::WriteRecordHeader(std::size_t items) {
    constexpr std::uint32_t kVersion = 1;
    Put(kVersion);
    Put(std::uint32_t(items));
}

ByteView Reader::TakeBytes(std::size_t count) {
    Require(count <= bytes_.size(), "an item reaches beyond what holds it");
    const ByteView taken = bytes_.first(count);
    bytes_ = bytes_.subspan(count);
    return taken;
}

std::uint64_t Reader::TakeNumber(std::size_t width) {
    const std::byte* place = TakeBytes(width).data();
    std::uint64_t number = 0;
    for (std::size_t i = 0; i < width; ++i) number |= std::uint64_t(place[i]) << 8 * i;
    return number;
}

TString Reader::TakeText() {
    const ByteView bytes = TakeBytes(Remaining());
    const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    return text.substr(0, text.find('\0'));
}

std::uint32_t Reader::TakeCount(std::size_t leastSize) {
    const auto count = Take<std::uint32_t>();
    Require(count <= Remaining() / leastSize, "a count is larger than what follows it");
    return count;
}

Reader Reader::TakeItem() {
    const auto itemId = Take<std::uint32_t>();
    Reader item(TakeBytes(Take<std::uint32_t>()));
    item.id = itemId;
    item.pool = pool;
    return item;
}

Reader Reader::TakeItem(std::uint32_t expectedId, const char* kind) {
    const Reader item = TakeItem();
    if (item.id == expectedId) return item;
    LogError(
        "ReportSnapshot : Deserialize %s failed- Item id doesn't match : ItemId : %ld, SerializedItemId : "
        "%ld",
        kind, expectedId, item.id);
    throw badSnapshotExcep();
}

std::uint32_t Reader::ReadRecordHeader() {
    Take<std::uint32_t>();  // the version: every one is read
    return TakeCount(kItemHeaderSize);
}

}  // namespace snapshot
