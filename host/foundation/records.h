// Stored records: byte forms of memorized reports, templates and batch commands, written and read field by
// field.
//
// Everything is little-endian. Reading never fails by itself: past the end it gives 0 or "", and Good()
// tells.
#pragma once

#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"

class SerializedRecordBuffer {
public:
    SerializedRecordBuffer() = default;                                 // for writing
    explicit SerializedRecordBuffer(std::span<const std::byte> bytes);  // for reading; copies

    // Integers and enumerations in their own width, DateType32 (4 bytes), BalType (mark, 8 bytes value),
    // TimeType (minutes in 4 bytes, 1 = set), DateCritTag (10 bytes), Util::TString (u16 length, bytes).
    template <class T>
    SerializedRecordBuffer& operator<<(const T& field) {
        if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
            PutNumber(static_cast<std::uint64_t>(field), sizeof(T));
        else
            Put(field);
        return *this;
    }
    template <class T>
    SerializedRecordBuffer& operator>>(T& field) {
        if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
            field = static_cast<T>(TakeNumber(sizeof(T)));
        else
            Take(field);
        return *this;
    }

    // NUL-terminated, padded with 0, cut at a character border.
    void WriteFixed(const Util::TString& text, std::size_t width);
    Util::TString ReadFixed(std::size_t width);

    void WriteBytes(std::span<const std::byte> more);
    std::vector<std::byte> ReadBytes(std::size_t count);
    void WriteZeros(std::size_t count);
    void Skip(std::size_t count);
    void PatchU16(std::size_t at, std::uint16_t value);  // for lengths that are known only at the end

    std::size_t Size() const { return bytes.size(); }
    std::size_t Position() const { return position; }
    std::size_t Remaining() const { return bytes.size() - position; }
    bool Good() const { return good; }  // false since a read went past the end
    const std::vector<std::byte>& Bytes() const { return bytes; }

private:
    void PutNumber(std::uint64_t number, std::size_t width);
    std::uint64_t TakeNumber(std::size_t width);
    void Put(const DateType32& date);
    void Put(const BalType& amount);
    void Put(const TimeType& duration);
    void Put(const DateCritTag& range);
    void Put(const Util::TString& text);
    void Take(DateType32& date);
    void Take(BalType& amount);
    void Take(TimeType& duration);
    void Take(DateCritTag& range);
    void Take(Util::TString& text);

    std::vector<std::byte> bytes;
    std::size_t position = 0;  // of reading
    bool good = true;
};

// Records inside records: i16 tag, i16 version, i32 size, content.
class UTagBufWriter {
public:
    void Begin(std::int16_t tag, std::int16_t version);
    void End();
    SerializedRecordBuffer& Fields() { return buffer; }  // writes into the innermost open record
    std::size_t Size() const { return buffer.Size(); }
    const std::vector<std::byte>& Bytes() const { return buffer.Bytes(); }

private:
    SerializedRecordBuffer buffer;
    std::vector<std::size_t> open;  // where the contents of the open records begin
};

class UTagBufReader {
public:
    explicit UTagBufReader(std::span<const std::byte> bytes);

    // Opens the next record inside the one that is open. False: none left, or damaged.
    bool Next(std::int16_t& tag, std::int16_t& version);
    void Leave();                                             // closes it, whatever was read of it
    SerializedRecordBuffer& Fields() { return open.back(); }  // reads cannot leave the record
    bool Damaged() const { return damaged; }

private:
    std::vector<SerializedRecordBuffer> open;  // the first holds everything
    bool damaged = false;
};
