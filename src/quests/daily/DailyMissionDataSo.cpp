/*
 * Loads the tables of daily missions and draws missions from them: up to three for a new day, and
 * single ones to take a claimed mission's place. A draw joins items to mappings by ChallengeType,
 * drops what the player can't do or has had too often, and picks at random from the rest. The
 * resulting record copies what it needs, so a saved pool doesn't lean on the tables afterwards.
 * Progress isn't part of a record: it is looked up by kind of challenge when asked for. Until the
 * tables are loaded, a draw finds nothing.
 */
#include "quests/daily/DailyMissionDataSo.h"

#include <algorithm>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Quests.h"
#include "core/hub/QuestEventManager.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"
#include "quests/progress/CanBeDone.h"

namespace DailyMission {

REGISTER(DailyMissionDataSo)

INSTALLER(DailyMissionInstaller) { BindAsset<DailyMissionDataSo>(container, "quests/DailyMissions"); }

namespace {
// In a draw with limits this cap holds even where a mapping's MaxUsing is higher.
constexpr int mostOfAKind = 2;  // in a day
}

void DailyMissionDataSo::LoadExcel() {
    dailyMissionItems = excelData->Rows(Tables::DailyMissionItems);
    dailyMissionMappings = excelData->Rows(Tables::DailyMissionMappings);
    // The two lists above are replaced by assignment, but this one is appended to: without the
    // clear, a second load would double the points.
    pinPoints.clear();
    for (const DailyMissionPinPointExcelData& row : excelData->Rows(Tables::DailyMissionPinPointData))
        pinPoints.push_back(SevenDayChallenge::PinPointConfig::From(row));
}

void DailyMissionDataSo::Check(const TableCheck& check) const {
    const auto& items = excelData->Rows(Tables::DailyMissionItems);
    const auto& mappings = excelData->Rows(Tables::DailyMissionMappings);
    check.HaveSameKinds(items, mappings);
    for (const DailyMissionItems& row : items) check.GivesPrizes(row);
    for (const DailyMissionMapping& row : mappings)
        check.That(IsCounted(ProgressUseType::DailyMission, row.ChallengeType), &row, "ChallengeType",
                   "nothing in the game counts it here");
    // Starting from 0 means that the first percent must be above 0 as well. Rows of 20, 50, 50
    // fail at the third, since 50 > 50 is false.
    int last = 0;
    for (const DailyMissionPinPointExcelData& row : excelData->Rows(Tables::DailyMissionPinPointData)) {
        check.That(row.PinPointPercent > last, &row, "PinPointPercent", "must rise from row to row");
        check.GivesPrizes(row);
        last = row.PinPointPercent;
    }
}

// The lookup is by kind, so two missions of the same kind read the same count and advance
// together.
double DailyMissionRecord::Progress() const {
    return QuestSystem::QuestEventManager::GetProgress(ProgressUseType::DailyMission, ChallengeType, -1);
}

// True while a mission has reached its count but is unclaimed. Claimed ones, which have
// IsCompleted set, are passed over.
bool DailyMissionPool::AnyCompletedMissions() const {
    return std::ranges::any_of(SelectedRecords, [](const DailyMissionRecord& mission) {
        return !mission.IsCompleted && mission.IsReached();
    });
}

void DailyMissionPool::DebugLogMissionPool() const {
    if (SelectedRecords.empty()) return Log::Info("Daily Mission pool is empty or null.");
    Log::Info("Daily Mission Pool - Total Records: {}", SelectedRecords.size());
    for (int number = 1; const DailyMissionRecord& mission : SelectedRecords)
        Log::Info(
            "[{}] Type: {}, Difficulty: {}, Count: {}, Description: {}, XP: {}, Reward: {} x{}, "
            "IsCompleted: {}",
            number++, NameOf(mission.ChallengeType), NameOf(mission.Difficulty), mission.ChallengeCount,
            mission.Description, mission.XpAmount, NameOf(mission.Reward.rewardType),
            mission.Reward.rewardAmount, mission.IsCompleted);
}

// Compares all points, so it doesn't rely on their order. Without points the answer is 0.
int DailyMissionDataSo::GetMaxXp() const {
    int most = 0;
    for (const SevenDayChallenge::PinPointConfig& point : pinPoints) most = std::max(most, point.xp);
    return most;
}

DailyMissionDataSo::Items DailyMissionDataSo::ItemsOf(
    std::optional<ChallengeDifficultyType> difficulty) const {
    Items items;
    // Without a difficulty, an item is compared with its own and so passes. A count of 0 is left
    // out, because progress of 0 would already reach it. The pointers lead into dailyMissionItems
    // and hold until that list is loaded again.
    for (const ::DailyMissionItems& item : dailyMissionItems)
        if (item.Count > 0 && item.Difficulty == difficulty.value_or(item.Difficulty)) items.push_back(&item);
    return items;
}

std::optional<DailyMissionRecord> DailyMissionDataSo::Draw(const Items& items, const DailyMissionPool& pool,
                                                           bool withLimits, const Player& player) const {
    std::vector<std::pair<const DailyMissionMapping*, const ::DailyMissionItems*>> candidates;
    for (const DailyMissionMapping& mapping : dailyMissionMappings) {
        // Takes the first item of this kind. When the items span several difficulties, the row
        // that stands first in the table decides count, difficulty and reward.
        const auto item =
            std::ranges::find(items, mapping.ChallengeType, &::DailyMissionItems::ChallengeType);
        if (item == items.end()) continue;
        if (mapping.FeatureCheck != FeatureType::None &&
            !player.features.IsFeatureUnlocked(mapping.FeatureCheck))
            continue;
        // Without a rivals provider this test is skipped and the mission stays in the draw.
        if (mapping.ChallengeType == ProgressType::RivalRaceWin && player.rivals &&
            !player.rivals->GetAvailableMainFunnelData())
            continue;
        if (!QuestSystem::CanBeDone(mapping.ChallengeType, (*item)->Count)) continue;
        const auto used = std::ranges::count(pool.SelectedRecords, mapping.ChallengeType,
                                             &DailyMissionRecord::ChallengeType);
        // A kind not yet in the pool passes even if its MaxUsing is 0. With MaxUsing 1 it is out
        // after one use; with 5 it is out after two, through mostOfAKind. Claimed missions count
        // as well, since they stay in the pool.
        if (withLimits && used > 0 && (used >= mapping.MaxUsing || used >= mostOfAKind)) continue;
        candidates.emplace_back(&mapping, *item);
    }
    if (candidates.empty()) return {};
    const auto& [mapping, item] = player.random.Pick(candidates);
    DailyMissionRecord record{.ChallengeType = mapping->ChallengeType,
                              .Difficulty = item->Difficulty,
                              .ChallengeCount = item->Count,
                              .Description = mapping->Description,
                              .XpAmount = item->XpAmount,
                              .Reward = {}};
    // Without an amount the reward keeps its defaults, type None and amount 0, whatever type the
    // row names.
    if (item->RewardAmount > 0) record.Reward = {item->RewardType, item->RewardAmount};
    return record;
}

DailyMissionPool DailyMissionDataSo::GetInitialDailyMissionPool(const Player& player) const {
    using enum ChallengeDifficultyType;
    DailyMissionPool pool;
    for (const ChallengeDifficultyType difficulty : {Easy, Normal, Hard}) {
        const Items items = ItemsOf(difficulty);
        // The pool drawn so far goes in, so that the normal and hard draws see the kinds already
        // taken. The second try drops just the limits on repetition; what the player can't do
        // stays excluded. If that fails too, the day has one mission fewer.
        std::optional<DailyMissionRecord> mission = Draw(items, pool, true, player);
        if (!mission) mission = Draw(items, pool, false, player);
        if (mission) {
            pool.SelectedRecords.push_back(*mission);
        } else {
            Log::Warning("No valid candidates found for difficulty: {}", NameOf(difficulty));
        }
    }
    return pool;
}

std::optional<DailyMissionRecord> DailyMissionDataSo::GetRwMission(const DailyMissionPool& pool,
                                                                   const DailyMissionRecord& completed,
                                                                   const Player& player) const {
    // The claimed mission is still in the pool and counts towards the limits, so a kind with
    // MaxUsing 1 can't replace itself. Both tries keep the limits: rather no mission than one too
    // many of a kind.
    std::optional<DailyMissionRecord> mission = Draw(ItemsOf(completed.Difficulty), pool, true, player);
    if (!mission) mission = Draw(ItemsOf({}), pool, true, player);
    if (mission) mission->IsRwQuest = true;
    return mission;
}

}  // namespace DailyMission
