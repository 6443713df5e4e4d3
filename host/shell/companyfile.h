#pragma once
#include "host/foundation/status.h"
struct CompanySetup {
    Util::TString name, currencyCode = "USD", currencyName = "US Dollar", ownerName = "Admin";
    std::int32_t fiscalBegin = 1;
    bool sample = false;
};
// Silent: no desktop, no questions (command line, combined reports)
enum class OpenMode { User, Silent };
namespace CompanyFile {
// refuses an existing file; tables, EdListCreateDefaults, owner, preferences; leaves it closed
Util::Status Create(const Util::TString& path, const CompanySetup&);
// closes an open one first; no name: the owner
Util::Status Open(const Util::TString& path, const Util::TString& userName, bool multiUser, OpenMode);
bool Close(OpenMode);     // false: the user kept a window open; Silent never asks
std::uint64_t GetSize();  // bytes of file and write-ahead log, 0 when none is open
bool IsSample();
}  // namespace CompanyFile
bool SystemIsOpen();
bool MultiUserMode();                // several users may have this file open
bool IsDataFileNative();             // always true
Util::TString GetWZCurDataFSSpec();  // DBManager::GetPath, empty when none is open
class CProfileManager {
public:
    static std::unique_ptr<CProfileManager> Create();
    Util::Status GetValue(const Util::TString& name, Util::TString& value);
};
// "Company.Industry"; company preference of that name; absent = empty, success
// app/, first of all: schemas of host/lists, host/journal, host/business (facts) and of this folder, in this
// order; host commands
void StartShell();
class WZReportsFile {  // a company file that combined reports visit
public:
    explicit WZReportsFile(const Util::TString& path);
    Util::Status Open(bool trial);
    Util::Status Close();
    // remembers user and mode of the open file for every later Open
    void ExtractCurrentUserInfo();
    // same file on disk, not same text
    Util::TString GetFileName() const;
    bool operator==(const WZReportsFile&) const;
};
