/*
 * Hands out four services by interface name: each getter asks Service for its own type, and only
 * the access to the usage logger turns a missing tracking service into null.
 */
#include "engine/report/siblingproxies.h"

#include "host/foundation/callbacks.h"

namespace {

template <class I>
I* Service(const char* interfaceName) {
    // The static exists once per interface type, so each service has its own proxy, built on the
    // first call and shared by later ones.
    static Util::BasicProxyWithDeferredFactory<I> proxy(interfaceName, I::kKey, I::kLibrary);
    return proxy.Get();
}

}  // namespace

WPR_FunctionsInterface* GetWprFunctions() {
    return Service<WPR_FunctionsInterface>("WPR_FunctionsInterface");
}
AccountRegistersUI_FunctionsInterface* GetAccountRegistersUIFunctions() {
    return Service<AccountRegistersUI_FunctionsInterface>("AccountRegistersUI_FunctionsInterface");
}
WZMSIntg_FunctionsInterface* GetWZMSIntgFunctions() {
    return Service<WZMSIntg_FunctionsInterface>("WZMSIntg_FunctionsInterface");
}
Tracking_FunctionsInterface* GetTrackingFunctions() {
    return Service<Tracking_FunctionsInterface>("Tracking_FunctionsInterface");
}

UsageLogger* TrackingGetUsageLogger() {
    try {
        return GetTrackingFunctions()->TrackingGetUsageLogger();
    } catch (const std::runtime_error&) {
        return nullptr;  // a report never fails because nobody keeps its usage
    }
}
