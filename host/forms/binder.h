#pragma once
#include "host/foundation/amounts.h"
#include "host/foundation/callbacks.h"
#include "host/foundation/dates.h"
// the others: callbacks.h of host/foundation
template <class A, class R>
using CBFunctor1wRet = CBFunctor<R, A>;

using FieldValue =
    std::variant<std::monostate, std::int64_t, double, Util::TString, DateType32, BalType, TimeType>;

class FOBinderVoidStar {  // how this folder sees every binder
public:
    virtual ~FOBinderVoidStar() = default;
    // fixed numbers: 1 bool, char, unsigned char; 2 short; 4 int, float, DateType32,
    virtual std::int32_t GetDataSize() const = 0;
    // enumerations; 8 TString, CTCritEditWrapper; 10 DateCritTag; 96 WZFontTAG
    // Get, Validate and Set of the typed binder, converted
    virtual FieldValue GetField() const = 0;
    virtual std::int32_t ValidateField(const FieldValue&) const = 0;
    virtual std::int32_t SetField(const FieldValue&, const CBFunctor0& caller) = 0;
    virtual void Advise(const CBFunctor0& listener) = 0;  // nothing without an advise callback
    virtual void Unadvise(const CBFunctor0& listener) = 0;
};
template <class T, class GetT = const T&, class SetT = const T&>
class FOBinderBase : public FOBinderVoidStar {
public:
    // calls it with Get()
    virtual void ForwardValue(const CBFunctor1<GetT>& receiver) const = 0;
    // the setter's status, below 0 = refused and
    virtual std::int32_t Set(SetT value, const CBFunctor0& caller) = 0;
    // unchanged; without a setter 0x80004005
    virtual GetT Get() const = 0;
    // without a validator 0
    virtual std::int32_t Validate(SetT value) const = 0;
};
template <class T, class GetT = const T&, class SetT = const T&>
class FOBinder final : public FOBinderBase<T, GetT, SetT> {
public:
    FOBinder(CBFunctor2wRet<SetT, CBFunctor0, std::int32_t> set, CBFunctor0wRet<GetT> get,
             CBFunctor1wRet<SetT, std::int32_t> validate,
             // always constructs
             CBFunctor1<CBFunctor0> advise, CBFunctor1<CBFunctor0> unadvise);
    std::int32_t GetDataSize() const override;
    FieldValue GetField() const override;
    std::int32_t ValidateField(const FieldValue&) const override;
    std::int32_t SetField(const FieldValue&, const CBFunctor0& caller) override;
    void Advise(const CBFunctor0&) override;
    void Unadvise(const CBFunctor0&) override;
    void ForwardValue(const CBFunctor1<GetT>&) const override;
    std::int32_t Set(SetT, const CBFunctor0&) override;
    GetT Get() const override;
    std::int32_t Validate(SetT) const override;
};
// the variable must outlive the form
template <class T>
std::unique_ptr<FOBinderVoidStar> BindVariable(T& variable);
