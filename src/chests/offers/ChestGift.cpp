/*
 * Hands a chest to the player, and works out which chest an ad brings and what analytics call it.
 * Give queues the chest, waits a moment and goes by way of the idle screen to the chest screen,
 * while Queue stops after the first of these steps.
 */
#include "chests/offers/ChestGift.h"

#include <algorithm>

#include "core/hub/SoundManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/vocabulary/Buttons.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Installer.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace Chest {

INSTALLER(ChestGiftInstaller) { container.Bind<ChestGift>().New<ChestGift>(); }

namespace {

/// While it lives, the counter of chests stands still: this one is opened at once.
struct CounterHold {
    CounterHold() { Hub::BlockChestCurrencyDisplay(true); }
    ~CounterHold() { Hub::BlockChestCurrencyDisplay(false); }
    // A copy would lift the block when it dies, while the first still needs it.
    CounterHold(const CounterHold&) = delete;
    CounterHold& operator=(const CounterHold&) = delete;
};

}  // namespace

// Adds one to the enum value and caps the result, so MYTHICAL stays MYTHICAL. This needs the tiers
// to be declared in rising order without gaps.
ChestType OneTierUp(ChestType free) {
    return std::min(ChestType::MYTHICAL, static_cast<ChestType>(static_cast<int>(free) + 1));
}

std::string RewardedAd(ChestType type) { return "rw" + GetChestName(type) + "CarChest"; }

// The text built here has to match the name of an enumerator; without a match the button counts as
// none.
ButtonTypeForAnalytics RewardedButton(ChestType type) {
    return EnumFrom<ButtonTypeForAnalytics>(RewardedAd(type) + "Button")
        .value_or(ButtonTypeForAnalytics::none);
}

void ChestGift::Queue(ChestType type) { chestManager->AddChest(type, ChestDropType::idle, true); }

Task<> ChestGift::Give(ChestType type) {
    // Lives in the coroutine itself, so the block lasts across the wait and ends with the task.
    const CounterHold hold;
    Queue(type);
    co_await Seconds(0.25);
    Hub::ChangeScreen(ScreenType::Idle);
    // Set before the chest screen is asked for, so that whoever reads it on that change finds the
    // right value.
    customizationChestOpenType->SetValue(CustomizationChestOpenType::SingleRewarded);
    Hub::ChangeScreen(ScreenType::Chest);
    Managers::SoundManager::PlaySound(SoundType::Success);
}

}  // namespace Chest
