#include "core/hub/EventManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/interfaces/IPlayerCarBuilder.h"
#include "core/vocabulary/Screens.h"
#include "driving/ICarContext.h"
#include "garage/world/GarageCameraController.h"
#include "platform/data/Registry.h"
#include "platform/drawing/MaterialAsset.h"
#include "platform/drawing/ModelView.h"
#include "platform/input/Input.h"
#include "platform/log/Log.h"

using Managers::EventManager;

/// The main garage. It takes the car from the road to its stand and back, and shows the other cars: those
/// that are locked under a cover.
class GarageController final : public Component {
public:
    Ref<GarageCarPoint> playerCarPoint;
    Ref<GarageCameraController> garageCamera;
    Ref<SceneObject> carCover;
    std::vector<AssetRef<MaterialAsset>> carCoverMaterials;  // by level, again and again
    FIELDS(playerCarPoint, garageCamera, carCover, carCoverMaterials)

private:
    using Level = const LevelData*;

    void OnEnabled() override;
    void OnGarageOpened();
    void OnGarageClosed();
    void OnGarageOpenedForNewDivision() { ReCreatePlayerCar(false).Forget(); }
    void NewGarageUnlockedYet() { ReCreatePlayerCar(true).Forget(); }
    void ChangeToNextCar() { ChangeCarTo(levelDatabase->GetNextLevelData()); }
    void ChangeToPreviousCar() { ChangeCarTo(levelDatabase->GetPreviousLevelData()); }
    void ChangeCarTo(Level level) { Change(level).Forget(); }
    void ChangeCarToUnlock();
    void CustomerGarageChangeCarToUnlock();
    void CreateNewPlayerCarToUnlock() { BuildToUnlock().Forget(); }
    void CurrentCarUnlocked();

    Task<> Change(Level target);
    Task<> StageForUnlock();
    Task<> BuildToUnlock();
    Task<> ReCreatePlayerCar(bool newUnlock);
    /// The current car takes the place of the one that stands here.
    Task<> BuildCar();
    void SelectLevel(Level target);
    void InitializePlayerCar();
    static void SetCarTransform(SceneObject& car, SceneObject* parent, glm::vec3 position);
    void SetCarCoverActivity(bool isActive);

    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::IPlayerCarBuilder> playerCarBuilder{this};
    Inject<Mechanic::Car::ICarContext> carContext{this, "Player"};
    Ref<SceneObject> _playerCar;
    glm::vec3 _playerLocalPositionTemp{0};  // on the road
    bool _isCreatingNewCar = false;
};
REGISTER(GarageController)

void GarageController::OnEnabled() {
    Listen(EventManager::OnGarageOpened, &GarageController::OnGarageOpened);
    Listen(EventManager::OnGarageClosed, &GarageController::OnGarageClosed);
    Listen(EventManager::OnGarageOpenedForNewDivision, &GarageController::OnGarageOpenedForNewDivision);
    Listen(EventManager::NewGarageUnlockedYet, &GarageController::NewGarageUnlockedYet);
    Listen(EventManager::ChangeToNextCar, &GarageController::ChangeToNextCar);
    Listen(EventManager::ChangeToPreviousCar, &GarageController::ChangeToPreviousCar);
    Listen(EventManager::ChangeCarTo, &GarageController::ChangeCarTo);
    Listen(EventManager::ChangeCarToUnlock, &GarageController::ChangeCarToUnlock);
    Listen(EventManager::CurrentCarUnlocked, &GarageController::CurrentCarUnlocked);
    Listen(EventManager::CustomerGarageChangeCarToUnlock, &GarageController::CustomerGarageChangeCarToUnlock);
    Listen(EventManager::CreateNewPlayerCarToUnlock, &GarageController::CreateNewPlayerCarToUnlock);
}

void GarageController::OnGarageOpened() {
    Input::SetMultiTouch(false);
    InitializePlayerCar();
    garageCamera->Initialize(*playerCarPoint, false);
}

