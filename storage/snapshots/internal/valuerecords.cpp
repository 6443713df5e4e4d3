// Stored forms of plain values: numbers, texts, dates, amounts, rectangles, fonts and a report's format.
#include "storage/snapshots/internal/recordtables.h"

namespace snapshot {

U64 ReadBasic(Reader& in, std::size_t width, U64 present) {
    const std::size_t size = in.Remaining();
    if (size > width) {
        LogError(
            "ReportSnapshot : Deserialize Basic type failed - Serialized data size is more than the type "
            "size - Item Id : %ld, TypeSize : %ld, HeaderSize : %ld",
            in.id, width, size);
        return present;
    }
    const U64 kept = size < sizeof(U64) ? present >> 8 * size << 8 * size : 0;
    return kept | in.TakeNumber(size);
}

namespace {
constexpr U32 kNoDate = 1;  // day 1 of no month
}

void WriteDate(Writer& out, DateType32 date) {
    date.Normalize();
    out.Put(date.IsZero() ? kNoDate : date.Get());
}

DateType32 ReadDate(Reader& in) {
    const auto stored = in.Take<U32>();
    DateType32 date;
    if (stored != kNoDate) date.Set(stored);
    Require(date.GetMonth() <= 12 && date.GetDay() <= 31, "a date that does not exist");
    return date;
}

void WriteString(Writer& out, const TString& text) {
    if (!text.IsEmpty()) out.PutText(text);
}
void WriteString(Writer& out, const TString* title) {
    if (title) WriteString(out, *title);
}
void ReadString(Reader& in, TString& text) { text = in.TakeText(); }
void ReadString(Reader& in, TString*& title) { title = in.pool->AddString(in.TakeText()); }

const Record<DateCritTag> DateCritSerializer = {
    Basic<I8>(0, &DateCritTag::range),
    Basic<I8>(1, &DateCritTag::calendar),
    Date(2, &DateCritTag::from),
    Date(3, &DateCritTag::to),
};

const Record<RVDateRangeTag> RVDateRangeTypeSerializer = {
    Date(0, &RVDateRangeTag::from),
    Date(1, &RVDateRangeTag::to),
};

const Record<BalType> BalTypeSerializer = {
    Staged<U8>(
        0, [](const BalType& amount) { return amount.GetMbits(); },
        [](BalType& amount, U8 marks) { amount.SetMbits(marks); }),
    Staged<U64>(
        1, [](const BalType& amount) { return amount.GetWZDecimal().GetInternalToUInt64(); },
        [](BalType& amount, U64 word) {
            Require(word != U64(1) << 63, "an amount that has no opposite");
            amount.SetWZDecimal(WZDecimal64(word));
        }),
};

const Record<RECT> RectSerializer = {Basics<I32>(0, {&RECT::left, &RECT::top, &RECT::right, &RECT::bottom})};

namespace {

constexpr std::size_t kFaceName = 32, kHeaderText = 80, kFooterRest = 41;

const Record<LOGFONTA> LogFontSerializer = {
    Basics<I32>(0, {&LOGFONTA::lfHeight, &LOGFONTA::lfWidth, &LOGFONTA::lfEscapement,
                    &LOGFONTA::lfOrientation, &LOGFONTA::lfWeight}),
    Basics<U8>(5, {&LOGFONTA::lfItalic, &LOGFONTA::lfUnderline, &LOGFONTA::lfStrikeOut, &LOGFONTA::lfCharSet,
                   &LOGFONTA::lfOutPrecision, &LOGFONTA::lfClipPrecision, &LOGFONTA::lfQuality,
                   &LOGFONTA::lfPitchAndFamily}),
    CharArray(13, &LOGFONTA::lfFaceName, kFaceName),
};

constexpr int FontMetrics::*kMetrics[] = {
    &FontMetrics::closeParen, &FontMetrics::nine,        &FontMetrics::symbol1, &FontMetrics::symbol2,
    &FontMetrics::lineHeight, &FontMetrics::currency,    &FontMetrics::percent, &FontMetrics::minus,
    &FontMetrics::descent,    &FontMetrics::averageWidth};

void WriteColor(Writer& out, const WZFontTAG& font) {
    for (const U16 channel : {font.color.red, font.color.green, font.color.blue}) out.Put(channel);
}

void ReadColor(Reader& in, WZFontTAG& font) {
    font.color = {in.Take<U16>(), in.Take<U16>(), in.Take<U16>()};
    font.colorId = CreateZarnColor(font.color, MonoColorType::Dark);
}

const Record<WZFontTAG> WZFontSerializer = {
    Compound(0, &WZFontTAG::logFont, LogFontSerializer),
    Item{1, WriteColor, ReadColor},
    Spare<I16>(2),  // the colour's number follows from the colour
    Run(3, 12, [](U32 id, int i) { return Basic<U8>(id, Inside(&WZFontTAG::metrics, kMetrics[i])); }),
    Basic<I32>(13, &WZFontTAG::further),
};

// The whole text, where it does not fit the field that it has always had.
template <class At>
auto LongText(U32 id, At at, std::size_t size) {
    return Item{id,
                [=](Writer& out, const auto& record) {
                    const TString& text = std::invoke(at, record);
                    if (text.CharCount() >= size) WriteString(out, text);
                },
                [=](Reader& in, auto& record) { ReadString(in, std::invoke(at, record)); }};
}

const Record<FormatTAG> FormatBitsSerializer = {
    Flag(0, &FormatTAG::flags, 0, 2),  // state
    Flag(1, &FormatTAG::flags, 2, 3),  // alignment
    Flag(2, &FormatTAG::flags, 5, 3),  // form of the page number
    Flags(3, 16, &FormatTAG::flags, 8),
};

}  // namespace

const Record<FormatTAG> FormatSerializer = {
    Compound(0, kSelf, FormatBitsSerializer),
    Basic<I16>(1, &FormatTAG::dateFormat),
    CharArray(2, &FormatTAG::companyName, kHeaderText),
    CharArray(3, &FormatTAG::title, kHeaderText),
    CharArray(4, &FormatTAG::defaultTitle, kHeaderText),
    CharArray(5, &FormatTAG::subtitle, kHeaderText),
    CharArray(6, &FormatTAG::defaultSubtitle, kHeaderText),
    CharArray(7, &FormatTAG::extraFooterLine, kHeaderText),
    Basic<U16>(8, &FormatTAG::numberFlags),
    Array(9, &FormatTAG::fonts, WZFontSerializer),
    Basic<I32>(10, &FormatTAG::sizeAllColumns),
    CharArray(11, &FormatTAG::extraFooterLine2, kFooterRest),
    LongText(12, &FormatTAG::companyName, kHeaderText),
    LongText(13, &FormatTAG::title, kHeaderText),
    LongText(14, &FormatTAG::defaultTitle, kHeaderText),
    LongText(15, &FormatTAG::subtitle, kHeaderText),
    LongText(16, &FormatTAG::defaultSubtitle, kHeaderText),
};

}  // namespace snapshot
