/*
 * Shows the driver's waiting chests on a stack button, with the count and the best tier asked from
 * the hub. When a reward that counts as a driver chest is about to fly, the best tier of that
 * moment is noted, and chests that land can then raise the icon. A press leads to the pre-open
 * screen, save for the first one in the tutorial, which activates the queue directly.
 */
#include "chests/stack/ChestStackButton.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Screens.h"
#include "inventory/items/ItemLooks.h"
#include "platform/data/Registry.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;
using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// The driver's chests. The first press ever opens one at once.
class InventoryChestOpenButton final : public ChestStackButton {
    void OnCreated() override {
        Listen(Hub::BlockDriverChestAmountDisplay, &InventoryChestOpenButton::BlockDisplay);
    }
    void OnEnabled() override;
    int GetChestCount() const override { return InventoryHub::GetQueuedChestCount(); }
    void ShowBestChest() override { ShowIcon(InventoryHub::GetHighestTierInQueue()); }
    void ShowIcon(ChestType chestType) {
        chestIcon->SetSprite(UIUtils::GetChestVisual(chestType).ChestSprite);
    }
    void Open() override;
    void CurrencyFlySequenceRequested(RewardType type);
    void ChestFlyCompleted(ChestType chestType, bool isLast);

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    // The best tier the icon has reached during a flight. It is set when a flight is requested and
    // raised by landings; other changes of the queue don't touch it.
    ChestType _highestTierInQueue{};
};
REGISTER(InventoryChestOpenButton)

void InventoryChestOpenButton::OnEnabled() {
    using Me = InventoryChestOpenButton;
    Listen(InventoryHub::ChestQueueUpdated, &Me::UpdateVisuals);
    Listen(InventoryHub::ChestPreOpenPanelClosed, &Me::Animation);
    Listen(InventoryHub::ChestFlyCompleted, &Me::ChestFlyCompleted);
    Listen(Hub::CurrencyFlyRequested,
           [this](RewardType type, double) { CurrencyFlySequenceRequested(type); });
    Listen(Hub::OnDriverChestButtonShow, [this] { SetVisibility(true); });
    ChestStackButton::OnEnabled();
}

void InventoryChestOpenButton::Open() {
    constexpr const char* clickedKey = "IsInventoryChestButtonClickedForTutorial";
    // The key is stored before the queue is activated, so the direct opening happens once and
    // later presses take this branch. A skipped tutorial comes here without storing the key.
    if (gameSettings->IsTutorialSkipped() || Preferences::GetInt(clickedKey) == 1)
        return Hub::ChangeScreen(ScreenType::DriverChestPreOpen);
    Preferences::Set(clickedKey, 1);
    InventoryHub::ActivateChestQueue();
}

void InventoryChestOpenButton::CurrencyFlySequenceRequested(RewardType type) {
    // Other currencies fly through the same event and must not start the chest animation.
    if (!RewardKind::Of(type).driverChest) return;
    _highestTierInQueue = InventoryHub::GetHighestTierInQueue();
    FlyRequested();
}

void InventoryChestOpenButton::ChestFlyCompleted(ChestType chestType, bool isLast) {
    // The icon only climbs: a lower or equal chest that lands leaves it as it is. The assignment
    // inside the call keeps the noted tier in step with the icon for the next landing.
    if (InventoryHub::IsTierHigher(chestType, _highestTierInQueue)) ShowIcon(_highestTierInQueue = chestType);
    ChestLanded(isLast);
}

}  // namespace InventorySystem
