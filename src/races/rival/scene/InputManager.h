#pragma once
#include <glm/vec2.hpp>
#include <limits>

#include "core/util/Singleton.h"

struct Touch;

namespace RaceMechanics::Scripts::Managers {

/// The finger, as the race scene knows it.
class InputManager : public Extensions::Singleton<InputManager> {
public:
    float directionMultiplier = 4;  // of a drag as long as the shorter side
    float directionMagnitude = std::numeric_limits<float>::infinity();  // no drag counts for more
    float doubleTapMaxTime = 0.3f;                                      // seconds between the two
    FIELDS(directionMultiplier, directionMagnitude, doubleTapMaxTime)

    glm::vec2 InputVector{0};  ///< How far it has been dragged since the last frame.
    bool TouchDown = false, TouchUp = false, Touching = false;
    bool DoubleTap = false;  ///< For one frame.

    static glm::vec2 GetTouchPosition();  // pixels
    /// To the right, since the finger came down, as a share of the screen's shorter side.
    float Drag() const { return _direction.x / directionMultiplier; }
    static bool IsPointerOverUIObject();

private:
    void OnFrame() override;
    static const Touch* FindFinger();
    void CountTap();

    int _finger = 0;  // the one that steers
    glm::vec2 _touchPosition{0}, _direction{0};
    double _lastTapTime = -1;  // none yet
    float _doubleTapTimer = 0;
};

}  // namespace RaceMechanics::Scripts::Managers
