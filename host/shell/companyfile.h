// The open company file: one SQLite database with the ending .wzw, at most one at a time.
//
// Opening and closing tell everybody (notifications.h). Without a company file the program stays usable:
// lists are empty, and PrefGetPrefHandle() is null.
#pragma once

#include "host/foundation/status.h"

struct CompanySetup {
    Util::TString name{};
    Util::TString currencyCode = "USD";
    Util::TString currencyName = "US Dollar";
    Util::TString ownerName = "Admin";
    std::int32_t fiscalBegin = 1;  // first month of the fiscal year
    bool sample = false;
};

enum class OpenMode {
    User,   // brings back the desktop, may ask
    Silent  // command line, combined reports: no desktop, no questions
};

namespace CompanyFile {

// Makes a company file and leaves it closed. Refuses a path where there is a file.
Util::Status Create(const Util::TString& path, const CompanySetup& setup);

// Closes an open company file first. No user name: the owner. What failed is undone, and no file is open
// then. Codes: kCompanyNoSuchUser, kCompanyHeldByOther, and those of DBManager::Open.
Util::Status Open(const Util::TString& path, const Util::TString& userName, bool multiUser, OpenMode mode);

// False: the user kept a window open, or a report is being computed. Silent never asks.
bool Close(OpenMode mode);
std::uint64_t GetSize();  // bytes of the file and its write-ahead log, 0 when none is open
bool IsSample();
bool HasDesktop();  // opened for a user, whose windows are saved with it

}  // namespace CompanyFile

inline constexpr std::int32_t kCompanyNoSuchUser = std::int32_t(0x8004050D);
inline constexpr std::int32_t kCompanyHeldByOther = std::int32_t(0x80040513);

bool SystemIsOpen();
bool MultiUserMode();                // several users may have this file open
Util::TString GetWZCurDataFSSpec();  // the full path, empty when none is open

class CProfileManager {  // facts about the company, such as "Company.Industry"
public:
    static std::unique_ptr<CProfileManager> Create();
    Util::Status GetValue(const Util::TString& name, Util::TString& value);  // absent: empty, success
};

// First of all at start: the tables of the lists, the journal, the company facts and the shell, and the
// shell's own commands.
void StartShell();

// Asks all windows, or those with this number, whether they may close, before the first of them does. False:
// the user keeps one.
bool MayCloseWindows(short number = 0);

class WZReportsFile {  // a company file that combined reports visit
public:
    explicit WZReportsFile(const Util::TString& path);
    Util::Status Open(bool trial);
    Util::Status Close();
    void ExtractCurrentUserInfo();  // remembers user and mode of the open file for every later Open
    Util::TString GetFileName() const { return path; }
    bool operator==(const WZReportsFile& other) const;  // the same file on disk, not the same text

private:
    Util::TString path;
};
