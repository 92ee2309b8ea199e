/*
 * Runs one car's place in the hall: the car on it, its lock, its signs and what happens when the
 * driver comes by. The car is either one built here or, when the place's level is the current one,
 * the player's own, borrowed until the garage closes; _builtCar tells them apart. Initialize reads
 * LevelID and LevelData, so they have to be set before. Unlock opens the place, lets the car drive
 * in and makes it the player's, while hub events make the enabled places redraw themselves.
 */
#include "hall/world/ArcadeGarageCarPoint.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationLoader.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelRewardsProvider.h"
#include "core/interfaces/IPlayerCarBuilder.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Screens.h"
#include "driving/effects/WheelRotator.h"
#include "garage/CarUnlocks.h"
#include "garage/world/StandingCar.h"
#include "hall/buttons/UnlockCarSlotArea.h"
#include "hall/world/CityDataHolderSO.h"
#include "hall/world/GarageArea.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "quests/line/QuestData.h"

namespace Hub = Managers::EventManager;
using QuestSystem::QuestEventManager;

REGISTER(ArcadeGarageCarPoint)

void ArcadeGarageCarPoint::OnEnabled() {
    for (auto* event : {&Hub::NewCarSelected, &Hub::CarDeselected})
        Listen(*event, [this] { UpdateVisuals(); });
    for (auto* event :
         {&Hub::OnArcadeCustomizationPanelClosed, &Hub::OnArcadeTuningPanelClosed, &Hub::OnGarageAreaOpened})
        Listen(*event, &ArcadeGarageCarPoint::UpdateVisuals);
    Listen(Hub::GarageSlotUnlocked, [this] { UpdateVisuals(); });
    Listen(Hub::OnGarageClosed, &ArcadeGarageCarPoint::OnGarageClosed);
}

// Its car.

bool ArcadeGarageCarPoint::IsCurrent() const {
    return LevelData && LevelData == currentLevel->GetCurrentLevelData();
}

Task<> ArcadeGarageCarPoint::Initialize(bool isNewDivision) {
    // A drive-in stopped halfway leaves the holder off its place.
    CarPoint().transform.SetLocalPosition({0, 0, 0});
    if (isNewDivision) {
        StopDriveIn();
        RemoveBuiltCar();
        if (IsCurrent()) {
            co_await Seconds(0.1, Lifetime());
            // Has to finish before InitializeCars, where TakePlayerCar fetches the car from
            // carContext.
            co_await playerCarBuilder->BuildCarAsObject(Lifetime());
        }
    }
    carNameText->SetText(fmt::format("CAR {}", LevelID));
    _isUnlocked = IsUnlocked();
    _unlockCost = LevelData ? cityDataHolder->GetUnlockCost(*LevelData) : 0;
    UpdateVisuals();
    InitializeCars();
}

void ArcadeGarageCarPoint::InitializeCars() {
    if (!_isUnlocked || !LevelData) return;
    if (IsCurrent()) return TakePlayerCar();
    // Also builds one where the last car was the player's. A car built here stays and just gets
    // its looks loaded for the present level.
    if (!_builtCar || !_car) {
        _car = StandingCar::Build(*LevelData, CarPoint());
        _builtCar = _car != nullptr;
    } else if (auto* looks = _car->GetComponentInChildren<Interfaces::ICarModificationLoader>(true)) {
        looks->SetLevelData(LevelData);
        looks->Initialize();
    }
}

void ArcadeGarageCarPoint::TakePlayerCar() {
    StopDriveIn();
    RemoveBuiltCar();
    _car = carContext->Car;
    if (!_car) return;
    // Read before Place moves the car; OnGarageClosed puts it back there.
    _playerLocalPositionTemp = _car->transform.LocalPosition();
    StandingCar::Place(*_car, &CarPoint());
}

void ArcadeGarageCarPoint::RemoveBuiltCar() {
    // Destroys what was built here; the player's car is just let go of.
    if (std::exchange(_builtCar, false)) StandingCar::Destroy(_car);
    _car = nullptr;
}

void ArcadeGarageCarPoint::OnGarageClosed() {
    StopDriveIn();
    if (_car && !_builtCar && carContext->CarHolder)
        StandingCar::Place(*_car, carContext->CarHolder, _playerLocalPositionTemp);
    // A car built here stays for the next opening. With LevelData cleared below, IsCurrent is
    // false and InitializeCars does nothing until a level is set again.
    if (!_builtCar) _car = nullptr;
    LevelData = nullptr;
}

// Unlocking.

bool ArcadeGarageCarPoint::IsUnlocked() const { return cityDataHolder->IsSlotUnlocked(LevelID); }

// The place before must be open and its car fully tuned. A place with none before it is next at
// once, and missing level data in the one before counts as not tuned.
bool ArcadeGarageCarPoint::IsNext() const {
    const ArcadeGarageCarPoint* before = unlockDependentPoint;
    return !before || (before->IsUnlocked() && before->LevelData &&
                       carModification->IsAllTuningCompleted(*before->LevelData));
}

// Exactly the price is enough. CheckForUnlock asks for IsNext too, but not for wrenches.
bool ArcadeGarageCarPoint::CanUnlock() { return Hub::GetWrenchCount() >= _unlockCost && IsNext(); }

void ArcadeGarageCarPoint::CheckForUnlock() {
    if (!_isUnlocked && GarageArea && GarageArea->IsUnlocked() && IsNext()) Unlock();
}

