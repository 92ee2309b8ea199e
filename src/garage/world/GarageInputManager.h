#pragma once
#include <glm/vec2.hpp>

#include "platform/objects/Component.h"

/// How a single finger turns the garage's camera.
class GarageInputManager : public Component {
public:
    float _directionMultiplier = 80;  // of a drag as long as the screen's shorter side
    FIELDS(_directionMultiplier)

    glm::vec2 InputVector{0};  // what the finger moved in the last frame

private:
    void OnFrame() override;
    void OnDisabled() override { EndDrag(); }
    void EndDrag();

    /// Widgets of this layer let a drag through.
    static constexpr int throughLayer = 15;
    bool isDragging = false;
    glm::vec2 _touchPosition{0}, _direction{0};
};
