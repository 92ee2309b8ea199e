/*
 * Shows and hides a message box by scaling it, as the hub's event asks. One tween field holds
 * whichever animation was started last, and it is killed before a new one starts, so that showing
 * and hiding don't work against each other.
 */
#include "core/hub/events/Garages.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

/// What stands above the driver's head when he can't have something yet.
class DriveUIController final : public Component {
public:
    Ref<SceneObject> _messageBoxParent;
    FIELDS(_messageBoxParent)

private:
    void OnEnabled() override {
        Listen(Managers::EventManager::SetDriveInfoMessageActivity,
               &DriveUIController::SetDriverInfoMessageActivity);
    }
    void OnStarted() override {
        _messageBoxTween.Kill();
        _messageBoxParent->transform.SetLocalScale(0);
        _messageBoxParent->SetActive(false);
    }
    void OnDisabled() override { _messageBoxTween.Kill(); }
    void SetDriverInfoMessageActivity(bool isActive) { isActive ? ShowInfoMessage() : HideInfoMessage(); }
    void ShowInfoMessage() {
        // A hide still running would otherwise switch the box off at its end, after it was shown
        // again.
        _messageBoxTween.Kill();
        _messageBoxParent->SetActive(true);
        _messageBoxParent->transform.SetLocalScale(0);
        _messageBoxTween = Tween::Scale(_messageBoxParent, 1.28255f, 0.2f);
    }
    void HideInfoMessage() {
        _messageBoxTween.Kill();
        // The box stays active for the 0.2 seconds, or the shrinking wouldn't be seen.
        _messageBoxTween = Tween::Scale(_messageBoxParent, 0, 0.2f).OnComplete(_messageBoxParent, [this] {
            _messageBoxParent->SetActive(false);
        });
    }

    Tween _messageBoxTween;
};
REGISTER(DriveUIController)
