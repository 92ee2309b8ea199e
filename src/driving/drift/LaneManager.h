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
    /// The next lane on a side. With `outOfLane` it may lie beside the road; when `forced` it does.
    static LaneType NpcPlayerSameLane(LaneType lane, bool left, bool outOfLane = false, bool forced = false);
    /// Any lane on that side but the one that is `taken`, or the first one of the road when there is none.
    /// From beside the road it is the farthest.
    LaneType GetEmptyLane(LaneType lane, LaneType taken, bool left, bool outOfLane = false,
                          bool forced = false);
    /// The nearer side of the road, beside its lanes. The car drifts there next.
    LaneType GetClosestLane();  // spare

private:
    void Turn();

    Inject<Interfaces::ITrafficSettingsProvider> trafficSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Random> random{this};
    LaneType _previousLane{};
};

}  // namespace Mechanic::Drift
