/*
 * Draws the challenges of an event from the tables and looks up the rewards of the live events.
 * Draw keeps the kinds whose feature is unlocked, fills each difficulty up to its quota, and then
 * tops up with kinds not yet used. A drawn record copies what it needs from the tables, while its
 * progress is asked of QuestEventManager whenever it is needed.
 */
#include "live/ChallengeEvent.h"

#include <algorithm>

#include "core/data/rewards/RewardKind.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/hub/QuestEventManager.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Container.h"
#include "platform/injection/Installer.h"
#include "platform/random/Random.h"
#include "quests/progress/CanBeDone.h"

namespace Events {

REGISTER(LiveEventTables)
INSTALLER(LiveEventTablesInstaller) { BindAsset<LiveEventTables>(container, "live/Tables"); }

namespace {
// The limit for both passes of Draw together.
constexpr size_t most = 11;

// Takes the first row whose field has the value; if there is none the list is empty, so callers
// needn't check for a missing row.
template <class Row, class Value>
std::vector<RaceRewardPack> RewardIn(const std::vector<Row>& rows, Value Row::*field, Value value) {
    const auto row = std::ranges::find(rows, value, field);
    return row == rows.end() ? std::vector<RaceRewardPack>() : row->GetRaceRewardPacks();
}

ChallengeEventRecord RecordOf(const ::ChallengeEvent& kind, const ChallengeEventItems& item) {
    return {.ChallengeType = kind.ChallengeType,
            .Difficulty = item.Difficulty,
            .ChallengeCount = item.Count,
            .Description = kind.Description};
}
}  // namespace

void LiveEventTables::LoadExcel() {
    // The rows are asked for just to have them read; nothing is kept here.
    Numbers().Rows(Tables::ChallengeEvent);
    Numbers().Rows(Tables::ChallengeEventItems);
    Numbers().Rows(Tables::ChallengeEventRewards);
    Numbers().Rows(Tables::LeaderboardEventRewards);
    Numbers().Rows(Tables::ShopEventItems);
}

void LiveEventTables::Check(const TableCheck& check) const {
    const auto& kinds = Numbers().Rows(Tables::ChallengeEvent);
    check.HaveSameKinds(Numbers().Rows(Tables::ChallengeEventItems), kinds);
    // A challenge of a kind that isn't counted for events could never be finished.
    for (const ::ChallengeEvent& row : kinds)
        check.That(IsCounted(ProgressUseType::Event, row.ChallengeType), &row, "ChallengeType",
                   "nothing in the game counts it here");
    for (const ChallengeEventRewards& row : Numbers().Rows(Tables::ChallengeEventRewards)) {
        check.GivesPrizes(row);
        check.That(row.RewardType2 == RewardType::None, &row, "RewardType2", "a challenge gives one reward");
    }
    for (const LeaderboardEventReward& row : Numbers().Rows(Tables::LeaderboardEventRewards))
        check.GivesPrizes(row);
    // Rows for driver items are left out, because their item is drawn only when the merchant's
    // event begins.
    for (const ShopEventItems& row : Numbers().Rows(Tables::ShopEventItems))
        if (!RewardKind::Of(row.RewardType).isDriverItem) check.GivesPrizes(row);
}

std::vector<RaceRewardPack> LiveEventTables::RewardOf(ChallengeDifficultyType difficulty) const {
    return RewardIn(Numbers().Rows(Tables::ChallengeEventRewards), &ChallengeEventRewards::Difficulty,
                    difficulty);
}
std::vector<RaceRewardPack> LiveEventTables::RewardOfRank(int rank) const {
    return RewardIn(Numbers().Rows(Tables::LeaderboardEventRewards), &LeaderboardEventReward::Rank, rank);
}

double ChallengeEventRecord::Progress() const {
    return QuestSystem::QuestEventManager::GetProgress(ProgressUseType::Event, ChallengeType, -1);
}

// True while a reached challenge waits to be claimed; those already claimed no longer count.
bool ChallengeEventPool::AnyCompletedChallenges() const {
    return std::ranges::any_of(SelectedRecords, [](const ChallengeEventRecord& each) {
        return !each.IsCompleted && each.IsReached();
    });
}

ChallengeEventPool ChallengeEventPool::Draw(const Interfaces::IFeatureDataProvider& features,
                                            Random& random) {
    const GameData& tables = Container::Root().Find<LiveEventTables>()->Numbers();
    const auto& items = tables.Rows(Tables::ChallengeEventItems);
    // Pointers into the table rows, used only during the draw; the pool gets copies.
    std::vector<const ChallengeEvent*> kinds;
    for (const ::ChallengeEvent& kind : tables.Rows(Tables::ChallengeEvent))
        if (features.IsFeatureUnlocked(kind.FeatureCheck)) kinds.push_back(&kind);

    ChallengeEventPool pool;
    for (const ChallengeEventRewards& reward : tables.Rows(Tables::ChallengeEventRewards)) {
        // Shuffled anew for each difficulty, so the same kinds don't lead in all of them. A kind
        // may be drawn again for another difficulty.
        random.Shuffle(kinds);
        int left = reward.ListContainsByTier;
        for (const ::ChallengeEvent* kind : kinds) {
            const auto item = std::ranges::find_if(items, [&](const ChallengeEventItems& each) {
                return each.ChallengeType == kind->ChallengeType && each.Difficulty == reward.Difficulty &&
                       each.Count > 0 && QuestSystem::CanBeDone(each.ChallengeType, each.Count);
            });
            // Once the quota or the limit is reached, the remaining kinds pass without effect.
            // With quotas of 4, 4 and 5 and enough kinds, the last difficulty gets 3, since 4 + 4
            // + 3 = 11.
            if (item == items.end() || left == 0 || pool.SelectedRecords.size() == most) continue;
            pool.SelectedRecords.push_back(RecordOf(*kind, *item));
            left--;
        }
    }
    // What is missing comes from kinds that weren't drawn.
    random.Shuffle(kinds);
    for (const ::ChallengeEvent* kind : kinds) {
        if (pool.SelectedRecords.size() == most) break;
        // Takes the kind's first row, whatever its difficulty, so a difficulty may end up with
        // more than its quota.
        const auto item = std::ranges::find(items, kind->ChallengeType, &ChallengeEventItems::ChallengeType);
        if (item == items.end() || !QuestSystem::CanBeDone(kind->ChallengeType, item->Count) ||
            std::ranges::count(pool.SelectedRecords, kind->ChallengeType,
                               &ChallengeEventRecord::ChallengeType) > 0)
            continue;
        pool.SelectedRecords.push_back(RecordOf(*kind, *item));
    }
    // Holds fewer than 11 if the kinds that can be done run out.
    return pool;
}

}  // namespace Events
