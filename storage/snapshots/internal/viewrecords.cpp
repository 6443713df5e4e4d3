// Stored form of a report's view: its rows, columns and cells, its layout and its lines.
#include "storage/snapshots/internal/frozenreport.h"
#include "storage/snapshots/internal/recordtables.h"

namespace snapshot {
namespace {

const Record<RowEntry> RowBitsSerializer = {
    Flags(0, 1, &RowEntry::bits, 0), Bits(2, &RowEntry::kind, 4),       Bits(3, &RowEntry::lineHeight, 7),
    Flag(4, &RowEntry::bits, 13),    Bits(6, &RowEntry::depth, 4),      Bits(7, &RowEntry::subLevel, 4),
    Flag(8, &RowEntry::bits, 23, 4), Flags(9, 13, &RowEntry::bits, 27), Bits(14, &RowEntry::themeStyle, 3),
};

const Record<RowEntry> RowEntrySerializer = {
    Basic<I16>(0, &RowEntry::height),  Basic<U32>(1, &RowEntry::node),        Basic<I32>(2, &RowEntry::lines),
    Basic<U32>(3, &RowEntry::cellRow), Compound(4, kSelf, RowBitsSerializer), String(5, &RowEntry::title),
};

const Record<ColEntry> ColEntryBitsSerializer = {
    Flag(0, &ColEntry::bits, 0),
    Bits(1, &ColEntry::levels, 4),
    Flags(2, 12, &ColEntry::bits, 5),
};

const Record<ColEntry> ColEntrySerializer = {
    Basic<U32>(0, &ColEntry::node),
    Basic<I16>(1, &ColEntry::width),
    Basic<I16>(2, &ColEntry::titleEdge),
    Basic<U32>(3, &ColEntry::subNode),
    Basic<U16>(4, &ColEntry::colID),
    Basic<I16>(5, &ColEntry::kind),
    Basic<U32>(6, &ColEntry::cellCol),
    Basic<I16>(7, &ColEntry::numberWidth),
    Basic<I16>(8, &ColEntry::titleWidth),
    Compound(9, kSelf, ColEntryBitsSerializer),
    Item{10, [](Writer& out, const ColEntry& column) { WriteTitles(out, column.titles); },
         [](Reader& in, ColEntry& column) { ReadTitles(in, column.titles); }},
};

const Record<ReportTag> RowSerializer = {
    Count<U32>(0, &ReportTag::rows),
    Pooled(&ReportTag::rowStrings, Array(1, &ReportTag::rows, RowEntrySerializer, Progress::StepEach)),
};

const Record<ReportTag> ColSerializer = {
    Count<U32>(0, &ReportTag::cols),
    Pooled(&ReportTag::colStrings, Array(1, &ReportTag::cols, ColEntrySerializer, Progress::StepEach)),
};

const Record<ReportTag> ReportMainbitsSerializer = {Flags(0, 11, &ReportTag::bits, 0)};

// ---- Titles of column groups: three for each group, in one array

void WriteGroupTitles(Writer& out, const ReportTag& view) {
    std::vector<const TString*> titles;
    for (const auto& group : view.twoTitles) titles.insert(titles.end(), group.begin(), group.end());
    if (!titles.empty()) WriteTitles(out, titles);
}

void ReadGroupTitles(Reader& in, ReportTag& view) {
    std::vector<TString*> titles;
    ReadTitles(in, titles);
    Require(titles.size() % 3 == 0, "a group of columns lacks titles");
    view.twoTitles.clear();
    for (std::size_t i = 0; i < titles.size(); i += 3)
        view.twoTitles.push_back({titles[i], titles[i + 1], titles[i + 2]});
}

// ---- Display rows: the entry of a first line, or how many rows above that line is, negative

void WriteDisplayRows(Writer& out, const ReportTag& view) {
    if (view.displayRows.empty()) return;
    out.Put(U32(view.displayRows.size()));
    for (const DisplayRow& row : view.displayRows) out.Put(row.line > 0 ? -row.line : I32(row.entry));
}

void ReadDisplayRows(Reader& in, ReportTag& view) {
    const U64 count = in.Take<U32>();
    if (count * sizeof(I32) != in.Remaining()) {
        LogError(
            "ReportSnapshot : Deserialize BasicArray type failed - Serialized data size size does not "
            "match  - Item Id : %ld, TypeSize : %ld, HeaderSize : %ld",
            in.id, (count + 1) * sizeof(I32), in.Remaining() + sizeof(U32));
        throw badSnapshotExcep();
    }
    std::vector<DisplayRow>& rows = view.displayRows;
    rows.clear();
    while (in.Remaining() > 0) {
        const auto stored = in.Take<I32>();
        const bool goesOn = stored < 0;
        Require(!goesOn || (!rows.empty() && stored == -rows.back().line - 1), "a line follows no line");
        rows.push_back(goesOn ? DisplayRow{rows.back().entry, -stored} : DisplayRow{NodeCount(stored), 0});
    }
}

auto Lines(U32 id, std::unique_ptr<TransLineCache> ReportTag::*cache, const char* name) {
    return Item{id,
                [=](Writer& out, const ReportTag& view) {
                    if (view.*cache && HasLines(*view.tree))
                        LineCacheSerializer::Write(out, *(view.*cache), view.displayRows.size());
                },
                [=](Reader& in, ReportTag& view) {
                    if (!HasLines(*view.tree)) return;
                    view.*cache = MakeFrozenCache(name);
                    LineCacheSerializer::Read(in, *(view.*cache));
                }};
}

// Element i of an array of the header's places.
template <class Places>
auto OfHeader(Places HeaderPlaces::*places, int i) {
    return [=](auto& view) -> auto& { return (view.header.*places)[std::size_t(i)]; };
}

auto HeaderRects(U32 first, U32 last, auto places, int firstIndex) {
    return Run(first, last,
               [=](U32 id, int i) { return Compound(id, OfHeader(places, firstIndex + i), RectSerializer); });
}

}  // namespace

const Record<CellTypeTag> CellTypeSerializer = {
    Compound(0, &CellTypeTag::amount, BalTypeSerializer),
    Basic<I16>(1, &CellTypeTag::lines),
};

const Record<ReportTag> ReportSerializer = {
    Compound(0, &ReportTag::clientRect, RectSerializer),
    Compound(1, &ReportTag::headerRect, RectSerializer),
    Compound(2, &ReportTag::bodyRect, RectSerializer),
    Compound(3, kSelf, RowSerializer),
    Compound(4, kSelf, ColSerializer),
    Pooled(&ReportTag::colStrings, Item{5, WriteGroupTitles, ReadGroupTitles}),
    Item{6, WriteDisplayRows, ReadDisplayRows},
    Basics<I32>(7, {&ReportTag::rowTitleWidth, &ReportTag::colTitleHeight, &ReportTag::reportWidth,
                    &ReportTag::reportHeight, &ReportTag::firstRow, &ReportTag::firstCol, &ReportTag::endRow,
                    &ReportTag::endCol, &ReportTag::maxFirstRow, &ReportTag::maxFirstCol}),
    Basic<I32>(17, &ReportTag::cellsPerRow),
    Count<I32>(18, &ReportTag::displayRows),
    Basics<I32>(19, {&ReportTag::curRow, &ReportTag::curCol, &ReportTag::leftMargin}),
    HeaderRects(22, 24, &HeaderPlaces::lines, 0),
    HeaderRects(25, 27, &HeaderPlaces::texts, HeaderPlaces::Date),
    SpareRecord(28, [](Writer& out) { RectSerializer.WriteRecord(out, {}); }),
    Compound(29, Inside(&ReportTag::header, &HeaderPlaces::link), RectSerializer),
    Run(30, 35, [](U32 id, int i) { return Basic<I32>(id, OfHeader(&HeaderPlaces::formats, i)); }),
    Spare<I32>(36),
    Basic<I32>(37, Inside(&ReportTag::header, &HeaderPlaces::linkFormat)),
    Basics<I16>(38, {&ReportTag::rowDateStyle, &ReportTag::colDateStyle, &ReportTag::subColDateStyle,
                     &ReportTag::subtitleDateStyle}),
    Basic<I32>(42, &ReportTag::dateFormat),
    Basics<I16>(43, {&ReportTag::titleLines, &ReportTag::colTitleLines, &ReportTag::twoTitleLines}),
    Basic<U32>(46, &ReportTag::buildTime),
    Compound(47, kSelf, ReportMainbitsSerializer),
    Basics<I32>(48, {&ReportTag::firstReadAheadRow, &ReportTag::lastReadAheadRow, &ReportTag::readAheadCount,
                     &ReportTag::linesPerRow}),
    Lines(52, &ReportTag::beginBalanceCache, kOpeningLinesCache),
    Lines(53, &ReportTag::endBalanceCache, kTotalLinesCache),
    Lines(54, &ReportTag::readBehind, kLinesCache),
};

}  // namespace snapshot
