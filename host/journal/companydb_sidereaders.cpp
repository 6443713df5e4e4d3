// Connections beside the main one, which read the same state of the company file on other threads.
#include "host/journal/internal/sidereaders.h"

namespace DBMgr {

std::shared_ptr<Connection> SideReaders::Connect() const {
    auto file = std::make_shared<Connection>();
    file->onTheSide = true;
    return file->Open(path, SQLITE_OPEN_READONLY) == SQLITE_OK ? file : nullptr;
}

std::optional<std::int64_t> SideReaders::FileVersion() {
    if (!watcher) watcher = Connect();
    Statement version(watcher, "PRAGMA data_version");
    return version.Step() ? std::optional(version.Int(0)) : std::nullopt;
}

bool SideReaders::Read(const std::function<bool(const std::shared_ptr<Connection>&)>& read) {
    std::unique_lock lock(mutex);
    returned.wait(lock, [this] { return closed || busy < kMost; });
    if (closed) return false;
    ++busy;
    std::shared_ptr<Connection> file;
    if (!idle.empty()) {
        file = std::move(idle.back());
        idle.pop_back();
    }
    lock.unlock();

    bool done = false;
    try {
        if (!file) file = Connect();
        done = file && read(file);
    } catch (const std::bad_alloc&) {
        file.reset();
    }

    lock.lock();
    if (file) idle.push_back(std::move(file));
    --busy;
    returned.notify_all();
    return done;
}

void SideReaders::Close() {
    std::unique_lock lock(mutex);
    closed = true;
    returned.notify_all();
    returned.wait(lock, [this] { return busy == 0; });
    idle.clear();
    watcher.reset();
}

}  // namespace DBMgr
