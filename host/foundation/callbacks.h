// How parts of the program hear of each other: call-backs that can be compared, notifications by payload
// type, and services found under a key.
#pragma once

#include <typeindex>

#include "host/foundation/texts.h"

template <class R, class... A>
class CBFunctor {  // an object and one of its methods, or a function
public:
    CBFunctor() = default;  // empty: no function, no object

    // The object is not owned. method: &T::Name, also const or of a base.
    template <class T, class M>
    requires std::is_invocable_r_v<R, M, T*, A...> CBFunctor(T* object, M method)
        : target(std::make_shared<MethodTarget<T, M>>(object, method)) {}
    explicit CBFunctor(R (*function)(A...))
        : target(function ? std::make_shared<FunctionTarget>(function) : nullptr) {}

    R operator()(A... args) const {  // empty: does nothing, answers R{}
        if (target) return target->Call(std::forward<A>(args)...);
        return R();
    }
    explicit operator bool() const { return target != nullptr; }

    // Same object and same method, or both empty.
    bool operator==(const CBFunctor& other) const {
        if (!target || !other.target) return !target && !other.target;
        return target == other.target || target->Equals(*other.target);
    }

private:
    struct Target {
        virtual ~Target() = default;
        virtual R Call(A... args) const = 0;
        virtual bool Equals(const Target& other) const = 0;
    };
    template <class T, class M>
    struct MethodTarget : Target {
        MethodTarget(T* itsObject, M itsMethod) : object(itsObject), method(itsMethod) {}
        R Call(A... args) const override { return std::invoke(method, object, std::forward<A>(args)...); }
        bool Equals(const Target& other) const override {
            const auto* same = dynamic_cast<const MethodTarget*>(&other);
            return same && same->object == object && same->method == method;
        }
        T* object;
        M method;
    };
    struct FunctionTarget : Target {
        explicit FunctionTarget(R (*itsFunction)(A...)) : function(itsFunction) {}
        R Call(A... args) const override { return function(std::forward<A>(args)...); }
        bool Equals(const Target& other) const override {
            const auto* same = dynamic_cast<const FunctionTarget*>(&other);
            return same && same->function == function;
        }
        R (*function)(A...);
    };

    std::shared_ptr<const Target> target;
};

using CBFunctor0 = CBFunctor<void>;  // "caller" of every setter: empty = tell everybody
template <class A>
using CBFunctor1 = CBFunctor<void, A>;
template <class R>
using CBFunctor0wRet = CBFunctor<R>;
template <class A, class B, class R>
using CBFunctor2wRet = CBFunctor<R, A, B>;  // value, caller -> status

class CSimpleAdvisorSite {  // who wants to hear of one setting
public:
    void Advise(const CBFunctor0& callback);    // an equal call-back is kept once
    void Unadvise(const CBFunctor0& callback);  // also from inside a call
    void AdviseAll() const;                     // at once, in the order of Advise
    void AdviseAllExcept(const CBFunctor0& caller) const;

private:
    std::vector<CBFunctor0> callbacks;
};

// The subscribers of one payload type, in the order in which they subscribed. While they are being called,
// one that is destroyed is skipped, and one that is made waits for the next call.
class SubscriberList {
public:
    using Caller = void (*)(void* subscriber, const void* payload);

    // The list of a type is the same for all modules of the program and lives until it ends.
    static SubscriberList& Of(std::type_index payloadType);

    void Add(void* subscriber);
    void Remove(void* subscriber);

    // An exception in one subscriber is logged, and the others are still called.
    void CallAll(Caller call, const void* payload);

private:
    std::vector<void*> subscribers;  // null: destroyed during a call
    int calls = 0;                   // that are under way, one inside the other
};

class CNotificationBase {
public:
    virtual ~CNotificationBase() = default;
};

// Derive from CNotify<Payload> to hear of every such payload for as long as the object lives. A class may
// derive from several.
template <class Payload>
class CNotify : public virtual CNotificationBase {
public:
    // Tells every subscriber before it returns. Null is allowed.
    static void NotifyAll(const Payload* payload) {
        List().CallAll(
            [](void* subscriber, const void* data) {
                static_cast<CNotify*>(subscriber)->Notify(static_cast<const Payload*>(data));
            },
            payload);
    }
    static void NotifyAll(const Payload& payload) { NotifyAll(&payload); }

protected:
    CNotify() { List().Add(this); }
    ~CNotify() override { List().Remove(this); }
    CNotify(const CNotify&) = delete;
    CNotify& operator=(const CNotify&) = delete;
    virtual void Notify(const Payload* payload) = 0;

private:
    static SubscriberList& List() { return SubscriberList::Of(typeid(Payload)); }
};

namespace Util {

struct ArgumentPacket {
    virtual ~ArgumentPacket() = default;
};
template <class T = void>
struct ArgumentPacket0P : ArgumentPacket {};

class FactoryRegistrar {  // services of upper folders under a key text
public:
    struct BaseFactory {
        virtual ~BaseFactory() = default;
        virtual std::shared_ptr<void> Create(
            const ArgumentPacket& arguments) = 0;  // the interface; null = cannot
    };

    // Null: nothing is registered, which is logged with the name of the library.
    static BaseFactory* GetFactory(const TString& key, const TString& library);

    // A second registration under the same key replaces the first.
    static void Register(const TString& key, std::unique_ptr<BaseFactory> factory);
};

// What is common to the proxies of all interfaces: finds the factory and lets it work. Throws
// std::runtime_error, whose text begins with the name of the interface, when there is none or it makes
// nothing.
std::shared_ptr<void> CreateService(const char* interfaceName, const TString& key, const TString& library);

template <class I>
class BasicProxyWithDeferredFactory {  // one static object for each service
public:
    BasicProxyWithDeferredFactory(const char* itsInterface, TString itsKey, TString itsLibrary)
        : interfaceName(itsInterface), key(std::move(itsKey)), library(std::move(itsLibrary)) {}

    // Made on first use, then kept. Failing throws, and the next call tries again.
    I* Get() {
        if (!service) service = CreateService(interfaceName, key, library);
        return static_cast<I*>(service.get());
    }

private:
    const char* interfaceName;
    TString key, library;
    std::shared_ptr<void> service;
};

}  // namespace Util
