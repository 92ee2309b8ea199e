/*
 * Opens one offer, as a popup or on the idle screen, and holds its caller until
 * OnChestRewardGranted reports that it is over.
 */
#include "chests/offers/ChestOfferTimer.h"

#include "core/hub/FreeMoment.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace Chest {

void ChestOfferTimer::OnEnabled() { Listen(Hub::OnChestRewardGranted, &ChestOfferTimer::GrantReward); }

bool ChestOfferTimer::IsDistanceBased() const {
    return gameSettings->ChestTierA() || gameSettings->ChestTierC();
}

Task<> ChestOfferTimer::WaitForGarage() {
    co_await Until([this] { return featureData->IsFeatureUnlocked(FeatureType::Garage); });
}

Task<> ChestOfferTimer::OfferChest() {
    const bool isPopup = !gameSettings->CustomizationChestStack();
    // IsDue is asked while waiting, as the moment may pass before the player is free.
    if (isPopup) co_await FreeMomentIf([this] { return IsDue(); });
    // Lowered before the offer opens: with no chest left, the listener of ShowChestOffer raises
    // OnChestRewardGranted straight away, and lowering the flag after that would wait for an event
    // already gone.
    _running = false;
    if (!isPopup) {
        Hub::ShowChestOffer();
    } else {
        Hub::ChangeScreen(ScreenType::ChestOfferPopup);
    }
    co_await Until([this] { return _running; });
}

}  // namespace Chest
