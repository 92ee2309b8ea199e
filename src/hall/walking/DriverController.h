#pragma once
#include "platform/objects/Component.h"

/// The driver on his feet, by whom the places of the hall know him.
class DriverController : public Component {
public:
    Ref<SceneObject> tutorialStartPoint;  // where he comes in
    Ref<SceneObject> figure;              // hidden while he would stand in the picture
    FIELDS(tutorialStartPoint, figure)

    Ref<SceneObject> arrival;  // where he comes in next, once

    /// Beside his car. Where there is none yet, he comes in at the door.
    void InitializeDriver(bool allSlotsAreLocked);
    void SetTransformTo(const SceneObject& target);
};
