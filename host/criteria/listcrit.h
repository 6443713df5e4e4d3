#pragma once
#include "host/foundation/collections.h"
#include "host/lists/edlist.h"
// the explicit set of a criterion; cheap to copy, never changed in place
class EdListSelHandle {
public:
    EdListSelHandle() = default;  // "no set given", which is not the same as an empty set
    explicit EdListSelHandle(std::vector<std::int32_t> records);  // sorted, doubles and 0 removed
    // lowest record, 0 when empty
    bool IsNull() const;
    std::int32_t GetCount() const;
    std::int32_t GetFirst() const;
    // ascending
    bool Has(std::int32_t recNum) const;
    const std::vector<std::int32_t>& GetRecords() const;
};
EdListSelHandle BitStringToEdListSelHandle(const WZBitMapTag& recordBits);  // the caller keeps the map

struct EdListCritFlags {  // bit values
    // 1  the element without its sub-elements (thisAccountOnly, thisNameOnly)
    bool thisOnly = false;
    // 2  only lines without an element (noAccount, noName, noRep, noSalesTaxCode)
    bool noElement = false;
    bool nonBlank = false;      // 4  lines without an element are left out ("switch 4")
    bool withBlank = false;     // 8  lines without an element come too (withoutName)
    bool blankAllowed = false;  // 16 as 8; only tests and clears it, nobody sets it
};

struct EdListCritTag {  // one selection on one list
    explicit EdListCritTag(EdListTypeType listType, std::uint8_t listOption = 0);  // everything
    EdListCritTag(const EdListCritTag&) = default;
    // takes the selection; list and option of the place stay
    EdListCritTag& operator=(const EdListCritTag&);
    const EdListTypeType listType;
    // 0 the whole list; names: the kind + 1 (1 customers and jobs ... 4 other names)
    const std::uint8_t listOption;
    std::uint32_t sel = 0;  // selection code, below
    EdListCritFlags flags;
    EdListSelHandle list;     // with sel 1
    std::uint8_t active = 0;  // name groups only: 0 all, 1 active, 2 inactive elements
};

// N: how many codes of the list are fixed. One element has the code N - 1 + record number. Frozen: codes are
// stored.
std::uint32_t EdListCritHowMany(EdListTypeType list, std::uint8_t option = 0);
// that element; record 0: sel 0 and noElement
void EdListCritSetOne(EdListCritTag&, std::int32_t recNum);
// the record when exactly one element is chosen, by code or
std::int32_t EdListCritGetOne(const EdListCritTag&);
// as a set of one; else 0
void EdListCritClear(EdListCritTag&);  // everything again
// restricts: sel not 0, or noElement, or nonBlank
bool EdListCritIsActive(const EdListCritTag&);
bool EdListCritIsActiveDueNonBlank(const EdListCritTag&);  // only nonBlank restricts
// true = same selection, however it was built
bool EdListCritCompare(const EdListCritTag&, const EdListCritTag&);
EdListCritTag EdListCritAnd(const EdListCritTag&, const EdListCritTag&);
// Text for the user, below. Also the fixed entries of a list's pick list: ask for a criterion with that code
// alone;
// "" = a reserved code, not to be offered.
Util::TString EdListCritGetString(const EdListCritTag&);
// All chosen elements lie at one depth: true, and level says which. Nothing chosen: true, 0.
bool EdListCritHaveSameLevelListElements(const EdListCritTag&, std::uint16_t& level);
// becomes the explicit set of its elements that pass
void EdListCritFiltered(EdListCritTag&, const CFilterBag&);

struct EdListCritSet {                                         // a resolved selection
    bool all = true;                                           // every element passes (records is null)
    bool blank = true;                                         // a line without an element passes
    std::shared_ptr<const std::vector<std::int32_t>> records;  // ascending, for SQL
    std::int32_t recNum = 0;                                   // when it is exactly one element
    bool Has(std::int32_t recNum) const;                       // one bit test; 0 asks for blank
};
EdListCritSet EdListCritEditToCrit(const EdListCritTag&);
// EdListCritEditToCrit(c).Has(recNum)
bool DoesELCritMatch(const EdListCritTag&, std::int32_t recNum);

class EdListCritRecordBuffer {  // stored form
public:
    explicit EdListCritRecordBuffer(const EdListCritTag&);
    std::int32_t GetSize() const;
    const std::uint8_t* GetBytes() const;
    // false: not readable
    static bool MakeEdListCrit(const std::uint8_t* bytes, std::size_t size, EdListCritTag& out);
};
