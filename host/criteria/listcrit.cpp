/*
 * Turns a selection code with its flags into the set of records that pass, and answers the other
 * questions about it: whether it restricts, equals another, how it reads as text or as stored
 * bytes. Criteria are normalized and then looked up; a selection not yet known is resolved by
 * walking its list, and the result stays in a static table until the change number of the list
 * moves. EdListCritAnd and EdListCritFiltered combine such resolved sets into explicit ones. What
 * a code means depends on list and option, so both stay fixed for the life of a criterion.
 */
#include "host/criteria/listcrit.h"

#include "host/criteria/internal/critgroups.h"
#include "host/lists/elements.h"

using criteria::kEverything;
using criteria::kNone;
using criteria::kSet;

// An empty vector still gives a handle that is not null: a set that selects nothing. Sorting has
// to come before unique, which drops only neighbours, and Has needs the order for its binary
// search.
EdListSelHandle::EdListSelHandle(std::vector<std::int32_t> records) {
    std::erase_if(records, [](std::int32_t record) { return record <= 0; });
    std::ranges::sort(records);
    records.erase(std::unique(records.begin(), records.end()), records.end());
    records_ = std::make_shared<const std::vector<std::int32_t>>(std::move(records));
}

bool EdListSelHandle::IsNull() const { return !records_; }
std::int32_t EdListSelHandle::GetCount() const { return std::int32_t(GetRecords().size()); }
std::int32_t EdListSelHandle::GetFirst() const { return GetRecords().empty() ? 0 : GetRecords().front(); }

bool EdListSelHandle::Has(std::int32_t recNum) const {
    return std::ranges::binary_search(GetRecords(), recNum);
}

// Null and empty look alike here, so whoever must tell them apart asks IsNull.
const std::vector<std::int32_t>& EdListSelHandle::GetRecords() const {
    static const std::vector<std::int32_t> none;
    return records_ ? *records_ : none;
}

EdListSelHandle BitStringToEdListSelHandle(const WZBitMapTag& recordBits) {
    std::vector<std::int32_t> records;
    // The search goes on one bit behind the last hit. Bit 0 would become record 0, which the
    // handle drops.
    for (std::size_t bit = recordBits.First(); bit != Util::npos; bit = recordBits.First(bit + 1))
        records.push_back(std::int32_t(bit));
    return EdListSelHandle(std::move(records));
}

EdListCritTag::EdListCritTag(EdListTypeType type, std::uint8_t option) : listType(type), listOption(option) {}

// The const members rule out the default assignment. The code is taken as it is and not converted,
// even when the target has another option and so another number of fixed codes.
EdListCritTag& EdListCritTag::operator=(const EdListCritTag& other) {
    sel = other.sel;
    flags = other.flags;
    list = other.list;
    active = other.active;
    return *this;
}

// With an option only codes 0 and 1 are fixed, so code 2 is already record 1 there. These numbers
// are part of what stored codes mean: with 16 instead of 15 for items, a stored code 21 would turn
// from record 7 into record 6.
std::uint32_t EdListCritHowMany(EdListTypeType list, std::uint8_t option) {
    if (option != 0) return 2;
    switch (list) {
        case EdListTypeType::Accnts:
            return 40;
        case EdListTypeType::Names:
            return 7;
        case EdListTypeType::Items:
        case EdListTypeType::PayItems:
            return 15;
        case EdListTypeType::SalesTaxCodes:
            return 5;
        default:
            return 3;
    }
}

