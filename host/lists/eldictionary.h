// Field dictionaries: what the fields of a list are called, how wide they are, and their values.
//
// A dictionary belongs to a list, or to one kind of names. List reports take their columns from it, list
// filters and list sorts their values, the element editor its lines. A field is named by component and
// number; its run-time id (component x 4096 + number) never changes, so it may lie in stored columns. 0 is no
// field.
#pragma once
#include <deque>

#include "host/lists/edlist.h"

class CElDictionary;

namespace lists {
struct FieldDef;
struct ElfState;
}  // namespace lists

struct DictEntryTag {
    static constexpr std::uint32_t kNotAvailable = 0x20;  // of flags: a feature that the company does not use

    std::int32_t field;
    ComponentType component;
    DictDataTypeType dataType;
    std::uint32_t flags;
    const CElDictionary* dictionary;
    Util::TString GetFieldName() const;  // title; a custom field's label, a price level's name
    std::uint16_t GetWidth() const;      // in characters, as in the transaction dictionary
    bool UsedForReport() const;          // false for fields that only serve as filters

    const lists::FieldDef* def = nullptr;  // the field's row in the tables; null: custom field, price level
};

// One value as a report shows it.
struct DictValue {
    DictDataTypeType type = DictDataTypeType::Text;
    Util::TString text;     // Text, Code, MultiLine; Picture: the text to draw as a barcode
    BalType amount;         // Amount: money, quantity or percent
    DateType32 date;        // Date
    std::int32_t code = 0;  // Code: the number behind the text; sort keys compare it
};

// Owned by this folder, lives until the company file closes.
class CElDictionary {
public:
    const std::vector<std::int32_t>& Query() const;  // their run-time ids, in display order
    std::int32_t GetRunTimeFieldId(ComponentType component, std::int32_t field) const;  // -1 = no such field
    const DictEntryTag* GetDictEntry(std::int32_t runTimeId) const;  // null = no such field
    const DictEntryTag* GetDictEntry(ComponentType component, std::int32_t field) const;
    // For names: in use for this kind of name.
    bool CustomFieldInUse(std::int32_t field) const;
    std::vector<DictValue> GetStrings(std::int32_t recNum, const std::vector<std::int32_t>& runTimeIds) const;
    // Text lines that a report row with these fields needs, 0 = one.
    int GetRowLines(const std::vector<std::int32_t>& runTimeIds) const;
    // Writes any field that is stored; computed ones are refused. Elements are named by their qualified
    // names.
    Util::Status SetField(CAbstractEdListElement& element, ComponentType component, std::int32_t field,
                          const DictValue& value) const;

    CElDictionary(EdListTypeType list, std::int32_t subtype);
    EdListTypeType GetListType() const { return list_; }
    const std::deque<DictEntryTag>& Entries() const { return entries_; }  // filters included

private:
    friend CElDictionary* GetElDictionary(std::int32_t dictId);
    void AddCustomFields();
    void AddPriceLevels();
    void RefreshFlags();

    EdListTypeType list_;
    std::int32_t subtype_;
    std::deque<DictEntryTag> entries_;  // never move: callers keep pointers
    std::uint64_t levelsChange_ = 0;    // of the price levels that have entries
    std::vector<std::int32_t> reportFields_;
};
std::int32_t GetDictID(EdListTypeType list, std::int32_t subtype);  // stored in filter bags
CElDictionary* GetElDictionary(std::int32_t dictId);                // null = no such dictionary

// While it lives, quantities of items count only these sites and their bins (none = everywhere).
class SetDictionaryContext {
public:
    SetDictionaryContext(CElDictionary* dictionary, std::vector<std::int32_t> sites);
    ~SetDictionaryContext();
    SetDictionaryContext(const SetDictionaryContext&) = delete;
    SetDictionaryContext& operator=(const SetDictionaryContext&) = delete;

private:
    std::vector<std::int32_t> outerSites_;
};

// Puts the records of a list in order; CSortBag of host/criteria is one.
class CElementSorter {
public:
    virtual ~CElementSorter() = default;
    virtual void Sort(std::vector<std::int32_t>& recNums) const = 0;
};

enum class ElfListProcMsg {
    Added = 0,
    Changed = 1,
    Removed = 2,
    BatchBegins = 3,
    BatchEnds = 4,
    Emptied = 5,
    Moved = 7  // only its place changed
};

// Filtered, sorted elements of a list, which follow the list: each change arrives as messages between
// BatchBegins and BatchEnds. A reread list sends Emptied and then Added for each element.
class ElfListType {
public:
    // Over names it holds only the kind of that subtype. Without a sorter: list order.
    ElfListType(EdListTag* list, std::int32_t subtype, std::unique_ptr<CElementFilter> filter,
                std::unique_ptr<CElementSorter> sorter);
    virtual ~ElfListType();  // sends nothing
    ElfListType(const ElfListType&) = delete;
    ElfListType& operator=(const ElfListType&) = delete;
    void FillElfListElements();  // called by the deriving constructor: one Added per element
    std::int32_t GetTot() const;

protected:
    virtual void OnElfListMsg(ElfListProcMsg message, std::int32_t recNum) = 0;

private:
    friend struct lists::ElfState;
    friend std::int32_t ElfListGetRecNum(const ElfListType& list, std::int32_t row);
    std::unique_ptr<lists::ElfState> state_;
};
std::int32_t ElfListGetRecNum(const ElfListType& list, std::int32_t row);  // row from 0; 0 when out of range

// Custom fields. The company has 45: index 0 to 29 belong to names and to the headers of their transactions,
// 30 to 44 to items and transaction lines. A field is in use when it has a name and, for names, a kind of
// name.
class CustomFieldsDataType {
public:
    explicit CustomFieldsDataType(std::int32_t typeId = 0, std::vector<Util::TString> choices = {});
    std::int32_t GetTypeId() const;  // 0 typed text, 1 one of the choices, 2 typed text with proposals
    const std::vector<Util::TString>& GetChoices() const;  // filters number them from 1
    Util::Status Validate(
        const Util::TString& text) const;  // negative: refused, its text is the message to show
    Util::TString pattern;                 // 9 digit, A letter, * any character, else itself; "" = anything
    bool required = false;                 // an empty text is refused in the element editor

private:
    std::int32_t typeId_;
    std::vector<Util::TString> choices_;
};

struct CustomFieldDef {
    Util::TString name;
    bool customers = true;
    bool vendors = true;
    bool employees = true;
    CustomFieldsDataType dataType;
};

class CCustomFieldDefs {
public:
    static constexpr int kCount = 45;
    static constexpr int kFirstOfItems = 30;
    static int CustomDictIndexInUse(int index);  // the index, or -1 when the field is not in use
    static Util::TString CustomDictGetLabelDirectIndex(int index);
    static const CustomFieldDef& GetCustomDictData(int index);
    // Locks the definitions for the call. An empty name takes the field out of use.
    static Util::Status SaveCustomField(int index, const CustomFieldDef& def);
};
