#include "host/foundation/callbacks.h"

#include "host/foundation/status.h"

void CSimpleAdvisorSite::Advise(const CBFunctor0& callback) {
    if (callback && std::ranges::find(callbacks, callback) == callbacks.end()) callbacks.push_back(callback);
}

void CSimpleAdvisorSite::Unadvise(const CBFunctor0& callback) { std::erase(callbacks, callback); }

void CSimpleAdvisorSite::AdviseAll() const { AdviseAllExcept({}); }

void CSimpleAdvisorSite::AdviseAllExcept(const CBFunctor0& caller) const {
    const std::vector<CBFunctor0> present = callbacks;  // a call may change the list
    for (const CBFunctor0& callback : present) {
        const bool stillThere = std::ranges::find(callbacks, callback) != callbacks.end();
        if (stillThere && !(callback == caller)) callback();
    }
}

SubscriberList& SubscriberList::Of(std::type_index payloadType) {
    // Never destroyed: subscribers may be static objects of any module.
    static auto& lists = *new std::map<std::type_index, SubscriberList>;
    return lists[payloadType];
}

void SubscriberList::Add(void* subscriber) { subscribers.push_back(subscriber); }

void SubscriberList::Remove(void* subscriber) {
    const auto found = std::ranges::find(subscribers, subscriber);
    if (found == subscribers.end()) return;
    if (calls > 0)
        *found = nullptr;  // the positions must stay while somebody walks
    else
        subscribers.erase(found);
}

void SubscriberList::CallAll(Caller call, const void* payload) {
    const std::size_t count = subscribers.size();
    ++calls;
    for (std::size_t i = 0; i < count; ++i) {
        if (!subscribers[i]) continue;
        try {
            call(subscribers[i], payload);
        } catch (const std::exception& error) {
            Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "A subscriber failed: %s", error.what());
        } catch (...) {
            Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "A subscriber failed");
        }
    }
    if (--calls == 0) std::erase(subscribers, nullptr);
}

namespace Util {
namespace {

std::map<TString, std::unique_ptr<FactoryRegistrar::BaseFactory>>& Factories() {
    static std::map<TString, std::unique_ptr<FactoryRegistrar::BaseFactory>> factories;
    return factories;
}

}  // namespace

FactoryRegistrar::BaseFactory* FactoryRegistrar::GetFactory(const TString& key, const TString& library) {
    const auto found = Factories().find(key);
    if (found != Factories().end()) return found->second.get();
    Ops::Log(Ops::kWarning, Ops::kOrdinary, "No factory for %s (%s)", key, library);
    return nullptr;
}

void FactoryRegistrar::Register(const TString& key, std::unique_ptr<BaseFactory> factory) {
    Factories()[key] = std::move(factory);
}

std::shared_ptr<void> CreateService(const char* interfaceName, const TString& key, const TString& library) {
    FactoryRegistrar::BaseFactory* factory = FactoryRegistrar::GetFactory(key, library);
    if (!factory) throw std::runtime_error(std::string(interfaceName) + " -- Internal Factory Error");
    std::shared_ptr<void> service = factory->Create(ArgumentPacket0P<>());
    if (!service)
        throw std::runtime_error(std::string(interfaceName) +
                                 " -- Invalid output from client Factory method");
    return service;
}

}  // namespace Util
