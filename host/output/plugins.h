#pragma once
#include "host/lists/elements.h"
#include "host/output/officeexport.h"
class PluginRegistry {
public:
    static PluginRegistry& Instance();
    // e.g. Add<void(std::int32_t)>(...); a second Add of a name replaces the first
    template <class Signature>
    void Add(const Util::TString& library, const Util::TString& entry, std::function<Signature> function);
    // null: library or entry missing, the caller goes on silently; a wrong signature is also null, and logged
    template <class Signature>
    const std::function<Signature>* Find(const Util::TString& library, const Util::TString& entry) const;
    bool HasLibrary(const Util::TString& library) const;  // at least one entry
};
// Entries that fill a window. WPFContainerFormShared (host/forms) looks them up and calls them with its inner
// area; 0 = nothing was built.
using PluginWindowProc = std::int64_t(HWND parent, int left, int top, int width, int height);

// what this folder asks of the engine; app/ fills it, tests fill what they need, empty ones are skipped
struct OutputEngineProcedures {
    std::function<ExportedReportFacts(ReportTag*)> exportedReportFacts;
    // RptKiro with the register's account, type 23
    std::function<void(const CAccnt& registerAccount, const CAbstractEdListElement& entry)> reportOfEntry;
};
void StartOutputServices(OutputEngineProcedures procedures);
// once at program start, before a company file is opened: registers the factories of the four interfaces
// under kKey with Util::FactoryRegistrar (host/foundation), so that the proxies find them, and the tables;
// clears old mail folders
void StopOutputServices();  // ends an open job
