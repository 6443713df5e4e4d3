// Tags of a memorized report that keep its columns: which are shown, where and how wide; and a list's order.
//
// Stored columns are merged into the report's own by their ids, so a record outlives changes of the
// dictionary: a column that it does not know stays hidden, one that is gone is dropped.
#include "engine/report/txdict.h"
#include "engine/view/reportfonts.h"
#include "host/lists/eldictionary.h"
#include "reports/lists/lrptmgr.h"
#include "storage/memorized/internal/memorizing.h"
#include "storage/memorized/internal/tags.h"

namespace memorized {
namespace {

using std::int16_t, std::int8_t, std::uint16_t, std::uint32_t, std::uint8_t;

constexpr std::size_t kDictHeaderSize = 4, kEntrySize = 10, kEarlierEntrySize = 6;
constexpr TxDictIDTag kBlankColumn{1};

const MemTxDictEntryTag* Find(const MemTxDictType& dict, TxDictIDTag id) {
    const auto found = std::ranges::find(dict.entries, id, &MemTxDictEntryTag::id);
    return found == dict.entries.end() ? nullptr : &*found;
}

void RptMemCopyTxDict(MemTxDictType* own, const MemTxDictType& stored) {
    if (!own || stored.entries.empty()) return;
    for (MemTxDictEntryTag& entry : own->entries) {
        if (const MemTxDictEntryTag* kept = Find(stored, entry.id)) {
            entry = *kept;
        } else {
            entry.shown = false;
        }
        if (!entry.shown) entry.displayPosition = 0;
    }
}

// The earlier form has no positions: the columns stand in the dictionary's order.
void RptMemCopyTxDictVerA(MemTxDictType* own, const MemTxDictType& stored) {
    if (!own || stored.entries.empty()) return;
    RptMemCopyTxDict(own, stored);
    int position = 0;
    for (MemTxDictEntryTag& entry : own->entries) entry.displayPosition = entry.shown ? ++position : 0;
}

// Widths are kept as they are at 100 %: the report may come back at another zoom.
[[nodiscard]] MemTxDictType WithWidths(const MemTxDictType& dict, const ReportDefTag& report,
                                       int (*widthOf)(const ReportDefTag*, int)) {
    MemTxDictType result = dict;
    for (MemTxDictEntryTag& entry : result.entries) entry.auxValue = widthOf(&report, entry.auxValue);
    return result;
}

void EntryContents(Payload& p, MemTxDictEntryTag& entry) {
    p.Number<uint32_t>(entry.id);
    p.Number<uint16_t>(entry.auxValue);
    p.Switch(entry.shown);
    p.Pad(1);
    p.Number<uint16_t>(entry.displayPosition);
}

void EarlierEntryContents(Payload& p, MemTxDictEntryTag& entry) {
    p.Number<uint16_t>(entry.id);
    p.Number<uint16_t>(entry.auxValue);
    p.Switch(entry.shown);
    p.Pad(1);
}

void DictContents(Payload& p, MemTxDictType& dict, std::size_t entrySize,
                  void (*entryContents)(Payload&, MemTxDictEntryTag&)) {
    std::size_t count = dict.entries.size(), size = kDictHeaderSize + count * entrySize;
    p.Number<uint16_t>(count);
    p.Number<uint16_t>(size);
    if (p.IsRead() && p.All().size() != kDictHeaderSize + count * entrySize) return p.Fail();
    dict.entries.resize(count);
    for (MemTxDictEntryTag& entry : dict.entries) entryContents(p, entry);
}

// ---- Lists name their columns by component and field

enum ColumnListTag : int16_t { TAG_RPT_MEMTXDICT, TAG_RPT_TOTCOLS, TAG_RPT_BLANKCOLUMN, TAG_RPT_COLUMN };
constexpr int16_t kBlankColumnVersion = 1, kColumnVersion = 2;

[[nodiscard]] bool WriteMemTxDict(UTagBufWriter& out, const MemTxDictType& dict,
                                  const CElDictionary& fields) {
    out.Begin(TAG_RPT_MEMTXDICT, 0);
    out.Begin(TAG_RPT_TOTCOLS, 0);
    out.Fields() << int16_t(dict.entries.size());
    out.End();
    for (const MemTxDictEntryTag& entry : dict.entries) {
        const DictEntryTag* field = fields.GetDictEntry(std::int32_t(entry.id) - 1);
        const bool isBlank = entry.id == kBlankColumn;
        if (!isBlank && !field) continue;  // of a price level that was deleted meanwhile
        isBlank ? out.Begin(TAG_RPT_BLANKCOLUMN, kBlankColumnVersion)
                : out.Begin(TAG_RPT_COLUMN, kColumnVersion);
        out.Fields() << int16_t(entry.auxValue) << int8_t(entry.shown) << int16_t(entry.displayPosition);
        if (!isBlank) out.Fields() << uint16_t(field->component) << uint32_t(field->field);
        out.End();
        if (out.Size() >= kMemRptMostBytes) return false;
    }
    out.End();
    return true;
}

template <class T>
T Take(SerializedRecordBuffer& in) {
    T value{};
    in >> value;
    return value;
}

MemTxDictEntryTag ReadBlankColumn(SerializedRecordBuffer& in, int16_t version) {
    MemTxDictEntryTag entry{.id = kBlankColumn};
    entry.auxValue = Take<uint16_t>(in);
    entry.shown = Take<uint8_t>(in) != 0;
    if (version >= 1) entry.displayPosition = Take<uint16_t>(in);
    return entry;
}

struct StoredColumn {
    MemTxDictEntryTag entry{};
    ComponentType component = ComponentType::None;  // of a blank column
    std::int32_t number = 0;
};

StoredColumn ReadNonBlankColumn(SerializedRecordBuffer& in, int16_t version) {
    StoredColumn column{.entry = ReadBlankColumn(in, version)};
    column.component = ComponentType(Take<uint16_t>(in));
    column.number = version >= 2 ? Take<std::int32_t>(in) : Take<int16_t>(in);
    return column;
}

bool Enter(UTagBufReader& in, int16_t wanted, const char* assertion) {
    constexpr int kUnknownVersion = 2043;
    int16_t tag = 0, version = 0;
    if (!Util::Ops::Verify(in.Next(tag, version) && tag == wanted, assertion)) return false;
    if (version != 0) ErrorHandler(kUnknownVersion, version);
    return version == 0;
}

// 0: not readable.
int ReadTotCols(UTagBufReader& in) {
    if (!Enter(in, TAG_RPT_TOTCOLS, "totColsTag.GetTag () == TAG_RPT_TOTCOLS")) return 0;
    const int count = Take<int16_t>(in.Fields());
    in.Leave();
    return count;
}

// As far as they can be read.
std::vector<StoredColumn> ReadColumns(UTagBufReader& in) {
    std::vector<StoredColumn> columns;
    if (!Enter(in, TAG_RPT_MEMTXDICT, "memTxDictTag.GetTag () == TAG_RPT_MEMTXDICT")) return columns;
    const int count = ReadTotCols(in);
    int16_t tag = 0, version = 0;
    while (std::ssize(columns) < count && in.Next(tag, version) && version >= 0) {
        if (tag == TAG_RPT_BLANKCOLUMN && version <= kBlankColumnVersion) {
            columns.push_back({.entry = ReadBlankColumn(in.Fields(), version)});
        } else if (tag == TAG_RPT_COLUMN && version <= kColumnVersion) {
            columns.push_back(ReadNonBlankColumn(in.Fields(), version));
        } else {
            break;
        }
        in.Leave();
    }
    return columns;
}

// Without those that the list does not have.
MemTxDictType ReadMemTxDict(UTagBufReader& in, const CElDictionary& fields) {
    MemTxDictType dict;
    int position = 0;
    for (StoredColumn& column : ReadColumns(in)) {
        MemTxDictEntryTag& entry = column.entry;
        if (column.component != ComponentType::None) {
            const DictEntryTag* field = fields.GetDictEntry(column.component, column.number);
            if (!field || !field->UsedForReport()) continue;
            entry.id = TxDictIDTag(fields.GetRunTimeFieldId(column.component, column.number) + 1);
        }
        if (entry.shown && entry.displayPosition == 0) entry.displayPosition = ++position;
        dict.entries.push_back(entry);
    }
    return dict;
}

}  // namespace

void ColumnsContents(Payload& p, Settings& s) {
    if (!p.IsRead()) {
        MemorizeEdListReportDict(&s.report);
        MemTxDictType plain = WithWidths(*s.report.hMemTxDict, s.report, Unzoomed);
        return DictContents(p, plain, kEntrySize, EntryContents);
    }
    MemTxDictType stored;
    DictContents(p, stored, kEntrySize, EntryContents);
    RptMemCopyTxDict(s.report.hMemTxDict.get(), WithWidths(stored, s.report, Zoomed));
    s.report.bits2.Set(RptBit2::ColumnsMemorized);
}

void EarlierColumnsContents(Payload& p, Settings& s) {
    MemTxDictType stored;
    DictContents(p, stored, kEarlierEntrySize, EarlierEntryContents);
    RptMemCopyTxDictVerA(s.report.hMemTxDict.get(), WithWidths(stored, s.report, Zoomed));
    s.report.bits2.Set(RptBit2::ColumnsMemorized);
}

void ListColumnsContents(Payload& p, Settings& s) {
    auto& list = static_cast<ListReportDefTag&>(s.report);
    if (p.IsRead()) {
        UTagBufReader in(std::as_bytes(p.All()));
        const MemTxDictType stored = ReadMemTxDict(in, *list.pElDictionary);
        // Without a column there is no report; the type's own serve where none could be read.
        if (std::ranges::any_of(stored.entries, &MemTxDictEntryTag::shown))
            RptMemCopyTxDict(list.hMemTxDict.get(), WithWidths(stored, list, Zoomed));
        list.bits2.Set(RptBit2::ColumnsMemorized);
        return;
    }
    UTagBufWriter out;
    if (!list.hMemTxDict ||
        !WriteMemTxDict(out, WithWidths(*list.hMemTxDict, list, Unzoomed), *list.pElDictionary))
        return p.Fail();
    p.Append(ViewOf(out.Bytes()));
}

bool StoresPriceLevel(ByteView body) {
    constexpr std::int16_t kListColumns = 47;
    const auto tags = SplitTags(body).value_or(std::vector<StoredTag>());
    const auto columns = std::ranges::find(tags, kListColumns, &StoredTag::tag);
    if (columns == tags.end()) return false;
    UTagBufReader in(std::as_bytes(columns->payload));
    return std::ranges::any_of(ReadColumns(in), [](const StoredColumn& column) {
        return column.entry.shown && column.component == ComponentType::PriceLevel;
    });
}

void ListOrderContents(Payload& p, Settings& s) {
    auto& list = static_cast<ListReportDefTag&>(s.report);
    CListReportSortInfo order = list.pListReportSort ? *list.pListReportSort : CListReportSortInfo();
    p.Number<std::int32_t>(order.component);
    p.Number<std::int32_t>(order.field);
    p.Switch(order.descending);
    if (!p.IsRead()) return;
    list.pListReportSort = std::make_unique<CListReportSortInfo>(
        CListReportSortInfo{.pElDictionary = list.pElDictionary, .descending = order.descending});
    SetSortSpecColumn(list.pListReportSort.get(),
                      list.pElDictionary->GetRunTimeFieldId(order.component, order.field));
}

}  // namespace memorized
