/*
 * Counts named timers down in unscaled time and tells listeners of each step and of the end. Tick
 * walks over a copy of the keys, because listeners may call back in to start or cancel timers. A
 * timer that has run out is announced and dropped, and its key stays marked as expired until it is
 * consumed, started again or cancelled.
 */
#include "chests/offers/OfferTimerService.h"

#include <algorithm>
#include <vector>

#include "platform/time/Clock.h"

namespace Chest::CustomizationChestStack {

float OfferTimerService::OfferTimer::Progress() const {
    if (Duration <= 0) return 1;
    const float left = std::clamp(Remaining / Duration, 0.0f, 1.0f);
    return FillCountsDown ? left : 1 - left;
}

OfferTimerService::OfferTimer OfferTimerService::Get(const std::string& key) const {
    const auto timer = _timers.find(key);
    return timer == _timers.end() ? OfferTimer() : timer->second;
}

void OfferTimerService::StartIfMissing(const std::string& key, float duration, bool fillCountsDown) {
    if (!IsRunning(key)) return Restart(key, duration, fillCountsDown);
    _expired.erase(key);
    Tell(key);
}

void OfferTimerService::Restart(const std::string& key, float duration, bool fillCountsDown) {
    _expired.erase(key);
    duration = std::max(0.0f, duration);
    // Replaces the whole record, so a paused timer runs again after a restart.
    _timers[key] = {.Duration = duration, .Remaining = duration, .FillCountsDown = fillCountsDown};
    Tell(key);
}

void OfferTimerService::SetPaused(const std::string& key, bool paused) {
    const auto timer = _timers.find(key);
    if (timer != _timers.end()) timer->second.Paused = paused;
}

void OfferTimerService::Cancel(const std::string& key) {
    _timers.erase(key);
    _expired.erase(key);
    _metadata.erase(key);
}

void OfferTimerService::Tick() {
    const float step = Clock::UnscaledDelta();
    // Written this way round, the test also turns away a step that is not a number.
    if (!(step > 0)) return;
    std::vector<std::string> keys;  // who hears of one may start and end others
    for (const auto& [key, timer] : _timers) keys.push_back(key);
    for (const std::string& key : keys) {
        const auto timer = _timers.find(key);
        if (timer == _timers.end() || timer->second.Paused) continue;
        if (IsOver(key)) {  // it never had time
            Cancel(key);
            continue;
        }
        timer->second.Remaining = std::max(0.0f, timer->second.Remaining - step);
        Tell(key);
        // Looked up anew by key, since a listener of OnTick may have erased the timer and left the
        // iterator dangling.
        if (IsOver(key)) OnExpired(key);
        if (!IsOver(key)) continue;  // or no longer: somebody has started it anew
        Cancel(key);
        // Has to follow Cancel, which would erase this mark too.
        _expired.insert(key);
    }
}

}  // namespace Chest::CustomizationChestStack
