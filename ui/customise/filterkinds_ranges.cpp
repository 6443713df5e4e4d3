// Filters on amounts, numbers, durations and dates.
#include "engine/axes/dateutils.h"
#include "engine/definitions/standardreports.h"
#include "engine/manager/generation.h"
#include "ui/customise/filterkinds.h"
#include "ui/customise/internal/filterids.h"

namespace {

// The objects of a range's panel, counted from its first radio button.
enum RangeObject { kAny, kEqual, kAtMost, kAtLeast, kValue, kBetween, kFrom, kAnd, kTo };

// Each value type has its own panel, but the objects in it follow the order of RangeObject, so one
// base number is enough to find them all.
struct RangeLook {
    short panel, firstObject;
    const char *atMost, *atLeast;  // before the value in the setting's text
};
// A type without a specialization would get panel 0 and null texts, so every instantiated type
// needs its own entry.
template <class T>
constexpr RangeLook kLook{};
template <>
constexpr RangeLook kLook<BalType>{3570, 3571, "<=", ">="};
template <>
constexpr RangeLook kLook<std::int32_t>{3567, 3571, "< ", "> "};
template <>
constexpr RangeLook kLook<std::int16_t>{3569, 3571, "<= ", ">= "};
template <>
constexpr RangeLook kLook<TimeType>{3610, 3611, "< ", "> "};

template <class T>
short Id(RangeObject object) {
    // For amounts kFrom is 3571 + 6 = 3577, for times 3611 + 6 = 3617. A change to the order of
    // the enumerators would therefore bind the wrong objects.
    return short(kLook<T>.firstObject + object);
}

// A field offers "between" only if both its id and its help name match the same row.
constexpr std::pair<std::int32_t, const char*> kWithBetween[] = {
    {filterfield::kAmount, "HAP_REPORT_FILTER_AMOUNT"},
    {filterfield::kTurnoverDays, "HAP_REPORT_FILTER_TURNOVERDAY"},
    {filterfield::kTurnoverRatio, "HAP_REPORT_FILTER_TURNOVER_RATIO"},
    {filterfield::kQuantitySold, "HAP_REPORT_FILTER_QTY_SOLD"},
    {filterfield::kItemCost, "HAP_REPORT_FILTER_ITEM_COST"},
    {filterfield::kItemPrice, "HAP_REPORT_FILTER_ITEM_PRICE"},
};

template <class T>
T Zero() {
    T zero{};
    // An amount is given its zero explicitly, so it counts as a value and not as blank. The
    // constexpr test keeps this call out of the types that have no such method.
    if constexpr (std::is_same_v<T, BalType>) zero.SetFromPennies(0);
    return zero;
}

// Either flag is enough to make an amount empty.
bool IsEmpty(const BalType& amount) { return (amount.GetMbits() & (kBalBlank | kBalNoValue)) != 0; }

// An amount without a value is compared as zero.
TString TextOf(const BalType& amount) { return Money2Str(IsEmpty(amount) ? Zero<BalType>() : amount); }
// The 16-bit ranges use this overload too, by integer promotion.
TString TextOf(std::int32_t number) { return Util::FormatText("%d", number); }
TString TextOf(const TimeType& time) { return time.GetDisplayableTime(); }

template <class T>
TString RangeText(const T& from, const T& to) {
    return TextOf(from) + " to " + TextOf(to);
}
// For amounts this overload is preferred to the template. If either end is empty there is no text
// at all, whereas a single empty amount reads as zero.
TString RangeText(const BalType& from, const BalType& to) {
    return IsEmpty(from) || IsEmpty(to) ? TString() : MoneyRange2Str(from, to);
}

}  // namespace

template <class T>
TRangeFilterUI<T>::TRangeFilterUI(FilterIdentity identity)
    : CFilterUI(std::move(identity)), value_(Zero<T>()), from_(value_), to_(value_) {}

template <class T>
bool TRangeFilterUI<T>::OffersBetween() const {
    return std::ranges::any_of(kWithBetween, [this](const auto& filter) {
        return filter.first == FieldID() && GetHapID() == filter.second;
    });
}

