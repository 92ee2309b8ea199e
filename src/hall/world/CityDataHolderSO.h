#pragma once
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

struct LevelData;

/// What of the hall is unlocked, and what that takes. A car's stand has the id of its level. The lists are
/// read anew whenever the hall opens.
class CityDataHolderSO : public Asset {
public:
    OrderedMap<int, double> UnlockCosts;    // wrenches that the player has to have for a stand; he keeps them
    OrderedMap<int, double> NextCityCosts;  // wrenches that the door to the next garage takes
    FIELDS(UnlockCosts, NextCityCosts)

    std::vector<int> UnlockedSlotIDs, UnlockedCityIDs;
    OrderedMap<int, std::vector<int>> GarageUnlocks;  // the areas that are open, by city

    bool IsSlotUnlocked(int slotID) const;
    double GetUnlockCost(const LevelData& levelData) const;
    void UnlockSlot(int slotID);

    bool IsCityUnlocked(int garageID) const;
    double NextCityCost(int nextGarageID) const { return NextCityCosts.Get(nextGarageID); }
    void NextCityUnlocked(int nextGarageID);

    bool IsGarageUnlocked(int cityID, int garageID) const;
    void UnlockGarage(int cityID, int garageID);

    void LoadGarageSlotData();
    void LoadNextCityData();
    void LoadGarageUnlocks();
    void SaveGarageSlotData() const;
    void SaveNextCityData() const;
};
