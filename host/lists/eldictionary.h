#pragma once
#include "host/lists/edlist.h"
class CElDictionary;
struct DictEntryTag {
    std::int32_t field;
    ComponentType component;
    DictDataTypeType dataType;
    // bit 5 (0x20): not available in this company (feature off)
    std::uint32_t flags;
    const CElDictionary* dictionary;
    // title; a custom field's label, a price level's name
    Util::TString GetFieldName() const;
    std::uint16_t GetWidth() const;  // in characters, as in the transaction dictionary
    bool UsedForReport() const;      // false for fields that only serve as filters
};
struct DictValue {  // one value as a report shows it
    DictDataTypeType type = DictDataTypeType::Text;
    // Text, Code, MultiLine; Picture: the text to draw as a barcode
    Util::TString text;
    // Amount (money, quantity or percent), Date
    BalType amount;
    DateType32 date;
    // Code: the number behind the text; sort keys compare it
    std::int32_t code = 0;
};
// owned by this folder, lives until the company file closes
class CElDictionary {
public:
    std::int32_t GetNumOfEntries() const;  // report fields, unavailable ones included
    // their run-time ids, in the order of the tables below
    const std::vector<std::int32_t>& Query() const;
    // -1 = no such field
    std::int32_t GetRunTimeFieldId(ComponentType component, std::int32_t field) const;
    // null = no such field
    const DictEntryTag* GetDictEntry(std::int32_t runTimeId) const;
    const DictEntryTag* GetDictEntry(ComponentType component, std::int32_t field) const;
    // component 4; for names: in use for this kind of name
    bool CustomFieldInUse(std::int32_t field) const;
    std::vector<DictValue> GetStrings(std::int32_t recNum, const std::vector<std::int32_t>& runTimeIds) const;
    // text lines a report row needs, 0 = one
    int GetRowLines(const std::vector<std::int32_t>& runTimeIds) const;
    Util::Status SetField(CAbstractEdListElement& element, ComponentType, std::int32_t field,
                          const DictValue&) const;
};
// list x 16 + subtype; stored in filter bags
std::int32_t GetDictID(EdListTypeType list, std::int32_t subtype);
CElDictionary* GetElDictionary(std::int32_t dictId);  // null = no such dictionary

// While it lives, quantities of items count only these sites and their bins (none = everywhere). The engine
// makes one from the site filter (component 1
class SetDictionaryContext {
public:
    SetDictionaryContext(CElDictionary*, std::vector<std::int32_t> sites);
    ~SetDictionaryContext();
};

// CSortBag of host/criteria is one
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
    Moved = 7
};
// filtered, sorted elements of a list; the engine derives
class ElfListType {
public:
    ElfListType(EdListTag* list, std::int32_t subtype, std::unique_ptr<CElementFilter> filter,
                // owns both; no sorter = list order
                std::unique_ptr<CElementSorter> sorter);
    virtual ~ElfListType();  // sends nothing
    // called by the deriving constructor: one Added per element
    void FillElfListElements();
    std::int32_t GetTot() const;

protected:
    virtual void OnElfListMsg(ElfListProcMsg message, std::int32_t recNum) = 0;
};
// row from 0; 0 when out of range
std::int32_t ElfListGetRecNum(const ElfListType& list, std::int32_t row);
class CustomFieldsDataType {
public:
    explicit CustomFieldsDataType(std::int32_t typeId = 0, std::vector<Util::TString> choices = {});
    // 0 typed text, 1 one of the choices, 2 typed text with proposals
    std::int32_t GetTypeId() const;
    const std::vector<Util::TString>& GetChoices() const;  // types 1 and 2; filters number them from 1
    // negative: refused, its text is the message to show
    Util::Status Validate(const Util::TString& text) const;
    // 9 digit, A letter, * any character, else itself; "" = anything
    Util::TString pattern;
    bool required = false;  // an empty text is refused in the element editor
};
struct CustomFieldDef {
    Util::TString name;
    bool customers = true, vendors = true, employees = true;
    CustomFieldsDataType dataType;
};
class CCustomFieldDefs {
public:
    static int CustomDictIndexInUse(int index);  // the index, or -1 when the field is not in use
    static Util::TString CustomDictGetLabelDirectIndex(int index);
    static const CustomFieldDef& GetCustomDictData(int index);
    // an empty name takes it out of use
    static Util::Status SaveCustomField(int index, const CustomFieldDef& def);
};