template <class T>
void TRangeFilterUI<T>::EnableFields(FormMgrTag* manager) const {
    const bool isBetween = mode_ == FilterMode::Between;
    // The single value and the two ends are never open together: "between" closes the first and
    // opens the others, and any other mode closes the ends.
    EnableFilterObject(manager, Id<T>(kValue), IsActive() && !isBetween);
    for (const RangeObject end : {kFrom, kTo}) EnableFilterObject(manager, Id<T>(end), isBetween);
}

template <class T>
bool TRangeFilterUI<T>::OnGetOffsets(SubFormTag* panel) {
    std::vector<Field> fields = {Field::Var(Id<T>(kValue), value_), Field::Var(Id<T>(kFrom), from_),
                                 Field::Var(Id<T>(kTo), to_)};
    // The five radio buttons share mode_. FilterMode::Below has no button, though
    // BuildSettingString has a text for it.
    for (const RangeObject radio : {kAny, kEqual, kAtMost, kAtLeast, kBetween})
        fields.push_back(Field::Var(Id<T>(radio), mode_));
    if (!SubFormSetOffsets(panel, kLook<T>.panel, std::move(fields))) return false;

    FormMgrTag* manager = SubFormGetFormMgr(panel);
    // The word between the two fields is hidden with them, so nothing of the unused row is left on
    // the panel.
    for (const RangeObject object : {kBetween, kFrom, kAnd, kTo})
        if (!OffersBetween()) FormMgrHideObj(manager, Id<T>(object));
    for (const RangeObject field : {kValue, kFrom, kTo})
        FormMgrAddObjFormat(manager, Id<T>(field), kSelectsAll);
    EnableFields(manager);
    return true;
}

template <class T>
void TRangeFilterUI<T>::OnFldDataChanged(SubFormTag* panel, short objectId) {
    // Values that the new mode does not use are reset, so they cannot come back later. Going from
    // "at most 50" to "between" clears the 50, and going back clears both ends.
    if (mode_ == FilterMode::Any || mode_ == FilterMode::Between) value_ = Zero<T>();
    if (mode_ != FilterMode::Between) from_ = to_ = Zero<T>();
    // An emptied field reads "0.00" in the setting's text, so that is what the lines are compared with.
    if constexpr (std::is_same_v<T, BalType>) {
        if (IsEmpty(value_)) value_ = Zero<T>();
    }
    // This follows the resets and uses the mode just chosen.
    EnableFields(SubFormGetFormMgr(panel));
    CFilterUI::OnFldDataChanged(panel, objectId);
}

// The short ranges count days, which reports keep without a sign.
template <class T>
bool TRangeFilterUI<T>::OnFldValidate(SubFormTag* panel, short objectId, const FieldValue& value) {
    const auto* typed = std::get_if<TString>(&value);
    // Only typed text is checked, and a minus anywhere in it is refused. For the other value types
    // the first test is false and the base alone decides.
    if (std::is_same_v<T, std::int16_t> && typed && typed->Find("-") != Util::npos) return false;
    return CFilterUI::OnFldValidate(panel, objectId, value);
}

template <class T>
void TRangeFilterUI<T>::MakeInactive() {
    value_ = from_ = to_ = Zero<T>();
    mode_ = FilterMode::Any;
}

template <class T>
void TRangeFilterUI<T>::ReadFromMemorizableFilter(const CMemorizableFilter& filter) {
    // The reset comes first because only part of the members is filled below; the rest would
    // otherwise keep values from an earlier filter.
    MakeInactive();
    const auto* range = dynamic_cast<const TValueMemorizableFilter<T>*>(&filter);
    if (!range) return;
    mode_ = range->mode;
    // Every mode but "between" stores its value in first alone; "between" uses first and second as
    // its ends.
    if (mode_ != FilterMode::Between) {
        value_ = range->first;
        return;
    }
    from_ = range->first;
    to_ = range->second;
}

template <class T>
void TRangeFilterUI<T>::AddMemFiltersToMemBag(CMemorizableFilterBag& filters) {
    using Filter = TValueMemorizableFilter<T>;
    // Ends typed as 9 and 3 are stored as 3 and 9, while the members keep the typed order for the
    // panel. The pair holds references to from_ and to_, which is fine because both outlive it;
    // temporaries would not.
    const auto [least, most] = std::minmax(from_, to_);
    filters.Add(mode_ == FilterMode::Between ? MakeFilter<Filter>(least, most, mode_)
                                             : MakeFilter<Filter>(value_, mode_));
}

