/*
 * Keeps the dots on the idle screen's buttons current and, in the layout with races, brings up
 * rival rewards that still wait. The hub's events trigger the small Show methods, which ask the
 * providers anew each time and keep no copy of the answer. Initialize runs them all once and then
 * sets up the buttons. The reward check is a coroutine that starts whenever the idle screen comes,
 * one at a time.
 */
#include "screens/idle/IdleScreenController.h"

#include "core/hub/FreeMoment.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace UI::Screens::IdleScreen {

REGISTER(IdleScreenController)
REGISTER(IdleScreenController_B)

namespace {
// Layouts may leave parts out, so an unset one is skipped.
void Show(const Ref<SceneObject>& part, bool isShown) {
    if (part) part->SetActive(isShown);
}
}  // namespace

void IdleScreenController::OnEnabled() {
    Listen(Hub::OnWrenchCountChanged, &IdleScreenController::ShowTuning);
    Listen(Hub::OnSoftCurrencyChanged, &IdleScreenController::ShowUpgrade);
    Listen(Hub::OnPanelChanged, &IdleScreenController::ShowTuning);
    Listen(Hub::TuningActionCompleted, &IdleScreenController::ShowDelivery);
}

void IdleScreenController::Initialize() {
    ShowTuning();
    ShowUpgrade();
    ShowDelivery();
    if (incomeBoostButton) incomeBoostButton->Initialize();
    for (const auto& button : upgradeButtons) button->Initialize();
}

void IdleScreenController::ShowTuning() {
    Show(tuningButtonNotification, carModification->IsAnyTuningAvailable());
}
void IdleScreenController::ShowUpgrade() {
    Show(upgradeButtonNotification, carUpgradeQuestHolder->IsAnyQuestAvailable());
}
void IdleScreenController::ShowDelivery() {
    const LevelData* level = carModification->GetCurrentLevelData();
    // Without a current level the dot is hidden, and the test comes first because the level is
    // dereferenced after it.
    Show(deliveryButtonNotification, level && carModification->IsAllTuningCompleted(*level));
}

void IdleScreenController_B::OnEnabled() {
    IdleScreenController::OnEnabled();
    Listen(Hub::ChangeScreen, &IdleScreenController_B::OnScreenChange);
    // The screen may already be idle when this is enabled, so the check doesn't wait for a change.
    OnScreenChange(ScreenType::Idle);
}

void IdleScreenController_B::Initialize() {
    IdleScreenController::Initialize();
    const bool isInDungeon = Hub::DungeonModeActive;
    // Racing against time is offered only outside the customer garage, the weekend event and the
    // dungeon; one of them is enough to hide it.
    Show(timeAgainstButton, !customerGarageIdleScreen && !Hub::WeekendEventLoaded && !isInDungeon);
    Show(customizationChestOpenButton, gameSettings->CustomizationChestStack() && !isInDungeon);
}

void IdleScreenController_B::OnScreenChange(ScreenType screen) {
    if (screen == ScreenType::Idle && !_isShowingRewards) ShowPendingRewards().Forget();
}

// Waits for a fitting moment, then opens the ladder if it isn't there and the rewards 0.3 s later.
// The flag stays set throughout, so coming back to the idle screen meanwhile starts no second
// round.
Task<> IdleScreenController_B::ShowPendingRewards() {
    _isShowingRewards = true;
    const auto isDue = [this] {
        // The provider is optional, and without it nothing is due. 0 already stands for a waiting
        // reward; only negative numbers mean none.
        return rivalFunnelDataProvider && rivalFunnelDataProvider->CheckForPendingCompletionReward() >= 0;
    };
    const auto seesLadder = [] { return Hub::RecentPopupScreen == ScreenType::RaceRivalPopup; };
    co_await Frames(2);
    // Who has just beaten the last one comes back to the ladder.
    if (isDue()) co_await Until([&] { return seesLadder() || TakeFreeMoment(Visitor::Expected); });
    // Asked again, since the wait may have been long and the reward may be gone by now.
    if (isDue()) {
        if (!seesLadder()) Hub::ChangeScreen(ScreenType::RaceRivalPopup);
        co_await Seconds(0.3);
        Hub::ChangeScreen(ScreenType::RivalRaceLeagueRewardsPopup);
    }
    _isShowingRewards = false;
}

}  // namespace UI::Screens::IdleScreen
