#pragma once
#include "platform/objects/Component.h"

/// Lies at the driver's feet and points to where something waits for him.
class GuideArrowController : public Component {
public:
    Ref<SceneObject> Target;
    Ref<SceneObject> source;  // the driver
    float rotationLerpSpeed = 5;
    Ref<SceneObject> arrowModel;
    float hideDistanceThreshold = 2;  // metres
    FIELDS(Target, source, rotationLerpSpeed, arrowModel, hideDistanceThreshold)

    /// None hides it.
    void PointTo(SceneObject* target);

private:
    void OnLateFrame() override;
};
