// The stored form of list filters.
#include "host/criteria/memfilters.h"

// The stored form: one record for the dictionary, then one for each filter. Its numbers never change.
namespace {

// Turns a bag of list filters into tagged records and back. Write picks each record's tag from the
// concrete class of the filter and stores the component and field ahead of its values. Read takes
// component and field itself, leaves the remaining values to ReadFilter, and collects the results
// in a separate bag that replaces the current one only at the end. The order and width of the
// values in WriteFilter and WriteList must agree with those in ReadRange, ReadValue, ReadList and
// ReadFilter, so a change on one side needs the same change on the other.
enum Tag : std::int16_t {
    kDictionary = 1,
    kChar = 10,
    kShort = 11,
    kLong = 12,
    kAmount = 13,
    kTime = 14,
    kDate = 15,
    kText = 16,
    kList = 17
};
constexpr std::int16_t kVersion = 1;

template <class T>
const TValueMemorizableFilter<T>* AsValueFilter(const CMemorizableFilter& filter) {
    return dynamic_cast<const TValueMemorizableFilter<T>*>(&filter);
}

// The byte count goes ahead of the criterion's bytes because their number varies; ReadList takes
// exactly that many.
void WriteList(SerializedRecordBuffer& out, const CEdListMemorizableFilter& filter) {
    const EdListCritRecordBuffer stored(filter.crit);
    out << std::int32_t(filter.crit.listType) << std::uint16_t(filter.crit.listOption)
        << std::uint16_t(stored.GetSize());
    out.WriteBytes({reinterpret_cast<const std::byte*>(stored.GetBytes()), std::size_t(stored.GetSize())});
}

// Text filters are caught by the cast to their base, TValueMemorizableFilter of TString. Char and
// time records leave out the second value, date and text records the mode, so the constructors
// used on reading supply these. A class without a tag gives false.
bool WriteFilter(UTagBufWriter& out, const CMemorizableFilter& filter) {
    // Called only after a cast has succeeded, so a filter of an unknown class leaves no record
    // begun.
    const auto begin = [&](Tag tag) -> SerializedRecordBuffer& {
        out.Begin(tag, kVersion);
        return out.Fields() << std::int16_t(filter.component) << filter.field;
    };
    if (const auto* value = AsValueFilter<std::int8_t>(filter))
        begin(kChar) << value->first << std::uint8_t(value->mode);
    else if (const auto* number = AsValueFilter<std::int16_t>(filter))
        begin(kShort) << number->first << number->second << std::uint8_t(number->mode);
    else if (const auto* longNumber = AsValueFilter<std::int32_t>(filter))
        begin(kLong) << longNumber->first << longNumber->second << std::uint8_t(longNumber->mode);
    else if (const auto* amount = AsValueFilter<BalType>(filter))
        begin(kAmount) << amount->first << amount->second << std::uint8_t(amount->mode);
    else if (const auto* time = AsValueFilter<TimeType>(filter))
        begin(kTime) << time->first << std::uint8_t(time->mode);
    else if (const auto* dates = AsValueFilter<DateCritTag>(filter))
        begin(kDate) << dates->first;
    else if (const auto* text = AsValueFilter<Util::TString>(filter))
        begin(kText) << text->first << text->second;
    else if (const auto* list = dynamic_cast<const CEdListMemorizableFilter*>(&filter))
        WriteList(begin(kList), *list);
    else
        return false;
    out.End();
    return true;
}

// For tags written with two values: a long filter Between 5 and 9 is stored as 5, 9 and mode 5.
template <class T>
std::unique_ptr<CMemorizableFilter> ReadRange(SerializedRecordBuffer& in, ComponentType component,
                                              std::int32_t field) {
    T first{}, second{};
    std::uint8_t mode = 0;
    in >> first >> second >> mode;
    return std::make_unique<TValueMemorizableFilter<T>>(component, field, first, second, FilterMode(mode));
}

template <class T>
std::unique_ptr<CMemorizableFilter> ReadValue(SerializedRecordBuffer& in, ComponentType component,
                                              std::int32_t field) {
    T value{};
    std::uint8_t mode = 0;
    in >> value >> mode;
    return std::make_unique<TValueMemorizableFilter<T>>(component, field, value, FilterMode(mode));
}

std::unique_ptr<CMemorizableFilter> ReadList(SerializedRecordBuffer& in, ComponentType component,
                                             std::int32_t field) {
    std::int32_t list = 0;
    std::uint16_t option = 0, size = 0;
    in >> list >> option >> size;
    const std::vector<std::byte> bytes = in.ReadBytes(size);
    EdListCritTag crit{EdListTypeType(list), std::uint8_t(option)};
    // A list type without a list here makes the filter unreadable; the test comes first so that
    // MakeEdListCrit is not reached for it.
    const bool isKnown = EdListTypeToList(crit.listType) != nullptr;
    const auto* stored = reinterpret_cast<const std::uint8_t*>(bytes.data());
    if (!isKnown || !EdListCritRecordBuffer::MakeEdListCrit(stored, bytes.size(), crit)) return nullptr;
    return std::make_unique<CEdListMemorizableFilter>(component, field, crit.listType, option, crit);
}

// Null: not readable.
std::unique_ptr<CMemorizableFilter> ReadFilter(std::int16_t tag, SerializedRecordBuffer& in,
                                               ComponentType component, std::int32_t field) {
    switch (tag) {
        case kChar:
            return ReadValue<std::int8_t>(in, component, field);
        case kShort:
            return ReadRange<std::int16_t>(in, component, field);
        case kLong:
            return ReadRange<std::int32_t>(in, component, field);
        case kAmount:
            return ReadRange<BalType>(in, component, field);
        case kTime:
            return ReadValue<TimeType>(in, component, field);
        case kDate: {
            DateCritTag dates;
            in >> dates;
            return std::make_unique<CDateMemorizableFilter>(component, field, dates);
        }
        case kText: {
            Util::TString first, second;
            in >> first >> second;
            return std::make_unique<CStringMemorizableFilter>(component, field, first, second);
        }
        // Only kList gets here, since Read passes on no tag outside kChar to kList and the others
        // have their own case.
        default:
            return ReadList(in, component, field);
    }
}

}  // namespace