namespace {

std::uint32_t FixedCodes(const EdListCritTag& crit) {
    return EdListCritHowMany(crit.listType, crit.listOption);
}

// The record of a code that names one element, else 0.
std::int32_t ElementOf(const EdListCritTag& crit) {
    const std::uint32_t fixed = FixedCodes(crit);
    // For names N is 7: code 7 gives record 1, code 9 gives record 3, and code 6 is still a fixed
    // group and gives 0.
    return crit.sel >= fixed ? std::int32_t(crit.sel - fixed + 1) : 0;
}

// Code 2 says the same as the flag.
EdListCritTag Normalized(const EdListCritTag& crit) {
    EdListCritTag same = crit;
    // With an option, code 2 names record 1 and must stay as it is.
    if (same.sel == kNone && same.listOption == 0) {
        same.sel = kEverything;
        same.flags.noElement = true;
    }
    return same;
}

// A criterion that does not restrict lets lines without an element through by itself. Once it
// restricts, one of the three flags is needed.
bool LetsBlankThrough(const EdListCritTag& crit) {
    return crit.flags.noElement || crit.flags.withBlank || crit.flags.blankAllowed ||
           !EdListCritIsActive(crit);
}

bool IsSelected(const EdListCritTag& crit, const CAbstractEdListElement& element) {
    // Option 1 stands for kind 0. This is tested before the code, because with an option even code
    // 0 takes in names of that one kind only.
    if (crit.listType == EdListTypeType::Names && crit.listOption != 0 &&
        element.GetKind() != crit.listOption - 1)
        return false;
    if (crit.sel == kEverything) return true;
    if (crit.sel == kSet) {
        if (crit.list.IsNull() || crit.list.Has(element.GetRecNum())) return true;
        // Climbs from parent to parent until one is in the set or the top is reached. The level is
        // tested first, so a top element is not asked for its parent.
        return crit.flags.withBelow && element.GetSubLevel() > 0 && IsSelected(crit, element.GetParent());
    }
    if (const std::int32_t one = ElementOf(crit); one != 0) {
        if (element.GetRecNum() == one) return true;
        return !crit.flags.thisOnly && element.IsDescendant({crit.listType, one});
    }
    // Sets and single elements have returned by now, so active narrows fixed groups alone. With 1
    // the comparison wants hidden to be false, with 2 to be true.
    const bool isChosen =
        crit.active == criteria::kEligibleFor1099
            ? CName(element).GetIs1099()
            : crit.active == 0 || element.GetIsHidden() == (crit.active == criteria::kInactive);
    if (!isChosen) return false;
    return criteria::IsInGroup(element, crit.sel);
}

// Expects a normalized criterion, as IsSelected would take code 2 of a whole list for a fixed
// group. The noElement flag wins over whatever code stands beside it.
EdListCritSet Resolve(const EdListCritTag& crit) {
    const bool blank = LetsBlankThrough(crit);
    if (crit.flags.noElement) return criteria::MakeSet({}, true);
    // A set that was not given lets every element pass, so the list need not be walked. With an
    // option it is walked all the same, since the kind of a name still has to be tested.
    const bool isEverything = crit.sel == kEverything || (crit.sel == kSet && crit.list.IsNull());
    if (isEverything && crit.listOption == 0) {
        EdListCritSet all;
        all.blank = blank;
        return all;
    }
    std::vector<std::int32_t> records;
    for (std::int32_t record : EdListTypeToList(crit.listType)->GetIndex()) {
        if (record != 0 && IsSelected(crit, {crit.listType, record})) records.push_back(record);
    }
    return criteria::MakeSet(std::move(records), blank);
}

// Resolved selections by content. A criterion is asked for every line, its list seldom changes.
struct Resolved {
    EdListCritTag crit;
    std::uint64_t change;  // of the list
    EdListCritSet set;
};

// Handles that share one vector are equal without a look at the records. The null test is needed
// besides, because a null handle shows the same records as an empty set but selects the opposite.
bool HasSameContent(const EdListCritTag& a, const EdListCritTag& b) {
    return a.listType == b.listType && a.listOption == b.listOption && a.sel == b.sel && a.flags == b.flags &&
           a.active == b.active && a.list.IsNull() == b.list.IsNull() &&
           (&a.list.GetRecords() == &b.list.GetRecords() || a.list.GetRecords() == b.list.GetRecords());
}

// The result points into the static vector and holds only until the next call, which may clear it
// or make it grow. Use it at once or copy it.
const EdListCritSet& Lookup(const EdListCritTag& crit) {
    constexpr std::size_t kMostKept = 64;
    static std::vector<Resolved> kept;
    const std::uint64_t change = EdListTypeToList(crit.listType)->GetChangeNumber();
    for (std::size_t i = 0; i < kept.size(); ++i) {
        if (!HasSameContent(kept[i].crit, crit)) continue;
        if (kept[i].change != change) kept[i].set = Resolve(crit);
        kept[i].change = change;
        return kept[i].set;
    }
    // The whole table goes at once. Erasing a single entry would move later ones by assignment,
    // which leaves listType and listOption of the target unchanged and would mix up lists.
    if (kept.size() >= kMostKept) kept.clear();
    return kept.emplace_back(Resolved{crit, change, Resolve(crit)}).set;
}

}  // namespace

