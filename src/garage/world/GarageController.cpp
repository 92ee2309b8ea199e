#include <algorithm>
#include <utility>

#include "assets/ProjectBuilder.h"
#include "core/data/looks/PlayerCarKeysHolder.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationLoader.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ILevelRewardsProvider.h"
#include "core/util/Busy.h"
#include "core/vocabulary/Screens.h"
#include "garage/world/CarCover.h"
#include "garage/world/Garage.h"
#include "platform/data/Registry.h"
#include "platform/drawing/MaterialAsset.h"
#include "platform/drawing/ModelView.h"
#include "platform/log/Log.h"

namespace Hub = Managers::EventManager;

/// The main garage. It has one stand, which shows the car of the current level; one that is locked is under a
/// cover.
class GarageController final : public Garage {
public:
    Ref<GarageCarPoint> playerCarPoint;
    Ref<CarCover> carCover;
    std::vector<AssetRef<MaterialAsset>> carCoverMaterials;  // by level, again and again
    FIELDS_AFTER(Garage, playerCarPoint, carCover, carCoverMaterials)

private:
    void OnEnabled() override;
    void OnGarageOpened() override;
    void OnGarageClosed() override;
    void OnGarageOpenedForNewDivision() { ReCreatePlayerCar(false).Forget(); }
    void NewGarageUnlockedYet() { ReCreatePlayerCar(true).Forget(); }
    void ChangeCarTo(Level level) override { Change(level).Forget(); }
    void ChangeCarToUnlock() override;
    void CustomerGarageChangeCarToUnlock();
    void CurrentCarUnlocked() override;
    void CreateNewPlayerCarToUnlock() override { BuildToUnlock().Forget(); }

    Task<> Change(Level target);
    Task<> StageForUnlock();
    Task<> BuildToUnlock();
    Task<> ReCreatePlayerCar(bool newUnlock);
    void SetCarCoverActivity(bool isActive);

    Inject<Interfaces::ILevelRewardsProvider> levelRewards{this};
    bool _isCreatingNewCar = false;
};
REGISTER(GarageController)

void GarageController::OnEnabled() {
    Garage::OnEnabled();
    Listen(Hub::OnGarageOpenedForNewDivision, &GarageController::OnGarageOpenedForNewDivision);
    Listen(Hub::NewGarageUnlockedYet, &GarageController::NewGarageUnlockedYet);
    Listen(Hub::CustomerGarageChangeCarToUnlock, &GarageController::CustomerGarageChangeCarToUnlock);
}

void GarageController::OnGarageOpened() {
    Garage::OnGarageOpened();
    InitializePlayerCar(*playerCarPoint);
    garageCamera->Initialize(*playerCarPoint, false);
}

void GarageController::OnGarageClosed() {
    Garage::OnGarageClosed();
    SetCarCoverActivity(false);
}

Task<> GarageController::Change(Level target) {
    if (_isCreatingNewCar) co_return;
    {
        const Busy creating(_isCreatingNewCar);
        SelectLevel(target);
        const bool isLocked = currentLevel->IsCurrentLevelLocked();
        auto* looks = _playerCar
                          ? _playerCar->GetComponentInChildren<Interfaces::ICarModificationLoader>(true)
                          : nullptr;
        if (isLocked) {
            if (_playerCar) _playerCar->SetActive(false);
        } else if (looks && looks->GetLevelData() == currentLevel->GetCurrentLevelData()) {
            _playerCar->SetActive(true);  // it has waited below the cover of one that is locked
            looks->Initialize();
        } else {
            try {
                // Loaded before the old car goes, or the stage would be empty for a moment.
                const auto [container, asset] = Generated::PlayerCarKeysHolder::GetPlayerCarKeys(
                    currentLevel->GetCurrentLevelData()->CarType);
                co_await ProjectBuilder::LoadGameAssetAsync(container, asset, Lifetime());
                co_await BuildCar();
                InitializePlayerCar(*playerCarPoint);
            } catch (const std::exception& error) {  // the next car may be better
                Log::Error("The car can't be shown: {}", error.what());
            }
        }
        SetCarCoverActivity(isLocked);  // the last one's lies there until the new car stands below it
    }
    if (Hub::Transitioning) co_return;  // the player is leaving, behind a cover
    // Who has driven off meanwhile gets the car on the road.
    if (!Hub::IsGarageOpened) co_return Hub::StartIdleWithNewCar();
    Hub::ChangeScreen(ScreenType::Garage);
}

void GarageController::ChangeCarToUnlock() {
    SelectLevel(currentLevel->GetNextLevelData());
    StageForUnlock().Forget();
}

void GarageController::CustomerGarageChangeCarToUnlock() {
    Hub::ResetPreviews();
    customerGarageData->ChangeToNextCustomerGarageLevel();
    levelRewards->PromiseRewards();  // also for who leaves the game before he has lifted the cover
    Hub::LoadParameterAssets();
    StageForUnlock().Forget();
}

/// The new car waits under its cover.
Task<> GarageController::StageForUnlock() {
    _isStaging = true;
    SetCarCoverActivity(true);
    if (_playerCar) _playerCar->SetActive(false);  // the last one, which this frame would still show
    co_await BuildCar();
    InitializePlayerCar(*playerCarPoint);
    if (!std::exchange(_isStaging, false)) co_return;  // the player has unlocked it meanwhile
    if (_playerCar) _playerCar->SetActive(false);
    Hub::GarageOpenedForUnlock = true;
    Hub::ChangeScreen(ScreenType::Garage);
}

void GarageController::CurrentCarUnlocked() {
    Garage::CurrentCarUnlocked();
    SetCarCoverActivity(false);
}

Task<> GarageController::BuildToUnlock() {
    Hub::ResetPreviews();
    Hub::LoadParameterAssets();
    co_await BuildCar();
    InitializePlayerCar(*playerCarPoint);
    Hub::CurrentCarUnlocked();  // it shows itself
}

Task<> GarageController::ReCreatePlayerCar(bool newUnlock) {
    if (!_playerCar) co_return;
    co_await BuildCar();
    OnGarageOpened();
    Hub::ChangeScreen(ScreenType::Garage);
    if (!newUnlock) co_return;
    Hub::ChangeScreen(ScreenType::None);
    Hub::CurrentCarUnlocked();  // it shows itself
}

void GarageController::SetCarCoverActivity(bool isActive) {
    if (!carCover) return;
    carCover->Object().SetActive(isActive);
    if (!isActive) return;
    if (Level car = currentLevel->GetCurrentLevelData()) carCover->LieOver(car->CarType);
    if (carCoverMaterials.empty()) return;
    const size_t level = std::max(0, currentLevel->GetCurrentLevelID());
    const MaterialAsset* material = carCoverMaterials[level % carCoverMaterials.size()];
    if (material) carCover->Need<ModelView>().OwnMaterial(0) = *material;
}
