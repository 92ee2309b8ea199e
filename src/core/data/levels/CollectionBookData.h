#pragma once
#include <vector>

#include "core/data/tables/rows/Races.h"
#include "platform/data/OrderedMap.h"

namespace CollectionBook {

/// The rival races of one section of the collection book, by the id of the car's level.
class CollectionBookData {
public:
    /// Rising ids.
    const OrderedMap<int, std::vector<RaceRivalData>>& RivalsByLevelId() const { return rivalsByLevelId; }
    /// Empty when the section has no such car.
    const std::vector<RaceRivalData>& GetRivalsForLevel(int levelID) const {
        return rivalsByLevelId.Get(levelID);
    }
    void AddRival(int levelID, const RaceRivalData& race) { rivalsByLevelId[levelID].push_back(race); }
    void Clear() { rivalsByLevelId.Clear(); }

private:
    OrderedMap<int, std::vector<RaceRivalData>> rivalsByLevelId;
};

}  // namespace CollectionBook
