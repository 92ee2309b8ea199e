#pragma once
#include "platform/objects/Ref.h"
#include "platform/objects/SceneObject.h"

/// While one of them lives, nothing on the screen takes a touch: an answer is on its way.
class TouchShield {
public:
    TouchShield();
    ~TouchShield();
    TouchShield(const TouchShield&) = delete;

private:
    Ref<SceneObject> cover;
};
