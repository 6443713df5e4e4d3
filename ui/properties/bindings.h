// Binders of form fields to settings, made from the settings' operations. Pages bind single options so:
//     properties::Bind(&summary, &CRPSummary::GetShowYTD, &CRPSummary::SetShowYTD)
#pragma once
#include "ui/properties/reportproperties.h"

namespace properties {

// A functor over an operation of the settings; empty without one.
template <class Functor, class Owner, class Operation>
Functor Call(Owner* settings, Operation operation) {
    if constexpr (std::is_same_v<Operation, std::nullptr_t>)
        return Functor();
    else
        return Functor(settings, operation);
}

// The operations are called through the object, so a family that checks more strictly is asked too.
template <class Owner, class Getter, class Setter, class Validator = std::nullptr_t,
          class Advise = std::nullptr_t, class Unadvise = std::nullptr_t>
CReportProperties::BinderPtr Bind(Owner* settings, Getter get, Setter set, Validator validate = {},
                                  Advise advise = {}, Unadvise unadvise = {}) {
    using T = std::remove_cvref_t<std::invoke_result_t<Getter, Owner*>>;
    return std::make_unique<FOBinder<T>>(
        Call<CBFunctor2wRet<const T&, CBFunctor0, std::int32_t>>(settings, set),
        Call<CBFunctor0wRet<T>>(settings, get),
        Call<CBFunctor1wRet<const T&, std::int32_t>>(settings, validate),
        Call<CBFunctor1<CBFunctor0>>(settings, advise), Call<CBFunctor1<CBFunctor0>>(settings, unadvise));
}

}  // namespace properties
