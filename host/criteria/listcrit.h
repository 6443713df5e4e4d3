// One selection on one list: everything, a fixed group, one element, or an explicit set.
//
// The selection is a code. 0 is everything, 1 an explicit set, 2 only lines without an element, then come the
// fixed groups of the list, and after them one code for each element. Codes are stored in memorized reports
// and never change. An element passes
// - never when only lines without an element are wanted,
// - always with code 0, and with code 1 when no set was given,
// - with code 1 when it is in the set; its sub-elements when they are listed, too, or with withBelow,
// - with a fixed group when it belongs to it,
// - with the code of one element when it is that element or, without thisOnly, lies below it.
// A line without an element passes when noElement, withBlank or blankAllowed is set, or when nothing
// restricts.
#pragma once
#include "host/foundation/collections.h"
#include "host/lists/edlist.h"

// The explicit set of a criterion: cheap to copy, never changed in place.
class EdListSelHandle {
public:
    EdListSelHandle() = default;  // "no set given", which is not the same as an empty set
    explicit EdListSelHandle(std::vector<std::int32_t> records);  // sorted, doubles and 0 removed
    bool IsNull() const;
    std::int32_t GetCount() const;
    std::int32_t GetFirst() const;  // lowest record, 0 when empty
    bool Has(std::int32_t recNum) const;
    const std::vector<std::int32_t>& GetRecords() const;  // ascending

private:
    std::shared_ptr<const std::vector<std::int32_t>> records_;
};
EdListSelHandle BitStringToEdListSelHandle(const WZBitMapTag& recordBits);  // the caller keeps the map

// In the stored form the members are the bits 1, 2, 4, 8, 16 and 32.
struct EdListCritFlags {
    bool thisOnly = false;      // the element without its sub-elements
    bool noElement = false;     // only lines without an element
    bool nonBlank = false;      // lines without an element are left out
    bool withBlank = false;     // lines without an element come too
    bool blankAllowed = false;  // the same; nobody sets it
    bool withBelow = false;     // of a set: what lies below its elements, also what is added later
    bool operator==(const EdListCritFlags&) const = default;
};

struct EdListCritTag {
    explicit EdListCritTag(EdListTypeType type, std::uint8_t option = 0);  // everything
    EdListCritTag(const EdListCritTag&) = default;
    EdListCritTag& operator=(const EdListCritTag& other);  // takes the selection; list and option stay
    const EdListTypeType listType;
    const std::uint8_t listOption;  // 0 the whole list; names: the kind + 1
    std::uint32_t sel = 0;          // selection code
    EdListCritFlags flags;
    EdListSelHandle list;     // with code 1
    std::uint8_t active = 0;  // name groups only: 0 all, 1 active, 2 inactive elements
};

// How many codes of the list are fixed (N). One element has the code N - 1 + record number.
std::uint32_t EdListCritHowMany(EdListTypeType list, std::uint8_t option = 0);

// Chooses that element; record 0: only lines without an element.
void EdListCritSetOne(EdListCritTag& crit, std::int32_t recNum);
// The record when exactly one element is chosen, by code or as a set of one; else 0.
std::int32_t EdListCritGetOne(const EdListCritTag& crit);
void EdListCritClear(EdListCritTag& crit);  // everything again

bool EdListCritIsActive(const EdListCritTag& crit);             // it restricts
bool EdListCritIsActiveDueNonBlank(const EdListCritTag& crit);  // it only leaves out lines without an element
// True = the same selection, however it was built.
bool EdListCritCompare(const EdListCritTag& a, const EdListCritTag& b);
// What both let through; the other side when one does not restrict.
EdListCritTag EdListCritAnd(const EdListCritTag& a, const EdListCritTag& b);

// Text for the user: "All accounts receivable", "Selected accounts (3)", the element's qualified name. Also
// the fixed entries of a list's pick list: ask for a criterion with that code alone; "" = not to be offered.
Util::TString EdListCritGetString(const EdListCritTag& crit);
// All chosen elements lie at one depth: true, and level says which. Nothing chosen: true, 0.
bool EdListCritHaveSameLevelListElements(const EdListCritTag& crit, std::uint16_t& level);
// Becomes the explicit set of its elements that pass.
void EdListCritFiltered(EdListCritTag& crit, const CFilterBag& filters);

// A resolved selection: no question about lists is left.
struct EdListCritSet {
    bool all = true;                                           // every element passes; records is null
    bool blank = true;                                         // a line without an element passes
    std::shared_ptr<const std::vector<std::int32_t>> records;  // ascending, for SQL
    std::int32_t recNum = 0;                                   // when it is exactly one element
    bool Has(std::int32_t record) const;                       // 0 asks for blank

    std::shared_ptr<const std::vector<bool>> bits;  // by record number; null: records alone decide
};
// Kept until the list changes, so asking for every line costs a look-up.
EdListCritSet EdListCritEditToCrit(const EdListCritTag& crit);
bool DoesELCritMatch(const EdListCritTag& crit, std::int32_t recNum);  // of the resolved selection

// The stored form, as memorized reports and filter bags keep it. Ranges of records keep "all but one" short.
class EdListCritRecordBuffer {
public:
    explicit EdListCritRecordBuffer(const EdListCritTag& crit);
    std::int32_t GetSize() const;
    const std::uint8_t* GetBytes() const;
    // False: not readable, out unchanged. Records that no longer exist stay and select nothing.
    static bool MakeEdListCrit(const std::uint8_t* bytes, std::size_t size, EdListCritTag& out);

private:
    std::vector<std::uint8_t> bytes_;
};
