// A look into a company file while another one is open.
#pragma once
#include "host/journal/internal/connection.h"

namespace DBMgr {

// While it lives, statements read that file; then the open one again, which notices nothing.
class Glance {
public:
    explicit Glance(const Util::TString& path);
    ~Glance();
    Glance(const Glance&) = delete;
    Glance& operator=(const Glance&) = delete;

    const Util::Status& Found() const { return found; }  // a failure: why it cannot be read

private:
    std::shared_ptr<Connection> former;
    Util::Status found;
};

}  // namespace DBMgr
