/*
 * Compares and orders rows by typed sort keys, held as raw bytes whose layout depends on the kind
 * of sort. CompareSortValues handles the fixed layouts, while the list sorts read a record number
 * and compare positions or shown names. CSortBag gets its sorts from dictionary entries through
 * CreateSort; its Sort then has KeyOf write each value in the form that the sort's Compare reads
 * back. CreateSort, KeyOf and the comparisons must therefore agree on the form of a key.
 * CTxSortBag only holds sorts in the order they were added, along with a pointer to a transaction
 * list.
 */
#include "host/criteria/sortbags.h"

#include <typeinfo>

#include "host/foundation/stringresources.h"
#include "host/lists/numberfields.h"

// Cuts the text to leave room for the closing zero: an area of 8 bytes takes at most 7 bytes of
// text. An empty area has no room even for the zero and is left alone.
void SortKeyPut(std::span<std::byte> area, const Util::TString& text) {
    if (area.empty()) return;
    const Util::TString fitting = text.Left(std::int32_t(area.size() - 1));
    std::memcpy(area.data(), fitting.c_str(), fitting.Length());
    area[fitting.Length()] = std::byte{0};
}

CSort::CSort(std::int32_t keyComponent, std::int32_t keyField, bool isDescending)
    : component(keyComponent), field(keyField), descending(isDescending) {}

CSort::~CSort() = default;

// The derived operators call this first; its typeid test is what makes their static_cast to their
// own class valid.
bool CSort::operator==(const CSort& other) const {
    return typeid(*this) == typeid(other) && component == other.component && field == other.field &&
           descending == other.descending;
}

namespace {

template <class T>
int Order(const T& a, const T& b) {
    // Needs only <, and gives -1, 0 or 1: for 3 and 5 it is -1, for 5 and 3 the bool b < a becomes
    // 1.
    return a < b ? -1 : b < a;
}

// Reads both values from the key bytes; the offset reaches the later parts of a key made of
// several values.
template <class T>
int Order(const void* a, const void* b, std::size_t offset = 0) {
    return Order(SortKeyGet<T>(static_cast<const char*>(a) + offset),
                 SortKeyGet<T>(static_cast<const char*>(b) + offset));
}

// An element without a record comes last.
int PositionOrder(EdListTypeType list, std::int32_t a, std::int32_t b) {
    const EdListTag* elements = EdListTypeToList(list);
    const std::int32_t first = elements->GetPosition(a), second = elements->GetPosition(b);
    // Position 0 means no record. With positions 3 and 0 this compares false with true and gives
    // -1, so the one present goes first; two missing ones are equal.
    if (first == 0 || second == 0) return Order(first == 0, second == 0);
    return Order(first, second);
}

int PositionOrder(EdListTypeType list, const void* a, const void* b, std::size_t offset = 0) {
    return PositionOrder(list, SortKeyGet<std::int32_t>(static_cast<const char*>(a) + offset),
                         SortKeyGet<std::int32_t>(static_cast<const char*>(b) + offset));
}

Util::TString NameOfType(std::int32_t type) {
    constexpr int kTypeNames = 4300;
    static std::map<std::int32_t, Util::TString> names;
    // One lookup both finds and reserves the entry, so the string resource is read once for each
    // type, even if its text is empty.
    const auto [entry, isNew] = names.try_emplace(type);
    if (isNew) entry->second = GetWZWinString(kTypeNames, type);
    return entry->second;
}

// Customers by customer type, vendors by vendor type.
int TypeOfNameOrder(const void* a, const void* b) {
    if (const int byKind = Order<std::int32_t>(a, b); byKind != 0) return byKind;
    const bool isVendor = NameTypeType(SortKeyGet<std::int32_t>(a)) == NameTypeType::Vendor;
    return PositionOrder(isVendor ? EdListTypeType::VendorTypes : EdListTypeType::CustomerTypes, a, b, 4);
}

// Lets the second order decide only on a tie in the first; both are computed either way.
int First(int a, int b) { return a != 0 ? a : b; }

const char* Chars(const void* key) { return static_cast<const char*>(key); }

}  // namespace

