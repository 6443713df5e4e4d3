// Measures how long a commented report takes to open.
#include <chrono>

#include "storage/snapshots/rptsnapshot.h"

struct LoadTimer {
    using Clock = std::chrono::steady_clock;
    std::optional<Clock::time_point> started;
    Clock::duration elapsed{};
};
LoadTimer* LoadTimerInstance() {
    static LoadTimer timer;
    return &timer;
}
void LoadTimerStart(LoadTimer* timer) {
    if (timer) timer->started = LoadTimer::Clock::now();
}
bool LoadTimerStop(LoadTimer* timer) {
    if (!timer || !timer->started) return false;
    timer->elapsed = LoadTimer::Clock::now() - *timer->started;
    timer->started.reset();
    return true;
}
unsigned LoadTimerElapsedMs(LoadTimer* timer) {
    if (!timer) return 0;
    return unsigned(std::chrono::duration_cast<std::chrono::milliseconds>(timer->elapsed).count());
}
void LoadTimerRelease() { *LoadTimerInstance() = {}; }
