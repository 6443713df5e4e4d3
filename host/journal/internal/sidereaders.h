// The further connections over which lines are read ahead, shared by all lists of the open company file.
//
// They cannot join the read transaction of the main connection. So one of them only watches the file: what
// was read on the side shows the same books as long as nobody has written since that transaction began.
#pragma once
#include <condition_variable>
#include <mutex>

#include "host/journal/internal/connection.h"

namespace DBMgr {

class SideReaders {
public:
    static constexpr std::size_t kForOneList = 4;          // one by one blocks take longer than being written
    static constexpr std::size_t kMost = 2 * kForOneList;  // nobody waits for a list that is read whole

    explicit SideReaders(const Util::TString& itsPath) : path(itsPath) {}

    // A number that changes with every commit to the file, by whomever. None: it cannot be told.
    std::optional<std::int64_t> FileVersion();

    // On any thread; waits for a free connection. False: there is none, or `read` failed.
    bool Read(const std::function<bool(const std::shared_ptr<Connection>&)>& read);

    // Waits for those that are being read from. There is no reading afterwards.
    void Close();

private:
    std::shared_ptr<Connection> Connect() const;

    const Util::TString path;
    std::shared_ptr<Connection> watcher;

    std::mutex mutex;  // for what follows
    std::condition_variable returned;
    std::vector<std::shared_ptr<Connection>> idle;
    std::size_t busy = 0;
    bool closed = false;
};

}  // namespace DBMgr
