#pragma once
#include "platform/objects/Component.h"

ENUM(Surroundings, None, Room, Garage, Hall, Tunnel, City, Forest, Mountains)

/// Lets all sounds echo as they do in some surroundings while the listener is near.
class ReverbZone : public Component {
public:
    Surroundings surroundings = Surroundings::Room;
    float minDistance = 10;  // metres within which the echo is at its strongest
    float maxDistance = 15;  // and where it ends
    FIELDS(surroundings, minDistance, maxDistance)

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
