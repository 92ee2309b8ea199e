#pragma once
#include "driving/path/CarPathFollower.h"

namespace Events::Interface {
class ICurrentEventProvider;
}
namespace Interfaces {
class IFeatureDataProvider;
}

namespace Mechanic::Path {

/// Carries the player's car, and conducts the frame of all that drives with it.
class PlayerPathFollower : public CarPathFollower {
public:
    Ref<Traffic::DummyNpcController> dummyNpcController;
    FIELDS(dummyNpcController)

    PlayerPathFollower();
    void Initialize() override;

private:
    void OnEnabled() override;
    void OnFrame() override;
    void OnLateFrame() override;

    // The steps of a frame.
    void HandOverThrottle();
    void CountEventDistance();
    void LogAutopilot();

    bool IsMilestoneEvent() const;
    void OnInitialLane(LaneType lane);
    void OnThrottle(bool held);
    void OnAutopilot(bool on);
    void OnOvertake(Traffic::TrafficSlot* slot);

    Inject<Car::ICameraContext> cameraContext{this};
    Inject<Interfaces::ITrafficSettingsProvider> trafficSettings{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> releaseInputRequest{this, "ReleaseInputRequest"};
    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
    Inject<GenericParameter<float>> speedNormalization{this, "SpeedNormalization"};  // of what it can reach
    Inject<GenericParameter<double>> raceEventDistanceTravelled{this, "RaceEventDistanceTravelled"};

    // What the autopilot has done since its last line in the log.
    float _autoDriftExcessMetersAccum = 0;  // beyond idle speed
    int _autoDriftOvertakeWindowCount = 0;
};

}  // namespace Mechanic::Path