// Checks nothing itself, so the callers have to. The stored slot and _isUnlocked change first,
// since the redraw, InitializeCars and the places that depend on this one read them. The car is
// set up before MakeCurrent, so that a level not yet current gets a car built here, and before
// DriveIn, which looks for its wheels.
void ArcadeGarageCarPoint::Unlock() {
    cityDataHolder->UnlockSlot(LevelID);
    _isUnlocked = true;
    UpdateVisuals();
    InitializeCars();
    Hub::GarageSlotUnlocked(this);
    DriveIn();
    MakeCurrent();
    carID->SetValue(LevelID);
    Hub::CachedLevelData = LevelData;
    Hub::LoadParameterAssets();
    Hub::NewCarSelected(LevelData);
    Hub::NewCarSelectedID(LevelID);
    Hub::CarUnlockedYet = true;
    CountCarUnlock(*carUnlockCount);
}

/// The new car is the player's everywhere, with all that its level gives.
void ArcadeGarageCarPoint::MakeCurrent() {
    // A level already unlocked isn't made current again, so its rewards aren't promised twice.
    if (!LevelData || currentLevel->IsLevelUnlocked(LevelID)) return;
    currentLevel->SetCurrentLevelData(*LevelData, currentLevel->GetCurrentLevelData());
    currentLevel->UnlockCurrentLevel();
    Hub::GiveLevelRewards = true;
    levelRewards->PromiseRewards();
}

void ArcadeGarageCarPoint::DriveIn() {
    constexpr float seconds = 2.5f, way = 6, turn = -720;
    StopDriveIn();
    SceneObject& holder = CarPoint();
    // The holder starts 6 units away, or at -6 for the opposite door, and reaches 0 in 2.5
    // seconds.
    holder.transform.SetLocalPosition({0, 0, oppositeDoor ? -way : way});
    _driveIn = {Tween::LocalPosition(holder, {0, 0, 0}, seconds)};
    std::vector<WheelRotator*> wheels = holder.GetComponentsInChildren<WheelRotator>();
    if (wheels.size() > 4) wheels.resize(4);
    for (WheelRotator* wheel : wheels) _driveIn.push_back(Tween::Turn(wheel, {1, 0, 0}, turn, seconds));
}

void ArcadeGarageCarPoint::StopDriveIn() {
    for (const Tween& tween : _driveIn) tween.Kill();
    _driveIn.clear();
}

// How it looks.

void ArcadeGarageCarPoint::UpdateVisuals() {
    UIInteractionArea->SetActive(_isUnlocked);
    carPlatform->SetActive(_isUnlocked);
    carCover->Object().SetActive(!_isUnlocked);
    if (!_isUnlocked && LevelData) carCover->LieOver(LevelData->CarType);
    ShowQuest();
    // Less strict than IsNext: the area shows once the place before is open, even if its car isn't
    // tuned yet and CanUnlock still refuses.
    const bool isReachable = GarageArea && GarageArea->IsUnlocked() &&
                             (!unlockDependentPoint || unlockDependentPoint->IsUnlocked());
    UnlockAreaUI->Object().SetActive(!_isUnlocked && isReachable);
    if (!_isUnlocked && isReachable) UnlockAreaUI->Initialize();
}

void ArcadeGarageCarPoint::ShowQuest() {
    // There is no quest to show unless the place is open, the quest group belongs to this car, the
    // hall was the recent main screen and the quest panel is on.
    const QuestSystem::QuestData* quest =
        _isUnlocked && QuestEventManager::GetCurrentGroupCarID() == LevelID &&
                Hub::RecentMainScreen == ScreenType::Hall && Hub::QuestPanelActivity
            ? QuestEventManager::GetCurrentQuest()
            : nullptr;
    questNotification->SetActive(quest && quest->progressType != ProgressType::RivalRaceWin);
}

// The driver comes by.

void ArcadeGarageCarPoint::Select() {
    Hub::OnCarSelectButtonClicked(this);
    Hub::FocusCameraOn(FocusPoint->transform.Position(), ZoomAmount);
    Hub::SelectedCarPoint = this;
}

// The drive button and the highlight change together, so OnExit can undo a choice with false.
void ArcadeGarageCarPoint::Choose(bool isChosen) {
    if (isChosen) {
        Hub::ActivateDriveButton(LevelData, LevelID);
    } else {
        Hub::DeactivateDriveButton();
    }
    CarSelectionHighlight->SetActive(isChosen);
}

void ArcadeGarageCarPoint::InteractionAction(InteractionType interactionType) {
    switch (interactionType) {
        case InteractionType::Customization:
            Hub::LoadParameterAssets();
            Hub::ChangeScreen(ScreenType::Garage);
            return CarSelectionHighlight->SetActive(false);
        case InteractionType::ChangeCar:
            return Choose(true);
        case InteractionType::UnlockSlot:
            return Unlock();
        case InteractionType::Race:
            Hub::LoadParameterAssets();
            Hub::ChangeScreen(ScreenType::RaceProgressPopup);
            return Hub::SetCurrentLevelDataForRace(LevelData);
        // None and ChestDrop have no action here, so a trigger set to them throws.
        default:
            throw std::invalid_argument("interactionType");
    }
}

void ArcadeGarageCarPoint::OnEnter(InteractionType interactionType) {
    if (interactionType == InteractionType::Customization) Hub::DeactivateDriveButton();
}

void ArcadeGarageCarPoint::OnExit(InteractionType interactionType) {
    // Brings back the drive button that OnEnter took away and the highlight that InteractionAction
    // switched off.
    if (interactionType == InteractionType::Customization) Choose(true);
    if (interactionType == InteractionType::ChangeCar) Choose(false);
}

void ArcadeGarageCarPoint::SetMessageActivity(bool isActive) { Hub::SetDriveInfoMessageActivity(isActive); }