// Records may come in any order, but each only once: a double would stay and keep recNum at 0.
EdListCritSet criteria::MakeSet(std::vector<std::int32_t> records, bool blank) {
    std::ranges::sort(records);
    EdListCritSet set;
    set.all = false;
    set.blank = blank;
    if (records.size() == 1) set.recNum = records.front();
    // Ids of transactions can be far higher than there are transactions, and beyond what counts as positive
    // here.
    constexpr std::int32_t kMostBits = 1 << 24;
    // After sorting, front and back bound all the others. Records 3 and 7 take 8 bits, and Has
    // then needs no search. When a record is negative or too high, bits stays null and the
    // ascending records decide.
    if (!records.empty() && records.front() >= 0 && records.back() < kMostBits) {
        auto bits = std::make_shared<std::vector<bool>>(std::size_t(records.back()) + 1);
        for (std::int32_t record : records) (*bits)[std::size_t(record)] = true;
        set.bits = std::move(bits);
    }
    set.records = std::make_shared<const std::vector<std::int32_t>>(std::move(records));
    return set;
}

void EdListCritClear(EdListCritTag& crit) { crit = EdListCritTag(crit.listType, crit.listOption); }

// Clearing first drops an old set and old flags, so thisOnly is off and sub-elements come too.
// Item 7 becomes code 15 - 1 + 7 = 21, and ElementOf gets back 21 - 15 + 1 = 7.
void EdListCritSetOne(EdListCritTag& crit, std::int32_t recNum) {
    EdListCritClear(crit);
    if (recNum > 0)
        crit.sel = FixedCodes(crit) - 1 + std::uint32_t(recNum);
    else
        crit.flags.noElement = true;
}

// A record here does not mean that it alone passes: by code, without thisOnly, its sub-elements do
// too.
std::int32_t EdListCritGetOne(const EdListCritTag& crit) {
    if (crit.sel == kSet) return crit.list.GetCount() == 1 ? crit.list.GetFirst() : 0;
    return ElementOf(crit);
}

// withBlank and blankAllowed restrict nothing by themselves. Code 1 counts even when no set was
// given: every element passes then, but a line without one needs a flag.
bool EdListCritIsActive(const EdListCritTag& crit) {
    return crit.sel != kEverything || crit.flags.noElement || crit.flags.nonBlank;
}

bool EdListCritIsActiveDueNonBlank(const EdListCritTag& crit) {
    return crit.sel == kEverything && !crit.flags.noElement && crit.flags.nonBlank;
}

// List and option are not compared, so the caller has to know that they agree.
bool EdListCritCompare(const EdListCritTag& a, const EdListCritTag& b) {
    EdListCritTag first = Normalized(a), second = Normalized(b);
    // A set of one is rewritten as the code of its element. For items the set of record 7 equals
    // code 21 with thisOnly, but not code 21 without it, which takes in sub-elements.
    for (EdListCritTag* crit : {&first, &second}) {
        if (crit->sel != kSet || crit->list.GetCount() != 1) continue;
        crit->sel = FixedCodes(*crit) - 1 + std::uint32_t(crit->list.GetFirst());
        crit->flags.thisOnly = true;
    }
    if (first.sel != second.sel || !(first.flags == second.flags) || first.active != second.active)
        return false;
    // A set left beside a code other than 1 selects nothing, so it makes no difference.
    return first.sel != kSet || (first.list.IsNull() == second.list.IsNull() &&
                                 first.list.GetRecords() == second.list.GetRecords());
}

EdListCritTag EdListCritAnd(const EdListCritTag& a, const EdListCritTag& b) {
    if (!EdListCritIsActive(b)) return a;
    EdListCritTag both(a.listType, a.listOption);
    // The assignment takes the selection of b and leaves list and option as a has them.
    if (!EdListCritIsActive(a)) {
        both = b;
        return both;
    }
    const EdListCritSet first = EdListCritEditToCrit(a), second = EdListCritEditToCrit(b);
    std::vector<std::int32_t> records;
    for (std::int32_t record : EdListTypeToList(a.listType)->GetIndex()) {
        if (record != 0 && first.Has(record) && second.Has(record)) records.push_back(record);
    }
    const bool blank = first.blank && second.blank;
    // The handle sorts, and the records of a resolved set are ascending too, so isAll can compare
    // the vectors directly.
    both.list = EdListSelHandle(std::move(records));
    // What lies within the other one stays as it was chosen: it takes in entries that come later.
    const auto isAll = [&](const EdListCritSet& set) {
        // A side that lets all elements through has no records and is not taken for the result,
        // even if it is active because of nonBlank.
        return set.records && *set.records == both.list.GetRecords() && set.blank == blank;
    };
    if (isAll(first)) return a;
    // When a is an explicit set, later entries of b would not be in it, so b cannot stand for
    // both. The options must agree because codes count differently: for names code 9 is record 3
    // without an option and record 8 with one.
    if (isAll(second) && a.sel != kSet && a.listOption == b.listOption) return b;
    both.sel = kSet;
    both.flags.withBlank = blank;
    return both;
}

