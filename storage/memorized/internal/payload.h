// The contents of one tag of a memorized report, on their way into the record or out of it.
//
// One description serves both directions: each call names a field and its stored width; writing takes the
// field's value, reading sets it. A value that is read and cannot be right leaves the field alone and fails
// the tag. The value that the field has already is always right: it is the one the report was created with.
#pragma once
#include "host/foundation/records.h"
#include "storage/memorized/rptmem.h"

namespace memorized {

ByteView ViewOf(const std::vector<std::byte>& bytes);

class Payload {
public:
    enum class Outcome {
        Good,
        LeftOut,  // writing: there is nothing to store
        Failed,
        Told,    // failed, and the user knows why
        Stopped  // failed, and nothing more is to be read
    };

    Payload() = default;  // for writing
    // For reading. Fields beyond the stored bytes, up to `length`, are zero.
    Payload(ByteView stored, std::size_t length);

    bool IsRead() const { return isRead_; }
    Outcome GetOutcome() const { return outcome_; }
    void Fail(Outcome how = Outcome::Failed) { outcome_ = std::max(outcome_, how); }
    void Refuse(int hostMessage);  // shows it

    template <class Stored, class T, class Check>
    void Number(T& field, Check isRight) {
        auto stored = static_cast<Stored>(field);
        Plain(stored);
        if (!isRead_ || stored == static_cast<Stored>(field)) return;
        if (!isRight(stored)) return Fail();
        field = static_cast<T>(stored);
    }
    template <class Stored, class T>
    void Number(T& field) {
        Number<Stored>(field, [](Stored) { return true; });
    }
    // One of the values from 0 to `last`.
    template <class Stored = std::uint8_t, class T>
    void Choice(T& field, unsigned last) {
        Number<Stored>(field, [last](Stored value) { return value <= last; });
    }

    // A byte each; every value but 0 is on.
    template <class T>
    void Switch(T& field) {
        std::uint8_t stored = field != 0;
        Plain(stored);
        if (isRead_) field = stored != 0;
    }
    template <class... T>
    void Switches(T&... fields) {
        (Switch(fields), ...);
    }
    template <class E, class... More>
    void Bits(FlagSet<E>& flags, E bit, More... more) {
        bool on = flags.Has(bit);
        Switch(on);
        flags.Set(bit, on);
        (Bits(flags, more), ...);
    }

    void Text(TString& text, std::size_t width);  // the width counts the closing zero
    void Amount(BalType& amount) { Plain(amount); }
    void Date(DateType32& date);
    void DateRangeId(DateCritTag& dates);
    void Pad(std::size_t bytes);

    // For contents that have a stored form of their own.
    SerializedRecordBuffer& Fields() { return fields_; }
    ByteView All() const { return ViewOf(fields_.Bytes()); }
    void Append(ByteView bytes) { fields_.WriteBytes(std::as_bytes(bytes)); }

private:
    template <class T>
    void Plain(T& value) {
        isRead_ ? fields_ >> value : fields_ << value;
    }

    SerializedRecordBuffer fields_;
    bool isRead_ = false;
    Outcome outcome_ = Outcome::Good;
};

}  // namespace memorized
