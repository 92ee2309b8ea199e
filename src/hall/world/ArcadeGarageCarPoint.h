#pragma once
#include "core/parameters/GenericParameter.h"
#include "driving/ICarContext.h"
#include "garage/world/CarCover.h"
#include "garage/world/GarageCarPoint.h"
#include "hall/walking/Interaction.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Label.h"

class CityDataHolderSO;
class GarageArea;
class UnlockCarSlotArea;
namespace Interfaces {
class ICarModificationProvider;
class ICurrentLevelProvider;
class ILevelRewardsProvider;
class IPlayerCarBuilder;
}  // namespace Interfaces

/// The stand of one level's car in the hall. That of the current level takes the car from the road, the
/// others show copies. Until the player has a car, a cover stands for it, and once it is its turn, a panel
/// tells what unlocks it.
class ArcadeGarageCarPoint : public Component,
                             public IInteractable,
                             public ITriggerEnter,
                             public ITriggerExit,
                             public IUnlockable,
                             public IInfoMessageDisplayer {
public:
    Ref<SceneObject> carPlatform;   // what shows around the player's cars
    Ref<CarCover> carCover;         // stands for those to come
    Ref<GarageCarPoint> carHolder;  // tells the camera how to go around it
    Ref<SceneObject> questNotification;
    Ref<Label> carNameText;
    bool oppositeDoor = false;  // the car comes from behind, else from ahead
    Ref<SceneObject> FocusPoint;
    float ZoomAmount = 10;
    Ref<SceneObject> PlayerStandPoint;
    Ref<SceneObject> CarSelectionHighlight;
    Ref<SceneObject> UIInteractionArea;
    Ref<UnlockCarSlotArea> UnlockAreaUI;
    Ref<ArcadeGarageCarPoint> unlockDependentPoint;  // has to be tuned first
    FIELDS(carPlatform, carCover, carHolder, questNotification, carNameText, oppositeDoor, FocusPoint,
           ZoomAmount, PlayerStandPoint, CarSelectionHighlight, UIInteractionArea, UnlockAreaUI,
           unlockDependentPoint)

    const ::LevelData* LevelData = nullptr;  // while the hall is open
    int LevelID = 0;
    Ref<::GarageArea> GarageArea;

    /// In a new part of the hall the player's car is built anew.
    Task<> Initialize(bool isNewDivision);
    bool IsUnlocked() const;
    /// Whether the car before it is the player's, and tuned.
    bool IsNext() const;
    bool CanUnlock() override;
    /// Unlocks itself when nothing is missing.
    void CheckForUnlock();
    void Unlock();
    void UpdateVisuals();
    /// The player looks at its car.
    void Select();
    double GetUnlockCost() const { return _unlockCost; }
    SceneObject& CarPoint() const { return carHolder->Object(); }
    SceneObject* CarObject() const { return _car; }  // spare

    void InteractionAction(InteractionType interactionType) override;
    void OnEnter(InteractionType interactionType) override;
    void OnExit(InteractionType interactionType) override;
    void SetMessageActivity(bool isActive) override;

private:
    void OnEnabled() override;
    void OnDestroyed() override { StopDriveIn(); }
    void OnGarageClosed();

    bool IsCurrent() const;
    void InitializeCars();
    void TakePlayerCar();
    void RemoveBuiltCar();
    void MakeCurrent();
    void DriveIn();
    void StopDriveIn();
    void ShowQuest();
    void Choose(bool isChosen);

    Inject<CityDataHolderSO> cityDataHolder{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ILevelRewardsProvider> levelRewards{this};
    Inject<Interfaces::IPlayerCarBuilder> playerCarBuilder{this};
    Inject<GenericParameter<int>> carUnlockCount{this, "carUnlockCount"};
    Inject<GenericParameter<int>> carID{this, "carID"};
    Inject<Mechanic::Car::ICarContext> carContext{this, "Player"};
    bool _isUnlocked = false;
    double _unlockCost = 0;
    Ref<SceneObject> _car;
    bool _builtCar = false;                 // it is a copy, and not from the road
    glm::vec3 _playerLocalPositionTemp{0};  // on the road
    std::vector<Tween> _driveIn;
};
