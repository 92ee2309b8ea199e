#pragma once
#include "core/vocabulary/Driving.h"
#include "driving/Forward.h"
#include "platform/objects/Component.h"

namespace Mechanic::Traffic {

/// The side of the player's car.
ENUM(WayType, Front, Back)

/// A place in the traffic that drives along the road in one lane, with a car on it or without.
class TrafficSlot : public Component {
public:
    LaneType GetLaneType() const;
    double GetAbsolutePosition() const;
    int GetLoopId() const;
    double GetTotalDistanceTravelled() const;
    bool IsLongVehicle() const;
    float GetNpcLength() const;

    bool IsNpcSlot = false;  // a car is on it or on its way there
};

}  // namespace Mechanic::Traffic
