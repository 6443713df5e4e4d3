#include "storage/memorized/internal/payload.h"

#include "host/windows/dialogs.h"

namespace memorized {

ByteView ViewOf(const std::vector<std::byte>& bytes) {
    return {reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()};
}

Payload::Payload(ByteView stored, std::size_t length) : fields_(std::as_bytes(stored)), isRead_(true) {
    if (length > stored.size()) fields_.WriteZeros(length - stored.size());
}

void Payload::Refuse(int hostMessage) {
    WZActionMessageO(hostMessage);
    Fail(Outcome::Told);
}

void Payload::Text(TString& text, std::size_t width) {
    if (isRead_) {
        text = fields_.ReadFixed(width).Mid(0, width - 1);
    } else {
        fields_.WriteFixed(text, width);
    }
}

void Payload::Date(DateType32& date) {
    DateType32 stored = date;
    Plain(stored);
    if (stored != date && !stored.ValidDate()) return Fail();
    date = stored;
}

void Payload::DateRangeId(DateCritTag& dates) {
    constexpr std::uint8_t kLastInARow = 36, kYearToLastMonth = 56;
    Number<std::uint8_t>(dates.range,
                         [](std::uint8_t id) { return id <= kLastInARow || id == kYearToLastMonth; });
}

void Payload::Pad(std::size_t bytes) { isRead_ ? fields_.Skip(bytes) : fields_.WriteZeros(bytes); }

}  // namespace memorized