// Both keys must have been laid out for this same value. The result does not know of descending,
// and a value without a case makes all keys equal.
int CompareSortValues(SortValue value, const void* a, const void* b) {
    switch (value) {
        case SortValue::Date:
            return Order<DateType32>(a, b);
        case SortValue::Amount:
            return BalPickyCompare(SortKeyGet<BalType>(a), SortKeyGet<BalType>(b), 0);
        case SortValue::Text:
            return GlueCompare(Chars(a), Chars(b));
        case SortValue::Document:
        case SortValue::RefDocument:
            return DocCompare(Chars(a), Chars(b));
        case SortValue::TransType:
            // Goes by the names of the types, not their numbers, so the order follows the text in
            // the resources.
            return GlueCompare(NameOfType(SortKeyGet<std::int32_t>(a)),
                               NameOfType(SortKeyGet<std::int32_t>(b)));
        case SortValue::Posting:
            // The arguments are swapped on purpose: the larger byte comes first, 1 before 0.
            return Order<std::uint8_t>(b, a);
        case SortValue::NameType:
            return TypeOfNameOrder(a, b);
        case SortValue::PayItem:
            return First(PositionOrder(EdListTypeType::Names, a, b),
                         PositionOrder(EdListTypeType::PayItems, a, b, 4));
        case SortValue::InvoicePO:
            return First(PositionOrder(EdListTypeType::Items, a, b), Order<std::uint8_t>(a, b, 4));
        case SortValue::Journal:
            // Nine bytes: two 32-bit numbers at offsets 0 and 4, then a single byte at 8, each
            // deciding only when those before it are equal.
            return First(Order<std::uint32_t>(a, b),
                         First(Order<std::uint32_t>(a, b, 4), Order<std::uint8_t>(a, b, 8)));
    }
    return 0;
}

CEdListSort::CEdListSort(EdListTypeType listType, std::int32_t keyComponent, std::int32_t keyField,
                         bool isDescending)
    : CSort(keyComponent, keyField, isDescending), list_(listType) {}

// Follows the order of the elements in their list, whereas CEdListDescNameSort goes by the text
// shown.
int CEdListSort::Compare(const void* a, const void* b) const { return Directed(PositionOrder(list_, a, b)); }

bool CEdListSort::operator==(const CSort& other) const {
    return CSort::operator==(other) && list_ == static_cast<const CEdListSort&>(other).list_;
}

CEdListDescNameSort::CEdListDescNameSort(EdListTypeType listType, EdlistShowNameTag shownAs,
                                         std::int32_t keyComponent, std::int32_t keyField, bool isDescending)
    : CSort(keyComponent, keyField, isDescending), list_(listType), mode_(shownAs) {}

int CEdListDescNameSort::Compare(const void* a, const void* b) const {
    const std::int32_t first = SortKeyGet<std::int32_t>(a), second = SortKeyGet<std::int32_t>(b);
    // Record 0 stands for no element and is settled here, before any name is looked up for it.
    if (first == 0 || second == 0) return Directed(Order(first == 0, second == 0));
    // Items go by qualified name unless descriptions are shown; other lists use the display name
    // for the chosen mode.
    const bool fullNames = list_ == EdListTypeType::Items && mode_ != EdlistShowNameTag::Description;
    const auto shown = [&](std::int32_t record) {
        const CAbstractEdListElement element(list_, record);
        return fullNames ? element.GetQualifiedName() : element.GetDisplayName(mode_);
    };
    return Directed(GlueCompare(shown(first), shown(second)));
}

bool CEdListDescNameSort::operator==(const CSort& other) const {
    if (!CSort::operator==(other)) return false;
    const auto& same = static_cast<const CEdListDescNameSort&>(other);
    return list_ == same.list_ && mode_ == same.mode_;
}

CTxSortBag::~CTxSortBag() = default;

// The order of the calls is the order of the sorts; null is ignored.
void CTxSortBag::Add(std::unique_ptr<CSort> sort) {
    if (sort) sorts_.push_back(std::move(sort));
}

std::size_t CTxSortBag::Count() const { return sorts_.size(); }
const CSort& CTxSortBag::Get(std::size_t i) const { return *sorts_.at(i); }
TxListTag* CTxSortBag::GetTxList() const { return list_; }
// The bag does not own the list and never frees it.
void CTxSortBag::SetTxList(TxListTag* list) { list_ = list; }

