#pragma once
#include <glm/vec3.hpp>

#include "driving/ICarContext.h"
#include "garage/world/GarageCameraController.h"
#include "platform/tasks/Task.h"

namespace Interfaces {
class ICarModificationProvider;
class IGameSettingsProvider;
class ICurrentLevelProvider;
class ICustomerGarageDataProvider;
class IPlayerCarBuilder;
}  // namespace Interfaces

/// What all garages have in common: they take the player's car from the road to a stand and back, and show
/// another when the screens ask for it. The car that is shown is that of the current level.
class Garage : public Component {
public:
    Ref<GarageCameraController> garageCamera;
    FIELDS(garageCamera)

protected:
    using Level = const LevelData*;

    void OnEnabled() override;

    virtual void OnGarageOpened();
    /// The player's car goes back to the road.
    virtual void OnGarageClosed();
    virtual void ChangeCarTo(Level level) = 0;
    /// Gets the next car ready, which the player may unlock now.
    virtual void ChangeCarToUnlock() = 0;
    /// Reveals it.
    virtual void CurrentCarUnlocked();
    /// The current level was locked when it was chosen, and isn't any more.
    virtual void CreateNewPlayerCarToUnlock() = 0;

    void SelectLevel(Level target);
    /// The current level's car takes the place of the player's one. Until it is there, there is none.
    Task<> BuildCar();
    void InitializePlayerCar(GarageCarPoint& stand);

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Ref<SceneObject> _playerCar;
    bool _isStaging = false;  // the next car is on its way, and still locked

private:
    void ChangeToNextCar();
    void ChangeToPreviousCar();

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::IPlayerCarBuilder> playerCarBuilder{this};
    Inject<Mechanic::Car::ICarContext> carContext{this, "Player"};
    glm::vec3 _playerLocalPositionTemp{0};  // on the road
};
