#pragma once
#include <string>
#include <utility>
#include <vector>

#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Customization.h"
#include "platform/injection/Inject.h"

namespace Interfaces {
class IGameSettingsProvider;
}

/// A step of tuning. It unlocks items of its kind, or fits the one that is made for this car.
struct TuningItem {
    int ID = 0;
    std::string Header;
    CustomizationType Type{};
    bool SingleModify = false;
    std::vector<int> ItemIDsToUnlock;  // in the order in which they are fitted
    bool UnlockTab = false;            // opens the tab of its kind in the garage
    int ConnectedQuestID = -1;         // of another step; none
    bool IsCompleted = false;
};

/// The steps of a variant, in the order in which the player takes them.
struct TuningItems {
    ::CarVariantType CarVariantType{};
    std::vector<TuningItem> TuningItemList;

    TuningItem* GetConnectedTuningItem(const TuningItem& item);
};

/// The tuning of a car type. Which steps are completed is that of the car whose save was loaded last.
class CarTuningSO {
public:
    /// The settings are those of its owner.
    explicit CarTuningSO(const Inject<Interfaces::IGameSettingsProvider>& settings) : settings(settings) {}

    std::vector<TuningItems> Tunings, Tunings_ChestTierA, Tunings_ChestTierB;

    /// Those that count for this player: the usual ones where his experiment has none of its own.
    std::vector<TuningItems>& GetTunings();

    // Of a variant. One without steps has nothing completed and nothing left to do.

    TuningItems* GetTuningItems(CarVariantType variant);
    std::vector<TuningItem*> GetCompletedTuningItems(CarVariantType variant);
    bool IsTuningCompleted(CarVariantType variant, CustomizationType type);
    bool IsAllTuningCompleted(CarVariantType variant);
    TuningItem* GetFirstAvailableTuningItem(CarVariantType variant);
    double GetAvailableTuningItemsTotalCost(CarVariantType variant);
    int CompletedTuningCount(CarVariantType variant);
    /// How many steps there are, and how many of them are completed.
    std::pair<int, int> GetTuningCounts(CarVariantType variant);

    void SaveCurrentLevelData(const std::string& saveKey, CarVariantType variant);
    void LoadCurrentLevelData(const std::string& saveKey, CarVariantType variant);

private:
    std::vector<TuningItem>& StepsOf(CarVariantType variant);

    const Inject<Interfaces::IGameSettingsProvider>& settings;
};
