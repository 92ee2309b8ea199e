/*
 * Turns table rows into the claimable points of an experience track, and keeps which of them are
 * claimed. A save holds just numbers and claimed flags, so the points have to be built from their
 * rows before `LoadPinPoints` can mark them.
 */
#include "quests/track/PinPoint.h"

#include <algorithm>

#include "core/data/tables/rows/Quests.h"
#include "core/save/SaveSystem.h"

namespace SevenDayChallenge {

PinPointConfig PinPointConfig::From(const PinPointExcelData& row) {
    PinPointConfig point{.id = row.PinPointID, .xp = row.PinPointPercent};
    // Empty slots are dropped and later rewards move up: with slots 1 and 3 filled, the third
    // slot's reward lands at index 1.
    for (const RewardConfig& reward : {RewardConfig{row.RewardType1, row.RewardAmount1},
                                       {row.RewardType2, row.RewardAmount2},
                                       {row.RewardType3, row.RewardAmount3}})
        if (reward.rewardType != RewardType::None) point.rewards.push_back(reward);
    return point;
}

void LoadPinPoints(const char* key, std::vector<PinPointConfig>& pinPoints) {
    for (const SerializablePinPointData& saved :
         Managers::SaveSystem::Load<std::vector<SerializablePinPointData>>(key)) {
        // Matching goes by number, not by position, so rows may be reordered. A saved number
        // without a point is skipped, and a point without a saved entry keeps its flag.
        const auto point = std::ranges::find(pinPoints, saved.ID, &PinPointConfig::id);
        if (point != pinPoints.end()) point->isCompleted = saved.IsCompleted;
    }
}

void SavePinPoints(const char* key, const std::vector<PinPointConfig>& pinPoints) {
    std::vector<SerializablePinPointData> saved;
    for (const PinPointConfig& point : pinPoints) saved.push_back({point.id, point.isCompleted});
    Managers::SaveSystem::Save(key, saved);
}

}  // namespace SevenDayChallenge
