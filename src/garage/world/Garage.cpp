/*
 * Ties the hub's events to the methods of a garage and moves the player's car between the road and
 * a stand. Next and previous both end in ChangeCarTo, which the derived garage defines.
 * InitializePlayerCar remembers where the car was, and OnGarageClosed puts it back from that.
 */
#include "garage/world/Garage.h"

#include "core/hub/events/Garages.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IPlayerCarBuilder.h"
#include "garage/world/StandingCar.h"
#include "platform/input/Input.h"

namespace Hub = Managers::EventManager;

void Garage::OnEnabled() {
    // These point to virtual methods, so an override in the derived garage is what runs.
    Listen(Hub::OnGarageOpened, &Garage::OnGarageOpened);
    Listen(Hub::OnGarageClosed, &Garage::OnGarageClosed);
    Listen(Hub::ChangeToNextCar, &Garage::ChangeToNextCar);
    Listen(Hub::ChangeToPreviousCar, &Garage::ChangeToPreviousCar);
    Listen(Hub::ChangeCarTo, &Garage::ChangeCarTo);
    Listen(Hub::ChangeCarToUnlock, &Garage::ChangeCarToUnlock);
    Listen(Hub::CurrentCarUnlocked, &Garage::CurrentCarUnlocked);
    Listen(Hub::CreateNewPlayerCarToUnlock, &Garage::CreateNewPlayerCarToUnlock);
}

void Garage::OnGarageOpened() { Input::SetMultiTouch(false); }

void Garage::ChangeToNextCar() { ChangeCarTo(currentLevel->GetNextLevelData()); }
void Garage::ChangeToPreviousCar() { ChangeCarTo(currentLevel->GetPreviousLevelData()); }

void Garage::SelectLevel(Level target) {
    Hub::ResetPreviews();
    // Null means there is no level to go to, and the current one stays.
    if (target) currentLevel->SetCurrentLevelData(*target, currentLevel->GetCurrentLevelData());
    Hub::LoadParameterAssets();
}

Task<> Garage::BuildCar() {
    // CurrentCarUnlocked may run during the wait and finds null here, hence its check.
    _playerCar = nullptr;
    _playerCar = co_await playerCarBuilder->BuildCarAsObject(Lifetime());
}

void Garage::CurrentCarUnlocked() {
    // Also tells a StageForUnlock that is still waiting to show its car and open no unlock screen.
    _isStaging = false;
    if (_playerCar) _playerCar->SetActive(true);
}

void Garage::InitializePlayerCar(GarageCarPoint& stand) {
    _playerCar = carContext->Car;
    if (!_playerCar) return;
    // Read before Place moves the car.
    _playerLocalPositionTemp = _playerCar->transform.LocalPosition();
    StandingCar::Place(*_playerCar, &stand.CarPoint());
}

void Garage::OnGarageClosed() {
    Input::SetMultiTouch(true);
    // Midnight takes the player home from a weekend's next car, too, while it waits under its cover.
    Hub::GarageOpenedForUnlock = Hub::GarageScreenOpenedForUnlock = false;
    if (!_playerCar || !carContext->CarHolder) return;
    // A car that was staged but not unlocked is still hidden.
    _playerCar->SetActive(true);
    glm::vec3 position = _playerLocalPositionTemp;
    position.z = gameSettings->GetCarPivotPos();
    StandingCar::Place(*_playerCar, carContext->CarHolder, position);
}
