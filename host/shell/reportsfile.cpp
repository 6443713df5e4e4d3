// Company files that combined reports visit one after another.
#include "host/shell/batch.h"
#include "host/shell/companychecks.h"
#include "host/shell/companyfile.h"
#include "host/shell/users.h"
#include "host/windows/messages.h"
#include "host/windows/window.h"

namespace {

using Util::TString;

struct Place {  // where the user works; other files he shares, since their users go on working
    TString user, file;
    bool multiUser = false;
};
std::optional<Place> own;

TString leftFile;  // the file the user works in, while others are visited

bool IsSameFile(const TString& a, const TString& b) {
    std::error_code error;
    return a == b || std::filesystem::equivalent(Util::ToPath(a), Util::ToPath(b), error);
}

// They do not come back with the desktop, so each may ask to be saved. False: the user keeps one open.
bool CloseCommentedReports() {
    constexpr short kReportWindow = 12, kCommentedReport = 32766;
    if (!MayCloseWindows(kCommentedReport)) return false;
    while (const HWND window = FindOurWindow(kReportWindow, kCommentedReport, HINSTANCE::Engine)) {
        SendMessage(window, WM_CLOSE);
        if (IsWindow(window)) return false;
    }
    return true;
}

Place Present() {
    const CUser* user = GetCurrentUser();
    return {user ? user->GetName() : TString(), GetWZCurDataFSSpec(), MultiUserMode()};
}

}  // namespace

WZReportsFile::WZReportsFile(const TString& itsPath) : path(itsPath) {}

void WZReportsFile::ExtractCurrentUserInfo() {
    own = Present();
    leftFile.Empty();
}

Util::Status WZReportsFile::Open(bool) {
    if (!CloseCommentedReports()) return Util::Status::GetIncomplete();
    const Place home = own.value_or(Present());
    // Back in the user's own file, his windows return and are saved with it as before.
    const bool isBack = !leftFile.IsEmpty() && IsSameFile(leftFile, path);
    const bool isOwn = IsSameFile(home.file, path);
    const Util::Status status =
        CompanyFile::Open(path, isOwn ? home.user : CompanyFile::Visitor(), home.multiUser || !isOwn,
                          isBack ? OpenMode::User : OpenMode::Silent);
    if (status && isBack) leftFile.Empty();
    return status;
}

Util::Status WZReportsFile::Close() {
    if (!CloseCommentedReports()) return Util::Status::GetIncomplete();
    if (CompanyFile::HasDesktop()) {
        leftFile = GetWZCurDataFSSpec();
        SaveDesktop();
    }
    return CompanyFile::Close(OpenMode::Silent) ? Util::Status() : Util::Status::GetFailed();
}

bool WZReportsFile::operator==(const WZReportsFile& other) const { return IsSameFile(path, other.path); }
