// Binders: how a field of a form reads, checks, writes and observes one value of the program.
//
// Forms see only FOBinderVoidStar. A binder refers to the object behind the value and must not outlive it;
// nothing is kept in the binder itself.
#pragma once
#include "host/foundation/amounts.h"
#include "host/foundation/callbacks.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"

template <class A, class R>
using CBFunctor1wRet = CBFunctor<R, A>;  // the others: callbacks.h of host/foundation

// A value on its way between field and program; nothing: the field cannot show such a value.
using FieldValue =
    std::variant<std::monostate, std::int64_t, double, Util::TString, DateType32, BalType, TimeType>;

// Size of a value as fields know it: a fixed number for each type.
template <class T>
inline constexpr std::int32_t kFieldSize = std::is_enum_v<T>         ? 4
                                           : std::is_arithmetic_v<T> ? sizeof(T)
                                                                     : 8;
template <>
inline constexpr std::int32_t kFieldSize<DateType32> = 4;
template <>
inline constexpr std::int32_t kFieldSize<DateCritTag> = 10;

class FOBinderVoidStar {
public:
    virtual ~FOBinderVoidStar() = default;
    virtual std::int32_t GetDataSize() const = 0;
    virtual FieldValue GetField() const = 0;
    virtual std::int32_t ValidateField(const FieldValue& value) const = 0;  // below 0: refused
    virtual std::int32_t SetField(const FieldValue& value, const CBFunctor0& caller) = 0;
    virtual void Advise(const CBFunctor0& listener) = 0;  // nothing without an advise callback
    virtual void Unadvise(const CBFunctor0& listener) = 0;
};

namespace binders {

template <class T>
FieldValue ToField(const T& value) {
    if constexpr (std::is_enum_v<T> || std::is_integral_v<T>)
        return std::int64_t(value);
    else if constexpr (std::is_floating_point_v<T>)
        return double(value);
    else if constexpr (std::is_constructible_v<FieldValue, const T&>)
        return value;
    else
        return std::monostate();
}

// None: the value is of another kind.
template <class T>
std::optional<T> FromField(const FieldValue& value) {
    if constexpr (std::is_enum_v<T> || std::is_integral_v<T>) {
        if (const auto* number = std::get_if<std::int64_t>(&value)) return T(*number);
    } else if constexpr (std::is_floating_point_v<T>) {
        if (const auto* number = std::get_if<double>(&value)) return T(*number);
    } else if constexpr (std::is_constructible_v<FieldValue, const T&>) {
        if (const auto* same = std::get_if<T>(&value)) return *same;
    }
    return std::nullopt;
}

}  // namespace binders

template <class T, class GetT = T, class SetT = const T&>
class FOBinderBase : public FOBinderVoidStar {
public:
    virtual void ForwardValue(const CBFunctor1<GetT>& receiver) const = 0;  // calls it with Get()
    // The setter's status; below 0 = refused and unchanged. Without a setter E_FAIL.
    virtual std::int32_t Set(SetT value, const CBFunctor0& caller) = 0;
    virtual GetT Get() const = 0;
    virtual std::int32_t Validate(SetT value) const = 0;  // without a validator 0
};

template <class T, class GetT = T, class SetT = const T&>
class FOBinder final : public FOBinderBase<T, GetT, SetT> {
public:
    // Needs a getter, and advise and unadvise together or neither; else it logs so and constructs all the
    // same.
    FOBinder(CBFunctor2wRet<SetT, CBFunctor0, std::int32_t> set, CBFunctor0wRet<GetT> get,
             CBFunctor1wRet<SetT, std::int32_t> validate = {}, CBFunctor1<CBFunctor0> advise = {},
             CBFunctor1<CBFunctor0> unadvise = {})
        : set_(std::move(set)),
          get_(std::move(get)),
          validate_(std::move(validate)),
          advise_(std::move(advise)),
          unadvise_(std::move(unadvise)) {
        Check(bool(get_), "bool (get)");
        Check(bool(advise_) == bool(unadvise_), "bool (m_advise) == bool (m_unadvise)");
    }

    std::int32_t GetDataSize() const override { return kFieldSize<T>; }
    void ForwardValue(const CBFunctor1<GetT>& receiver) const override { receiver(Get()); }
    std::int32_t Set(SetT value, const CBFunctor0& caller) override {
        return set_ ? set_(value, caller) : E_FAIL;
    }
    GetT Get() const override { return get_(); }
    std::int32_t Validate(SetT value) const override { return validate_ ? validate_(value) : 0; }

    FieldValue GetField() const override { return binders::ToField<T>(Get()); }
    std::int32_t ValidateField(const FieldValue& value) const override {
        const std::optional<T> typed = binders::FromField<T>(value);
        return typed ? Validate(*typed) : E_INVALIDARG;
    }
    std::int32_t SetField(const FieldValue& value, const CBFunctor0& caller) override {
        const std::optional<T> typed = binders::FromField<T>(value);
        return typed ? Set(*typed, caller) : E_INVALIDARG;
    }
    void Advise(const CBFunctor0& listener) override {
        if (advise_) advise_(listener);
    }
    void Unadvise(const CBFunctor0& listener) override {
        if (unadvise_) unadvise_(listener);
    }

private:
    static void Check(bool condition, const char* expression) {
        if (Util::Ops::Verify(condition, expression)) return;
        Util::Ops::Log(Util::Ops::kCannotGoOn, Util::Ops::kOrdinary, "Cannot Continue--check for %s failed.",
                       expression);
    }

    CBFunctor2wRet<SetT, CBFunctor0, std::int32_t> set_;
    CBFunctor0wRet<GetT> get_;
    CBFunctor1wRet<SetT, std::int32_t> validate_;
    CBFunctor1<CBFunctor0> advise_;
    CBFunctor1<CBFunctor0> unadvise_;
};

namespace binders {

template <class T>
class VariableBinder final : public FOBinderVoidStar {
public:
    explicit VariableBinder(T& variable) : variable_(variable) {}
    std::int32_t GetDataSize() const override { return kFieldSize<T>; }
    FieldValue GetField() const override { return ToField(variable_); }
    std::int32_t ValidateField(const FieldValue& value) const override {
        return FromField<T>(value) ? 0 : E_INVALIDARG;
    }
    std::int32_t SetField(const FieldValue& value, const CBFunctor0&) override {
        const std::optional<T> typed = FromField<T>(value);
        if (typed) variable_ = *typed;
        return typed ? 0 : E_INVALIDARG;
    }
    void Advise(const CBFunctor0&) override {}
    void Unadvise(const CBFunctor0&) override {}

private:
    T& variable_;
};

}  // namespace binders

// The variable must outlive the form.
template <class T>
std::unique_ptr<FOBinderVoidStar> BindVariable(T& variable) {
    return std::make_unique<binders::VariableBinder<T>>(variable);
}
