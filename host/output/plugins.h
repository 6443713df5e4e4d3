// Start of this folder's services, and the registry of named entries of other windows and calls.
//
// Some windows and calls are reached by the name of a library and an entry. Both are names only: built-in
// functions stand behind them, there is nothing to load or free.
#pragma once
#include <any>

#include "host/foundation/status.h"
#include "host/lists/elements.h"
#include "host/output/officeexport.h"

class PluginRegistry {
public:
    static PluginRegistry& Instance();

    // For example Add<void(std::int32_t)>(...). A second Add of a name replaces the first.
    template <class Signature>
    void Add(const Util::TString& library, const Util::TString& entry, std::function<Signature> function) {
        entries[library][entry] = std::move(function);
    }

    // Null when library or entry is missing: the caller goes on silently. A wrong signature is also null, and
    // logged.
    template <class Signature>
    const std::function<Signature>* Find(const Util::TString& library, const Util::TString& entry) const {
        const std::any* function = Entry(library, entry);
        if (!function) return nullptr;
        const auto* typed = std::any_cast<std::function<Signature>>(function);
        Util::Ops::Verify(typed != nullptr, "entry has another signature");
        return typed;
    }

    bool HasLibrary(const Util::TString& library) const;  // at least one entry

private:
    const std::any* Entry(const Util::TString& library, const Util::TString& entry) const;
    std::map<Util::TString, std::map<Util::TString, std::any>> entries;
};

// Entries that fill a window: they get its inner area and answer 0 when nothing was built.
using PluginWindowProc = std::int64_t(HWND parent, int left, int top, int width, int height);

// What this folder asks of the engine. The program fills it; empty ones are skipped.
struct OutputEngineProcedures {
    std::function<ExportedReportFacts(ReportTag*)> exportedReportFacts;
    // Which report a memorized record is of; 0: it cannot be read.
    std::function<std::int32_t(const std::vector<std::byte>& memorizedRecord)> reportTypeOf;
    // Opens the report of this entry for the register's account.
    std::function<void(const CAccnt& registerAccount, const CAbstractEdListElement& entry)> reportOfEntry;
};

// Once at program start, before a company file is opened: makes the four services available by name
// (printing, account registers, workbooks, usage log) and registers the tables.
void StartOutputServices(OutputEngineProcedures procedures);

// Ends an open print job.
void StopOutputServices();
