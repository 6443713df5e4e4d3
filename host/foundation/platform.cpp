#include "host/foundation/platform.h"

#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <QtCore/QFileInfo>
#include <QtCore/QStorageInfo>
#include <QtCore/QSysInfo>
#include <QtCore/QUuid>
#include <chrono>

#include "host/foundation/internal/filelock.h"
#include "host/foundation/qttexts.h"
#include "host/foundation/settings.h"
#include "host/foundation/stringresources.h"

namespace {

using Util::TString;

const auto programStart = std::chrono::steady_clock::now();

TString lockedCompany, lockFolder, lockOwner;

TString ThisComputer() { return QSysInfo::machineHostName().toStdString(); }

// A folder in which everybody who may write the company file can make locks. False: there is none, or the
// name leads elsewhere.
bool MakeLockFolder() {
    constexpr mode_t kForAll = 0777, kReadAndWrite = 0666, kRead = 0444;
    const char* path = lockFolder.c_str();
    if (access(path, W_OK) != 0) rmdir(path);  // another user's, and empty
    mkdir(path, kForAll);
    struct stat folder {
    }, company{};
    if (lstat(path, &folder) != 0 || !S_ISDIR(folder.st_mode)) return false;
    if (stat(lockedCompany.c_str(), &company) != 0) return true;
    const mode_t mode = company.st_mode & kReadAndWrite;
    if (folder.st_gid != company.st_gid) std::ignore = chown(path, uid_t(-1), company.st_gid);
    chmod(path, (folder.st_mode & S_ISGID) | mode | (mode & kRead) >> 2);
    return true;
}

}  // namespace

std::uint32_t GetTickCount() {
    using namespace std::chrono;
    return static_cast<std::uint32_t>(
        duration_cast<milliseconds>(steady_clock::now() - programStart).count());
}

double Util::SecondsSinceStart() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - programStart).count();
}

void Util::PrepareToFill(void* memory, std::size_t bytes) {
    constexpr std::size_t kLargePage = std::size_t(2) << 20;
    void* first = memory;
    if (std::align(kLargePage, kLargePage, first, bytes))
        madvise(first, bytes / kLargePage * kLargePage, MADV_HUGEPAGE);  // a refusal changes nothing
}

TString Util::NewUuidText() {
    return TString(QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString());
}
TString Util::ReDirectFile::GetDirectoryFromId(int id) {
    return id == 0 || id == 1 ? GetUserFolder(UserFolder::Data) : TString();
}

bool IsOnThisComputer(const TString& path) {
    constexpr std::string_view kNetworks[] = {"nfs",      "nfs4",   "cifs", "smb3", "smbfs", "9p",    "ceph",
                                              "virtiofs", "vboxsf", "afs",  "gfs2", "ocfs2", "lustre"};
    constexpr std::string_view kEncryptedFolders[] = {"fuse.gocryptfs", "fuse.encfs", "fuse.cryfs"};
    const std::string type =
        QStorageInfo(QFileInfo(ToQt(path)).absolutePath()).fileSystemType().toStdString();
    if (std::ranges::count(kNetworks, type)) return false;
    // Programs of all kinds serve these, most of them from somewhere else; "fuseblk" is a disk.
    return !(type == "fuse" || type.starts_with("fuse.")) || std::ranges::count(kEncryptedFolders, type);
}

TString HoldingComputer(const TString& path) {
    const TString computer = FileLock::ReadText(path + ".lock");
    return computer == ThisComputer() || IsOnThisComputer(path) ? TString() : computer;
}

int GlueOpen(const TString& path, int mode) {
    const FileLock::Mode lockMode = mode == 2 ? FileLock::Mode::Alone : FileLock::Mode::Shared;
    if (!HoldingComputer(path).IsEmpty()) return -1;  // not all shared folders pass locks on
    const int held = FileLock::TakeNumber(path + ".lock", path, lockMode);
    if (held < 0) return held;
    if (FileLock::AddFile(held, path, lockMode)) {
        FileLock::WriteText(held, ThisComputer());
        return held;
    }
    FileLock::Release(held);
    return -1;
}
void GlueClose(int held) { FileLock::Release(held); }

void CLockBase::Unlock() {
    if (lock) lock->reset();
}
bool CLockBase::IsLocked() const { return lock && *lock; }

bool CFeatureLock::AcquireLock(int feature, std::int32_t item, TString& holder) {
    holder.Empty();
    if (lockFolder.IsEmpty()) return false;
    if (!MakeLockFolder()) return false;
    const TString path = Util::FormatText("%s/%d-%d", lockFolder, feature, item);
    std::unique_ptr<FileLock> taken = FileLock::Take(path, lockedCompany, FileLock::Mode::Alone);
    if (!taken) {
        holder = FileLock::ReadText(path);
        return false;
    }
    taken->WriteText(lockOwner);
    lock = std::make_shared<std::unique_ptr<FileLock>>(std::move(taken));
    return true;
}

void SetFeatureLockPlace(const TString& companyFile, const TString& userName) {
    lockedCompany = companyFile;
    lockFolder = companyFile.IsEmpty() ? TString() : companyFile + ".locks";
    lockOwner = userName;
}

TString FeatureLockText(const TString& holder, int feature) {
    constexpr int kLockTexts = 2004, kAnyFeature = 0;
    const TString own = GetWZWinString(kLockTexts, feature);
    return ParamString(own.IsEmpty() ? GetWZWinString(kLockTexts, kAnyFeature) : own,
                       {holder.IsEmpty() ? TString("Another user") : holder});
}
