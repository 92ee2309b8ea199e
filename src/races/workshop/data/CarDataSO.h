#pragma once
#include <glm/vec3.hpp>

#include "platform/assets/Template.h"
#include "races/workshop/data/WorkshopItem.h"

namespace RaceMechanics::Scripts::Scriptables {

/// Of each group, one car is offered at a time.
ENUM(CarGroup, GROUP_1, GROUP_2)

/// A car of the workshop. Upgrades raise its handling, top speed and acceleration: each counts those of the
/// car's present level, and all there ever were.
struct CarData : WorkshopItem {
    Scriptables::CarGroup CarGroup{};
    int MaxLevel = 3;
    int BaseHandling = 0, AdditiveHandling = 0;
    int BaseTopSpeed = 0, AdditiveTopSpeed = 0;
    float BaseAcceleration = 0, AdditiveAcceleration = 0;
    AssetRef<Template> CarModel;
    glm::vec3 CarGarageRotation{0}, CarGaragePosition{0};
    glm::vec3 CarUpgradeAreaRotation{0}, CarUpgradeAreaPosition{0};
    std::string CarDisplayName;
    FIELDS_AFTER(WorkshopItem, CarGroup, MaxLevel, BaseHandling, AdditiveHandling, BaseTopSpeed,
                 AdditiveTopSpeed, BaseAcceleration, AdditiveAcceleration, CarModel, CarGarageRotation,
                 CarGaragePosition, CarUpgradeAreaRotation, CarUpgradeAreaPosition, CarDisplayName)

    // As last read or written, too.
    int Level = 0;
    int CurrentHandling = 0, HandlingLevel = 0, TotalHandlingLevel = 0;
    int CurrentTopSpeed = 0, TopSpeedLevel = 0, TotalTopSpeedLevel = 0;
    float CurrentAcceleration = 0;
    int AccelerationLevel = 0, TotalAccelerationLevel = 0;

    Stored<int> CarLevel() { return {SaveName + "CarLevel", 1, &Level}; }

    Stored<int> CurrentHandlingLevel() { return {SaveName + "CurrentHandlingLevel", 0, &HandlingLevel}; }
    Stored<int> CurrentTopSpeedLevel() { return {SaveName + "CurrentTopSpeedLevel", 0, &TopSpeedLevel}; }
    Stored<int> CurrentAccelerationLevel() {
        return {SaveName + "CurrentAccelerationLevel", 0, &AccelerationLevel};
    }

    Stored<int> GetCurrentTotalHandlingLevel() {
        return {SaveName + "TotalHandlingLevel", 0, &TotalHandlingLevel};
    }
    Stored<int> GetCurrentTotalTopSpeedLevel() {
        return {SaveName + "TotalTopSpeedLevel", 0, &TotalTopSpeedLevel};
    }
    Stored<int> GetCurrentTotalAccelerationLevel() {
        return {SaveName + "TotalAccelerationLevel", 0, &TotalAccelerationLevel};
    }

    /// How often each stat can be upgraded at each level.
    static const std::vector<int>& UpgradeAmountsPerLevel();
    static int GetTotalUpgradeAmount();
    /// At this level; none past the last one.
    int GetUpgradeAmount();

    bool IsCurrentHandlingMaximized() { return CurrentHandlingLevel() >= GetUpgradeAmount(); }
    bool IsCurrentTopSpeedMaximized() { return CurrentTopSpeedLevel() >= GetUpgradeAmount(); }
    bool IsCurrentAccelerationMaximized() { return CurrentAccelerationLevel() >= GetUpgradeAmount(); }
    bool IsUpgradeMaximized() { return CarLevel() > MaxLevel; }

    int GetCurrentHandling() {
        return CurrentHandling = BaseHandling + AdditiveHandling * (GetCurrentTotalHandlingLevel() - 1);
    }
    int GetCurrentTopSpeed() {
        return CurrentTopSpeed = BaseTopSpeed + AdditiveTopSpeed * (GetCurrentTotalTopSpeedLevel() - 1);
    }
    float GetCurrentAcceleration() {
        const int steps = GetCurrentTotalAccelerationLevel() - 1;
        return CurrentAcceleration = BaseAcceleration + AdditiveAcceleration * static_cast<float>(steps);
    }

    int GetNextLevelHandling() { return BaseHandling + AdditiveHandling * CarLevel(); }  // spare
    int GetNextLevelTopSpeed() { return BaseTopSpeed + AdditiveTopSpeed * CarLevel(); }  // spare
    float GetNextLevelAcceleration() {                                                   // spare
        return BaseAcceleration + AdditiveAcceleration * static_cast<float>(CarLevel());
    }

    double GetHandlingUpgradeCost() { return UpgradeCost(GetCurrentTotalHandlingLevel()); }
    double GetTopSpeedUpgradeCost() { return UpgradeCost(GetCurrentTotalTopSpeedLevel()); }
    double GetAccelerationUpgradeCost() { return UpgradeCost(GetCurrentTotalAccelerationLevel()); }

private:
    static double UpgradeCost(int totalLevel);
};

class CarDataSO final : public Catalogue<CarDataSO, CarData> {
public:
    static constexpr auto path = "races/workshop/Cars";

    std::vector<CarData>& Cars = items;
    std::string DefaultCarName;    // what the player begins with
    std::string CarNameToUpgrade;  // any, when empty
    std::vector<int> FirstCarUpgradeAmountsPerLevel, UpgradeAmountsPerLevel;
    FIELDS(Cars, DefaultCarName, CarNameToUpgrade, FirstCarUpgradeAmountsPerLevel, UpgradeAmountsPerLevel)

    bool IsOffer = false;
    std::vector<CarData*> OfferCars;  // the last offer

    CarData* GetCarDataBySaveName(std::string_view saveName) { return GetBySaveName(saveName); }
    CarData* GetCurrentEquipedCar() { return GetCurrentEquiped(); }
    /// The car that upgrades work on.
    CarData* GetUpgradableCar();
    CarData* GetNextCarToUnlock();

    /// Lasts until the player buys one of the cars.
    Stored<bool> OfferActive() { return {"OfferActive", false, &IsOffer}; }
    /// Makes an offer of two locked cars at most.
    const std::vector<CarData*>& GetCarsToOffer();

    int GetMaximizedCarAmount();
    const std::vector<int>& GetUpgradeAmountPerLevel();

private:
    void Read(const Json& content, DataReader& reader) override;
};

/// What upgrades cost, by how many there were of the stat.
class PriceHolderSO final : public WorkshopAsset<PriceHolderSO> {
public:
    static constexpr auto path = "races/workshop/Prices";

    std::vector<int> FirstCarUpgradePrices;  // until a car is fully upgraded
    std::vector<int> CommonUpgradePrices;    // from then on
    float UpgradePriceMultiplier = 1;        // from the second such car on
    FIELDS(FirstCarUpgradePrices, CommonUpgradePrices, UpgradePriceMultiplier)
};

}  // namespace RaceMechanics::Scripts::Scriptables
