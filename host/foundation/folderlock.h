// For files that are read, changed and replaced whole, maybe by several programs at once: each has to begin
// with what the one before has written. As the file itself is replaced, its folder is locked.
#pragma once
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>

class FolderLock {
public:
    // Waits for the others. Not every network folder can be locked; there it goes on without.
    explicit FolderLock(const std::filesystem::path& file)
        : folder(open((file.has_parent_path() ? file.parent_path() : ".").c_str(),
                      O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
        if (folder >= 0) flock(folder, LOCK_EX);
    }
    ~FolderLock() {
        if (folder >= 0) close(folder);
    }
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int folder;
};
