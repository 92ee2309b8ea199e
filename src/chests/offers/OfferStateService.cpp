/*
 * Keeps whether offers should pause, which is whenever the road isn't clear, and tells listeners
 * when that changes.
 */
#include "chests/offers/OfferStateService.h"

#include <utility>

#include "chests/offers/OfferTimerService.h"
#include "core/hub/FreeMoment.h"
#include "platform/injection/Installer.h"

namespace Chest::CustomizationChestStack {

INSTALLER(ChestOfferInstaller) {
    container.Bind<OfferStateService>().New<OfferStateService>().Eager();  // first, so that no second is lost
    container.Bind<OfferTimerService>().New<OfferTimerService>().Eager();
}

void OfferStateService::ForceRecompute() {
    const bool shouldPause = !IsRoadClear();
    // A repeated result raises no event, so who starts listening late has to ask ShouldPause.
    if (std::exchange(_shouldPause, shouldPause) != shouldPause) OnShouldPauseChanged(shouldPause);
}

}  // namespace Chest::CustomizationChestStack
