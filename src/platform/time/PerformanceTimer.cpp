/*
 * Keeps named stopwatches in one map and measures them by Clock::RealTime. Since that clock moves
 * only in Clock::Advance, a start and stop within one frame measure 0 ms.
 */
#include "platform/time/PerformanceTimer.h"

#include <cmath>
#include <map>
#include <optional>

#include "platform/log/Log.h"
#include "platform/time/Clock.h"

namespace {
struct Watch {
    double started = Clock::RealTime();
    std::optional<double> stopped;
    int64_t Milliseconds() const {
        // Measures up to now while the watch runs, and up to the fixed end once it has stopped.
        return std::llround(1000 * (stopped.value_or(Clock::RealTime()) - started));
    }
};
std::map<std::string, Watch>& Watches() {
    // Allocated and not deleted, so the map is still there while other static objects are
    // destroyed at exit.
    static auto& watches = *new std::map<std::string, Watch>;
    return watches;
}
}  // namespace

void PerformanceTimer::Start(const std::string& key) {
    // A fresh Watch takes its start time from the member's default, and any earlier end is gone.
    Watches()[key] = {};
    Log::Info("[PerformanceTimer] Started: {}", key);
}

int64_t PerformanceTimer::Stop(const std::string& key, bool log) {
    const auto watch = Watches().find(key);
    if (watch == Watches().end()) {
        Log::Warning("[PerformanceTimer] No timer found for key: {}", key);
        return -1;
    }
    // A second Stop keeps the first end and answers the same duration.
    if (!watch->second.stopped) watch->second.stopped = Clock::RealTime();
    const int64_t duration = watch->second.Milliseconds();
    if (log) Log::Info("[PerformanceTimer] Stopped: {} | Duration: {} ms", key, duration);
    return duration;
}

int64_t PerformanceTimer::GetElapsed(const std::string& key) {
    const auto watch = Watches().find(key);
    return watch == Watches().end() ? -1 : watch->second.Milliseconds();
}

void PerformanceTimer::ClearAll() { Watches().clear(); }
