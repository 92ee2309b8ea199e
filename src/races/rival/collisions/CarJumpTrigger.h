#pragma once
#include <vector>

#include "platform/objects/Component.h"
#include "races/rival/collisions/Touchable.h"

class Random;

namespace RaceMechanics::Scripts::Car {

/// Where the road changes its height: whoever drives through it jumps there.
class CarJumpTrigger : public Component, public Interfaces::IInteractable {
public:
    std::vector<Ref<SceneObject>> rampModels;  // one of them shows where it goes up
    FIELDS(rampModels)

    /// `height` is that of the road behind it, `animate` says that it is higher than before.
    void Initialize(float height, bool animate);
    void Interact(CarCollisionBase& collision) override;

private:
    Inject<Random> random{this};
    float _jumpHeight = 0;
    bool _animate = true;
};

}  // namespace RaceMechanics::Scripts::Car