void GarageController::OnGarageClosed() {
    Input::SetMultiTouch(true);
    SetCarCoverActivity(false);
    if (!_playerCar || !carContext->CarHolder) return;
    _playerCar->SetActive(true);
    glm::vec3 position = _playerLocalPositionTemp;
    position.z = gameSettings->GetCarPivotPos();
    SetCarTransform(*_playerCar, carContext->CarHolder, position);
}

void GarageController::InitializePlayerCar() {
    _playerCar = carContext->Car;
    if (!_playerCar) return;
    _playerLocalPositionTemp = _playerCar->transform.LocalPosition();
    SetCarTransform(*_playerCar, &playerCarPoint->CarPoint(), {});
}

void GarageController::SetCarTransform(SceneObject& car, SceneObject* parent, glm::vec3 position) {
    car.SetParent(parent, false);
    car.transform.SetLocalPosition(position);
    car.transform.SetLocalRotation({1, 0, 0, 0});
    if (SceneObject* body = car.Find("Body")) body->transform.SetLocalRotation({1, 0, 0, 0});
}

void GarageController::SelectLevel(Level target) {
    if (target) levelDatabase->SetCurrentLevelData(*target, levelDatabase->GetCurrentLevelData());
    EventManager::LoadParameterAssets();
}

Task<> GarageController::BuildCar() {
    _playerCar = nullptr;
    _playerCar = co_await playerCarBuilder->BuildCarAsObject(Lifetime());
}

Task<> GarageController::Change(Level target) {
    if (std::exchange(_isCreatingNewCar, true)) co_return;
    EventManager::ResetPreviews();
    SelectLevel(target);
    const bool isLocked = levelDatabase->IsCurrentLevelLocked();
    SetCarCoverActivity(isLocked);
    if (isLocked) {
        if (_playerCar) _playerCar->SetActive(false);
    } else {
        try {
            co_await BuildCar();
            InitializePlayerCar();
        } catch (const std::exception& error) {  // the next car may be better
            Log::Error("The car can't be shown: {}", error.what());
        }
    }
    _isCreatingNewCar = false;
    EventManager::ChangeScreen(ScreenType::Garage);
}

void GarageController::ChangeCarToUnlock() {
    EventManager::ResetPreviews();
    SelectLevel(levelDatabase->GetNextLevelData());
    StageForUnlock().Forget();
}

void GarageController::CustomerGarageChangeCarToUnlock() {
    EventManager::ResetPreviews();
    levelDatabase->ChangeToNextCustomerGarageLevel();
    EventManager::LoadParameterAssets();
    StageForUnlock().Forget();
}

/// The new car waits under its cover.
Task<> GarageController::StageForUnlock() {
    SetCarCoverActivity(true);
    co_await BuildCar();
    InitializePlayerCar();
    if (_playerCar) _playerCar->SetActive(false);
    EventManager::GarageOpenedForUnlock = true;
    EventManager::ChangeScreen(ScreenType::Garage);
}

void GarageController::CurrentCarUnlocked() {
    if (_playerCar) _playerCar->SetActive(true);
    SetCarCoverActivity(false);
}

Task<> GarageController::BuildToUnlock() {
    EventManager::ResetPreviews();
    EventManager::LoadParameterAssets();
    co_await BuildCar();
    InitializePlayerCar();
    CurrentCarUnlocked();
}

Task<> GarageController::ReCreatePlayerCar(bool newUnlock) {
    if (!_playerCar) co_return;
    co_await BuildCar();
    OnGarageOpened();
    EventManager::ChangeScreen(ScreenType::Garage);
    if (newUnlock) EventManager::ChangeScreen(ScreenType::None);
}

void GarageController::SetCarCoverActivity(bool isActive) {
    if (!carCover) return;
    carCover->SetActive(isActive);
    if (!isActive || carCoverMaterials.empty()) return;
    const size_t level = std::max(0, levelDatabase->GetRealLevelID());
    const MaterialAsset* material = carCoverMaterials[level % carCoverMaterials.size()];
    auto* view = carCover->GetComponentInChildren<ModelView>(true);
    if (material && view) view->OwnMaterial(0) = *material;
}
