/*
 * Saves lists of IDs, lets the hall's data objects load them, and checks what they then hold and
 * what they save in turn.
 */
#include "core/DataTest.h"
#include "core/save/SaveSystem.h"
#include "hall/world/CityDataHolderSO.h"
#include "hall/world/CustomizationProgressDataSO.h"

using Managers::SaveSystem;
using Ids = std::vector<int>;

// Nothing saved, a list without 1, and one with 1 and a double. A missing 1 goes to the end for
// slots, {3, 2, 1}, but to the front for cities, {1, 3, 2}; a double stays.
TEST_F(DataTest, WhatOfTheHallIsUnlockedIsKeptAndTheFirstAlwaysIs) {
    auto& city = Get<CityDataHolderSO>();
    for (const auto& [saved, slots, cities] :
         {std::tuple(Ids{}, Ids{1}, Ids{1}), std::tuple(Ids{3, 2}, Ids{3, 2, 1}, Ids{1, 3, 2}),
          std::tuple(Ids{2, 1, 2}, Ids{2, 1, 2}, Ids{2, 1, 2})}) {
        SaveSystem::Save("UnlockedGarageSlots", saved);
        SaveSystem::Save("UnlockedNextGarages", saved);
        city.LoadGarageSlotData();
        city.LoadNextCityData();
        EXPECT_EQ(city.UnlockedSlotIDs, slots);
        EXPECT_EQ(city.UnlockedCityIDs, cities);
    }
    // Both lists were {2, 1, 2}; what is saved has no doubles any more, and city 5 counts once.
    city.UnlockSlot(5);
    city.NextCityUnlocked(5);
    city.NextCityUnlocked(5);
    EXPECT_EQ(SaveSystem::Load<Ids>("UnlockedGarageSlots"), (Ids{2, 1, 5}));
    EXPECT_EQ(SaveSystem::Load<Ids>("UnlockedNextGarages"), (Ids{2, 1, 5}));

    city.UnlockGarage(1, 3);
    city.UnlockGarage(1, 3);
    // Emptied, so that what is found below can only come from the save.
    city.GarageUnlocks.Clear();
    city.LoadGarageUnlocks();
    EXPECT_EQ(city.GarageUnlocks.Get(1), (Ids{3}));
    EXPECT_TRUE(city.IsGarageUnlocked(1, 3));
    EXPECT_FALSE(city.IsGarageUnlocked(0, 3));
}

TEST_F(DataTest, MilestonesAreClaimedForTheCarThatWasLoaded) {
    auto& progress = Get<CustomizationProgressDataSO>();
    const CustomizationProgressData& level = *progress.GetCustomizationProgressData(1);
    EXPECT_EQ(level.MaxExperience(), 500);
    // 501 lies above the maximum of 500 and still gives the last index, 3.
    for (const auto& [experience, index] : {std::pair(99.f, 0), std::pair(250.f, 2), std::pair(501.f, 3)})
        EXPECT_EQ(level.GetRewardIndex(experience), index);
    EXPECT_FALSE(progress.GetCustomizationProgressData(99));

    Set("CurrentLevelID", 3);
    progress.LoadClaimedExperiences();
    Set("CurrentLevelID", 4);  // the player looks at another car already
    progress.RewardClaimed(2);
    progress.RewardClaimed(2);
    // The claim goes to car 3, whose list was loaded, not to the current car 4.
    EXPECT_EQ(SaveSystem::Load<Ids>("3_ClaimedExperiences"), (Ids{2}));
    progress.LoadClaimedExperiences();
    EXPECT_FALSE(progress.IsRewardClaimed(2));
}
