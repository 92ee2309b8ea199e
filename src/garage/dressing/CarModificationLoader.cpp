/*
 * Loads the tunings and item states of a car, then passes its level to the tuning and
 * customization controllers on the same object. SetLevelData has to come before Initialize, which
 * does nothing without a level and may run again, also on StartGame. Item states are shared
 * between cars of a type, so those of another car are loaded only for as long as it is being
 * dressed. A car that has been given a rival's look is left alone by Initialize from then on.
 */
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/ICarModificationLoader.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/vocabulary/Levels.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "garage/dressing/CustomizationController.h"
#include "garage/tuning/CarTuningSO.h"
#include "garage/tuning/TuningController.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

/// Loads what the player has of a car once, then has the car dressed as often as it is asked to.
class CarModificationLoader final : public Component, public Interfaces::ICarModificationLoader {
public:
    const LevelData* GetLevelData() const override { return levelData; }
    void SetLevelData(const LevelData* level) override { levelData = level; }
    void Initialize() override;
    void ApplyDefaultCustomizations() override;
    void ApplyRandomCustomizations() override;
    void ApplyRivalLook(const Colour& paint, const std::string& plate) override {
        if (auto* customization = GetComponent<CustomizationController>())
            customization->ApplyRivalLook(paint, plate);
    }

private:
    void OnEnabled() override { Listen(Hub::StartGame, &CarModificationLoader::Initialize); }
    void LoadTuningData();
    void UnlockWhatStepsGive() const;
    // Announces TuningsLoaded after each level, so a list of three cars raises it three times.
    void LoadTunings(const LevelData* level) {
        if (!level) return;
        carModification->LoadTuningData(*level);
        Hub::TuningsLoaded();
    }

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    const LevelData* levelData = nullptr;
    bool _loadedData = false;
    // Set by ApplyRandomCustomizations and not cleared again.
    bool _isRivalCar = false;
};
REGISTER(CarModificationLoader)

void CarModificationLoader::Initialize() {
    if (!levelData || _isRivalCar) return;
    const LevelData* current = carModification->GetCurrentLevelData();
    // The exchange sets the flag and returns its old value, so isFirst holds for one call only. A
    // call that returned above, for want of a level, does not use it up.
    const bool isCurrent = levelData == current, isFirst = !std::exchange(_loadedData, true);
    if (isFirst) LoadTuningData();
    // The current car is read once, as its states stay in the catalogue. Another car is read at
    // every call, because the end of this method puts the current one's states back.
    if (isFirst || !isCurrent) carModification->LoadCustomizationData(*levelData);
    // Needs both loads above: it reads the completed steps and adds to the loaded item states. It
    // comes before dressing, so the controllers already see what was unlocked.
    if (isFirst && isCurrent) UnlockWhatStepsGive();
    if (auto* tuning = GetComponent<TuningController>()) tuning->Initialize(levelData);
    if (auto* customization = GetComponent<CustomizationController>()) customization->Initialize(levelData);
    // Cars of a type share the states of their items, which are those of the current one.
    if (!isCurrent && current) carModification->LoadCustomizationData(*current);
}

/// That may be more than when the player completed them.
void CarModificationLoader::UnlockWhatStepsGive() const {
    CarCustomizationSO* catalogue = carModification->GetSelectedCarCustomization(levelData->CarType);
    if (!catalogue) return;
    bool isMore = false;
    // The |= calls UnlockItems for every step, even once isMore is true; a short-circuiting ||
    // would skip the later steps.
    for (const TuningItem* step : carModification->GetSelectedCarCompletedTuningItems(*levelData))
        isMore |= catalogue->UnlockItems(step->Type, step->ItemIDsToUnlock);
    // Saves only if at least one step reported a change.
    if (isMore) carModification->SaveCustomizationData(*levelData);
}

void CarModificationLoader::ApplyDefaultCustomizations() {
    // Dresses the car without loading or unlocking anything, so it does not count as the first
    // Initialize.
    auto* customization = GetComponent<CustomizationController>();
    if (levelData && customization) customization->ApplyDefaultCustomizations(levelData);
}

void CarModificationLoader::ApplyRandomCustomizations() {
    // Set before the level is checked, so the car counts as a rival even if there is nothing to
    // dress it from yet.
    _isRivalCar = true;
    auto* customization = GetComponent<CustomizationController>();
    if (levelData && customization) customization->ApplyRandomCustomizations(levelData);
}

void CarModificationLoader::LoadTuningData() {
    // The world decides whose tunings are loaded: those of all the cars of the event, of the
    // garage cars, or of this car alone.
    switch (currentLevel->GetWorld()) {
        case GameWorld::Weekend:
            for (const LevelData* level : levelDatabase->GetCurrentEventDataList()) LoadTunings(level);
            break;
        case GameWorld::MainGarages:
            // This car is loaded directly, without the TuningsLoaded event that LoadTunings
            // raises.
            if (const LevelData* last = levelDatabase->GetMainFunnelLastCar())
                carModification->LoadTuningData(*last);
            for (const LevelData* level : currentLevel->GetGarageCars()) LoadTunings(level);
            break;
        default:
            LoadTunings(levelData);
    }
}
