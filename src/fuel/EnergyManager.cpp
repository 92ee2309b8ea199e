/*
 * Keeps a tank of driving seconds, drains it while the throttle is on and refills it over time,
 * also for time spent away. After loading, changes to the amount go through SetRemaining, which
 * updates the bonus, saves and tells the listeners. Consume and Regenerate are separate loops that
 * share _data and measure time by the clock, not by their own pauses. Begin loads and catches up
 * before it starts them, and Stop cancels them. A drop in the segment count can start regeneration
 * and bring an offer.
 */
#include "fuel/EnergyManager.h"

#include <DeveloperBuild.h>

#include <algorithm>
#include <cmath>

#include "core/hub/DebugAction.h"
#include "core/hub/FreeMoment.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Fuel.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Screens.h"
#include "fuel/EnergySystemConfig.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"

namespace Hub = Managers::EventManager;
using EnergySystem::Configs::EnergySystemConfig;
using Managers::SaveSystem;
using OrrickSDK::Orrick;

namespace EnergySystem {

REGISTER(EnergyManager)

namespace {
constexpr const char* SaveKey = "EnergyData";
constexpr double Eps = 1e-6;
constexpr double wake = 0.01;  // seconds between two looks at the clock
constexpr double shortest = 0.0001;

/// Seconds since the last call. The clock moves in whole ones; testers can set it back.
double Pass(DateTime& last) {
    // A clock set back gives 0 rather than a negative time, and last still moves to the new time,
    // so counting goes on from there.
    const DateTime now = Orrick::GetTime();
    return std::max((now - std::exchange(last, now)).TotalSeconds(), 0.0);
}
}  // namespace

template <class... Args>
void EnergyManager::Note(const char* pattern, const Args&... args) const {
    if (isLogsEnabled) Log::Error("[EnergyManager] {}", Text::Format(pattern, args...));
}

std::string MinutesAndSeconds(double seconds) {
    const int whole = static_cast<int>(seconds);
    return Text::Format("{0:D2}:{1:D2}", whole / 60, whole % 60);
}

// How much there is.

double EnergyManager::SegmentSeconds() const {
    return std::max<double>(shortest, config->PerSegmentDurationInSeconds());
}
double EnergyManager::RegenSeconds() const {
    return std::max<double>(shortest, config->RegenDurationInSeconds());
}
double EnergyManager::GetBaseMaxSeconds() const { return SegmentSeconds() * config->maxSegments; }
double EnergyManager::GetEffectiveMaxSeconds() const { return SegmentSeconds() * EffectiveMaxSegments(); }
int EnergyManager::EffectiveMaxSegments() const {
    return config->maxSegments + (_data.oneTimeBonusActive ? 1 : 0);
}
int EnergyManager::GetCurrentSegmentsCeil() const {
    const double seconds = _data.remainingConsumptionSeconds;
    // A segment that has been begun counts as a whole one: with 300 s each, 601 s makes 3. The
    // cast to float drops tiny excesses, so 600.0000001 s makes 2 and not 3.
    return seconds <= Eps ? 0 : static_cast<int>(std::ceil(static_cast<float>(seconds / SegmentSeconds())));
}
bool EnergyManager::HasSegmentDecreased() const {
    // Measured against the base tank, so using up the bonus segment doesn't start regeneration.
    return config->perSegmentDurationInMinutes > 0 && GetCurrentSegmentsCeil() < config->maxSegments;
}

bool EnergyManager::HasAnySegmentAvailable() const {
    return !IsRunning() || (config->perSegmentDurationInMinutes > 0 && GetCurrentSegmentsCeil() > 0);
}

std::string EnergyManager::TimeToNextSegment() const {
    const double left = _data.regenRemainingSeconds;
    if (left <= shortest || left >= RegenSeconds() || !HasSegmentDecreased()) return "";
    return MinutesAndSeconds(left);
}

void EnergyManager::SetRemaining(double seconds) {
    _data.remainingConsumptionSeconds = std::max(seconds, 0.0);
    // Settled before OnTick, since listeners read the maximum, which depends on this flag. The
    // upper limit is left to the callers.
    if (seconds <= GetBaseMaxSeconds() + Eps) _data.oneTimeBonusActive = false;
    fuelLastCount->SetValue(GetCurrentSegmentsCeil());
    SaveEnergyData();
    OnTick(_data.remainingConsumptionSeconds);
}

// From start to end.

void EnergyManager::OnEnabled() {
    Listen(carThrottleInput->OnValueChanged, &EnergyManager::OnThrottle);
    Listen(Hub::RuntimeTimeAdjusted, &EnergyManager::OnTimeAdjusted);
    Listen(reachedMaxLevelID->OnValueUpdated, &EnergyManager::TryGrantOneTimeBonusOnce);
    if (DEVELOPER_BUILD) {
        Listen(DebugAction("Offer Fuel", "FUEL", Key('p')),
               [] { Hub::ChangeScreen(ScreenType::EnergyEmergencyBoostOffer); });
        Listen(DebugAction("Use Up All Fuel", "FUEL"), &EnergyManager::ConsumeAllEnergyInstantly);
    }
    Begin();
    MaybeOffer();
}

void EnergyManager::Begin() {
    LoadEnergyData();
    // Must come before the other steps that save: a save sets LastOnlineTime to now, and the time
    // away would be lost.
    ApplyOfflineCatchup();
    TryGrantOneTimeBonusOnce();
    MaybeRunConsumeLoop();
    StartRegenLoop();
    OnRegenTick(_data.regenRemainingSeconds);
}

void EnergyManager::OnDisabled() {
    Stop();
    _offers.Renew();
}

void EnergyManager::Stop() {
    for (CancelSource* source : {&_consumption, &_regeneration}) source->Renew();
    // StartRegenLoop does nothing while this is set, so it has to be cleared for regeneration to
    // start again after a pause.
    _isRegenerating = false;
}

void EnergyManager::LoadEnergyData() {
    _data = SaveSystem::Load<EnergyData>(SaveKey);
    if (_data.LastOnlineTime == DateTime()) _data = {.remainingConsumptionSeconds = GetBaseMaxSeconds()};
    double& countdown = _data.regenRemainingSeconds;
    // Broken or negative values become 0 and then a full countdown. One longer than the present
    // setting is folded into it: 3000 s with 1200 s per segment gives 600 s.
    countdown = countdown > 0 && std::isfinite(countdown) ? std::fmod(countdown, RegenSeconds()) : 0;
    if (countdown == 0) countdown = RegenSeconds();
    _data.remainingConsumptionSeconds = std::min(_data.remainingConsumptionSeconds, GetEffectiveMaxSeconds());
    Note("Loaded data: remaining={0}, regen={1}, bonusActive={2}", _data.remainingConsumptionSeconds,
         countdown, _data.oneTimeBonusActive);
}

void EnergyManager::SaveEnergyData() {
    _data.LastOnlineTime = Orrick::GetTime();
    SaveSystem::Save(SaveKey, _data);
    Note("Saved data: remaining={0:F1}, regen={1:F1}, bonusActive={2}", _data.remainingConsumptionSeconds,
         _data.regenRemainingSeconds, _data.oneTimeBonusActive);
}

/// What came back while the player was away. Over midnight a segment that he had begun gets whole, too.
void EnergyManager::ApplyOfflineCatchup() {
    const DateTime now = Orrick::GetTime(), last = _data.LastOnlineTime;
    const double segment = SegmentSeconds(), regen = RegenSeconds();
    double remaining = _data.remainingConsumptionSeconds;
    if (last != DateTime() && last < now) {
        // Counts from the start of the running cycle. With 1200 s per segment, 300 s to go and
        // 1600 s away, progress is 2500: two segments are back, and if more are missing, the next
        // one needs 3600 - 2500 = 1100 s.
        const double progress = (now - last).TotalSeconds() + regen - _data.regenRemainingSeconds;
        const int missing = std::max(config->maxSegments - GetCurrentSegmentsCeil(), 0);
        const double cycles = std::floor(progress / regen);
        // With nothing missing the cap is skipped, as it would cut off a bonus above the base
        // tank.
        if (missing > 0)
            remaining =
                std::min(remaining + segment * std::min<double>(cycles, missing), GetBaseMaxSeconds());
        _data.regenRemainingSeconds = cycles < missing ? regen * (cycles + 1) - progress : regen;

        // With segments of 300 s, 700 s has 100 s begun and becomes 900 s. The base tank is a
        // whole number of segments, so this can't overfill it.
        const double begun = std::fmod(remaining, segment);
        if (last.StartOfDay() != now.StartOfDay() && begun > Eps && remaining < GetBaseMaxSeconds())
            remaining += segment - begun;
        Note("Elapsed offline seconds={0:F3}, NewRemaining={1:F3}", (now - last).TotalSeconds(), remaining);
    }
    SetRemaining(remaining);
}

// Driving.

void EnergyManager::OnThrottle(const bool& isOn) {
    Note("Throttle changed: {0}", isOn);
    MaybeRunConsumeLoop();
    if (!isOn) SaveEnergyData();
}

void EnergyManager::MaybeRunConsumeLoop() {
    // Renewed before the check, so that a running drain ends even if no new one starts, and two
    // don't drain at once.
    _consumption.Renew();
    if (IsRunning() && carThrottleInput->Value() && !raceActive->Value() && !Hub::DungeonModeActive)
        Consume(_consumption.Token()).Forget();
}

Task<> EnergyManager::Consume(CancelToken token) {
    int lastCount = GetCurrentSegmentsCeil();
    DateTime last = Orrick::GetTime();
    // With an empty tank the body is skipped and OnFinished is sent straight away.
    while (_data.remainingConsumptionSeconds > 0) {
        co_await Seconds(wake, token);
        const double elapsed = Pass(last);
        if (elapsed <= 0) continue;
        SetRemaining(_data.remainingConsumptionSeconds - elapsed);
        const int count = GetCurrentSegmentsCeil();
        if (count >= std::exchange(lastCount, count)) continue;
        Note("Segment decreased to {0}", count);
        StartRegenLoop();
        MaybeOffer();
    }
    OnFinished();
}

void EnergyManager::StartRegenLoop() {
    // The order matters: the flag is set only if there is something to regenerate. While a loop
    // runs, the call does nothing and the countdown goes on.
    if (HasSegmentDecreased() && !std::exchange(_isRegenerating, true))
        Regenerate(_regeneration.Token()).Forget();
}

Task<> EnergyManager::Regenerate(CancelToken token) {
    DateTime last = Orrick::GetTime();
    while (HasSegmentDecreased()) {
        co_await Seconds(wake, token);
        const double elapsed = Pass(last);
        if (elapsed <= 0) continue;
        _data.regenRemainingSeconds -= elapsed;
        if (_data.regenRemainingSeconds <= 0) {
            Note("Segment regenerated");
            // Set before the boost, whose save would otherwise store a spent countdown.
            _data.regenRemainingSeconds = RegenSeconds();
            GrantEnergyBoost(1);
        }
        SaveEnergyData();
        OnRegenTick(_data.regenRemainingSeconds);
    }
    // A refill from elsewhere ends the loop too. The full countdown below makes TimeToNextSegment
    // return an empty text, and the next loop starts from it.
    _isRegenerating = false;
    _data.regenRemainingSeconds = RegenSeconds();
    SaveEnergyData();
    OnRegenTick(_data.regenRemainingSeconds);
}

// Getting fuel.

/// Whole segments: one that he has begun stays begun.
void EnergyManager::GrantEnergyBoost(int segments) {
    // Stops at the base count: in a tank of 5 segments of 300 s, 1150 s becomes 1450 s, which
    // already counts as 5, and a second segment is dropped.
    for (; segments > 0 && HasSegmentDecreased(); segments--)
        SetRemaining(
            std::min(_data.remainingConsumptionSeconds + SegmentSeconds(), GetEffectiveMaxSeconds()));
    // An empty tank has ended Consume, so a player who still holds the throttle needs it started
    // again.
    MaybeRunConsumeLoop();
}

void EnergyManager::RefillAllEnergy() {
    SetRemaining(GetEffectiveMaxSeconds());
    MaybeRunConsumeLoop();
}

void EnergyManager::ConsumeAllEnergyInstantly() {
    SetRemaining(0);
    MaybeRunConsumeLoop();
    StartRegenLoop();
    MaybeOffer();
}

/// A segment above the full tank, for who reaches the level with which fuel begins.
void EnergyManager::TryGrantOneTimeBonusOnce() {
    if (_data.oneTimeBonusGranted || reachedMaxLevelID->Value() != EnergySystemConfig::firstLevel) return;
    Note("One-time bonus granted!");
    // Set first, since the cap below includes the bonus segment only with this flag. If the tank
    // isn't above its base size afterwards, SetRemaining clears oneTimeBonusActive again.
    _data.oneTimeBonusGranted = _data.oneTimeBonusActive = true;
    SetRemaining(std::min(_data.remainingConsumptionSeconds + SegmentSeconds(), GetEffectiveMaxSeconds()));
    MaybeRunConsumeLoop();
}

/// Testers moved the clock: it counts as driving.
void EnergyManager::OnTimeAdjusted(double seconds) {
    Note("Runtime time adjusted by {0}s", seconds);
    SetRemaining(_data.remainingConsumptionSeconds - seconds);
    StartRegenLoop();
    MaybeOffer();
}

// Offers.

void EnergyManager::MaybeOffer() {
    // Drops offers that still wait, so that they don't pile up with each lost segment.
    _offers.Renew();
    Offer(ScreenType::EnergyEmergencyBoostOffer, &EnergyManager::IsDailyEmergencyBoostAvailableNow,
          _offers.Token())
        .Forget();
    Offer(ScreenType::OutOfEnergyScreen, &EnergyManager::IsEmpty, _offers.Token()).Forget();
}

/// As soon as nothing is in the way, if it is still due then.
Task<> EnergyManager::Offer(ScreenType screen, bool (EnergyManager::*isDue)() const,
                            CancelToken token) const {
    if (!(this->*isDue)()) co_return;
    co_await FreeMoment(token, Visitor::Expected);
    if ((this->*isDue)()) Hub::ChangeScreen(screen);
}

}  // namespace EnergySystem
