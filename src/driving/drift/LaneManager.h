#pragma once
#include "driving/CarPart.h"

class Random;

namespace Mechanic::Drift {

/// Chooses the lanes in which a car weaves past the traffic.
class LaneManager : public Car::CarPart {
public:
    /// At the start of the game, in the lane where the car stands.
    void Initialize();
    /// The car has come to its lane: on to the next.
    void UpdateProgressLane();

    /// Where a car goes from a lane, to which it came from another one, to pass a car in the lane `taken`.
    LaneType GetProgressLane(LaneType taken, LaneType lane, LaneType previous);

private:
    void Turn();

    Inject<Interfaces::ITrafficSettingsProvider> trafficSettings{this};
    Inject<Random> random{this};
    LaneType _previousLane{};
};

}  // namespace Mechanic::Drift
