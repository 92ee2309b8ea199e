#pragma once
#include "core/vocabulary/Driving.h"
#include "driving/Forward.h"
#include "platform/objects/Component.h"

namespace Interfaces {
class INpcSpawnerProvider;
}

namespace Mechanic::Traffic {

class NpcIdentifier;

/// The side of the player's car.
ENUM(WayType, Front, Back)

/// A place in the traffic that drives along the road in one lane, with a car on it or without. Places on the
/// road are told as total distances, laps included, so that the seam of the road needs no care.
class TrafficSlot : public Component {
public:
    static TrafficSlot& TakeFromPool(SceneObject& parent);
    void ReturnToPool();

    /// Joins its side of the road, beyond the slot that is farthest from the player's car.
    void Initialize(WayType way, bool first);
    /// Takes the road and the speed of the traffic as they are now.
    void InitializePath();
    /// Goes one slot's distance beyond a place, half of that if it is the first on its side.
    void ConfigureDistance(double from, WayType way, bool first = false);

    void SetTotalDistanceTravelled(double distance);
    double GetTotalDistanceTravelled() const;
    double GetAbsolutePosition() const;
    int GetLoopId() const;
    void SetLaneType(LaneType lane);
    LaneType GetLaneType() const;
    /// One frame's step.
    void PathUpdate();
    /// Until it joins its side anew.
    void SetSpeed(float kmh);
    float GetSpeedKmh() const;  // spare
    float GetSpeedMs() const;   // spare

    void SpawnNpcAtSlot(bool allowLongVehicle);
    void RemoveNpcFromSlot();
    /// Whether it carries a car.
    bool IsNpcSlot() const { return _slotCar; }
    bool IsLongVehicle() const;
    /// In metres, also when there is none.
    float GetNpcLength() const;

    int slotIndex = 0;      // of its lane in the pattern
    bool overtake = false;  // whether the player's car has passed it; counts only between the slots ahead

private:
    Inject<Interfaces::ITrafficSettingsProvider> trafficSettings{this};
    Inject<Interfaces::INpcSpawnerProvider> npcSpawner{this};
    Inject<GenericParameter<float>> targetSpeed{this, "TargetSpeed"};

    Ref<Path::PathFollower> _pathFollower;  // on the same object
    Ref<SceneObject> _slotCar;
    Ref<NpcIdentifier> _npcIdentifier;  // of that car
};

}  // namespace Mechanic::Traffic