// Stops at the first filter that cannot be stored; the records before it are already in out.
bool CMemorizableFilterBag::Write(UTagBufWriter& out) const {
    out.Begin(kDictionary, kVersion);
    out.Fields() << dictionaryId;
    out.End();
    return std::ranges::all_of(filters_, [&](const auto& filter) { return WriteFilter(out, *filter); });
}

// On false the bag stays as it was. On success everything is replaced, including the offered
// fields, which are then empty.
bool CMemorizableFilterBag::Read(UTagBufReader& in, const CElDictionary& dictionary) {
    CMemorizableFilterBag read;
    std::int16_t tag = 0, version = 0;
    while (in.Next(tag, version)) {
        SerializedRecordBuffer& fields = in.Fields();
        // Tags outside the known ones fall through both branches, and Leave skips their records.
        if (tag == kDictionary) {
            fields >> read.dictionaryId;
        } else if (tag >= kChar && tag <= kList) {
            std::int16_t component = 0;
            std::int32_t field = 0;
            fields >> component >> field;
            std::unique_ptr<CMemorizableFilter> filter =
                ReadFilter(tag, fields, ComponentType(component), field);
            if (!filter) return false;
            // A missing field costs only its own filter, while an unreadable filter above rejects
            // the whole bag. Of two records with the same key, Add keeps the later.
            if (dictionary.GetDictEntry(ComponentType(component), field)) read.Add(std::move(filter));
        }
        // Checked after the filter is built: values from a record that ran short may already be in
        // the local bag, which is then discarded.
        if (!fields.Good()) return false;
        in.Leave();
    }
    if (in.Damaged()) return false;
    *this = std::move(read);
    return true;
}
