#pragma once
#include <glm/vec3.hpp>

#include "platform/objects/Component.h"

struct LevelData;

/// The stand of a car in a garage, and how the camera may look at it.
class GarageCarPoint : public Component {
public:
    float MinY = 0, MaxY = 0;  // how far the camera goes around, in degrees; both 0: all around
    float MaxFOV = 80;
    float RotationSpeedY = 10;
    float DampingY = 3;
    float CameraLocalZPos = -6;
    Ref<SceneObject> TargetDeliverPoint;
    glm::vec3 DefaultPosition{0}, DefaultRotation{0};
    FIELDS(MinY, MaxY, MaxFOV, RotationSpeedY, DampingY, CameraLocalZPos, TargetDeliverPoint, DefaultPosition,
           DefaultRotation)

    const LevelData* LevelData = nullptr;  // whose car stands here, in the garage of an event

    SceneObject& CarPoint() const { return Object(); }
    // Where the stand is while cars are delivered, and else.
    void SetDeliverPosition();
    void SetDefaultPosition();
};
