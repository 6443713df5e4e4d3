// Tags of a memorized report whose contents have a stored form of their own: filters, format, and what the
// report's procedure keeps.
#include "host/lists/eldictionary.h"
#include "storage/memorized/internal/tags.h"

namespace memorized {
namespace {

constexpr int kShortAmountBits = 40;
constexpr std::int64_t kMostShortAmount = (std::int64_t(1) << (kShortAmountBits - 1)) - 1;

bool IsFont(const WZFontTAG& font) {
    constexpr std::int32_t kLargest = 1000, kBoldest = 1000;
    const LOGFONTA& face = font.logFont;
    return face.lfHeight >= -kLargest && face.lfHeight <= kLargest && face.lfWidth >= 0 &&
           face.lfWidth <= kLargest && face.lfWeight >= 0 && face.lfWeight <= kBoldest;
}

bool IsFormat(const FormatTAG& format) {
    constexpr int kLastDateFormat = 13, kWidest = 0x7FFF;
    constexpr int kAsNarrowAsNumbers = -3000;  // the least that a negative width of all columns asks for
    constexpr unsigned kLastAlignment = 3, kLastPageNumberStyle = 4;
    return format.dateFormat >= 0 && format.dateFormat <= kLastDateFormat &&
           (format.flags >> 2 & 7) <= kLastAlignment && (format.flags >> 5 & 7) <= kLastPageNumberStyle &&
           format.sizeAllColumns >= kAsNarrowAsNumbers && format.sizeAllColumns <= kWidest &&
           std::ranges::all_of(format.fonts, IsFont);
}

}  // namespace

bool BalTypeLegacy_6Bytes::Write(SerializedRecordBuffer& out, const BalType& amount) {
    const std::int64_t hundredths = amount.GetPennies();
    if (hundredths > kMostShortAmount || hundredths < -kMostShortAmount) return false;
    out << amount.GetMbits() << std::uint32_t(hundredths) << std::int8_t(hundredths >> 32);
    return true;
}

BalType BalTypeLegacy_6Bytes::Read(SerializedRecordBuffer& in) {
    std::uint8_t marks = 0;
    std::uint32_t low = 0;
    std::int8_t high = 0;
    in >> marks >> low >> high;
    BalType amount;
    amount.SetFromPennies(std::int64_t(high) << 32 | low);
    amount.SetMbits(marks);
    return amount;
}

void MainFilterContents(Payload& p, Settings& s) {
    constexpr unsigned kLastMode = unsigned(FilterMode::Between);
    const bool hasShortAmount = p.IsRead() && p.All().size() == kShortAmountFilterSize;
    if (p.IsRead() && !hasShortAmount && p.All().size() != kMainFilterSize) {
        Util::Ops::Log(Util::Ops::kUnexpected, Util::Ops::kOrdinary, "Memorized report tag not processed.");
        return p.Fail();
    }
    TCritEditTag& f = s.filter;
    TString types = f.GetView().to_string();
    p.Text(types, 129);
    if (p.IsRead()) f.SetView(TViewBitset(types));
    if (hasShortAmount) {
        f.critAmount = BalTypeLegacy_6Bytes::Read(p.Fields());
        p.Pad(1);
    } else {
        p.Amount(f.critAmount);
    }
    for (DateCritTag* dates : {&f.dateCrit, &f.enteredDateCrit}) {
        p.Date(dates->from);
        p.Date(dates->to);
    }
    p.Text(f.critDocFrom, 21);
    p.Text(f.critDocTo, 21);
    p.Text(f.critMemo, 100);
    p.Text(f.critFOB, 14);
    p.Choice(f.critExtraA, kLastMode);
    p.Choice(f.critItemSide, 2);
    p.Choice(f.critAgingSwitch, 2);
    p.Choice(f.critPrinted, 2);
    p.Choice(f.critCleared, 4);
    p.Choice(f.critBillingSel, 7);
    p.Switch(f.critExtraB);
    p.Pad(1);
    p.Number<std::uint16_t>(f.critDaysPastDue);
    p.Choice(f.critDaysPastDueMode, kLastMode);
    p.Pad(1);
}

void ListSelectionContents(Payload& p, EdListCritTag& selection) {
    if (p.IsRead()) {
        if (!EdListCritRecordBuffer::MakeEdListCrit(p.All().data(), p.All().size(), selection)) p.Fail();
        return;
    }
    const EdListCritRecordBuffer stored(selection);
    if (stored.GetSize() <= 0) return p.Fail();
    p.Append({stored.GetBytes(), std::size_t(stored.GetSize())});
}

void ListFiltersContents(Payload& p, Settings& s) {
    auto& list = static_cast<ListReportDefTag&>(s.report);
    if (!p.IsRead()) {
        if (!list.pMemFilterBag) return p.Fail(Payload::Outcome::LeftOut);
        // Without its filters the report would come back with all entries.
        UTagBufWriter out;
        return list.pMemFilterBag->Write(out) ? p.Append(ViewOf(out.Bytes())) : p.Fail();
    }
    auto filters = std::make_unique<CMemorizableFilterBag>();
    UTagBufReader in(std::as_bytes(p.All()));
    if (!filters->Read(in, *list.pElDictionary)) return p.Fail();
    filters->dictionaryId = GetDictID(list.listType, list.listSubtype);
    list.pMemFilterBag = std::move(filters);
}

void FormatContents(Payload& p, Settings& s) {
    if (!p.IsRead()) return p.Append(PrefsRptFormatToDisk(s.report.format));
    FormatTAG format;
    if (p.All().size() > PrefsRptFormatDiskSize || !PrefsDiskToRptFormat(p.All(), format) ||
        !IsFormat(format))
        return p.Fail();
    for (WZFontTAG& font : format.fonts) font.colorId = CreateZarnColor(font.color, MonoColorType::Dark);
    s.report.format = std::move(format);
}

void OwnContents(Payload& p, Settings& s) {
    enum { kGiven = 1, kRefused = 2 };
    enum { kStop = 1, kFailed = 2 };
    ReportDefTag* report = &s.report;
    if (p.IsRead()) {
        if (!report->reportProc) return;
        UTagBufReader in(std::as_bytes(p.All()));
        const std::int64_t answer = report->reportProc(report, RptProcMsgTag::UseMemBuffer, &in, 0);
        if (answer == kStop) p.Fail(Payload::Outcome::Stopped);
        if (answer == kFailed) p.Fail();
        return;
    }
    std::unique_ptr<UTagBufWriter> own;
    const std::int64_t answer =
        report->reportProc ? report->reportProc(report, RptProcMsgTag::BuildMemBuffer, 0, &own) : MsgValue();
    if (answer == kGiven && own) return p.Append(ViewOf(own->Bytes()));
    p.Fail(answer == kRefused ? Payload::Outcome::Failed : Payload::Outcome::LeftOut);
}

}  // namespace memorized
