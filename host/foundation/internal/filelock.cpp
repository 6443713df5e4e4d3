#include "host/foundation/internal/filelock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>

namespace {

// The file is removed with its last lock. Who opened it just before that holds a lock on nothing and tries
// again.
bool IsStillThere(int file, const char* path) {
    struct stat held {
    }, present{};
    return fstat(file, &held) == 0 && stat(path, &present) == 0 && held.st_ino == present.st_ino &&
           held.st_dev == present.st_dev;
}

struct HeldFile {
    Util::TString path;  // to remove it
    int added = -1;      // by AddFile
};
std::map<int, HeldFile>& Held() {  // by number
    static std::map<int, HeldFile> files;
    return files;
}

// Who may write the company file may take its locks, too, whatever mode this user's new files have. Of a file
// that is another user's it stays as it is.
void OpenToUsersOf(int file, const char* companyFile) {
    constexpr mode_t kReadAndWrite = 0666;
    struct stat company {
    }, own{};
    if (stat(companyFile, &company) != 0 || fstat(file, &own) != 0) return;
    const mode_t mode = company.st_mode & kReadAndWrite;
    if (own.st_gid != company.st_gid) std::ignore = fchown(file, uid_t(-1), company.st_gid);
    if ((own.st_mode & kReadAndWrite) != mode) fchmod(file, mode);
}

// Negative: there is none, or it is no file of our own making. A folder that came from somebody else may hold
// a link under this name, and what it leads to would be written over.
int OpenOwn(const char* path, int flags) {
    constexpr mode_t kForAll = 0666;
    const int file = open(path, flags | O_CLOEXEC | O_NOFOLLOW | O_NONBLOCK, kForAll);
    struct stat opened {};
    if (file < 0 || (fstat(file, &opened) == 0 && S_ISREG(opened.st_mode) && opened.st_nlink <= 1))
        return file;
    close(file);
    return -1;
}

}  // namespace

int FileLock::TakeNumber(const Util::TString& path, const Util::TString& companyFile, Mode mode) {
    const int operation = (mode == Mode::Alone ? LOCK_EX : LOCK_SH) | LOCK_NB;
    while (true) {
        int file = OpenOwn(path.c_str(), O_RDWR | O_CREAT);
        if (file < 0) file = OpenOwn(path.c_str(), O_RDONLY);  // another user's; a lock needs no more
        if (file < 0) return -2;
        OpenToUsersOf(file, companyFile.c_str());
        if (flock(file, operation) != 0) {
            close(file);
            return -1;
        }
        if (IsStillThere(file, path.c_str())) {
            Held()[file] = {path};
            return file;
        }
        close(file);
    }
}

bool FileLock::AddFile(int number, const Util::TString& path, Mode mode) {
    const int file = open(path.c_str(), O_RDWR | O_CLOEXEC);
    if (file < 0) return true;
    // Of one byte that no data will ever reach; the database has its own locks elsewhere.
    struct flock byte {};
    byte.l_type = mode == Mode::Alone ? F_WRLCK : F_RDLCK;
    byte.l_whence = SEEK_SET;
    byte.l_start = off_t{1} << 62;
    byte.l_len = 1;
    if (fcntl(file, F_OFD_SETLK, &byte) != 0 && (errno == EAGAIN || errno == EACCES)) {
        close(file);
        return false;
    }
    Held()[number].added = file;
    return true;
}

void FileLock::Release(int number) {
    const auto held = Held().find(number);
    if (held == Held().end()) return;
    if (held->second.added >= 0) close(held->second.added);
    if (flock(number, LOCK_EX | LOCK_NB) == 0) unlink(held->second.path.c_str());  // nobody shares it
    Held().erase(held);
    close(number);
}

std::unique_ptr<FileLock> FileLock::Take(const Util::TString& path, const Util::TString& companyFile,
                                         Mode mode) {
    const int number = TakeNumber(path, companyFile, mode);
    return number < 0 ? nullptr : std::unique_ptr<FileLock>(new FileLock(number));
}

FileLock::~FileLock() { Release(number); }

Util::TString FileLock::ReadText(const Util::TString& path) {
    constexpr std::size_t kLongest = 1000;
    std::string text(kLongest, '\0');
    const int file = OpenOwn(path.c_str(), O_RDONLY);
    const ssize_t size = file < 0 ? 0 : read(file, text.data(), text.size());
    if (file >= 0) close(file);
    text.resize(std::size_t(std::max<ssize_t>(size, 0)));
    return text;
}

void FileLock::WriteText(int number, const Util::TString& text) {
    const bool written = ftruncate(number, 0) == 0 && pwrite(number, text.c_str(), text.Length(), 0) >= 0;
    static_cast<void>(written);  // the lock holds without its text
}
