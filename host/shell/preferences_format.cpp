// The report format and its stored form.
#include "host/foundation/records.h"
#include "host/shell/preferences.h"

namespace {

constexpr std::uint16_t kFormatVersion = 1;
constexpr std::size_t kLongestText = 255;
constexpr std::size_t kFaceNameSize = 31;

// The texts in the order in which they are stored.
template <class Format>
auto TextsOf(Format& format) {
    return std::array{&format.companyName,     &format.title,           &format.defaultTitle,
                      &format.subtitle,        &format.defaultSubtitle, &format.extraFooterLine,
                      &format.extraFooterLine2};
}

template <class Font>
auto LongsOf(Font& font) {
    return std::array{&font.lfHeight, &font.lfWidth, &font.lfEscapement, &font.lfOrientation, &font.lfWeight};
}

template <class Font>
auto BytesOf(Font& font) {
    return std::array{&font.lfItalic,       &font.lfUnderline,     &font.lfStrikeOut, &font.lfCharSet,
                      &font.lfOutPrecision, &font.lfClipPrecision, &font.lfQuality,   &font.lfPitchAndFamily};
}

// A length in one byte, then the text; `room`: bytes that are always there.
void WriteText(SerializedRecordBuffer& out, const Util::TString& text, std::size_t longest,
               std::size_t room = 0) {
    const Util::TString kept = text.Mid(0, longest);
    out << static_cast<std::uint8_t>(kept.Length());
    out.WriteBytes(std::as_bytes(std::span(kept.c_str(), kept.Length())));
    if (room > kept.Length()) out.WriteZeros(room - kept.Length());
}

Util::TString ReadText(SerializedRecordBuffer& in, std::size_t room = 0) {
    std::uint8_t length = 0;
    in >> length;
    const std::vector<std::byte> bytes = in.ReadBytes(room ? room : length);
    const std::size_t size = std::min<std::size_t>(length, bytes.size());
    return std::string_view(reinterpret_cast<const char*>(bytes.data()), size);
}

void WriteFont(SerializedRecordBuffer& out, const WZFontTAG& font) {
    for (const auto* field : LongsOf(font.logFont)) out << *field;
    for (const auto* field : BytesOf(font.logFont)) out << *field;
    WriteText(out, font.logFont.lfFaceName, kFaceNameSize, kFaceNameSize);
    out << font.color.red << font.color.green << font.color.blue << static_cast<std::int16_t>(font.colorId);
}

void ReadFont(SerializedRecordBuffer& in, WZFontTAG& font) {
    for (auto* field : LongsOf(font.logFont)) in >> *field;
    for (auto* field : BytesOf(font.logFont)) in >> *field;
    font.logFont.lfFaceName = ReadText(in, kFaceNameSize);
    std::int16_t colorId = 0;
    in >> font.color.red >> font.color.green >> font.color.blue >> colorId;
    font.colorId = colorId;
}

}  // namespace

std::vector<std::uint8_t> PrefsRptFormatToDisk(const FormatTAG& format) {
    SerializedRecordBuffer out;
    out << kFormatVersion << format.flags << format.dateFormat;
    for (const Util::TString* text : TextsOf(format)) WriteText(out, *text, kLongestText);
    out << format.numberFlags << format.sizeAllColumns;
    for (const WZFontTAG& font : format.fonts) WriteFont(out, font);
    std::vector<std::uint8_t> bytes;
    for (const std::byte byte : out.Bytes()) bytes.push_back(std::to_integer<std::uint8_t>(byte));
    return bytes;
}

bool PrefsDiskToRptFormat(std::span<const std::uint8_t> bytes, FormatTAG& format) {
    SerializedRecordBuffer in(std::as_bytes(bytes));
    FormatTAG read;
    std::uint16_t version = 0;
    in >> version >> read.flags >> read.dateFormat;
    if (version != kFormatVersion) return false;
    for (Util::TString* text : TextsOf(read)) *text = ReadText(in);
    in >> read.numberFlags >> read.sizeAllColumns;
    for (WZFontTAG& font : read.fonts) ReadFont(in, font);
    if (!in.Good() || in.Remaining() != 0) return false;
    format = std::move(read);
    return true;
}
