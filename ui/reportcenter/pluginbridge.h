// The libraries whose entries build windows and answer calls for the engine, and the way to call them.
//
// Libraries and entries are names in the host's PluginRegistry. What nobody has registered is skipped.
#pragma once
#include "host/output/plugins.h"

namespace plugin {

inline constexpr const char* kReportHost = "rpthost.dll";  // report center, schedules, sharing
inline constexpr const char* kBridge = "plugbridge.dll";   // the host's feature windows
inline constexpr const char* kLaunchPad = "padbridge.dll";

// Calls an entry that answers nothing. The types of the arguments are those of the entry's signature, so name
// them: Call<const TString&>(...). False: there is no such entry.
template <class... Arguments>
bool Call(const char* library, const char* entry, std::type_identity_t<Arguments>... arguments) {
    const auto* function = PluginRegistry::Instance().Find<void(Arguments...)>(library, entry);
    if (function) (*function)(arguments...);
    return function != nullptr;
}

// Runs `work`; what it throws is logged as `failure`. False: it threw.
bool Guarded(const char* failure, const std::function<void()>& work);

}  // namespace plugin
