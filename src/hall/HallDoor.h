#pragma once
#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class ArcadeGarageCarPoint;
struct LevelData;
namespace Interfaces {
class ICurrentLevelProvider;
class ICustomerGarageDataProvider;
class IPlayerCarBuilder;
}  // namespace Interfaces

/// The way from the player's garage into the hall where all his own cars stand, and from there back to the
/// road. The garage would take the car as well, so it goes meanwhile. His customer's car waits outside.
class HallDoor : public Component {
public:
    void Enter();
    /// With the current car.
    void Leave();
    /// As he came.
    void GoBack();

private:
    void OnEnabled() override;
    Task<> Open();
    void Close();
    void EndRace();
    void ShowCar(ArcadeGarageCarPoint* point);

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<Interfaces::IPlayerCarBuilder> playerCarBuilder{this};
    Inject<GenericParameter<bool>> racesFromCustomerGarage{this, "RacesFromCustomerGarage"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Ref<const LevelData> _carBefore;  // his own, when he came from a customer's
    bool _isOpening = false;
};
