// One state of the company file for all lists of a report.
#pragma once
#include "host/journal/companydb.h"

class ReadTransaction {
public:
    ReadTransaction() : open_(TransactionManager::BeginReadTransaction() >= 0) {}
    ~ReadTransaction() { End(); }
    ReadTransaction(const ReadTransaction&) = delete;
    ReadTransaction& operator=(const ReadTransaction&) = delete;
    // False: what was read does not fit together and must be thrown away.
    bool End() {
        if (!open_) return true;
        open_ = false;
        return TransactionManager::EndReadTransaction() >= 0;
    }

private:
    bool open_;
};
