/*
 * Turns one finger's drag into a push per frame: a press sets the starting point, later frames
 * measure the whole way from it, and the difference from the frame before goes to InputVector.
 */
#include "garage/world/GarageInputManager.h"

#include "core/screens/PointerUtility.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/objects/SceneObject.h"

REGISTER(GarageInputManager)

void GarageInputManager::EndDrag() {
    isDragging = false;
    _direction = InputVector = {};
}

void GarageInputManager::OnFrame() {
    if (Input::Touches().size() > 1) return EndDrag();
    if (Input::MouseDown()) {
        const SceneObject* widget = PointerUtility::GetUIObjectUnderPointer();
        if (widget && widget->layer != throughLayer) return;
        isDragging = true;
        _touchPosition = Input::MousePosition();
    } else if (Input::MouseUp() || !isDragging) {
        return EndDrag();
    }
    // With a multiplier of 80 and a shorter side of 1000 pixels, 100 pixels from the start give 8;
    // if the last frame gave 6, InputVector is 2.
    const glm::vec2 last = std::exchange(_direction, (Input::MousePosition() - _touchPosition) *
                                                         (_directionMultiplier / Input::ShorterSide()));
    InputVector = _direction - last;
}
