/*
 * Brings the saved state of the current level and car into memory whenever LoadParameterAssets is
 * sent. Common parameters come first, then those of the level and car, then quests, upgrades,
 * vault, rewards and features; last, a few shared parameters are filled from the results. On the
 * first load alone, CorrectLevel runs after the common parameters and may move the player to
 * another level. The order matters: the level's parameters are chosen by the current level and
 * car.
 */
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/interfaces/ILevelRewardsProvider.h"
#include "core/interfaces/IPlayerUpgradeData.h"
#include "core/interfaces/IVaultData.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"
#include "platform/data/Registry.h"
#include "platform/injection/Inject.h"
#include "platform/objects/Component.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

/// Loads what is kept for the current level and its car, whenever that changes: the parameters first, since
/// all else goes by them.
class ParameterAssetLoader : public Component {
    void OnEnabled() override {
        Listen(Hub::LoadParameterAssets, &ParameterAssetLoader::LoadAllParameterAssets);
    }
    void LoadAllParameterAssets();
    void CorrectLevel();

    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::IPlayerUpgradeData> playerUpgradeData{this};
    Inject<Interfaces::IVaultData> vaultData{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<Interfaces::ILevelRewardsProvider> levelRewards{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<GenericParameter<int>> lastSelectedActiveCarID{this, "LastSelectedActiveCarID"};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    Inject<GenericParameter<int>> carID{this, "carID"};
    Inject<GenericParameter<int>> garageID{this, "garageID"};
    Inject<GenericParameter<LevelMode>> levelMode{this, "LevelMode"};
    Inject<GenericParameter<bool>> racesFromCustomerGarage{this, "RacesFromCustomerGarage"};
    Inject<GenericParameter<bool>> parameterAssetsLoaded{this, "ParameterAssetsLoaded"};
    bool _firstLaunchIsOver = false;
};

REGISTER(ParameterAssetLoader)

void ParameterAssetLoader::LoadAllParameterAssets() {
    SaveSystem::LoadCommonParameterAssets();
    // std::exchange gives the old value and sets true, so the correction runs once in this
    // component's life. It needs the common parameters just loaded, and must be done before the
    // level's own are fetched, as it may change currentLevelID.
    if (!std::exchange(_firstLaunchIsOver, true)) CorrectLevel();
    SaveSystem::LoadLevelParameterAssets(currentLevel->GetCurrentLevelID(),
                                         carModification->GetCurrentCarSaveKey());
    carUpgradeQuestHolder->LoadCurrentLevelQuestData();
    playerUpgradeData->LoadUpgradeData();
    vaultData->LoadData();
    levelRewards->LoadCompletedLevelRewards();
    featureData->Load();
    Hub::CurrentLevelData = carModification->GetCurrentLevelData();
    // During a weekend event carID is left as it is, rather than set to the level's main car.
    if (!Hub::WeekendEventLoaded) carID->SetValue(currentLevel->GetMainCarID());
    garageID->SetValue(currentLevel->GetActiveGarageCount());
    // Set last, so that whoever sees it true finds the steps above done.
    parameterAssetsLoaded->SetValue(true);
}

/// The game may have ended anywhere: the player goes on with the last car, and has the customer garage only
/// at the end of all levels.
void ParameterAssetLoader::CorrectLevel() {
    if (racesFromCustomerGarage->Value()) {  // it ended in a race with a car of his own, or in the hall
        racesFromCustomerGarage->SetValue(false);
        levelMode->SetValue(LevelMode::CustomerGarage);
    }
    // While the highest level reached isn't the last, an unlocked customer garage is locked again.
    // With 40 unique levels and 12 reached, the player first leaves that garage if it is active,
    // and currentLevelID becomes 12; with 40 reached, this branch is passed over.
    if (reachedMaxLevelID->Value() != levelDatabase->GetUniqueLevelCount() &&
        customerGarageData->CustomerGarageIsUnlocked()) {
        if (customerGarageData->IsCustomerGarageActive()) customerGarageData->LeaveCustomerGarage();
        customerGarageData->LockCustomerGarage();
        currentLevelID->SetValue(reachedMaxLevelID->Value());
    } else if (currentLevelID->Value() != lastSelectedActiveCarID->Value()) {
        currentLevelID->SetValue(lastSelectedActiveCarID->Value());
    } else {
        return;
    }
    // Reached only when a branch above set currentLevelID; saving first keeps the load from
    // bringing back the old value.
    SaveSystem::SaveCommonParameterAssets();
    SaveSystem::LoadCommonParameterAssets();
}
