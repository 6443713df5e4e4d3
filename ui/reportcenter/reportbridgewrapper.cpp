/*
 * Forwards two requests of the engine to entries registered for the report host. Each call looks
 * its entry up anew through EntryOf, so no function pointer is held between calls.
 */
#include "ui/reportcenter/reportbridgewrapper.h"

#include "ui/reportcenter/pluginbridge.h"

namespace {

bool PluginIsThere() { return PluginRegistry::Instance().HasLibrary(plugin::kReportHost); }

// A plug-in that lacks one of these entries is a mistake; a missing plug-in is not.
template <class Signature>
const std::function<Signature>* EntryOf(const char* name) {
    if (!PluginIsThere()) return nullptr;
    const auto* entry = PluginRegistry::Instance().Find<Signature>(plugin::kReportHost, name);
    // Reached only when the library is registered, so the check complains about a missing entry
    // and not about a missing plug-in.
    Util::Ops::Verify(entry != nullptr, "false");
    return entry;
}

}  // namespace

ReportBridgeWrapper::ReportBridgeWrapper() {
    // Runs once, when Instance is first called; later calls don't repeat this check.
    Util::Ops::Verify(PluginIsThere(), Util::FormatText("Can't load lib %s", plugin::kReportHost).c_str());
}

ReportBridgeWrapper& ReportBridgeWrapper::Instance() {
    static ReportBridgeWrapper bridge;
    return bridge;
}

void ReportBridgeWrapper::RecordOpenRptTimeStamp(bool isStandardReport, int id) {
    if (const auto* save = EntryOf<SaveTimeStampProc>(s_SaveTimeStampAPIName)) (*save)(isStandardReport, id);
}

Util::TString ReportBridgeWrapper::GetDateRangeForMemRpt(const CMemRpt& memorized) {
    const auto* describe = EntryOf<DateRangeProc>(s_GetMemRptDateRange);
    // Without the entry the caller gets an empty text.
    return describe ? (*describe)(memorized) : Util::TString();
}
