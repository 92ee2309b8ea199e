/*
 * Raises OnTap for a click that follows its press quickly enough, then stops listening until
 * SetInteractable(true). Both times are unscaled, so a paused or slowed game does not stretch a
 * tap.
 */
#include "hall/buttons/TapOnlyButtonHandler.h"

#include "core/hub/events/Garages.h"
#include "platform/data/Registry.h"
#include "platform/time/Clock.h"

REGISTER(TapOnlyButtonHandler)

void TapOnlyButtonHandler::SetInteractable(bool state) {
    // Without an image nothing changes, and _isInteractable stays true.
    if (_image) _isInteractable = _image->raycastTarget = state;
}

void TapOnlyButtonHandler::OnPointerDown(const PointerEvent& /*event*/) {
    if (_isInteractable) _pointerDownTime = Clock::UnscaledTime();
}

void TapOnlyButtonHandler::OnPointerClick(const PointerEvent& /*event*/) {
    if (Managers::EventManager::IsGarageTutorialRunning || !_isInteractable) return;
    // At 0.2 seconds, a press at 5.0 and a click at 5.15 make a tap, but a click at 5.3 does not.
    if (Clock::UnscaledTime() - _pointerDownTime > MaxTapDuration) return;
    OnTap();
    SetInteractable(false);
}
