#include "host/lists/eldictionary.h"

#include "host/lists/elements.h"
#include "host/lists/internal/fielddefs.h"
#include "host/lists/numberfields.h"

using lists::FieldDef;

namespace {

constexpr std::int32_t kFieldsOfAComponent = 4096;
constexpr std::uint16_t kCustomWidth = 14, kPriceWidth = 10;

std::int32_t RunTimeId(const DictEntryTag& entry) {
    return std::int32_t(entry.component) * kFieldsOfAComponent + entry.field;
}

}  // namespace

Util::TString DictEntryTag::GetFieldName() const {
    if (component == ComponentType::Custom) return CCustomFieldDefs::CustomDictGetLabelDirectIndex(field);
    if (component == ComponentType::PriceLevel) return CPriceLevel(field).GetName();
    return def ? def->title : "";
}

std::uint16_t DictEntryTag::GetWidth() const {
    if (def) return def->width;
    return component == ComponentType::Custom ? kCustomWidth : kPriceWidth;
}

bool DictEntryTag::UsedForReport() const { return !def || !def->onlyFilter; }

bool IsNumberField(const DictEntryTag& entry) {
    const auto* member = entry.def ? std::get_if<lists::Member>(&entry.def->source) : nullptr;
    return member && (std::holds_alternative<std::int32_t lists::ElementRecord::*>(*member) ||
                      std::holds_alternative<double lists::ElementRecord::*>(*member));
}

CElDictionary::CElDictionary(EdListTypeType list, std::int32_t subtype) : list_(list), subtype_(subtype) {
    for (const FieldDef& def : lists::FieldsOf(list, subtype)) {
        entries_.push_back({def.field, def.component, def.type, 0, this, &def});
        if (!def.onlyFilter) reportFields_.push_back(RunTimeId(entries_.back()));
    }
    AddCustomFields();
}

void CElDictionary::AddCustomFields() {
    const bool isItems = list_ == EdListTypeType::Items;
    if (!isItems && list_ != EdListTypeType::Names) return;
    const int first = isItems ? CCustomFieldDefs::kFirstOfItems : 0;
    const int end = isItems ? CCustomFieldDefs::kCount : CCustomFieldDefs::kFirstOfItems;
    for (int field = first; field < end; ++field) {
        entries_.push_back({field, ComponentType::Custom, DictDataTypeType::Text, 0, this, nullptr});
        reportFields_.push_back(RunTimeId(entries_.back()));
    }
}

// One price column for each level; a column stays when its level is deleted, but is not available then.
void CElDictionary::AddPriceLevels() {
    EdListTag* levels = EdListTypeToList(EdListTypeType::PriceLevels);
    if (list_ != EdListTypeType::Items || levelsChange_ == levels->GetChangeNumber() + 1) return;
    levelsChange_ = levels->GetChangeNumber() + 1;
    for (std::int32_t level : levels->GetIndex()) {
        if (level == 0 || GetDictEntry(ComponentType::PriceLevel, level)) continue;
        entries_.push_back({level, ComponentType::PriceLevel, DictDataTypeType::Amount, 0, this, nullptr});
        reportFields_.push_back(RunTimeId(entries_.back()));
    }
}

void CElDictionary::RefreshFlags() {
    for (DictEntryTag& entry : entries_) {
        const bool isAvailable = entry.def ? lists::IsMet(entry.def->need)
                                 : entry.component == ComponentType::PriceLevel
                                     ? CPriceLevel(entry.field).IsValid()
                                     : CustomFieldInUse(entry.field);
        entry.flags = isAvailable ? 0 : DictEntryTag::kNotAvailable;
    }
}

const std::vector<std::int32_t>& CElDictionary::Query() const { return reportFields_; }

std::int32_t CElDictionary::GetRunTimeFieldId(ComponentType component, std::int32_t field) const {
    const DictEntryTag* entry = GetDictEntry(component, field);
    return entry ? RunTimeId(*entry) : -1;
}

