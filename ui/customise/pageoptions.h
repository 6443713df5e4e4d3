// The settings that a page of Modify Report shows, as a table: a row says which objects of the form show a
// setting, and what Revert gives back.
//
//     constexpr Option kOptions[] = {
//         Switch<&CRPSummary::GetShowYTD, &CRPSummary::SetShowYTD>(10214),
//         Shown<&CReportProperties::BasisBinder>({10205, 10206}),
//         Reverted<&CReportProperties::GetBasis, &CReportProperties::SetBasis>()};
//
// A row about a settings class that the report does not have does nothing, and so does a row about an object
// that the form lacks; so one table serves several forms.
#pragma once
#include "host/forms/form.h"
#include "ui/properties/bindings.h"

namespace pageoptions {

using BinderPtr = CReportProperties::BinderPtr;
using ListMaker = PickListPtr(const CReportProperties& settings);
using Objects = std::array<short, 3>;  // several: the radio buttons of one setting; 0: none

struct Option {
    Objects objects{};
    BinderPtr (*bind)(CReportProperties& settings) = nullptr;  // answers null for another settings class
    void (*revert)(CReportProperties& settings, const CReportProperties& defaults) = nullptr;
    ListMaker* list = nullptr;  // null: the one that the form names
    short needs = 0;            // the check box without which this one is off and grey
};

namespace detail {

template <class Owner, class Member>
Owner OwnerOf(Member Owner::*);
template <auto Operation>
using Owner = decltype(OwnerOf(Operation));

template <auto MakeBinder>
BinderPtr BindBy(CReportProperties& settings) {
    auto* own = dynamic_cast<Owner<MakeBinder>*>(&settings);
    return own ? (own->*MakeBinder)() : nullptr;
}

template <auto Get, auto Set>
BinderPtr Bind(CReportProperties& settings) {
    auto* own = dynamic_cast<Owner<Set>*>(&settings);
    return own ? properties::Bind(own, Get, Set) : nullptr;
}

template <auto Get, auto Set>
void Revert(CReportProperties& settings, const CReportProperties& defaults) {
    auto* to = dynamic_cast<Owner<Set>*>(&settings);
    const auto* from = dynamic_cast<const Owner<Get>*>(&defaults);
    if (to && from) (to->*Set)((from->*Get)(), {});
}

}  // namespace detail

// A check box; Revert gives it back.
template <auto Get, auto Set>
constexpr Option Switch(short object, short needs = 0) {
    return {{object}, detail::Bind<Get, Set>, detail::Revert<Get, Set>, nullptr, needs};
}

// A field on one of the settings' own binders; Revert leaves it alone.
template <auto MakeBinder>
constexpr Option Shown(Objects objects, ListMaker* list = nullptr) {
    return {objects, detail::BindBy<MakeBinder>, nullptr, list};
}

// Both: a field on such a binder, and the setting that Revert gives back.
template <auto MakeBinder, auto Get, auto Set>
constexpr Option Setting(Objects objects, ListMaker* list = nullptr) {
    return {objects, detail::BindBy<MakeBinder>, detail::Revert<Get, Set>, list};
}

// What Revert gives back without a field of its own.
template <auto Get, auto Set>
constexpr Option Reverted() {
    return {{}, nullptr, detail::Revert<Get, Set>};
}

// Of two rows about one object the later counts.
std::vector<Field> FieldsOf(std::span<const Option> options, CReportProperties& settings);
// A new binder to what the object shows; null: nothing.
BinderPtr BinderOf(std::span<const Option> options, short object, CReportProperties& settings);
// Row by row. False: the settings have no defaults, and nothing changed.
bool Revert(std::span<const Option> options, CReportProperties& settings);

// Pick lists that several pages share.
PickListPtr DateRangesOf(short listId, const CReportProperties& settings);  // in the calendar's words
PickListPtr AllDateRanges(const CReportProperties& settings);
PickListPtr AxesOf(short listId);                           // those that this company can have
PickListPtr ColumnAxes(const CReportProperties& settings);  // null: the report offers no choice
PickListPtr TotalByAxes(StandardReportType type, ReportTypeTag kind);

}  // namespace pageoptions
