/*
 * Runs the detailed view of one co-pilot, opened by a hub event that carries his data. Activate
 * keeps a copy, fills the slots and texts, hides the idle panel, and tells the hub, so that the
 * invite list steps back and the figure is dressed. Time events refresh the buttons and the
 * countdown, while an invitation, a refresh of the co-pilots or the end of the extra time closes
 * the view. When extra time is on offer, the view can open by itself once, and an ad watched from
 * here extends the co-pilot's time.
 */
#include <fmt/format.h>

#include "core/data/items/BaseInventoryItem.h"
#include "core/hub/FreeMoment.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/interfaces/IAdManager.h"
#include "core/parameters/GenericParameter.h"
#include "inventory/copilot/CoPilotDisplay.h"
#include "inventory/copilot/CoPilotPanel.h"
#include "inventory/items/ItemLooks.h"
#include "platform/data/Registry.h"
#include "platform/storage/Preferences.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// One co-pilot: himself, what he wears and what that does. Here he is invited, and brought back by an ad.
class CoPilotEquipedItemsDisplayManager final : public CoPilotPanel {
public:
    Ref<CanvasGroup> idlePanel;  // makes room for him
    std::vector<Ref<CoPilotEquipedItemDisplay>> _equipedItemDisplaysOnInventory;
    Ref<Button> _inviteButton, _extraTimeButton;
    Ref<Image> _itemImage;  // behind what is said of one item
    Ref<Label> _coPilotNameText, _coPilotDurationText, _overallDynamicAttributeText, _attributesText;
    FIELDS_AFTER(CoPilotPanel, idlePanel, _equipedItemDisplaysOnInventory, _inviteButton, _extraTimeButton,
                 _itemImage, _coPilotNameText, _coPilotDurationText, _overallDynamicAttributeText,
                 _attributesText)

    void CloseButtonAction() override {
        // Hub events call this too, also while the view is shut. Without the test they would
        // announce a closing that never took place.
        if (!IsOpen()) return;
        SetOpen(false);
        ShowIdlePanel(true);
        InventoryHub::OnCoPilotInventoryClosed();
    }

private:
    void OnEnabled() override {
        CoPilotPanel::OnEnabled();
        // Disabling the component resets the open state without passing through CloseButtonAction,
        // so the idle panel may still be hidden from the last time.
        ShowIdlePanel(true);
        Listen(InventoryHub::OpenCoPilotCharacterInventory, &CoPilotEquipedItemsDisplayManager::Activate);
        Listen(InventoryHub::OnCoPilotTimeChanged, [this] { ShowTime(); });
        Listen(InventoryHub::OnExtraTimeAvailableStateChanged,
               &CoPilotEquipedItemsDisplayManager::OnExtraTimeAvailableStateChanged);
        // In each of these cases the co-pilot on view is out of date: his extra time has run out,
        // somebody was invited, or there are new ones.
        for (const auto event : {&InventoryHub::CoPilotOnActiveTimeEndedAfterExtraTime,
                                 &InventoryHub::OnCoPilotInvited, &InventoryHub::RefreshCoPilots})
            Listen(*event, [this] { CloseButtonAction(); });
        Listen(_inviteButton->onClick, [this] { InventoryHub::InviteCoPilot(_coPilot.ID); });
        Listen(_extraTimeButton->onClick, &CoPilotEquipedItemsDisplayManager::ExtraTimeButtonAction);
        for (const auto& display : _equipedItemDisplaysOnInventory)
            Listen(display->Need<Button>().onClick, [this, item = display.Get()] { DescribeItem(*item); });
        // The extra time may have become available before this component was enabled, and then no
        // event would start the offer.
        OfferExtraTime();
    }
    void OnDisabled() override {
        // An offer may still be waiting for its moment and must not open the view after this.
        _offer.Cancel();
        CoPilotPanel::OnDisabled();
    }

    void ShowIdlePanel(bool isShown) const {
        // The panel is made invisible but stays active, so its components keep running. Raycasts
        // have to be switched along with the alpha, or the unseen panel would still catch taps.
        idlePanel->SetAlpha(isShown ? 1 : 0);
        idlePanel->SetBlocksRaycasts(isShown);
    }

    void Activate(const CoPilotData& coPilot) {
        _coPilot = coPilot;
        // When the view is open already this does nothing, and the steps below simply fill it with
        // the new co-pilot.
        SetOpen(true);
        ShowIdlePanel(false);
        _coPilotNameText->SetText(_coPilot.Name);
        for (const auto& display : _equipedItemDisplaysOnInventory) display->Initialize(_coPilot);
        // Also forgets the item picked for the co-pilot before him; the slots are the same
        // objects, so the old choice would otherwise carry over.
        DescribeAll();
        ShowTime();
        InventoryHub::OnCoPilotInventoryOpened();
        InventoryHub::DisplayItemsOnCoPilotCharacter(_coPilot);
    }

    // What his things do, all together or the one that was tapped.

