/*
 * Translates between the flat record of the editable filter and single filter objects, in both
 * directions. Each field pairs a filter number with two closures: one reads the record and returns
 * a filter, or null when the member restricts nothing; the other writes a filter back, and resets
 * the member when given null or a filter of another class. The helpers build such pairs for each
 * sort of member, and MakeFields lists them under their numbers. The tables are built on first use
 * and shared from then on. Custom fields occupy two separate ranges of numbers, which the
 * functions at the end convert to and from an index.
 */
#include "host/criteria/internal/filterfields.h"

namespace criteria {
namespace {

using Crit = TCritEditTag;
constexpr ComponentType kOwn = ComponentType::Own;
// The mode of an amount or day range that restricts nothing. The numbers beside it are then
// ignored.
constexpr std::uint8_t kAnyValue = 3;

// A default-made record that serves as the measure of "not restricted". Reading compares with it
// and writing resets to it, so a changed default in the record carries through to both.
const Crit& Neutral() {
    static const Crit neutral;
    return neutral;
}

template <class Filter>
const Filter* As(const CMemorizableFilter* filter) {
    // A dynamic_cast of null yields null, so the writers need a single test for both a missing
    // filter and one of the wrong class.
    return dynamic_cast<const Filter*>(filter);
}

// Written for any record type because transactions and time activities keep their lists in
// different records. It returns the bare pair of closures, from which List and TimeList make their
// own field types.
template <class Record>
auto ListField(std::int32_t number, EdListCritTag Record::*member) {
    return std::tuple(
        [=](const Record& crit) -> FilterPtr {
            const EdListCritTag& list = crit.*member;
            if (!EdListCritIsActive(list)) return nullptr;
            return std::make_unique<CEdListMemorizableFilter>(kOwn, number, list.listType, list.listOption,
                                                              list);
        },
        [=](Record& crit, const CMemorizableFilter* filter) {
            // Clearing comes first, so that without a fitting filter the member is left cleared
            // instead of keeping its former selection.
            EdListCritClear(crit.*member);
            if (const auto* list = As<CEdListMemorizableFilter>(filter)) crit.*member = list->crit;
        });
}

FilterField List(std::int32_t number, EdListCritTag Crit::*member) {
    auto [read, write] = ListField(number, member);
    return {number, read, write};
}

// Behind an amount, names also follow what its row and column stood for. That shows nowhere, and goes with
// the names that it belonged to.
FilterField Names(std::int32_t number) {
    FilterField field = List(number, &Crit::critName);
    // A copy of the plain list writer, taken before field.Write is replaced; the new closure calls
    // it for the names themselves.
    const auto write = field.Write;
    field.Write = [=](Crit& crit, const CMemorizableFilter* filter) {
        // Has to be copied before the write, which overwrites the only record of what was chosen
        // until now.
        const EdListCritTag former = crit.critName;
        write(crit, filter);
        // Writing back the same names keeps the hidden restrictions. Only a real change drops the
        // other name, the job and both type bytes, which would otherwise go on narrowing the
        // report unseen.
        if (EdListCritCompare(former, crit.critName)) return;
        EdListCritClear(crit.critOtherName);
        EdListCritClear(crit.critJob);
        crit.nameTypeKZ = Neutral().nameTypeKZ;
        crit.payeeKZ = Neutral().payeeKZ;
    };
    return field;
}

FilterField Pick(std::int32_t number, std::uint8_t Crit::*member) {
    return {number,
            [=](const Crit& crit) -> FilterPtr {
                if (crit.*member == Neutral().*member) return nullptr;
                // The filter holds a signed byte and the record an unsigned one. The casts undo
                // each other: 255 travels as -1 and comes back as 255.
                return std::make_unique<CCharMemorizableFilter>(kOwn, number, std::int8_t(crit.*member));
            },
            [=](Crit& crit, const CMemorizableFilter* filter) {
                const auto* value = As<CCharMemorizableFilter>(filter);
                crit.*member = value ? std::uint8_t(value->first) : Neutral().*member;
            }};
}

// A range of 0 means all dates and yields no filter, whatever the calendar says.
template <class Record>
auto DateField(std::int32_t number, DateCritTag Record::*member) {
    constexpr std::int8_t kAll = 0;
    return std::tuple(
        [=](const Record& crit) -> FilterPtr {
            if ((crit.*member).range == kAll) return nullptr;
            return std::make_unique<CDateMemorizableFilter>(kOwn, number, crit.*member);
        },
        [=](Record& crit, const CMemorizableFilter* filter) {
            const auto* dates = As<CDateMemorizableFilter>(filter);
            // Fetched before the assignment below, because removing the dates must not change the
            // calendar. With a filter given, its own calendar is taken along with the rest.
            const std::uint8_t calendar = (crit.*member).calendar;
            crit.*member = dates ? dates->first : DateCritTag{kAll, calendar, {}, {}};
        });
}

FilterField Dates(std::int32_t number, DateCritTag Crit::*member) {
    auto [read, write] = DateField(number, member);
    return {number, read, write};
}

// Texts and pairs of texts, wherever they lie in the record.
using TextOf = std::function<Util::TString&(Crit&)>;

// Handles one text or two through accessors that return a reference into the record. With a single
// text the second part is read as empty and ignored on writing; with two, either one alone is
// enough to make a filter.
FilterField Texts(std::int32_t number, TextOf first, TextOf second = nullptr) {
    return {number,
            [=](const Crit& crit) -> FilterPtr {
                // The accessors take a changeable record so that one function can serve both
                // directions. This closure copies the texts out and must not assign through them.
                Crit& same = const_cast<Crit&>(crit);  // only read
                const Util::TString from = first(same), to = second ? second(same) : Util::TString();
                if (from.IsEmpty() && to.IsEmpty()) return nullptr;
                return std::make_unique<CStringMemorizableFilter>(kOwn, number, from, to);
            },
            [=](Crit& crit, const CMemorizableFilter* filter) {
                const auto* texts = As<CStringMemorizableFilter>(filter);
                first(crit) = texts ? texts->first : Util::TString();
                // An empty std::function throws when called, so the test is needed for fields with
                // one text.
                if (second) second(crit) = texts ? texts->second : Util::TString();
            }};
}

FilterField Text(std::int32_t number, Util::TString Crit::*member) {
    return Texts(number, [=](Crit& crit) -> Util::TString& { return crit.*member; });
}

// The mode alone decides whether there is a filter: amounts of zero with any mode but 3 still make
// one. The mode byte is cast straight to FilterMode, so the numbers of both must agree.
FilterPtr AmountFilter(std::int32_t number, const BalType& from, const BalType& to, std::uint8_t mode) {
    if (mode == kAnyValue) return nullptr;
    return std::make_unique<CBalTypeMemorizableFilter>(kOwn, number, from, to, FilterMode(mode));
}

FilterField Amounts(std::int32_t number, AmountRange Crit::*member) {
    return {number,
            [=](const Crit& crit) {
                const AmountRange& range = crit.*member;
                return AmountFilter(number, range.from, range.to, range.mode);
            },
            [=](Crit& crit, const CMemorizableFilter* filter) {
                const auto* amount = As<CBalTypeMemorizableFilter>(filter);
                crit.*member = amount ? AmountRange{amount->first, amount->second, std::uint8_t(amount->mode)}
                                      : AmountRange();
            }};
}

// Does the work of Amounts for the one amount whose limits and mode are separate members of the
// record.
FilterField MainAmount(std::int32_t number) {
    return {number,
            [=](const Crit& crit) {
                return AmountFilter(number, crit.critAmount, crit.critAmountTo, crit.critExtraA);
            },
            [=](Crit& crit, const CMemorizableFilter* filter) {
                const auto* amount = As<CBalTypeMemorizableFilter>(filter);
                crit.critAmount = amount ? amount->first : BalType();
                crit.critAmountTo = amount ? amount->second : BalType();
                // The mode must go back to kAnyValue along with the limits. Zero amounts under
                // another mode would be read as a filter again.
                crit.critExtraA = amount ? std::uint8_t(amount->mode) : kAnyValue;
            }};
}

// The record counts days unsigned, the filter signed. The bits survive the way there and back:
// 40000 is carried as -25536 and returns as 40000.
FilterPtr DaysFilter(std::int32_t number, std::uint16_t from, std::uint16_t to, std::uint8_t mode) {
    if (mode == kAnyValue) return nullptr;
    return std::make_unique<CShortMemorizableFilter>(kOwn, number, std::int16_t(from), std::int16_t(to),
                                                     FilterMode(mode));
}

FilterField DaysPastDue(std::int32_t number) {
    return {number,
            [=](const Crit& crit) {
                // This field has only one limit. The second number is a filler that the writer
                // below does not read.
                return DaysFilter(number, crit.critDaysPastDue, 0, crit.critDaysPastDueMode);
            },
            [=](Crit& crit, const CMemorizableFilter* filter) {
                const auto* days = As<CShortMemorizableFilter>(filter);
                crit.critDaysPastDue = days ? std::uint16_t(days->first) : 0;
                crit.critDaysPastDueMode = days ? std::uint8_t(days->mode) : kAnyValue;
            }};
}

FilterField TurnoverDays(std::int32_t number) {
    return {number,
            [=](const Crit& crit) {
                return DaysFilter(number, crit.turnoverDays.from, crit.turnoverDays.to,
                                  crit.turnoverDays.mode);
            },
            [=](Crit& crit, const CMemorizableFilter* filter) {
                const auto* days = As<CShortMemorizableFilter>(filter);
                crit.turnoverDays = days ? ShortRange{std::uint16_t(days->first), std::uint16_t(days->second),
                                                      std::uint8_t(days->mode)}
                                         : ShortRange();
            }};
}

FilterField Types(std::int32_t number) {
    return {number,
            [=](const Crit& crit) -> FilterPtr {
                // An empty set and one with just bit 0 both leave nothing out. Since removing the
                // filter writes an empty set, the second form turns into the first after a round
                // trip.
                const bool isAll = crit.view.none() || (crit.view.count() == 1 && crit.view.test(0));
                if (isAll) return nullptr;
                // The whole set travels as its bit string, from which the writer rebuilds it, so
                // reader and writer depend on the same order and number of bits.
                return std::make_unique<CStringMemorizableFilter>(kOwn, number, crit.view.to_string());
            },
            [=](Crit& crit, const CMemorizableFilter* filter) {
                const auto* types = As<CStringMemorizableFilter>(filter);
                crit.view = types ? TViewBitset(types->first) : TViewBitset();
            }};
}

// The number, and the choice as a digit.
FilterField SerialNumber(std::int32_t number) {
    return {number,
            [=](const Crit& crit) -> FilterPtr {
                // A choice other than 0 makes a filter even without a number, and a number does so
                // even with choice 0.
                if (crit.critSerialKind == 0 && crit.critSerialOrLot.IsEmpty()) return nullptr;
                return std::make_unique<CStringMemorizableFilter>(
                    kOwn, number, crit.critSerialOrLot, Util::FormatText("%d", crit.critSerialKind));
            },
            [=](Crit& crit, const CMemorizableFilter* filter) {
                const auto* texts = As<CStringMemorizableFilter>(filter);
                // Anything but exactly one character counts as choice 0, which also keeps the
                // index below within the text.
                const bool hasDigit = texts && texts->second.Length() == 1;
                const int choice = hasDigit ? texts->second[0] - '0' : 0;
                crit.critSerialOrLot = texts ? texts->first : Util::TString();
                // Characters outside '0' to '4' become 0 as well: '3' gives 3, while '7' gives 7
                // and then 0.
                crit.critSerialKind = std::int16_t(choice >= 0 && choice <= 4 ? choice : 0);
            }};
}

// The index is captured by value, as the accessor is kept in the table long after this call.
// Numbers 129 and 130 each use two neighbouring entries as their first and second text.
TextOf LinkNumber(std::size_t i) {
    return [=](Crit& crit) -> Util::TString& { return crit.linkNumbers[i]; };
}

// A number may be used only once, and each helper gives the same number to the field and to the
// filters it makes. New entries must also keep clear of the ranges that the two loops below fill.
std::vector<FilterField> MakeFields() {
    std::vector<FilterField> fields = {
        Types(3),
        Dates(4, &Crit::dateCrit),
        MainAmount(5),
        Texts(
            6, [](Crit& crit) -> Util::TString& { return crit.critDocFrom; },
            [](Crit& crit) -> Util::TString& { return crit.critDocTo; }),
        Names(7),
        List(8, &Crit::critAccount),
        List(9, &Crit::critAccount2),
        Text(10, &Crit::critMemo),
        List(11, &Crit::critClass),
        List(15, &Crit::critItem),
        List(16, &Crit::critCustType),
        List(17, &Crit::critVendType),
        List(18, &Crit::critJobType),
        List(19, &Crit::critRep),
        List(20, &Crit::critTerms),
        List(21, &Crit::critShip),
        List(22, &Crit::critPayMeth),
        List(23, &Crit::critPayItem),
        List(24, &Crit::critTaxable),
        List(25, &Crit::critStyle),
        List(26, &Crit::critWorkersComp),
        List(27, &Crit::critCurrency),
        List(28, &Crit::critCategory),
        List(29, &Crit::critJobCost),
        Pick(50, &Crit::critAgingSwitch),
        Pick(51, &Crit::critSwitch2),
        Pick(52, &Crit::critSwitch3),
        Pick(53, &Crit::critCleared),
        Pick(54, &Crit::critBillingSel),
        Pick(55, &Crit::critPrinted),
        DaysPastDue(56),
        Dates(57, &Crit::dueDateCrit),
        Dates(58, &Crit::enteredDateCrit),
        Dates(59, &Crit::paidThruDateCrit),
        Dates(60, &Crit::shipDateCrit),
        Text(61, &Crit::critFOB),
        Text(62, &Crit::critPONum),
        Text(63, &Crit::critSONum),
        Text(64, &Crit::critCheckNum),
        Pick(73, &Crit::critEstimateActive),
        Pick(74, &Crit::critAdjSwitch),
        Amounts(75, &Crit::critForeignAmount),
        Pick(76, &Crit::critForeignOnly),
        Pick(77, &Crit::critItemSide),
        List(104, &Crit::critPrefVendor),
        List(105, &Crit::critSite),
        Text(106, &Crit::critOther1),
        Text(107, &Crit::critOther2),
        Pick(108, &Crit::critPayrollState),
        SerialNumber(112),
        TurnoverDays(123),
        Amounts(124, &Crit::turnoverRatio),
        Dates(125, &Crit::lastSellDateCrit),
        Pick(126, &Crit::critLinkedSO),
        Pick(127, &Crit::critLinkedPO),
        Dates(128, &Crit::linkDateCrit),
        Texts(129, LinkNumber(0), LinkNumber(1)),
        Texts(130, LinkNumber(2), LinkNumber(3)),
        List(131, &Crit::critLinkVendor),
        Amounts(134, &Crit::qtySold),
        Amounts(135, &Crit::itemCost),
        Amounts(136, &Crit::itemPrice),
    };
    // Name texts take the numbers from 65 on. As 73 belongs to another field, there is room for
    // eight of them, 65 to 72.
    constexpr std::int32_t kFirstNameText = 65;
    for (std::size_t i = 0; i < Neutral().critNameText.size(); ++i) {
        fields.push_back(Texts(kFirstNameText + std::int32_t(i),
                               [i](Crit& crit) -> Util::TString& { return crit.critNameText[i]; }));
    }
    for (std::size_t i = 0; i < Neutral().custFieldData.size(); ++i) {
        // The numbers come from FilterOfCustomField, not from a running count, because the range
        // has a gap. There is room for 45 fields: index 44 gets 103, and 104 is already taken.
        fields.push_back(Texts(FilterOfCustomField(int(i)),
                               [i](Crit& crit) -> Util::TString& { return crit.custFieldData[i]; }));
    }
    return fields;
}

TimeFilterField TimeList(std::int32_t number, EdListCritTag TActCritEditTag::*member) {
    auto [read, write] = ListField(number, member);
    return {number, read, write};
}

}  // namespace

// Built at the first call and never changed afterwards, so the reference may be kept.
const std::vector<FilterField>& FilterFields() {
    static const std::vector<FilterField> fields = MakeFields();
    return fields;
}

// Time activities support just these five filters. They use the same numbers as the transaction
// filters for dates, names, classes, items and payroll items.
const std::vector<TimeFilterField>& TimeFilterFields() {
    using Time = TActCritEditTag;
    static const std::vector<TimeFilterField> fields = [] {
        auto [readDates, writeDates] = DateField(4, &Time::dateCrit);
        return std::vector<TimeFilterField>{{4, readDates, writeDates},
                                            TimeList(7, &Time::critName),
                                            TimeList(11, &Time::critClass),
                                            TimeList(15, &Time::critItem),
                                            TimeList(23, &Time::critPayItem)};
    }();
    return fields;
}

// Numbers 30 to 49 give indexes 0 to 19, and 79 to 103 give 20 to 44; every other number gives -1.
// So 49 is index 19 and 79 is index 20.
int CustomFieldIndex(std::int32_t filterNumber) {
    if (filterNumber >= 30 && filterNumber <= 49) return filterNumber - 30;
    return filterNumber >= 79 && filterNumber <= 103 ? filterNumber - 79 + 20 : -1;
}

bool IsCustomField(std::int32_t filterNumber) { return CustomFieldIndex(filterNumber) >= 0; }
// The reverse of CustomFieldIndex, valid for indexes 0 to 44 only. It does not check: -1 would
// yield 29, the number of another filter.
std::int32_t FilterOfCustomField(int index) { return index < 20 ? 30 + index : 79 + index - 20; }
// A field that has no choices answers false for every text, so the result alone does not tell a
// wrong choice from a field of free text.
bool IsChoiceOf(int customField, const Util::TString& text) {
    const auto& choices = CCustomFieldDefs::GetCustomDictData(customField).dataType.GetChoices();
    return std::ranges::find(choices, text) != choices.end();
}

}  // namespace criteria
