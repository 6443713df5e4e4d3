#pragma once
#include "host/foundation/texts.h"
template <class R, class... A>
class CBFunctor {  // a call-back that can be compared
public:
    CBFunctor() = default;  // empty: no function, no object
    template <class T, class M>
    requires std::is_invocable_r_v<R, M, T*, A...>
    // object is not owned; method: &T::Name, also const or of a base
    CBFunctor(T* object, M method);
    explicit CBFunctor(R (*function)(A...));
    R operator()(A...) const;  // empty: does nothing, answers R{}
    explicit operator bool() const;
    bool operator==(const CBFunctor&) const;  // same object and same method, or both empty
};
using CBFunctor0 = CBFunctor<void>;  // "caller" of every setter: empty = tell everybody
template <class A>
using CBFunctor1 = CBFunctor<void, A>;
template <class R>
using CBFunctor0wRet = CBFunctor<R>;
// value, caller -> status
template <class A, class B, class R>
using CBFunctor2wRet = CBFunctor<R, A, B>;

class CSimpleAdvisorSite {  // who wants to hear of one setting
public:
    void Advise(const CBFunctor0&);    // an equal call-back is kept once
    void Unadvise(const CBFunctor0&);  // also from inside a call
    void AdviseAll() const;            // synchronous, in the order of Advise
    void AdviseAllExcept(const CBFunctor0& caller) const;
};

class CNotificationBase {
public:
    virtual ~CNotificationBase() = default;
};
// a class may derive from several
template <class Payload>
class CNotify : public virtual CNotificationBase {
public:
    // every subscriber, synchronously; null allowed; nobody there: nothing
    static void NotifyAll(const Payload* payload);
    static void NotifyAll(const Payload& payload);

protected:
    CNotify();   // subscribes
    ~CNotify();  // unsubscribes
    CNotify(const CNotify&) = delete;
    virtual void Notify(const Payload* payload) = 0;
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
        // pointer to the interface; null = cannot
        virtual std::shared_ptr<void> Create(const ArgumentPacket&) = 0;
    };
    // null: nothing registered; library is only logged
    static BaseFactory* GetFactory(const TString& key, const TString& library);
    // host/output at start, four keys; again: replaces
    static void Register(const TString& key, std::unique_ptr<BaseFactory>);
};
template <class I>
class BasicProxyWithDeferredFactory {  // one static object for each service
public:
    BasicProxyWithDeferredFactory(const char* interfaceName, TString key, TString library);
    // made on first use, then kept; failing, it is tried again at the next call
    I* Get();
};  // and throws std::runtime_error with the texts
}  // namespace Util
