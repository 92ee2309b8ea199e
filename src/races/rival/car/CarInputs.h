#pragma once
#include <glm/vec2.hpp>

#include "platform/objects/Component.h"

namespace RaceMechanics::Scripts::Car {

namespace Actors {
class AIDriver;
}

namespace Input {

/// How a race car is steered: by a finger, or by somebody who acts as if he had one.
class CarInputBase : public Component {
public:
    glm::vec2 InputVector{0};  ///< How far the finger has moved in this frame, as `InputManager` tells.
    bool TouchDown = false, TouchUp = false, Touching = false;

    void SetInputs(float x, float y, bool down, bool up, bool touching) {
        InputVector = {x, y};
        TouchDown = down;
        TouchUp = up;
        Touching = touching;
    }
};

class PlayerCarInput : public CarInputBase {
    void OnFrame() override;
};

/// What the `AIDriver` on the same object wants.
class AICarInput : public CarInputBase {
    void OnCreated() override;
    void OnFrame() override;
    Ref<Actors::AIDriver> _driver;
};

}  // namespace Input
}  // namespace RaceMechanics::Scripts::Car
