#pragma once
#include "driving/Forward.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace Mechanic::Traffic {

/// Builds the traffic around the player's car, keeps its distances right while the car gets faster, and
/// clears it away.
class TrafficController : public Component {
public:
    Ref<DummyNpcController> dummyNpcController;
    FIELDS(dummyNpcController)

    /// For a new road. What goes wrong is logged: the game goes on with the traffic that there is.
    Task<> SpawnFirstTrafficSlots();
    /// Ends what still builds, and returns all cars.
    Task<> ClearAsync();

private:
    void OnEnabled() override;
    void OnFrame() override;
    void OnReachableTopSpeedChanged();
    void AddNpcToTraffic();

    Task<> Build(CancelToken token);
    Task<> SpawnTrafficSlots(WayType way, double fieldOfView, CancelToken token);
    TrafficSlot& CreateSingleTrafficSlot(WayType way, bool first);
    void CoverRoad();
    /// Whether the slots ahead stand about as far apart as they should. They come back there at the right
    /// distance anyway, so small differences are left to that, and no car in view moves.
    bool IsSpacingFine() const;
    Task<> Respace(CancelToken token);
    void ReturnSlotsBeyond(double end);
    void UpdateSpacing();
    double PlayerDistance() const;

    Inject<Car::ICarContext> carContext{this, "Player"};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::ITrafficSettingsProvider> trafficSettings{this};
    Inject<GenericParameter<float>> targetSpeed{this, "TargetSpeed"};

    CancelSource build;  // renewed by each clear
    Task<> respacing;
    bool requested = false;  // the speed has changed once more since that began
};

}  // namespace Mechanic::Traffic
