// The bytes of a stored commented report: items of id, size and payload, all numbers little-endian.
//
// A reader sees the bytes of one payload and no others. Whatever does not fit them throws badSnapshotExcep,
// so no stored size or count can lead outside of what was read.
#pragma once
#include "storage/snapshots/rptsnapshot.h"

namespace snapshot {

using ByteView = std::span<const std::byte>;

template <class... A>
void LogError(Util::LogText format, const A&... arguments) {
    Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, format, arguments...);
}

// Logs what is wrong and throws badSnapshotExcep.
[[noreturn]] void Damaged(const char* what);
inline void Require(bool sound, const char* what) {
    if (!sound) Damaged(what);
}

class Writer {
public:
    template <class Number>
    void Put(Number number) {
        const std::size_t at = bytes_.size();
        bytes_.resize(at + sizeof(Number));
        Store(at, std::uint64_t(number), sizeof(Number));
    }
    void PutBytes(ByteView more) { bytes_.insert(bytes_.end(), more.begin(), more.end()); }
    void PutText(std::string_view text);  // with its NUL

    // An item, whose payload `write` puts.
    template <class Write>
    void PutItem(std::uint32_t id, Write&& write) {
        const std::size_t payload = WriteNodeHeader(id);
        write();
        PatchNodeSize(payload);
    }
    void WriteRecordHeader(std::size_t items);
    void PatchWord(std::size_t at, std::size_t word);

    const std::vector<std::byte>& Bytes() const { return bytes_; }
    void Clear() { bytes_.clear(); }

private:
    std::size_t WriteNodeHeader(std::uint32_t id);  // answers where the payload begins
    void PatchNodeSize(std::size_t payload);
    void Store(std::size_t at, std::uint64_t number, std::size_t width);

    std::vector<std::byte> bytes_;
};

class Reader {
public:
    explicit Reader(ByteView bytes) : bytes_(bytes) {}

    template <class Number>
    Number Take() {
        return Number(TakeNumber(sizeof(Number)));
    }
    std::uint64_t TakeNumber(std::size_t width);
    ByteView TakeBytes(std::size_t count);
    TString TakeText();  // all that is left, up to its first NUL
    // A count of things that take at least so many bytes each.
    std::uint32_t TakeCount(std::size_t leastSize);

    Reader TakeItem();  // a reader of its payload
    // The same where only one item may follow. `kind` names it in the log.
    Reader TakeItem(std::uint32_t expectedId, const char* kind);
    std::uint32_t ReadRecordHeader();  // answers the number of items

    std::size_t Remaining() const { return bytes_.size(); }

    std::uint32_t id = 0;            // of the item whose payload this is
    CReportStrings* pool = nullptr;  // takes the titles; handed down to inner items

private:
    ByteView bytes_;
};

inline constexpr std::size_t kItemHeaderSize = 8;

}  // namespace snapshot
