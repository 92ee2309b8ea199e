#pragma once
#include "hall/buttons/GarageWorldButtonBase.h"
#include "hall/walking/Interaction.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

class CityDataHolderSO;
class DriverController;
namespace Interfaces {
class ICurrentLevelProvider;
}

namespace ArcadeGarage::Interactables {

/// A door in the hall that leads to another part of it, for who walks into it or taps it.
class GarageDoorArea : public UI::Arcade::Interaction::GarageWorldButtonBase, public IInteractable {
public:
    Ref<DriverController> driver;
    Ref<SceneObject> arrival;  // where he comes out
    FIELDS_AFTER(GarageWorldButtonBase, driver, arrival)

    void InteractionAction(InteractionType /*interactionType*/) override { PassThrough(); }

protected:
    virtual void PassThrough() = 0;
    void OnCarSelectButtonClicked() override { PassThrough(); }
    /// Behind a cover. The hall is set up anew.
    Task<> MoveOn();
    bool IsMoving() const { return _isMoving; }

private:
    bool _isMoving = false;
};

/// May cost wrenches, once.
class NextGarageTriggerArea : public GarageDoorArea, public IUnlockable {
public:
    int nextGarageID = 1;  // the first is always open
    Ref<Label> priceText2;
    Ref<SceneObject> priceDisplayArea2;
    Ref<Image> buttonImage;
    Sprite buttonActiveSprite, buttonInactiveSprite;
    FIELDS_AFTER(GarageDoorArea, nextGarageID, priceText2, priceDisplayArea2, buttonImage, buttonActiveSprite,
                 buttonInactiveSprite)

    void Initialize();
    bool CanUnlock() override;

private:
    void OnEnabled() override;
    void OnCarSelectButtonClicked() override;
    void PassThrough() override;
    Task<> Unlock();
    void UpdateVisuals();

    Inject<CityDataHolderSO> cityDataHolder{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    double _unlockCost = 0;
    bool _nextGarageUnlocked = false;
};

/// Leads back, for nothing.
class PreviousGarageTriggerArea : public GarageDoorArea {
    void PassThrough() override { MoveOn().Forget(); }
};

}  // namespace ArcadeGarage::Interactables
