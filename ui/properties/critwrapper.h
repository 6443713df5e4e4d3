// Owns a filter record and copies and compares it as a value.
#pragma once
#include "host/criteria/txcritedit.h"

template <class Record>
class CritEditWrapper {
public:
    CritEditWrapper() : record_(std::make_unique<Record>()) {}
    CritEditWrapper(const CritEditWrapper& other) : CritEditWrapper(other.record_.get()) {}
    explicit CritEditWrapper(const Record* record)
        : record_(record ? std::make_unique<Record>(*record) : std::make_unique<Record>()) {}
    CritEditWrapper& operator=(const CritEditWrapper& other) {
        record_ = CritEditWrapper(other).Release();  // copied before the old one goes
        return *this;
    }
    bool operator==(const CritEditWrapper& other) const {
        return record_ == other.record_ || (record_ && other.record_ && *record_ == *other.record_);
    }
    operator Record*() const { return record_.get(); }  // null only after Release
    Record* operator->() const { return record_.get(); }
    std::unique_ptr<Record> Release() { return std::move(record_); }

private:
    std::unique_ptr<Record> record_;
};
using CTCritEditWrapper = CritEditWrapper<TCritEditTag>;
using CTActCritEditWrapper = CritEditWrapper<TActCritEditTag>;
