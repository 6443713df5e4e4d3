#pragma once
#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"
// stored byte forms, field by field, little-endian: memorized reports, templates, batch records
class SerializedRecordBuffer {
public:
    SerializedRecordBuffer() = default;                                 // for writing
    explicit SerializedRecordBuffer(std::span<const std::byte> bytes);  // for reading; copies
    // T: 8, 16, 32 and 64 bit integers, DateType32 (4 bytes), BalType (mark, 8 bytes value), TimeType (5
    // bytes), DateCritTag (10 bytes), Util::TString (u16 length, bytes)
    template <class T>
    SerializedRecordBuffer& operator<<(const T&);
    template <class T>
    SerializedRecordBuffer& operator>>(T&);
    // NUL-terminated, padded with 0, cut at a character border
    void WriteFixed(const Util::TString&, std::size_t width);
    Util::TString ReadFixed(std::size_t width);
    void WriteBytes(std::span<const std::byte>);
    std::vector<std::byte> ReadBytes(std::size_t);
    void WriteZeros(std::size_t);
    void Skip(std::size_t);
    void PatchU16(std::size_t at, std::uint16_t);  // lengths known only at the end
    std::size_t Size() const;
    std::size_t Position() const;
    std::size_t Remaining() const;
    // false since a read went past the end; such reads give 0 or ""
    bool Good() const;
    const std::vector<std::byte>& Bytes() const;
};

class UTagBufWriter {  // nested records: i16 tag, i16 version, i32 size, content
public:
    void Begin(std::int16_t tag, std::int16_t version);
    void End();
    SerializedRecordBuffer& Fields();  // writes into the innermost open record
    std::size_t Size() const;
    const std::vector<std::byte>& Bytes() const;
};
class UTagBufReader {
public:
    explicit UTagBufReader(std::span<const std::byte>);
    // opens the next record at this level; false: none left, or damaged
    bool Next(std::int16_t& tag, std::int16_t& version);
    void Leave();                      // to the end of the open record, whatever was read of it
    SerializedRecordBuffer& Fields();  // reads cannot leave the record
    bool Damaged() const;
};