namespace {

constexpr std::int32_t kElementItself = 2;
using CNumberSort = TNumberSort<double>;

// The bytes that a sort reads of a value; which form it takes follows the class of the sort.
std::vector<std::byte> KeyOf(const CSort& sort, std::int32_t record, const DictValue& value) {
    // Room for the plain values; only text needs another size, its length plus the closing zero,
    // so that nothing is cut.
    std::vector<std::byte> key(sizeof(BalType));
    const auto put = [&](const auto& plain) {
        SortKeyPut(std::span(key), plain);
        return std::move(key);
    };
    // The key is the row's own record, not its value, because CEdListSort looks up the position
    // itself.
    if (dynamic_cast<const CEdListSort*>(&sort)) return put(record);
    if (dynamic_cast<const CDateTypeSort*>(&sort)) return put(value.date);
    // As numbers 9 comes before 10, which as text would be the other way round. Text that does not
    // start with a number counts as 0.
    if (dynamic_cast<const CNumberSort*>(&sort)) return put(std::strtod(value.text.c_str(), nullptr));
    if (dynamic_cast<const CStringSort*>(&sort)) {
        key.resize(value.text.Length() + 1);
        return put(value.text);
    }
    return value.type == DictDataTypeType::Amount ? put(value.amount) : put(value.code);
}

}  // namespace

// False leaves the bag unchanged, as when the field has no run-time number. The bag keeps the
// dictionary's address, so the dictionary must outlive it.
bool CSortBag::AddDictEntrySort(const CElDictionary& dictionary, const DictEntryTag& entry,
                                ComponentType component, bool descending) {
    const std::int32_t field = dictionary.GetRunTimeFieldId(component, entry.field);
    std::unique_ptr<CSort> sort = field < 0 ? nullptr : CreateSort(entry, component, descending);
    if (!sort) return false;
    keys_.push_back({&dictionary, field, std::move(sort)});
    return true;
}

// Keys are fetched once for each row before sorting, not at every comparison. The sort is stable:
// rows equal in all keys keep their order, and without keys nothing moves.
void CSortBag::Sort(std::vector<std::int32_t>& recNums) const {
    struct Row {
        std::int32_t record;
        std::vector<std::vector<std::byte>> keys;
    };
    std::vector<Row> rows;
    rows.reserve(recNums.size());
    for (std::int32_t record : recNums) {
        Row& row = rows.emplace_back(Row{record, {}});
        for (const Key& key : keys_)
            row.keys.push_back(
                KeyOf(*key.sort, record, key.dictionary->GetStrings(record, {key.field}).front()));
    }
    std::ranges::stable_sort(rows, [&](const Row& a, const Row& b) {
        // The first key that differs decides; keys[i] of a row belongs to keys_[i] of the bag.
        for (std::size_t i = 0; i < keys_.size(); ++i) {
            const int order = keys_[i].sort->Compare(a.keys[i].data(), b.keys[i].data());
            if (order != 0) return order < 0;
        }
        return false;
    });
    std::transform(rows.begin(), rows.end(), recNums.begin(), [](const Row& row) { return row.record; });
}

std::unique_ptr<CSort> CSortBag::CreateSort(const DictEntryTag& entry, ComponentType component,
                                            bool descending) {
    const auto number = std::int32_t(component);
    if (component == ComponentType::Own && entry.field == kElementItself && entry.dictionary)
        return std::make_unique<CEdListSort>(entry.dictionary->GetListType(), number, entry.field,
                                             descending);
    // Must come before the switch, where a number field of any type without a case would be sorted
    // as text.
    if (IsNumberField(entry)) return std::make_unique<CNumberSort>(number, entry.field, descending);
    switch (entry.dataType) {
        case DictDataTypeType::Amount:
            return std::make_unique<CBalTypeSort>(number, entry.field, descending);
        case DictDataTypeType::Date:
            return std::make_unique<CDateTypeSort>(number, entry.field, descending);
        default:
            return std::make_unique<CStringSort>(number, entry.field, descending);
    }
}

// Adds to the sorts already in the bag. An unknown dictionary or field adds nothing, and the
// caller is not told.
void InitializeSortBag(CSortBag& bag, std::int32_t field, ComponentType component, EdListTypeType list,
                       std::int32_t subtype, bool descending) {
    const CElDictionary* dictionary = GetElDictionary(GetDictID(list, subtype));
    const DictEntryTag* entry = dictionary ? dictionary->GetDictEntry(component, field) : nullptr;
    if (entry) bag.AddDictEntrySort(*dictionary, *entry, component, descending);
}
