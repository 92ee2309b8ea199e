#pragma once
#include "platform/drawing/Camera.h"
#include "platform/objects/Component.h"

/// Sees the scene from where its object stands. Of those that run, the one with the highest priority shows,
/// and of equals the newest.
class CameraView : public Component {
public:
    float fieldOfView = 60;  ///< From top to bottom, in degrees.
    float nearest = 0.2f;
    float farthest = 1000;
    int priority = 0;
    FIELDS(fieldOfView, nearest, farthest, priority)

    /// None while no camera runs.
    static CameraView* Current();
    Camera AsCamera() const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