const DictEntryTag* CElDictionary::GetDictEntry(std::int32_t runTimeId) const {
    if (runTimeId < 0) return nullptr;
    return GetDictEntry(ComponentType(runTimeId / kFieldsOfAComponent), runTimeId % kFieldsOfAComponent);
}

const DictEntryTag* CElDictionary::GetDictEntry(ComponentType component, std::int32_t field) const {
    for (const DictEntryTag& entry : entries_) {
        if (entry.component == component && entry.field == field) return &entry;
    }
    return nullptr;
}

bool CElDictionary::CustomFieldInUse(std::int32_t field) const {
    if (CCustomFieldDefs::CustomDictIndexInUse(field) < 0) return false;
    if (list_ != EdListTypeType::Names) return true;
    const CustomFieldDef& def = CCustomFieldDefs::GetCustomDictData(field);
    return (subtype_ == 1 && def.customers) || (subtype_ == 2 && def.vendors) ||
           (subtype_ == 3 && def.employees);
}

std::vector<DictValue> CElDictionary::GetStrings(std::int32_t recNum,
                                                 const std::vector<std::int32_t>& runTimeIds) const {
    const CAbstractEdListElement element(list_, recNum);
    std::vector<DictValue> values;
    for (std::int32_t id : runTimeIds) {
        const DictEntryTag* entry = GetDictEntry(id);
        if (!entry)
            values.emplace_back();
        else if (entry->def)
            values.push_back(lists::ValueOf(*entry->def, element));
        else if (entry->component == ComponentType::PriceLevel)
            values.push_back(lists::PriceAtLevel(element, entry->field));
        else
            values.push_back(lists::TextValue(
                lists::Get<lists::ElementRecord>(element).Extra(ComponentType::Custom, entry->field)));
    }
    return values;
}

int CElDictionary::GetRowLines(const std::vector<std::int32_t>& runTimeIds) const {
    constexpr int kCharactersOfAText = 100, kMostLines = 5;
    int lines = 0;
    for (std::int32_t id : runTimeIds) {
        const DictEntryTag* entry = GetDictEntry(id);
        if (!entry || entry->dataType != DictDataTypeType::MultiLine) continue;
        const int width = std::max<int>(entry->GetWidth(), 1);
        lines = std::max(lines, std::min((kCharactersOfAText + width - 1) / width, kMostLines));
    }
    return lines;
}

Util::Status CElDictionary::SetField(CAbstractEdListElement& element, ComponentType component,
                                     std::int32_t field, const DictValue& value) const {
    const DictEntryTag* entry = GetDictEntry(component, field);
    if (!entry || element.GetListType() != list_) return Util::Status::GetInvalidArg();
    if (entry->def) return lists::SetValue(*entry->def, element, value);
    lists::ElementRecord* record = lists::Access::Edit(element);
    if (component != ComponentType::Custom || !record) return Util::Status::GetInvalidArg();
    const Util::Status status = CCustomFieldDefs::GetCustomDictData(field).dataType.Validate(value.text);
    if (status) record->SetExtra(component, field, value.text);
    return status;
}

std::int32_t GetDictID(EdListTypeType list, std::int32_t subtype) {
    return std::int32_t(list) * 16 + subtype;
}

CElDictionary* GetElDictionary(std::int32_t dictId) {
    static std::map<std::int32_t, std::unique_ptr<CElDictionary>> dictionaries;
    const auto list = EdListTypeType(dictId / 16);
    if (dictId <= 0 || lists::FieldsOf(list, dictId % 16).empty()) return nullptr;
    std::unique_ptr<CElDictionary>& dictionary = dictionaries[dictId];
    if (!dictionary) dictionary = std::make_unique<CElDictionary>(list, dictId % 16);
    dictionary->AddPriceLevels();
    dictionary->RefreshFlags();
    return dictionary.get();
}

SetDictionaryContext::SetDictionaryContext(CElDictionary*, std::vector<std::int32_t> sites)
    : outerSites_(std::exchange(lists::CountedSites(), std::move(sites))) {}

SetDictionaryContext::~SetDictionaryContext() { lists::CountedSites() = std::move(outerSites_); }
