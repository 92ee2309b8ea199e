/*
 * Keeps the game's clock: a start time fetched once, the real seconds since then, and a shift for
 * tests that is saved between runs.
 */
#include "core/time/OrrickMono.h"

#include <cmath>

#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Parse.h"
#include "platform/time/Clock.h"

using namespace OrrickSDK;

REGISTER(OrrickMono)

namespace {
constexpr auto TestDifferenceSaveKey = "Orrick_TestDifference";  // in seconds
}  // namespace

void OrrickMono::OnCreated() {
    // Checked before anything else, so that a second component neither replaces the first nor
    // fetches the time again.
    if (Instance) return World::Destroy(&Object());
    Instance = this;
    World::KeepForever(Object());
    Initialize().Forget();
}

Task<> OrrickMono::Initialize() {
    start = co_await FetchServerTime();
    // Taken after the wait, because `start` holds the time at the reply; an earlier value would
    // count the wait twice.
    startedAt = Clock::RealTime();
    testDifference =
        TimeSpan::FromSeconds(Parse<double>(Preferences::GetText(TestDifferenceSaveKey)).value_or(0));
    isInitialized = true;
}

DateTime OrrickMono::GetTime() const {
    // Until the start is known, `startedAt` is 0 and the difference would be the program's whole
    // running time. Later, a start at 12.3 read at 75.1 gives 62.8, so 62 seconds.
    const double passed = isInitialized ? std::floor(Clock::RealTime() - startedAt) : 0;
    return start.now.AddSeconds(passed) + testDifference;
}

void OrrickMono::Shift(TimeSpan span) {
    // Shifts add up: two of a day each are saved as 172800.00 seconds.
    testDifference += span;
    Preferences::Set(TestDifferenceSaveKey, ToText(testDifference.TotalSeconds(), "F2"));
}
