/*
 * Runs a piece of work behind a catch-all, so nothing it throws gets past the caller, who sees
 * only false.
 */
#include "ui/reportcenter/pluginbridge.h"

bool plugin::Guarded(const char* failure, const std::function<void()>& work) {
    try {
        work();
        return true;
    } catch (...) {
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "%s", failure);
        return false;
    }
}