Util::TString EdListCritGetString(const EdListCritTag& crit) {
    const criteria::ListWords words = criteria::WordsOf(crit.listType, crit.listOption);
    const EdListCritTag same = Normalized(crit);
    // Asked before code 0, because a normalized code 2 is code 0 with this flag and would read as
    // everything.
    if (same.flags.noElement) return Util::FormatText("No %s", words.one);
    if (EdListCritIsActiveDueNonBlank(same)) return Util::FormatText("Any %s", words.one);
    if (same.sel == kEverything) return Util::FormatText("All %s", words.many);
    if (same.sel == kSet) return Util::FormatText("Selected %s (%d)", words.many, same.list.GetCount());
    if (const std::int32_t one = ElementOf(same); one != 0)
        return CAbstractEdListElement(same.listType, one).GetQualifiedName();
    const Util::TString group = criteria::GroupText(same.listType, same.sel);
    return same.active == criteria::kEligibleFor1099 ? group + " eligible for 1099" : group;
}

// Everything and fixed groups count as nothing chosen, whatever elements they take in.
bool EdListCritHaveSameLevelListElements(const EdListCritTag& crit, std::uint16_t& level) {
    std::vector<std::int32_t> chosen;
    if (crit.sel == kSet) chosen = crit.list.GetRecords();
    if (const std::int32_t one = ElementOf(crit); one != 0) chosen = {one};
    const auto levelOf = [&](std::int32_t record) {
        return std::uint16_t(CAbstractEdListElement(crit.listType, record).GetSubLevel());
    };
    // Set before the comparison, which reads it. For an empty choice all_of is true.
    level = chosen.empty() ? 0 : levelOf(chosen.front());
    return std::ranges::all_of(chosen, [&](std::int32_t record) { return levelOf(record) == level; });
}

// Resolves before it clears. The result is a snapshot: entries added to the list later are not in
// it, and as the flags are gone, lines without an element no longer pass. If no element passes,
// the set is empty but given, so it selects nothing.
void EdListCritFiltered(EdListCritTag& crit, const CFilterBag& filters) {
    const EdListCritSet selected = EdListCritEditToCrit(crit);
    std::vector<std::int32_t> records;
    for (std::int32_t record : EdListTypeToList(crit.listType)->GetIndex()) {
        if (record != 0 && selected.Has(record) && filters.Passes({crit.listType, record}))
            records.push_back(record);
    }
    EdListCritClear(crit);
    crit.sel = kSet;
    crit.list = EdListSelHandle(std::move(records));
}

bool EdListCritSet::Has(std::int32_t record) const {
    if (record == 0) return blank;
    if (all) return record > 0;
    // A negative record turns into a huge index and fails the size test.
    if (bits) return std::size_t(record) < bits->size() && (*bits)[std::size_t(record)];
    return records && std::binary_search(records->begin(), records->end(), record);
}

// Normalizing lets code 2 and the noElement flag share one kept entry. The copy shares its
// vectors, so it outlives a clearing of the table.
EdListCritSet EdListCritEditToCrit(const EdListCritTag& crit) { return Lookup(Normalized(crit)); }

bool DoesELCritMatch(const EdListCritTag& crit, std::int32_t recNum) {
    return Lookup(Normalized(crit)).Has(recNum);
}

