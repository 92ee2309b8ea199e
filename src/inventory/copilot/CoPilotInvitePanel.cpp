/*
 * Runs the list of co-pilots that can be invited. Filling it chooses between two halves: the cards
 * when an invitation is possible, and a cooldown text when it isn't. The list closes when somebody
 * is invited or the co-pilots are renewed, and only hides its content, still counting as open,
 * while one of them is viewed in detail.
 */
#include "inventory/copilot/CoPilotDisplay.h"
#include "inventory/copilot/CoPilotPanel.h"
#include "platform/data/Registry.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// Those who can be invited now, or how long until somebody can.
class CoPilotInvitePanel final : public CoPilotPanel {
public:
    std::vector<Ref<CoPilotDisplay>> _coPilotDisplays;
    Ref<SceneObject> _coPilotsHolder, _cooldownPanel;
    Ref<Label> _cooldownText;
    FIELDS_AFTER(CoPilotPanel, _coPilotDisplays, _coPilotsHolder, _cooldownPanel, _cooldownText)

private:
    void OnEnabled() override {
        CoPilotPanel::OnEnabled();
        Listen(InventoryHub::OpenCopilotInvitePanel, &CoPilotInvitePanel::Activate);
        // Swaps the cooldown for the cards while the panel is open, without a new press.
        Listen(InventoryHub::OnCoPilotReadyToInvite, &CoPilotInvitePanel::Fill);
        Listen(InventoryHub::RefreshCoPilots, [this] { CloseButtonAction(); });
        Listen(InventoryHub::OnCoPilotInvited, [this] { CloseButtonAction(); });
        Listen(InventoryHub::OnCoPilotTimeChanged, &CoPilotInvitePanel::ShowCooldown);
        // One of them is looked at closely: the list waits behind him.
        Listen(InventoryHub::OnCoPilotInventoryOpened, [this] { content->SetActive(false); });
        // The detailed view can also be opened while this list is shut, and then closing it must
        // not bring the list up.
        Listen(InventoryHub::OnCoPilotInventoryClosed, [this] { content->SetActive(IsOpen()); });
        Listen(InventoryHub::IsCoPilotInvitePanelOpen, [this] { return IsOpen(); });
    }

    void ShowCooldown() {
        const std::optional<TimeSpan> cooldown = InventoryHub::GetCoPilotTimes().cooldown;
        // Dashes stand for a time when no cooldown is running.
        _cooldownText->SetText(cooldown ? ToMinutes(*cooldown) : "--");
    }

    void Activate() {
        Fill();
        SetOpen(true);
    }

    void Fill() {
        const bool isReady = InventoryHub::IsCoPilotReadyToInvite();
        _coPilotsHolder->SetActive(isReady);
        _cooldownPanel->SetActive(!isReady);
        if (!isReady) return ShowCooldown();
        const std::vector<CoPilotData> coPilots = InventoryHub::GetCoPilots();
        for (size_t i = 0; i < _coPilotDisplays.size(); i++) {
            // Cards beyond the number of co-pilots are hidden: with five cards and three
            // co-pilots, the last two go. Co-pilots beyond the number of cards are not shown.
            _coPilotDisplays[i]->Object().SetActive(i < coPilots.size());
            if (i < coPilots.size()) _coPilotDisplays[i]->Initialize(coPilots[i]);
        }
    }
};
REGISTER(CoPilotInvitePanel)

}  // namespace InventorySystem
