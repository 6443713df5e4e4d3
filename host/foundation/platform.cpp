#include "host/foundation/platform.h"

#include <sys/mman.h>

#include <QtCore/QUuid>
#include <chrono>

#include "host/foundation/internal/filelock.h"
#include "host/foundation/internal/inifile.h"
#include "host/foundation/settings.h"
#include "host/foundation/stringresources.h"

namespace {

using Util::TString;

const auto programStart = std::chrono::steady_clock::now();

TString lockFolder, lockOwner;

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

int GlueOpen(const TString& path, int mode) {
    const FileLock::Mode lockMode = mode == 2 ? FileLock::Mode::Alone : FileLock::Mode::Shared;
    const int held = FileLock::TakeNumber(path + ".lock", lockMode);
    if (held < 0 || FileLock::AddFile(held, path, lockMode)) return held;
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
    std::error_code error;
    std::filesystem::create_directories(Util::ToPath(lockFolder), error);  // without it the lock is refused
    const TString path = Util::FormatText("%s/%d-%d", lockFolder, feature, item);
    std::unique_ptr<FileLock> taken = FileLock::Take(path, FileLock::Mode::Alone);
    if (!taken) {
        holder = TString(ReadWholeFile(path).value_or(""));
        return false;
    }
    taken->WriteText(lockOwner);
    lock = std::make_shared<std::unique_ptr<FileLock>>(std::move(taken));
    return true;
}

void SetFeatureLockPlace(const TString& companyFile, const TString& userName) {
    lockFolder = companyFile.IsEmpty() ? TString() : companyFile + ".locks";
    lockOwner = userName;
}

TString FeatureLockText(const TString& holder, int feature) {
    constexpr int kLockTexts = 2004, kAnyFeature = 0;
    const TString own = GetWZWinString(kLockTexts, feature);
    return ParamString(own.IsEmpty() ? GetWZWinString(kLockTexts, kAnyFeature) : own, {holder});
}
