// Steps after whose failure a report can still be used: the failure is only logged.
#pragma once
#include <exception>

#include "host/foundation/status.h"

inline void LogFailure(const char* text) {
    Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "%s", text);
}

// The step's answer; false when it throws, and then `failure` goes to the log.
template <class Step>
bool TryOrLog(const char* failure, Step step) {
    try {
        return step();
    } catch (const std::exception&) {
        LogFailure(failure);
        return false;
    }
}
