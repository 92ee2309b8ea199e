/*
 * Puts one interface in front of the providers of levels, customizations, tunings, costs and
 * upgrade quests. Callers pass the row of a car, or leave it out to ask about the current one.
 * Apart from a test flag the class keeps no state of its own, so what it answers changes with its
 * providers.
 */
#pragma once
#include "core/interfaces/ICarCustomizationHolder.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICarTuningHolderProvider.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ITuningCostHolderProvider.h"
#include "core/parameters/ParameterAsset.h"
#include "platform/assets/Asset.h"

namespace Scriptables {

class CarModificationSettingsSO : public Asset, public Interfaces::ICarModificationProvider {
public:
    // Nothing in this class acts on it; `TestCustomization` just reports it.
    bool testCustomization = false;
    FIELDS(testCustomization)

    const LevelData* GetCurrentLevelData() const override { return currentLevel->GetCurrentLevelData(); }
    std::string GetSaveKey(const LevelData* level) const override {
        return currentLevel->GetUniqueSaveKey(level);
    }
    // Passes the current level on even when it is null, so `GetUniqueSaveKey` decides what the key
    // is then.
    std::string GetCurrentCarSaveKey() const override { return GetSaveKey(GetCurrentLevelData()); }
    bool TestCustomization() const override { return testCustomization; }
    // Goes by the car type alone, without the variant that the tuning queries need.
    CarCustomizationSO* GetSelectedCarCustomization(CarType car) const override {
        return customizations->GetCarCustomization(car);
    }

    // Any car. They take its row.

    TuningItems* GetSelectedCarTuningItems(const LevelData& level) const override;
    TuningItem* GetFirstAvailableTuningItem(const LevelData& level) const override;
    std::vector<TuningItem*> GetSelectedCarCompletedTuningItems(const LevelData& level) const override;
    bool IsAllTuningCompleted(const LevelData& level) const override;
    std::pair<int, int> GetTuningCounts(const LevelData& level) const override;
    std::pair<int, int> GetTuningCountsWithLevelID(int levelID) const override;
    // Goes by the level ID of the row, not by its car, so the same car can cost differently in
    // another level.
    double GetTuningCost(const LevelData& level, int tuningID) const override;

    // The current car.

    bool IsAnyTuningAvailable() const override;
    bool IsFirstTuningAvailable() const override;
    // False can also mean that there is no current level, not just that the tuning is still open.
    bool IsTuningCompleted(int tuningID) const override;
    bool IsTuningCompleted(CustomizationType type) const override;
    bool IsAnyTuningCompleted() const override;
    std::pair<int, int> GetTuningCounts() const override;
    int CompletedTuningsCount() const override;
    double GetAvailableTuningItemsTotalCost() const override;

    void SaveCustomizationData(const LevelData& level) override;
    void LoadCustomizationData(const LevelData& level) override;
    void SaveTuningData(const LevelData& level) override;
    void LoadTuningData(const LevelData& level) override;
    // Once the player has left the car for good.
    void DeleteWeekendEventLevelDataSave(const LevelData& level) override;
    void DeleteDungeonLevelDataSave(const LevelData& level) override;

private:
    /// Level and car, as all keys of the car begin.
    std::string KeyStart(const LevelData& level, const std::string& saveKey) const;
    // Takes the save key as a parameter instead of asking `GetSaveKey`, because the weekend event
    // deletes under a key from elsewhere.
    Interfaces::ICarCustomizationHolder::SaveKeys CustomizationKeys(const LevelData& level,
                                                                    const std::string& saveKey) const;
    std::string TuningKey(const LevelData& level, const std::string& saveKey) const;
    void DeleteSaves(const LevelData& level, const std::string& saveKey);

    // The methods use these providers without a check, so each must be available before the first
    // call that needs it.
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICarCustomizationHolder> customizations{this};
    Inject<Interfaces::ICarTuningHolderProvider> tunings{this};
    Inject<Interfaces::ITuningCostHolderProvider> tuningCosts{this};
    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    // How far the player is in the weekend event.
    Inject<QuillmereSDK::ParameterSystem::ParameterAsset> parameterAsset{this, "ReachedMaxEventLevelID"};
    // Both parameters have the same type, so the string alone tells which one is injected. They
    // serve only to be deleted with the weekend event's saves.
    Inject<QuillmereSDK::ParameterSystem::ParameterAsset> currentEventCarID{this, "CurrentEventCarId"};
};

}  // namespace Scriptables
