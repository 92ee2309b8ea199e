/*
 * Finds the level to play and takes in levels that were put together elsewhere. Any level number
 * is wrapped to an index of the list, while a finished level is moved out of its collecting asset,
 * which is empty afterwards.
 */
#include "races/workshop/data/LevelDataSO.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "platform/data/Registry.h"
#include "platform/log/Log.h"

namespace RaceMechanics::Scripts::Scriptables {

REGISTER(LevelDataSO)
REGISTER(LevelGenerationDataSO)  // spare

int LevelDataSO::LevelID() const {
    // This goes before ForceLevel. Without levels it gives -1, for which GetLevelByID returns
    // null.
    if (PlayLastCreatedLevel) return static_cast<int>(Levels.size()) - 1;
    return ForceLevel ? ForceLevelID : StoredLevelID();
}

const LevelSettings* LevelDataSO::GetLevelByID(int levelID) const {
    return Levels.empty() ? nullptr : &Levels[IndexOf(levelID)];
}

int LevelDataSO::IndexOf(int levelID) const {
    const int count = static_cast<int>(Levels.size());
    // The second remainder is for negative numbers: of 5 levels, -1 becomes 4 and 7 becomes 2. The
    // count must not be 0, so callers check for an empty list first.
    return (levelID % count + count) % count;
}

int LevelDataSO::GetHighestValue(std::span<const int> list) {
    if (!list.empty()) return *std::ranges::max_element(list);
    Log::Error("The list is null or empty.");
    return std::numeric_limits<int>::min();
}

void LevelDataSO::ReplaceLevel(LevelSettings settings, int levelID) {
    if (Levels.empty()) return;
    settings.LevelID = IndexOf(levelID);
    Levels[settings.LevelID] = std::move(settings);
}

void LevelGenerationDataSO::Clear() { TakeLevel(); }

void LevelGenerationDataSO::SaveToLevelData() {
    LevelDataSO& levels = LevelDataSO::Instance();
    LevelSettings level = TakeLevel();
    level.LevelID = static_cast<int>(levels.Levels.size());
    levels.AddLevel(std::move(level));
}

void LevelGenerationDataSO::ReplaceLevel() { LevelDataSO::Instance().ReplaceLevel(TakeLevel(), LevelID); }

// Only the three lists are emptied; OceanHeight and LevelID keep their values.
LevelSettings LevelGenerationDataSO::TakeLevel() {
    return {.RoadObjectData = std::exchange(RoadObjectData, {}),
            .ObstacleObjectData = std::exchange(ObstacleObjectData, {}),
            .PropObjectData = std::exchange(PropObjectData, {}),
            .OceanHeight = OceanHeight};
}

}  // namespace RaceMechanics::Scripts::Scriptables
