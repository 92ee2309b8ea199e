#pragma once
#include "platform/objects/Component.h"

namespace Mechanic::Traffic {

/// Tells of a car in the traffic what others must know to pass it.
class NpcIdentifier : public Component {
public:
    bool isLongVehicle = false;
    float npcLength = 5;  // metres
    FIELDS(isLongVehicle, npcLength)
};

}  // namespace Mechanic::Traffic
