/*
 * Holds the game's time in one shared state that Advance moves on once per call; the getters only
 * read it. The date is not stored as such but worked out from a start date and the real time gone
 * by.
 */
#include "platform/time/Clock.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double longestDelta = 1.0 / 3;
struct State {
    float delta = 0, unscaledDelta = 0, timeScale = 1;
    double time = 0, unscaledTime = 0, realTime = 0;
    int64_t frames = 0;
    DateTime start;
} state;
}  // namespace

float Clock::Delta() { return state.delta; }
double Clock::Time() { return state.time; }
float Clock::UnscaledDelta() { return state.unscaledDelta; }
double Clock::UnscaledTime() { return state.unscaledTime; }
double Clock::RealTime() { return state.realTime; }
DateTime Clock::UtcNow() { return state.start.AddSeconds(state.realTime); }
int64_t Clock::FrameCount() { return state.frames; }
float Clock::TimeScale() { return state.timeScale; }
void Clock::SetTimeScale(float scale) {
    // Negative scales become 0, which stops scaled time.
    if (std::isfinite(scale)) state.timeScale = std::max(scale, 0.0f);
}

void Clock::Advance(double realSeconds) {
    // A pause of 10 seconds adds a third of a second here, but the full 10 to realTime.
    const double unscaled = std::min(realSeconds, longestDelta);
    const double scaled = unscaled * state.timeScale;
    state.delta = static_cast<float>(scaled);
    state.unscaledDelta = static_cast<float>(unscaled);
    state.time += scaled;
    state.unscaledTime += unscaled;
    state.realTime += realSeconds;
    state.frames++;
}

// Taking off the real time gone by makes UtcNow answer `now` at once.
void Clock::SetUtcNow(DateTime now) { state.start = now.AddSeconds(-state.realTime); }
