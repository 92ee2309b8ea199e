/*
 * Ties the general stack button to the queue of car part chests. Queue changes redraw it, while a
 * requested flight lets the icon climb with each better chest that lands. After the last landing
 * the base class redraws count and icon from the queue itself.
 */
#include <DeveloperBuild.h>

#include "chests/ChestTables.h"
#include "chests/stack/ChestStackButton.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"

namespace Hub = Managers::EventManager;

namespace Chest::CustomizationChestStack {

/// The chests with car parts.
class CustomizationChestOpenButton final : public ChestStackButton {
    void OnCreated() override {
        Listen(Hub::BlockCustomizationChestAmountDisplay, &CustomizationChestOpenButton::BlockDisplay);
    }
    void OnEnabled() override;
#if DEVELOPER_BUILD
    void OnFrame() override;
#endif

    int GetChestCount() const override { return chestManager->GetChestCount(); }
    void ShowBestChest() override { ShowIcon(chestManager->GetHighestTierInQueue()); }
    void Open() override { Hub::ChangeScreen(ScreenType::CustomizationChestPreOpen); }
    void ShowIcon(ChestType chestType);
    void CurrencyFlySequenceRequested(RewardType type);
    void ChestFlyCompleted(ChestType chestType, bool isLast);

    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<ChestSystem::ChestCollectionSO> chestCollection{this};
    ChestType _highestTierInQueue{};
};
REGISTER(CustomizationChestOpenButton)

void CustomizationChestOpenButton::OnEnabled() {
    using Me = CustomizationChestOpenButton;
    Listen(ChestSystem::IChestManager::OnChestCountChanged, [this] { UpdateVisuals(); });
    Listen(Hub::ChestPreOpenPanelClosed, &Me::Animation);
    Listen(Hub::ChestFlyCompleted, &Me::ChestFlyCompleted);
    Listen(Hub::CurrencyFlyRequested,
           [this](RewardType type, double) { CurrencyFlySequenceRequested(type); });
    // The base adds the click listener and draws the stack for the first time.
    ChestStackButton::OnEnabled();
}

void CustomizationChestOpenButton::ShowIcon(ChestType chestType) {
    // Without an entry for this type the former icon stays.
    if (const auto* chest = chestCollection->GetChest(ChestContentType::Customization, chestType))
        chestIcon->SetSprite(chest->chestSprite);
}

void CustomizationChestOpenButton::CurrencyFlySequenceRequested(RewardType type) {
    if (!RewardKind::Of(type).carChest) return;
    // The mark that landing chests have to beat, taken anew for each flight.
    _highestTierInQueue = chestManager->GetHighestTierInQueue();
    FlyRequested();
}

void CustomizationChestOpenButton::ChestFlyCompleted(ChestType chestType, bool isLast) {
    // The icon only climbs during a flight: a better chest raises both icon and mark, and a lesser
    // one landing after it changes neither.
    if (chestManager->IsChestTierHigher(chestType, _highestTierInQueue))
        ShowIcon(_highestTierInQueue = chestType);
    ChestLanded(isLast);
}

#if DEVELOPER_BUILD
void CustomizationChestOpenButton::OnFrame() {
    if (!Input::KeyHeld(Key::Alt)) return;
    auto chest = ChestType::COMMON;
    // The type moves on with every key looked at, pressed or not, so 'a' adds COMMON and 's' the
    // type whose value is one higher. This relies on the enum values following one another.
    for (const char key : {'a', 's', 'd', 'f', 'g'}) {
        if (Input::KeyDown(static_cast<Key>(key))) chestManager->AddChest(chest, ChestDropType::none, false);
        chest = static_cast<ChestType>(static_cast<int>(chest) + 1);
    }
}
#endif

}  // namespace Chest::CustomizationChestStack
