/*
 * Fills the boost station with its cards and switches between the panels above them. CreateCards
 * runs when the screen is initialized and again after each unlock, rebuilding the whole sorted
 * list from the hub's cards. Begin selects the default panel and, until a stored flag says it has
 * been done, goes on to the info screen.
 */
#include "cards/CardUpgradeScreenController.h"

#include <algorithm>

#include "cards/CardUpgradeDatabaseSO.h"
#include "cards/CardUpgradeItem.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Screens.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;

namespace CardUpgradeSystem {

REGISTER(CardUpgradeScreenController)

void CardUpgradeScreenController::OnEnabled() {
    using Me = CardUpgradeScreenController;
    Listen(Hub::CardUnlockCompleted, &Me::CreateCards);
    Listen(closeButton->onClick, &Me::CloseScreen);
    Listen(infoButton->onClick, &Me::InfoButtonClicked);
}

void CardUpgradeScreenController::Begin() {
    ChangePanel(CardPanelType::Default);
    if (Preferences::GetInt("CardUpgradeInfoPanelPopped") == 1) return;
    // The flag is stored before the screen changes, so the next Begin stops at the test above.
    Preferences::Set("CardUpgradeInfoPanelPopped", 1);
    Hub::ChangeScreen(ScreenType::CardUpgradeInfo);
}

void CardUpgradeScreenController::CreateCards() {
    std::vector<CardUpgradeData*> cards;
    for (const auto& [type, card] : *Ref(Hub::GetCardUpgrades())) cards.push_back(card);
    // The player's own come first, and of these the rarest.
    std::ranges::stable_sort(cards, std::greater(), [this](const CardUpgradeData* card) {
        // Pairs compare the unlocked flag first and the tier second, and greater puts true before
        // false. Unlocked tier 1, locked tier 3 and unlocked tier 2 thus become unlocked 2,
        // unlocked 1, locked 3. Equal pairs keep the order in which the hub lists them, as the
        // sort is stable.
        return std::pair(Hub::IsCardUnlocked(card->upgradeType),
                         cardUpgradeDatabase->GetTierByType(card->upgradeType));
    });
    // The items of the previous run go first, or each unlock would add the full list once more.
    upgradeItems.Release();
    for (CardUpgradeData* card : cards) upgradeItems.Add(*content).Initialize(card);
}

void CardUpgradeScreenController::InfoButtonClicked() {
    ChangePanel(CardPanelType::Stats);
    Hub::CardUpgradeStatsPanelRequested();
}

void CardUpgradeScreenController::CloseScreen() { Hub::ChangeScreen(ScreenType::Idle); }

}  // namespace CardUpgradeSystem
