/*
 * Switches the inventory between the driver's things and the autopilot's upgrades, and keeps a
 * mark on the way in while an upgrade can be paid. Both buttons end in Show, which swaps the two
 * sets of canvas groups, shifts the driver and then refreshes the mark. Token and progress events
 * refresh the mark too, since either can change what is affordable.
 */
#include "core/hub/events/Currencies.h"
#include "inventory/autopilot/AutopilotUpgradeManager.h"
#include "platform/data/Registry.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/RectTransform.h"

/// Leads from the driver's things to his autopilot and back. A mark tells when he can teach it something,
/// until he has looked.
class AutoPilotUpgradeScreenButton final : public Component {
public:
    std::vector<Ref<CanvasGroup>> inventoryScreenCanvasGroups, autoPilotUpgradeScreenCanvasGroups;
    Ref<Button> openAutoPilotUpgradeScreenButton, closeAutoPilotUpgradeScreenButton;
    Ref<RectTransform> driverDisplay;  // makes room for the autopilot's strengths
    Ref<SceneObject> notificationObject;
    FIELDS(inventoryScreenCanvasGroups, autoPilotUpgradeScreenCanvasGroups, openAutoPilotUpgradeScreenButton,
           closeAutoPilotUpgradeScreenButton, driverDisplay, notificationObject)

private:
    void OnEnabled() override {
        Listen(openAutoPilotUpgradeScreenButton->onClick, [this] { Show(true); });
        Listen(closeAutoPilotUpgradeScreenButton->onClick, [this] { Show(false); });
        Listen(Managers::EventManager::OnDriverTokenChanged,
               &AutoPilotUpgradeScreenButton::UpdateNotification);
        Listen(AutopilotUpgradeManager::OnAutopilotProgressChanged,
               &AutoPilotUpgradeScreenButton::UpdateNotification);
        Show(false);
    }

    void Show(bool isAutopilot) {
        SetCanvasGroupsActive(inventoryScreenCanvasGroups, !isAutopilot);
        SetCanvasGroupsActive(autoPilotUpgradeScreenCanvasGroups, isAutopilot);
        // The first group's object is switched on and off as well, so the list needs at least one
        // entry: at(0) throws on an empty one.
        autoPilotUpgradeScreenCanvasGroups.at(0)->Object().SetActive(isAutopilot);
        if (driverDisplay)
            driverDisplay->SetAnchoredPosition({isAutopilot ? 245 : 0, driverDisplay->AnchoredPosition().y});
        // Closing passes false, which leaves the flag as it was, and nothing here clears it. It
        // must be set before UpdateNotification, or the mark would outlive the visit.
        _notificationDismissedThisSession |= isAutopilot;
        UpdateNotification();
    }
    static void SetCanvasGroupsActive(const std::vector<Ref<CanvasGroup>>& groups, bool isActive) {
        for (const auto& group : groups) {
            group->Show(isActive);
        }
    }
    void UpdateNotification() {
        // At full experience the cost is 0, which keeps the mark off. With a cost of 120, 120
        // tokens light it and 119 don't.
        const double cost = upgradeManager->GetCurrentUpgradeCost();
        notificationObject->SetActive(!_notificationDismissedThisSession && cost > 0 &&
                                      cost <= Managers::EventManager::GetDriverToken());
    }

    Inject<AutopilotUpgradeManager> upgradeManager{this};
    bool _notificationDismissedThisSession = false;
};
REGISTER(AutoPilotUpgradeScreenButton)
