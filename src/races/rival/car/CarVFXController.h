#pragma once
#include "platform/drawing/ParticleSystem.h"

namespace RaceMechanics::Scripts::Car {

/// What a crash and a hard landing look like.
class CarVFXController : public Component {
public:
    Ref<ParticleSystem> sparks;
    Ref<SceneObject> crashFire;
    Ref<ParticleSystem> explosion;
    FIELDS(sparks, crashFire, explosion)

    void SetCrashFireActivity(bool state) const;
    void EnableSparks() const;
};

}  // namespace RaceMechanics::Scripts::Car