namespace {

constexpr std::uint8_t kStoredVersion = 1;
constexpr std::uint32_t kNullHandle = 0xFFFFFFFF;
constexpr std::size_t kFixedPart = 11;  // version, code, flags, active, number of ranges

// Lowest byte first on every machine: 258 is written as 2, 1, 0, 0.
void PutU32(std::vector<std::uint8_t>& bytes, std::uint32_t value) {
    for (int shift = 0; shift < 32; shift += 8) bytes.push_back(std::uint8_t(value >> shift));
}

std::uint32_t GetU32(const std::uint8_t* bytes) {
    return std::uint32_t(bytes[0]) | std::uint32_t(bytes[1]) << 8 | std::uint32_t(bytes[2]) << 16 |
           std::uint32_t(bytes[3]) << 24;
}

// Needs ascending records without doubles, as a handle holds them. Records 1, 2, 3 and 7 become 1
// to 3 and 7 to 7.
std::vector<std::pair<std::int32_t, std::int32_t>> Ranges(const std::vector<std::int32_t>& records) {
    std::vector<std::pair<std::int32_t, std::int32_t>> ranges;
    for (std::int32_t record : records) {
        if (!ranges.empty() && ranges.back().second + 1 == record)
            ranges.back().second = record;
        else
            ranges.emplace_back(record, record);
    }
    return ranges;
}

}  // namespace

// The code starts at byte 1, the flags are at 5, active at 6, the number of ranges at 7, and each
// range takes 8 bytes from 11 on. Records 1 to 9 without 5 make two ranges, 27 bytes in all. List
// and option are not written, so the reader has to bring the same ones.
EdListCritRecordBuffer::EdListCritRecordBuffer(const EdListCritTag& crit) {
    const EdListCritFlags& f = crit.flags;
    bytes_.push_back(kStoredVersion);
    PutU32(bytes_, crit.sel);
    bytes_.push_back(std::uint8_t(f.thisOnly | f.noElement << 1 | f.nonBlank << 2 | f.withBlank << 3 |
                                  f.blankAllowed << 4 | f.withBelow << 5));
    bytes_.push_back(crit.active);
    const auto ranges = Ranges(crit.list.GetRecords());
    // An empty set has 0 ranges and selects nothing; no set given needs a mark of its own, since
    // it lets every element pass.
    PutU32(bytes_, crit.list.IsNull() ? kNullHandle : std::uint32_t(ranges.size()));
    for (const auto& [first, last] : ranges) {
        PutU32(bytes_, std::uint32_t(first));
        PutU32(bytes_, std::uint32_t(last));
    }
}

std::int32_t EdListCritRecordBuffer::GetSize() const { return std::int32_t(bytes_.size()); }
const std::uint8_t* EdListCritRecordBuffer::GetBytes() const { return bytes_.data(); }

// Ranges are checked and collected in a local vector before out is touched. Its list and option
// stay and give the code its meaning.
bool EdListCritRecordBuffer::MakeEdListCrit(const std::uint8_t* bytes, std::size_t size, EdListCritTag& out) {
    constexpr std::uint32_t kMostRecords = 10'000'000;  // more would be a damaged range
    if (!bytes || size < kFixedPart || bytes[0] != kStoredVersion) return false;
    const std::uint32_t count = GetU32(bytes + 7);
    const bool hasSet = count != kNullHandle;
    // With the exact size known, the loop below cannot read beyond the bytes.
    if (size != kFixedPart + (hasSet ? std::size_t(count) * 8 : 0)) return false;
    std::vector<std::int32_t> records;
    std::uint32_t above = 0;
    for (std::size_t range = 0; hasSet && range < count; ++range) {
        const std::uint32_t first = GetU32(bytes + kFixedPart + range * 8);
        const std::uint32_t last = GetU32(bytes + kFixedPart + range * 8 + 4);
        // Ranges must rise without overlapping, from record 1 on. Together with the upper limit
        // this bounds the number of records, and the inner loop cannot wrap round at the highest
        // 32-bit value.
        if (first <= above || last < first || last > kMostRecords) return false;
        for (std::uint32_t record = first; record <= last; ++record) records.push_back(std::int32_t(record));
        above = last;
    }
    EdListCritClear(out);
    out.sel = GetU32(bytes + 1);
    out.flags = {(bytes[5] & 1) != 0, (bytes[5] & 2) != 0,  (bytes[5] & 4) != 0,
                 (bytes[5] & 8) != 0, (bytes[5] & 16) != 0, (bytes[5] & 32) != 0};
    out.active = bytes[6];
    if (hasSet) out.list = EdListSelHandle(std::move(records));
    return true;
}