    void DescribeAll() {
        _described = nullptr;
        _itemImage->Object().SetActive(false);
        _overallDynamicAttributeText->SetText(
            ProfitText(InventoryHub::GetCoPilotEquipedItemsDynamicAttribute(_coPilot)));
        _attributesText->SetText(
            ItemTierUtils::GetAttributesText(InventoryHub::GetCoPilotEquipedItemsStaticAttributes(_coPilot)));
    }
    void DescribeItem(const CoPilotEquipedItemDisplay& item) {
        // An empty slot, or a second tap on the same item, goes back to the sum of all items. Past
        // this line BaseItem is set, and with it InstanceItem, which is read below.
        if (!item.BaseItem || _described == &item) return DescribeAll();
        _described = &item;
        _itemImage->Object().SetActive(true);
        _itemImage->SetSprite(ItemTierUtils::GetBGSprites(item.BaseItem->Tier).PopupBG);
        _overallDynamicAttributeText->SetText(
            item.BaseItem->ItemName + ": " +
            ProfitText(ItemTierUtils::GetDynamicAttributeValue(*item.InstanceItem, *item.BaseItem)));
        _attributesText->SetText(ItemTierUtils::GetAttributesText(item.BaseItem->StaticAttributes));
    }

    // His time.

    void ShowTime() const {
        const CoPilotTimes times = InventoryHub::GetCoPilotTimes();
        const bool isInvited = _coPilot.IsInvited;
        // Just one of the three is visible: the invite button for somebody not invited, the ad
        // button while extra time is on offer, and the countdown otherwise.
        _extraTimeButton->Object().SetActive(isInvited && times.extraTime);
        _inviteButton->Object().SetActive(!isInvited);
        _coPilotDurationText->Object().SetActive(isInvited && !times.extraTime);
        const bool isAdReady = PipwhistleAPI::IsRewardedReady();
        _extraTimeButton->SetInteractable(isAdReady);
        _extraTimeButton->Need<Label>().SetText(isAdReady ? "<icon=fa-video-camera> +1 MIN" : "LOADING...");
        if (!times.active) return _coPilotDurationText->SetText("--");
        // Whole minutes are taken from the total, so an hour isn't lost: 75 seconds give "1m 15s",
        // and 65 minutes give "65m 00s".
        const int minutes = static_cast<int>(times.active->TotalMinutes()), seconds = times.active->Seconds();
        _coPilotDurationText->SetText(minutes > 0 ? fmt::format("{}m {:02}s", minutes, seconds)
                                                  : fmt::format("{:02}s", seconds));
    }

    void OnExtraTimeAvailableStateChanged(bool isAvailable) {
        // The offer has lapsed or been used, so the view closes before the buttons are brought up
        // to date.
        if (!isAvailable) CloseButtonAction();
        ShowTime();
        OfferExtraTime();
    }
    /// The first time it opens by itself.
    void OfferExtraTime() {
        _offer.Renew();
        // The key is kept in the preferences, so once the view has opened by itself it doesn't do
        // so again in a later session.
        if (InventoryHub::GetCoPilotTimes().extraTime && Preferences::GetInt(highlightedKey) != 1)
            OpenByItself(_offer.Token()).Forget();
    }
    Task<> OpenByItself(CancelToken token) {
        co_await FreeMomentIf([this] { return !IsOpen(); }, token, Visitor::Expected);
        // Asked anew after the wait, since the co-pilot may have changed or gone in the meantime.
        // The key is stored only when there is somebody to show, so a vain attempt doesn't use up
        // the single opening.
        const std::optional<CoPilotData> invited = InventoryHub::GetInvitedCoPilot();
        if (!invited) co_return;
        Preferences::Set(highlightedKey, 1);
        InventoryHub::OpenCoPilotCharacterInventory(*invited);
    }
    static constexpr const char* highlightedKey = "IsHighlightedCoPilotInvitePanel";

    void ExtraTimeButtonAction() {
        // The ad's name goes through a shared parameter and has to be set before the ad is shown.
        adName->SetValue("rwCoPilotExtraTime");
        // The hold is set before the ad starts and released in the callback, whether the ad was
        // watched or not.
        InventoryHub::HoldExtraTime(true);
        // The callback works on a copy of the co-pilot and not on this component, because the view
        // may be closed or show somebody else when the ad ends. The time is extended before the
        // hold is released.
        adManager->ShowReward([coPilot = _coPilot](bool isWatched) {
            if (isWatched) InventoryHub::ExtendActiveTime(coPilot);
            InventoryHub::HoldExtraTime(false);
        });
    }

    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};

    CoPilotData _coPilot;
    CancelSource _offer;
    // The slot whose item is described, or null while the sum is shown. It is compared by address,
    // to tell a second tap on the same slot.
    Ref<const CoPilotEquipedItemDisplay> _described;
};
REGISTER(CoPilotEquipedItemsDisplayManager)

}  // namespace InventorySystem
