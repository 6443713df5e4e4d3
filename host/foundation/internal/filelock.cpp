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

}  // namespace

int FileLock::TakeNumber(const Util::TString& path, Mode mode) {
    const int operation = (mode == Mode::Alone ? LOCK_EX : LOCK_SH) | LOCK_NB;
    while (true) {
        const int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0666);
        if (file < 0) return -2;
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

std::unique_ptr<FileLock> FileLock::Take(const Util::TString& path, Mode mode) {
    const int number = TakeNumber(path, mode);
    return number < 0 ? nullptr : std::unique_ptr<FileLock>(new FileLock(number));
}

FileLock::~FileLock() { Release(number); }

void FileLock::WriteText(const Util::TString& text) {
    const bool written = ftruncate(number, 0) == 0 && pwrite(number, text.c_str(), text.Length(), 0) >= 0;
    static_cast<void>(written);  // the lock holds without its text
}
