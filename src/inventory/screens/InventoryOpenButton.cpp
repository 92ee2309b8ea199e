/*
 * Opens the driver's screen on the outfit tab and keeps a notification mark up to date. The mark
 * has two sources: a stored preference, and an autopilot upgrade that the player can pay for and
 * hasn't yet dismissed by opening the screen. It is worked out anew on enabling, on start, when
 * the inventory closes, on a notification and after a driver chest claim, which also makes the
 * button bounce.
 */
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Screens.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Screens.h"
#include "inventory/autopilot/AutopilotUpgradeManager.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/storage/Preferences.h"

using InventoryHub = InventorySystem::InventoryEventManager;
namespace Hub = Managers::EventManager;

namespace InventorySystem {

/// Leads to the driver. A mark tells that he has something new, or, until the player has looked once, that
/// his autopilot can learn.
class InventoryOpenButton final : public Component {
public:
    Ref<QXButton> _openButton;
    Ref<SceneObject> _notifObject;
    FIELDS(_openButton, _notifObject)

private:
    static constexpr const char* notifyKey = "InventoryOpenButtonNotify";
    PER_GAME inline static bool _autopilotUpgradeNotifDismissedThisSession = false;

    void OnEnabled() override {
        // Kept so that OnDisabled can undo a bounce that is cut off halfway.
        _initialScale = Place().LocalScale();
        Listen(_openButton->onClick, &InventoryOpenButton::OpenButtonAction);
        Listen(InventoryHub::OnInventoryClosed, &InventoryOpenButton::UpdateNotifier);
        Listen(InventoryHub::InventoryButtonNotified, &InventoryOpenButton::UpdateNotifier);
        Listen(Hub::OnClaimAnimationCompleted, &InventoryOpenButton::OnClaimed);
        UpdateNotifier();
    }
    void OnStarted() override { UpdateNotifier(); }
    void OnDisabled() override {
        _scaleTween.Kill();
        Place().SetLocalScale(_initialScale);
    }

    void OpenButtonAction() {
        // The screen changes first, then the inventory opens, and then a tab is chosen for it to
        // show.
        Hub::ChangeScreen(ScreenType::DriverScreen);
        InventoryHub::OpenInventory();
        InventoryHub::ActivateTab(ItemType::OutfitTab);
        // Both sources of the mark are cleared before UpdateNotifier, else it would light again at
        // once.
        Preferences::Set(notifyKey, 0);
        _autopilotUpgradeNotifDismissedThisSession = true;
        UpdateNotifier();
    }

    bool CanTeachAutopilot() const {
        const double cost = upgradeManager->GetCurrentUpgradeCost();
        // A cost of 0 or less counts as nothing to buy. Having exactly the cost is enough: with a
        // cost of 50, a balance of 50 gives true and 49 false.
        return cost > 0 && cost <= Hub::GetDriverToken();
    }
    void UpdateNotifier() {
        // Once dismissed, an affordable upgrade no longer lights the mark, but a stored 1 still
        // does.
        _notifObject->SetActive(Preferences::GetInt(notifyKey) == 1 ||
                                (!_autopilotUpgradeNotifDismissedThisSession && CanTeachAutopilot()));
    }
    void OnClaimed(ChestContentType content) {
        // Claims of other contents are ignored, and so is one that comes during a bounce, so that
        // punches don't pile up on the scale.
        if (content != ChestContentType::Driver || _scaleTween.IsRunning()) return;
        Place().SetLocalScale(1);
        _scaleTween = Tween::Punch(this, Moved::Scale, glm::vec3(0.1f), 0.2f, {.perSecond = 50})
                          .Ease(Ease::InOutElastic);
        UpdateNotifier();
    }

    Inject<AutopilotUpgradeManager> upgradeManager{this};
    glm::vec3 _initialScale{1};
    Tween _scaleTween;
};
REGISTER(InventoryOpenButton)

}  // namespace InventorySystem
