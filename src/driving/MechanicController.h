#pragma once
#include "driving/ICarParameterProvider.h"
#include "platform/tasks/Task.h"

namespace Mechanic {

namespace Drift {
class DriftManager;
class HorizontalMovement;
class LaneManager;
}  // namespace Drift
namespace Engine {
class Engine;
}
namespace Target {
class CarTargetController;
}

/// Drives a car by its throttle. Held, the car gathers speed and weaves from target to target; let go, it
/// slows down and ends the move that it is in.
class MechanicController : public Component {
public:
    Ref<Drift::LaneManager> laneManager;
    Ref<Drift::HorizontalMovement> horizontalMovement;
    Ref<Drift::DriftManager> driftManager;
    Ref<Target::CarTargetController> carTargetController;
    Ref<Engine::Engine> engine;
    FIELDS(laneManager, horizontalMovement, driftManager, carTargetController, engine)

private:
    void OnEnabled() override;
    void StartGame();
    void ResetGame();
    void InjectParameters();
    void ResumeGame();
    void CalculateMaxSpeed();
    void OnThrottle(bool held);
    void OnShifting(bool shifting);
    void OnTopSpeedBoost(bool on);
    void OnAccelerationBoost(bool on);

    Task<> DriftProcess(CancelToken token);
    Task<> ReleaseProcess(CancelToken token);
    /// Until the car has come to its target and has the next.
    Task<> TargetReached(CancelToken token);
    void StartMove();
    /// Plans a change of speed over so many metres.
    void ChangeSpeed(float metres);

    Inject<GenericParameter<bool>> topSpeedBoost{this, "TopSpeedBoost"};
    Inject<GenericParameter<bool>> accelerationBoost{this, "AccelerationBoost"};
    Ref<Car::ICarParameterProvider> _carParameterProvider;
    CancelSource _cancellationToken;  // of the process that runs
    bool _initialized = false;
    bool _currentInputState = false;
    bool _releaseProcessBegin = false;  // it has slowed down since it last gathered speed
    bool _topSpeedBoostEnabled = false;
};

}  // namespace Mechanic
