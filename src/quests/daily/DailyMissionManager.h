#pragma once
#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/time/DateTime.h"
#include "quests/daily/DailyMissionDataSo.h"
#include "quests/track/IQuestTrack.h"

class Random;

namespace DailyMission {

/// Three missions a day, and a track of experience that begins anew each week. Days are those of UTC; weeks
/// count from the day on which the player first looked.
class DailyMissionManager final : public Component, public SevenDayChallenge::IQuestTrack {
public:
    const std::vector<DailyMissionRecord>& Missions() const { return _pool.SelectedRecords; }
    const std::vector<SevenDayChallenge::PinPointConfig>& PinPoints() const override { return _pinPoints; }
    int CollectedXp() const override { return _collectedXp; }
    int MaxXp() const override { return database->GetMaxXp(); }

    /// Until there are new missions.
    TimeSpan RemainingTime() const override;
    /// From 1 to 7.
    int DayOfWeek() const;

    void Open() override;
    /// Answers whether it can be claimed; then it is.
    bool Claim(size_t place);
    bool ClaimPinPoint(size_t place) override;

    /// A claimed mission, as it was when an ad was to bring another in its place.
    struct Claimed {
        size_t place;
        DateTime day;
    };
    Claimed NoteClaimed(size_t place) const { return {place, _lastRefreshDate}; }
    /// A day that has ended meanwhile has nothing to replace.
    void Replace(const Claimed& claimed);

    /// As for a new player; for developers.
    void ResetMission();

private:
    void OnEnabled() override;
    void OnCreated() override;
    Task<> Start();

    void Load();
    /// A day or a week may have begun since it was last called.
    void KeepUp();
    void KeepDates(DateTime today);
    void BeginDay(DateTime today);
    void BeginWeek(DateTime weekStart);
    DateTime WeekStart(DateTime today) const;
    bool CanCountProgress() const;
    bool HasButtonNotification() const;
    DailyMissionDataSo::Player Player() const;

    Inject<DailyMissionDataSo> database{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    InjectOptional<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Random> random{this};
    Inject<GenericParameter<bool>> parameterAssetsLoaded{this, "ParameterAssetsLoaded"};

    DailyMissionPool _pool;
    std::vector<SevenDayChallenge::PinPointConfig> _pinPoints;
    int _collectedXp = 0;
    // Days without their time. None before the clock is ready.
    DateTime _lastRefreshDate, _missionStartDate, _lastWeekStartDate;
};

}  // namespace DailyMission
