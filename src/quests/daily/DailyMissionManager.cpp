/*
 * Runs the daily missions and their weekly track: it keeps the pool, the collected experience and
 * the dates in memory and saves each change as it is made. Once the parameters and the clock are
 * ready, the saved state is loaded and compared with today's date, and the same comparison runs
 * again at UTC midnight. A later week clears experience and points; a later day draws a new pool.
 * Claims and replacements alter the same state, then raise events by which screens and buttons
 * redraw themselves.
 */
#include "quests/daily/DailyMissionManager.h"

#include <DeveloperBuild.h>

#include <algorithm>

#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/DebugAction.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/LiveEvents.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"
#include "platform/objects/BindComponent.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"
#include "quests/daily/DailyMissionSaveSystem.h"

using OrrickSDK::Orrick;
using QuestSystem::QuestEventManager;
using SevenDayChallenge::PinPointConfig;

namespace DailyMission {

REGISTER(DailyMissionManager)
INSTALLER(DailyMissionManagerInstaller) { BindComponent<DailyMissionManager>(container); }

namespace {
constexpr int daysOfWeek = 7;
DateTime Today() { return Orrick::GetTime().StartOfDay(); }
// Whole days; the cast drops a fraction.
int DaysBetween(DateTime from, DateTime to) { return static_cast<int>((to - from).TotalDays()); }
}  // namespace

void DailyMissionManager::OnEnabled() {
    Listen(EventManager::CanCountProgress, &DailyMissionManager::CanCountProgress);
    Listen(EventManager::HasButtonNotification, &DailyMissionManager::HasButtonNotification);
    Listen(EventManager::GetCollectedXp, &DailyMissionManager::CollectedXp);
    // Progress can bring a mission to its count, which changes what can be claimed.
    Listen(QuestEventManager::DailyMissionProgressUpdated,
           [](ProgressType) { EventManager::NotificationStateChanged(); });
    Listen(EventManager::CompleteAllQuests, [this] {
        // Hands over the mission's full count, where Replace hands over 0 to start a kind afresh.
        for (const DailyMissionRecord& mission : Missions())
            QuestEventManager::ResetProgress(ProgressUseType::DailyMission, mission.ChallengeType,
                                             mission.ChallengeCount, true, -1);
    });
    if (DEVELOPER_BUILD)
        Listen(DebugAction("Log Daily Missions", "DAILY MISSION"), [this] { _pool.DebugLogMissionPool(); });
}

void DailyMissionManager::OnCreated() {
    Listen(Managers::EventManager::UtcMidnightReached, &DailyMissionManager::KeepUp);
    Start().Forget();
}

Task<> DailyMissionManager::Start() {
    // Which missions there are depends on what the player has unlocked.
    co_await Until([this] { return parameterAssetsLoaded->Value() && Orrick::IsInitialized(); });
    Load();
    KeepUp();
}

void DailyMissionManager::KeepUp() {
    // Dates are mended first because WeekStart counts from _missionStartDate. After several weeks
    // away, BeginWeek still runs once, as it moves straight to the current week's start.
    const DateTime today = Today();
    KeepDates(today);
    if (WeekStart(today) > _lastWeekStartDate) BeginWeek(WeekStart(today));
    if (today > _lastRefreshDate) BeginDay(today);
}

void DailyMissionManager::Load() {
    _collectedXp = SaveSystem::LoadCollectedXp();
    _lastRefreshDate = SaveSystem::LoadLastRefreshDate();
    _missionStartDate = SaveSystem::LoadMissionStartDate();
    _lastWeekStartDate = SaveSystem::LoadLastWeekStartDate();
    // The points come from the tables first, and the saved state is then loaded into that list.
    _pinPoints = database->pinPoints;
    SaveSystem::LoadPinPointDatas(_pinPoints);
    _pool = SaveSystem::LoadMissionPool();
    if (_pool.SelectedRecords.empty()) _pool = database->GetInitialDailyMissionPool(Player());
    SaveSystem::SaveMissionPool(_pool);
}

/// Dates ahead of the clock come from a day on which it was wrong. They would stop everything until then.
void DailyMissionManager::KeepDates(DateTime today) {
    // The start date must be settled before the next step, which uses it through WeekStart.
    if (_missionStartDate == DateTime() || _missionStartDate > today)
        SaveSystem::SaveMissionStartDate(_missionStartDate = today);
    if (_lastWeekStartDate == DateTime() || _lastWeekStartDate > today)
        SaveSystem::SaveLastWeekStartDate(_lastWeekStartDate = WeekStart(today));
    // Set to today rather than to no date, so the pool at hand stays until the next day instead of
    // being drawn again.
    if (_lastRefreshDate > today) SaveSystem::SaveLastRefreshDate(_lastRefreshDate = today);
}

void DailyMissionManager::BeginDay(DateTime today) {
    _pool = database->GetInitialDailyMissionPool(Player());
    // The pool is saved before the date. If the game stops between the two, the old date remains
    // and the day is begun again; the other way round, yesterday's missions would pass for
    // today's.
    SaveSystem::SaveMissionPool(_pool);
    SaveSystem::SaveLastRefreshDate(_lastRefreshDate = today);
    EventManager::ResetChallenge();
    EventManager::DailyRefresh();
    EventManager::NotificationStateChanged();
}

void DailyMissionManager::BeginWeek(DateTime weekStart) {
    // The week's date is saved last, so that an interrupted reset is repeated at the next start.
    SaveSystem::SaveCollectedXp(_collectedXp = 0);
    for (PinPointConfig& point : _pinPoints) point.isCompleted = false;
    SaveSystem::SavePinPointDatas(_pinPoints);
    SaveSystem::SaveLastWeekStartDate(_lastWeekStartDate = weekStart);
    EventManager::DailyRefresh();
    EventManager::NotificationStateChanged();
}

DateTime DailyMissionManager::WeekStart(DateTime today) const {
    // The integer division drops the unfinished week. With a start on the 1st and today the 17th,
    // 16 days have passed, 16 / 7 * 7 is 14, and the week began on the 15th.
    return _missionStartDate.AddDays(DaysBetween(_missionStartDate, today) / daysOfWeek * daysOfWeek);
}

int DailyMissionManager::DayOfWeek() const {
    if (_missionStartDate == DateTime()) return 1;
    // With the week begun on the 15th, the 17th is 2 days on and so day 3.
    return std::clamp(DaysBetween(WeekStart(Today()), Today()) + 1, 1, daysOfWeek);
}

TimeSpan DailyMissionManager::RemainingTime() const {
    // Up to the next midnight; zero while the clock isn't ready.
    return Orrick::IsInitialized() ? Today().AddDays(1) - Orrick::GetTime() : TimeSpan();
}

void DailyMissionManager::ResetMission() {
    SaveSystem::ResetData();
    // With the saves deleted, Load leaves the dates empty, so KeepDates must set them before the
    // day begins. BeginDay is called directly, without KeepUp's comparison of dates.
    Load();
    KeepDates(Today());
    BeginDay(Today());
}

// Missions.

DailyMissionDataSo::Player DailyMissionManager::Player() const {
    return {*featureData, rivalFunnel ? &*rivalFunnel : nullptr, *random};
}

void DailyMissionManager::Open() {
    // Without a clock nothing is marked as started, so a later opening can still be the first.
    if (SaveSystem::LoadMissionStarted() || !Orrick::IsInitialized()) return;
    SaveSystem::SaveMissionStarted(true);
    // Moves the start that KeepDates had set at an earlier launch. Launched on the 1st and first
    // opened on the 4th, the track counts its weeks from the 4th.
    SaveSystem::SaveMissionStartDate(_missionStartDate = Today());
    KeepUp();  // the week begins now, before it brings anything
}

bool DailyMissionManager::CanCountProgress() const {
    return SaveSystem::LoadMissionStarted() && featureData->IsFeatureUnlocked(FeatureType::SevenDayChallenge);
}

bool DailyMissionManager::HasButtonNotification() const {
    return _pool.AnyCompletedMissions() ||
           std::ranges::any_of(_pinPoints, [this](const PinPointConfig& point) {
               return !point.isCompleted && _collectedXp >= point.xp;
           });
}

bool DailyMissionManager::Claim(size_t place) {
    DailyMissionRecord& mission = _pool.SelectedRecords.at(place);
    // Claimed missions stay in the pool with their mark, which is what stops a second claim. A
    // place outside the pool throws in at().
    if (mission.IsCompleted || !mission.IsReached()) return false;
    mission.MarkAsCompleted();
    SaveSystem::SaveMissionPool(_pool);
    // Adds the experience alone; mission.Reward isn't given here, and the answer true tells the
    // caller that the claim went through.
    SaveSystem::SaveCollectedXp(_collectedXp += mission.XpAmount);
    EventManager::NotificationStateChanged();
    return true;
}

bool DailyMissionManager::ClaimPinPoint(size_t place) {
    PinPointConfig& point = _pinPoints.at(place);
    // Experience is compared, not spent: with 60 collected, points at 20 and at 50 can both be
    // claimed.
    if (point.isCompleted || _collectedXp < point.xp) return false;
    point.isCompleted = true;
    SaveSystem::SavePinPointDatas(_pinPoints);
    EventManager::NotificationStateChanged();
    return true;
}

void DailyMissionManager::Replace(const Claimed& claimed) {
    // After a new day's draw the same place holds a different mission. The next test also stops a
    // repeated call, because the mission put in place is unclaimed and marked IsRwQuest.
    if (claimed.day != _lastRefreshDate) return;
    DailyMissionRecord& mission = _pool.SelectedRecords.at(claimed.place);
    if (!mission.IsCompleted || mission.IsRwQuest) return;
    const auto next = database->GetRwMission(_pool, mission, Player());
    if (!next) return Log::Warning("Could not get RW quest");
    // Progress belongs to the kind, not to the record, so what was counted earlier would otherwise
    // carry over into the new mission.
    QuestEventManager::ResetProgress(ProgressUseType::DailyMission, next->ChallengeType, 0, true, -1);
    mission = *next;
    SaveSystem::SaveMissionPool(_pool);
    EventManager::DailyRefresh();
}

}  // namespace DailyMission