template <class T>
TString TRangeFilterUI<T>::BuildSettingString() {
    switch (mode_) {
        case FilterMode::AtMost:
            return kLook<T>.atMost + TextOf(value_);
        case FilterMode::AtLeast:
            return kLook<T>.atLeast + TextOf(value_);
        case FilterMode::Below:
            return "<" + TextOf(value_);
        case FilterMode::Between:
            // The ends are ordered as they are when stored, so the text agrees with the filter.
            return RangeText(std::min(from_, to_), std::max(from_, to_));
        // An exact value is shown without a sign before it.
        default:
            return TextOf(value_);
    }
}

// The template is defined in this source file, so a further value type needs a line here, and also
// a kLook entry and a TextOf that accepts it.
template class TRangeFilterUI<BalType>;
template class TRangeFilterUI<std::int32_t>;
template class TRangeFilterUI<std::int16_t>;
template class TRangeFilterUI<TimeType>;

// ---- Dates

namespace {
enum DateObject : short { kFromDate = 3532, kToDate = 3533 };
}  // namespace

PickListPtr CDateFilterUI::AllocDatePick() const {
    PickListPtr ranges = RptUtilGetPickIDHandle(pickListId_);
    // The list's texts depend on the calendar, so the list is fetched and adjusted on every call
    // instead of being kept.
    SetCalendarTypeString(ranges.get(), CalendarTypeTag(dates_.calendar));
    return ranges;
}

bool CDateFilterUI::OnGetOffsets(SubFormTag* panel) {
    constexpr short kPanel = 3530;
    if (!SubFormSetOffsets(panel, kPanel,
                           {Field::Var(filterobject::kDateRange, dates_.range, AllocDatePick()),
                            Field::Var(kFromDate, dates_.from), Field::Var(kToDate, dates_.to)}))
        return false;
    // The format can be set only once the panel has its objects. Both days may be left empty.
    for (const short date : {kFromDate, kToDate})
        FormMgrSetObjFormat(SubFormGetFormMgr(panel), date, kMayBeEmpty);
    return true;
}

// The range is settled first: the setting's text and the list of current choices go by it.
void CDateFilterUI::OnFldDataChanged(SubFormTag* panel, short objectId) {
    // Typing a day turns the range into a custom one and leaves both days as typed. Any other
    // change works the other way round: the days are worked out from the chosen range.
    if (objectId == kFromDate || objectId == kToDate)
        dates_.range = stdreports::kCustomDates;
    else
        ExpandDateCrit(&dates_);
    CFilterUI::OnFldDataChanged(panel, objectId);
}

bool CDateFilterUI::IsActive() const { return dates_.range != stdreports::kAllDates; }

void CDateFilterUI::MakeInactive() {
    constexpr short kExpiryRanges = 1601;
    dates_.range = pickListId_ == kExpiryRanges ? stdreports::kExpiryAll : stdreports::kAllDates;
    // The days are renewed after the range is set, so that they do not stay those of the former
    // range.
    ExpandDateCrit(&dates_);
}

void CDateFilterUI::ReadFromMemorizableFilter(const CMemorizableFilter& filter) {
    const auto* dates = dynamic_cast<const CDateMemorizableFilter*>(&filter);
    if (!dates) return MakeInactive();
    dates_ = dates->first;
    ExpandDateCrit(&dates_);  // a named range may be stored without its days
    // The copy is taken after the expansion, so that saving compares the edited days with complete
    // ones.
    before_ = dates_;
}

// Nothing lies between a later and an earlier day.
void CDateFilterUI::AddMemFiltersToMemBag(CMemorizableFilterBag& filters) {
    // The changes are made to a copy, so the panel keeps the days as typed. Ordering comes last
    // and so applies to the days that GiveWayToNewDate has settled.
    DateCritTag dates = dates_;
    GiveWayToNewDate(dates, before_);
    PutInOrder(dates);
    filters.Add(MakeFilter<CDateMemorizableFilter>(dates));
}

// The temporary list lives until the end of the statement, long enough for its text to be
// returned.
TString CDateFilterUI::BuildSettingString() { return PickListGetText(*AllocDatePick(), dates_.range); }
