/*
 * Fades a canvas group in and out as SetAreaInfoDisplayVisibility asks. SetVisibility drops
 * repeated wishes and starts either FadeIn, which no token stops, or FadeOutDelayed, which lets a
 * running fade-in finish and then waits another second. A new wish, a lock or disabling the
 * component cancels a pending fade-out through _fadeOut. A lock also ends the loop in Fade, so
 * that nothing overwrites its full alpha.
 */
#include <algorithm>
#include <optional>

#include "core/hub/events/Hall.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"
#include "platform/ui/CanvasGroup.h"

/// Words in the hall that fade in while the player may have time to read them.
class AreaInfoDisplay final : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    FIELDS(canvasGroup)

    /// Keeps them in sight, whatever the player does.
    void SetLocked(bool locked);

private:
    static constexpr float fadeSeconds = 0.25f, secondsToStay = 1;

    void OnEnabled() override {
        Listen(Managers::EventManager::SetAreaInfoDisplayVisibility, &AreaInfoDisplay::SetVisibility);
    }
    void OnDisabled() override { _fadeOut.Cancel(); }

    void SetVisibility(bool visible);
    Task<> FadeIn();
    Task<> FadeOutDelayed(CancelToken token);
    Task<> Fade(float target, CancelToken token);

    CancelSource _fadeOut;
    bool _isFadingIn = false, _isLocked = false;
    std::optional<bool> _currentVisibility;
};
REGISTER(AreaInfoDisplay)
CALLABLE(AreaInfoDisplay, SetLocked)  // spare

void AreaInfoDisplay::SetLocked(bool locked) {
    _isLocked = locked;
    _fadeOut.Cancel();
    if (locked) return canvasGroup->SetAlpha(1);
    // Wishes made during the lock were dropped, so the one from before it counts, or hidden if
    // there was none. Emptying _currentVisibility keeps SetVisibility from taking it for a repeat.
    SetVisibility(std::exchange(_currentVisibility, std::nullopt).value_or(false));
}

void AreaInfoDisplay::SetVisibility(bool visible) {
    // WalkingStick sends its wish frame after frame. Without the second test each repeat would
    // start the wait before the fade-out again.
    if (_isLocked || _currentVisibility == visible) return;
    _currentVisibility = visible;
    _fadeOut.Renew();
    if (visible) {
        FadeIn().Forget();
    } else {
        FadeOutDelayed(_fadeOut.Token()).Forget();
    }
}

Task<> AreaInfoDisplay::FadeIn() {
    _isFadingIn = true;
    co_await Fade(1, {});
    _isFadingIn = false;
}

Task<> AreaInfoDisplay::FadeOutDelayed(CancelToken token) {
    while (_isFadingIn) co_await NextFrame(token);
    co_await Seconds(secondsToStay, token);
    co_await Fade(0, token);
}

Task<> AreaInfoDisplay::Fade(float target, CancelToken token) {
    // Starts from the present alpha, so a fade-out broken off at 0.6 does not jump: halfway back
    // to 1 it stands at 0.8.
    const float start = canvasGroup->Alpha();
    for (float elapsed = 0; elapsed < fadeSeconds && !_isLocked; elapsed += Clock::Delta()) {
        canvasGroup->SetAlpha(start + (target - start) * elapsed / fadeSeconds);
        co_await NextFrame(token);
    }
    // The loop ends without having drawn the last step, so the exact target is set here.
    if (!_isLocked) canvasGroup->SetAlpha(target);
}
