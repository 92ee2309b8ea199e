#include "core/hub/QXButton.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

// The bar below the idle screen switches between its small panels. Nothing here knows which one is open: all
// follow `OnPanelChanged`.

namespace UI::Panel {

/// Begins with the upgrades, whenever the bar shows.
class BottomPanelController final : public Component {
    void OnEnabled() override { SelectUpgrades().Forget(); }
    Task<> SelectUpgrades() {
        co_await LatePhase();
        if (Hub::ApplyingTuning) co_await Until([] { return !Hub::ApplyingTuning; });
        Hub::OnPanelChanged(PanelType::Upgrade);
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
        Listen(Hub::OnPanelChanged, &PanelButton::UpdatePanelState);
        Listen(panelActivateButton->onClick, &PanelButton::Activate);
        Listen(panelDeactivateButton->onClick, &PanelButton::Deactivate);
    }
    void OnStarted() override { UpdatePanelState(inactivePanelType); }
    void UpdatePanelState(PanelType current) {
        panelDeactivateButton->Object().SetActive(current == activePanelType);
        panelActivateButton->Object().SetActive(current != activePanelType);
    }
    void Activate() { Hub::OnPanelChanged(activePanelType); }
    void Deactivate() { Hub::OnPanelChanged(inactivePanelType); }
};
REGISTER(PanelButton)  // spare

/// Makes the button beside it open a panel.
class PanelOpener final : public Component {
public:
    PanelType panelType{};
    FIELDS(panelType)

private:
    void OnEnabled() override { Listen(Need<Button>().onClick, &PanelOpener::Open); }
    void Open() { Hub::OnPanelChanged(panelType); }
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
    void OnEnabled() override { Listen(Hub::OnPanelChanged, &PanelSwitchButton::OnPanelChanged); }
    void OnPanelChanged(PanelType panel) {
        activeObject->SetActive(panel == panelType);
        deactiveObject->SetActive(panel != panelType);
    }
};
REGISTER(PanelSwitchButton)  // spare
