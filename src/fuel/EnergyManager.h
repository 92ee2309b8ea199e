#pragma once
#include <string>

#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/time/DateTime.h"

inline namespace Enums {
enum class ScreenType;
}

namespace EnergySystem {

namespace Configs {
class EnergySystemConfig;
}

struct EnergyData {
    double remainingConsumptionSeconds = 0;  // of driving
    double regenRemainingSeconds = 0;        // until the next segment is back
    DateTime LastOnlineTime;
    bool oneTimeBonusGranted = false;
    bool oneTimeBonusActive = false;  // it is still in the tank
    FIELDS(remainingConsumptionSeconds, regenRemainingSeconds, LastOnlineTime, oneTimeBonusGranted,
           oneTimeBonusActive)
    SAVED_AS("EnergySystem::EnergyData")
};

/// "19:59".
std::string MinutesAndSeconds(double seconds);

/// The fuel: seconds of driving, which show as segments. It drains while the player drives outside of races
/// and the dungeon, and comes back a segment at a time, also while he is away. The car drives on without it.
///
/// It is off until `EnergySystemTestManager` switches it on, once saves and clock are there.
class EnergyManager final : public Component {
public:
    bool isLogsEnabled = false;
    FIELDS(isLogsEnabled)

    Event<double> OnTick;  // seconds of driving that are left
    Event<> OnFinished;
    Event<double> OnRegenTick;  // seconds until the next segment is back

    double GetRemainingSeconds() const { return _data.remainingConsumptionSeconds; }
    double GetRegenRemainingSeconds() const { return _data.regenRemainingSeconds; }  // spare
    int GetCurrentSegmentsCeil() const;
    /// One more while the bonus lasts.
    int EffectiveMaxSegments() const;
    double GetEffectiveMaxSeconds() const;
    bool HasSegmentDecreased() const;
    /// Always while the fuel is off.
    bool HasAnySegmentAvailable() const;
    bool IsDailyEmergencyBoostAvailableNow() const { return GetCurrentSegmentsCeil() == 2; }
    /// As minutes and seconds; empty while the tank is full.
    std::string TimeToNextSegment() const;
    bool CanRefill() const { return IsRunning() && GetRemainingSeconds() < GetEffectiveMaxSeconds(); }

    void GrantEnergyBoost(int segments);
    void RefillAllEnergy();
    void ConsumeAllEnergyInstantly();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    /// A phone that sleeps is time away, too. An ad is a pause as well, and brings no offer again.
    void OnApplicationPause(bool paused) override { paused ? Stop() : Begin(); }
    void Begin();
    void Stop();

    void LoadEnergyData();
    void SaveEnergyData();
    void ApplyOfflineCatchup();
    void SetRemaining(double seconds);

    void OnThrottle(const bool& isOn);
    void MaybeRunConsumeLoop();
    Task<> Consume(CancelToken token);
    void StartRegenLoop();
    Task<> Regenerate(CancelToken token);

    void TryGrantOneTimeBonusOnce();
    void OnTimeAdjusted(double seconds);
    void MaybeOffer();
    Task<> Offer(ScreenType screen, bool (EnergyManager::*isDue)() const, CancelToken token) const;
    bool IsEmpty() const { return !HasAnySegmentAvailable(); }

    double SegmentSeconds() const;
    double RegenSeconds() const;
    double GetBaseMaxSeconds() const;

    template <class... Args>
    void Note(const char* pattern, const Args&... args) const;

    Inject<Configs::EnergySystemConfig> config{this};
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    Inject<GenericParameter<int>> fuelLastCount{this, "fuelLastCount"};
    EnergyData _data;
    CancelSource _consumption, _regeneration, _offers;
    bool _isRegenerating = false;
};

}  // namespace EnergySystem
