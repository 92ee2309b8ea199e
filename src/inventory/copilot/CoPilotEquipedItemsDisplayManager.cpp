#include <fmt/format.h>

#include "core/data/items/BaseInventoryItem.h"
#include "core/interfaces/IAdManager.h"
#include "core/parameters/GenericParameter.h"
#include "inventory/copilot/CoPilotDisplay.h"
#include "inventory/copilot/CoPilotPanel.h"
#include "inventory/items/ItemLooks.h"
#include "platform/data/Registry.h"
#include "platform/storage/Preferences.h"

using Hub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// One co-pilot: himself, what he wears and what that does. Here he is invited, and brought back by an ad.
class CoPilotEquipedItemsDisplayManager final : public CoPilotPanel {
public:
    Ref<CanvasGroup> idlePanel;  // makes room for him
    std::vector<Ref<CoPilotEquipedItemDisplay>> _equipedItemDisplaysOnInventory;
    Ref<Button> _inviteButton, _extraTimeButton;
    Ref<Label> _coPilotNameText, _coPilotDurationText, _overallDynamicAttributeText, _attributesText;
    FIELDS_AFTER(CoPilotPanel, idlePanel, _equipedItemDisplaysOnInventory, _inviteButton, _extraTimeButton,
                 _coPilotNameText, _coPilotDurationText, _overallDynamicAttributeText, _attributesText)

    void CloseButtonAction() override {
        if (!IsOpen()) return;
        SetOpen(false);
        ShowIdlePanel(true);
        Hub::OnCoPilotInventoryClosed();
    }

private:
    void OnEnabled() override {
        CoPilotPanel::OnEnabled();
        ShowIdlePanel(true);
        Listen(Hub::OpenCoPilotCharacterInventory, &CoPilotEquipedItemsDisplayManager::Activate);
        Listen(Hub::OnCoPilotTimeChanged, [this](const std::optional<TimeSpan>& active,
                                                 const std::optional<TimeSpan>&) { ShowDuration(active); });
        Listen(Hub::OnExtraTimeAvailableStateChanged,
               &CoPilotEquipedItemsDisplayManager::OnExtraTimeAvailableStateChanged);
        for (const auto event :
             {&Hub::CoPilotOnActiveTimeEndedAfterExtraTime, &Hub::OnCoPilotInvited, &Hub::RefreshCoPilots})
            Listen(*event, [this] { CloseButtonAction(); });
        Listen(_inviteButton->onClick, [this] { Hub::InviteCoPilot(_coPilot.ID); });
        Listen(_extraTimeButton->onClick, &CoPilotEquipedItemsDisplayManager::ExtraTimeButtonAction);
        for (const auto& display : _equipedItemDisplaysOnInventory)
            Listen(display->Need<Button>().onClick, [this, item = display.Get()] { DescribeItem(*item); });
    }

    void ShowIdlePanel(bool isShown) const {
        idlePanel->SetAlpha(isShown ? 1 : 0);
        idlePanel->SetBlocksRaycasts(isShown);
    }

    void Activate(const CoPilotData& coPilot) {
        _coPilot = coPilot;
        SetOpen(true);
        ShowIdlePanel(false);
        _coPilotNameText->SetText(_coPilot.Name);
        for (const auto& display : _equipedItemDisplaysOnInventory) display->Initialize(_coPilot);
        DescribeAll();
        ShowButtons();
        Hub::OnCoPilotInventoryOpened();
        Hub::DisplayItemsOnCoPilotCharacter(_coPilot);
    }

    // What his things do, all together or the one that was tapped.

    void DescribeAll() {
        _described = nullptr;
        _overallDynamicAttributeText->SetText(
            ProfitText(Hub::GetCoPilotEquipedItemsDynamicAttribute(_coPilot)));
        _attributesText->SetText(
            ItemTierUtils::GetAttributesText(Hub::GetCoPilotEquipedItemsStaticAttributes(_coPilot)));
    }
    void DescribeItem(const CoPilotEquipedItemDisplay& item) {
        if (!item.BaseItem || _described == &item) return DescribeAll();
        _described = &item;
        _overallDynamicAttributeText->SetText(item.BaseItem->ItemName);
        _attributesText->SetText(
            ProfitText(ItemTierUtils::GetDynamicAttributeValue(*item.InstanceItem, *item.BaseItem)) + "\n" +
            ItemTierUtils::GetAttributesText(item.BaseItem->StaticAttributes));
    }

    // His time.

    void ShowButtons() const {
        _extraTimeButton->Object().SetActive(_isExtraTimeAvailable);
        _inviteButton->Object().SetActive(!_isExtraTimeAvailable && !_coPilot.IsInvited);
        _coPilotDurationText->Object().SetActive(!_isExtraTimeAvailable && _coPilot.IsInvited);
    }
    void ShowDuration(const std::optional<TimeSpan>& active) const {
        if (!active) return _coPilotDurationText->SetText("--");
        const int minutes = static_cast<int>(active->TotalMinutes());
        _coPilotDurationText->SetText(minutes > 0 ? fmt::format("{}m {:02}s", minutes, active->Seconds())
                                                  : fmt::format("{:02}s", active->Seconds()));
    }

    void OnExtraTimeAvailableStateChanged(bool isAvailable) {
        _isExtraTimeAvailable = isAvailable;
        if (!isAvailable) CloseButtonAction();
        ShowButtons();
        // The first time it opens by itself.
        constexpr const char* highlightedKey = "IsHighlightedCoPilotInvitePanel";
        if (!isAvailable || IsOpen() || Preferences::GetInt(highlightedKey) == 1) return;
        if (const std::optional<CoPilotData> invited = Hub::GetInvitedCoPilot()) {
            Preferences::Set(highlightedKey, 1);
            Hub::OpenCoPilotCharacterInventory(*invited);
        }
    }

    void ExtraTimeButtonAction() {
        SetLoading(true);
        adName->SetValue("rwCoPilotExtraTime");
        Hub::HoldExtraTime(true);
        adManager->ShowReward([panel = Ref(this)](bool isWatched) {
            if (isWatched) Hub::ExtendActiveTime();
            Hub::HoldExtraTime(false);
            if (panel) panel->SetLoading(false);
        });
    }
    void SetLoading(bool isLoading) const {
        _extraTimeButton->SetInteractable(!isLoading);
        _extraTimeButton->Need<Label>().SetText(isLoading ? "LOADING..." : "<icon=fa-video-camera> +1 MIN");
    }

    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};

    CoPilotData _coPilot;
    Ref<const CoPilotEquipedItemDisplay> _described;
    bool _isExtraTimeAvailable = false;
};
REGISTER(CoPilotEquipedItemsDisplayManager)

}  // namespace InventorySystem
