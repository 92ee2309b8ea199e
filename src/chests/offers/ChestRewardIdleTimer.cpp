/*
 * Counts time on the road towards the next offer and, apart from that, opens waiting chests on a
 * return to the idle screen. RunOffers is an endless loop of waiting, offering and waiting for the
 * answer; it doesn't start where offers go by distance. ScreenChanged works in both cases and uses
 * _return to call off an opening that is out of date.
 */
#include <DeveloperBuild.h>

#include "chests/offers/ChestOfferTimer.h"
#include "core/hub/DebugAction.h"
#include "core/hub/FreeMoment.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace Chest {

/// Offers a chest after some time on the idle screen. Chests that wait are opened when the player comes back
/// to it.
class ChestRewardIdleTimer final : public ChestOfferTimer {
    void OnEnabled() override {
        ChestOfferTimer::OnEnabled();
        Listen(Hub::OnScreenChanged, &ChestRewardIdleTimer::ScreenChanged);
        Listen(Hub::IsFirstChestOpened, [] { return Hub::FirstChestOpened(); });
        if (DEVELOPER_BUILD)
            Listen(DebugAction("Chest Pop Up", "CUSTOMIZATION", Key('c'), HotkeyModifier::Shift),
                   [] { Hub::ChangeScreen(ScreenType::ChestOfferPopup); });
    }
    void OnStarted() override {
        if (!IsDistanceBased()) RunOffers().Forget();
    }

    // Each second on the road takes 1 from the time left, and a second elsewhere takes 0. A time
    // of 60 with 20 seconds spent away thus lasts 80 seconds.
    Task<> RunOffers() {
        while (true) {
            co_await WaitForGarage();
            // Time elsewhere doesn't count.
            for (float left = gameSettings->GetChestOfferPopupTime(); left > 0; left -= IsOnRoad())
                co_await Seconds(1);
            // The road has to be clear both before and after the five seconds; if it isn't at the
            // end, the wait starts over.
            do {
                co_await Until(IsRoadClear);
                co_await Seconds(5);
            } while (!IsRoadClear());
            // Returns once the offer is over, so the time for the next one never runs beside an
            // open offer.
            co_await OfferChest();
        }
    }

    void ScreenChanged(ScreenType screen) {
        const ScreenType before = std::exchange(_lastScreen, screen);
        // All others may come and go while a chest waits for its moment.
        if (screen == ScreenType::Idle || screen == ScreenType::Chest) _return.Renew();
        if (screen != ScreenType::Idle) return;
        chestReturnScreen->SetValue(ScreenType::Idle);
        // A player who comes from the chest screen isn't sent back there, or chests left unopened
        // would hold him in a circle. In the stack they wait to be opened by hand.
        if (before != ScreenType::Chest && !gameSettings->CustomizationChestStack())
            OpenWaiting(_return.Token()).Forget();
    }
    Task<> OpenWaiting(CancelToken token) {
        co_await Seconds(1, token);
        // Counted after the pause, since chests may have been added or opened in that second.
        if (chestManager->GetChestCount() == 0) co_return;
        co_await FreeMoment(token, Visitor::Owned);
        Hub::ChangeScreen(ScreenType::Chest);
    }

    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<GenericParameter<ScreenType>> chestReturnScreen{this, "ChestReturnScreen"};
    // Renewed on each change to the idle or chest screen, so at most the latest return leads to an
    // opening.
    CancelSource _return;
    ScreenType _lastScreen{};
};
REGISTER(ChestRewardIdleTimer)

}  // namespace Chest
