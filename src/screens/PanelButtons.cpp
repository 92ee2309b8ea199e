#include "core/hub/QXButton.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace EventManager = Managers::EventManager;

// The bar below the idle screen switches between its small panels. Nothing here knows which one is open: all
// follow `OnPanelChanged`.

namespace UI::Panel {

/// Begins with the upgrades, whenever the bar shows.
class BottomPanelController final : public Component {
    void OnEnabled() override { SelectUpgrades().Forget(); }
    Task<> SelectUpgrades() {
        co_await NextFrame();
        if (EventManager::ApplyingTuning) co_await Until([] { return !EventManager::ApplyingTuning; });
        EventManager::OnPanelChanged(PanelType::Upgrade);
    }
};
REGISTER(BottomPanelController)

/// Opens a panel, and closes it again.
class PanelButton final : public Component {
public:
    PanelType inactivePanelType{};  // to return to
    PanelType activePanelType{};
    Ref<QXButton> panelActivateButton, panelDeactivateButton;
    FIELDS(inactivePanelType, activePanelType, panelActivateButton, panelDeactivateButton)

private:
    void OnEnabled() override {
        Listen(EventManager::OnPanelChanged, &PanelButton::UpdatePanelState);
        Listen(panelActivateButton->onClick, &PanelButton::Activate);
        Listen(panelDeactivateButton->onClick, &PanelButton::Deactivate);
    }
    void OnStarted() override { UpdatePanelState(inactivePanelType); }
    void UpdatePanelState(PanelType current) {
        panelDeactivateButton->Object().SetActive(current == activePanelType);
        panelActivateButton->Object().SetActive(current != activePanelType);
    }
    void Activate() { EventManager::OnPanelChanged(activePanelType); }
    void Deactivate() { EventManager::OnPanelChanged(inactivePanelType); }
};
REGISTER(PanelButton)  // spare

/// Makes the button beside it open a panel.
class PanelOpener final : public Component {
public:
    PanelType panelType{};
    FIELDS(panelType)

private:
    void OnEnabled() override { Listen(Need<Button>().onClick, &PanelOpener::Open); }
    void Open() { EventManager::OnPanelChanged(panelType); }
};
REGISTER(PanelOpener)  // spare

}  // namespace UI::Panel

/// Looks pressed while its panel is open.
class PanelSwitchButton final : public Component {
public:
    PanelType panelType{};
    Ref<SceneObject> activeObject, deactiveObject;
    FIELDS(panelType, activeObject, deactiveObject)

private:
    void OnEnabled() override { Listen(EventManager::OnPanelChanged, &PanelSwitchButton::OnPanelChanged); }
    void OnPanelChanged(PanelType panel) {
        activeObject->SetActive(panel == panelType);
        deactiveObject->SetActive(panel != panelType);
    }
};
REGISTER(PanelSwitchButton)  // spare
