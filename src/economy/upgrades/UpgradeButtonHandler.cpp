/*
 * Turns presses into purchases. A click and the repeat loop of a held press both end in
 * UpgradeAction, which reads the game settings and then buys, offers an ad for a free level or
 * does nothing. The loop starts on pointer down outside the tap variant; pointer up, a tutorial
 * and disabling stop it through the shared hold source.
 */
#include "economy/upgrades/UpgradeButtonHandler.h"

#include <algorithm>

#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Task.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

REGISTER(UpgradeButtonHandler)

void UpgradeButtonHandler::OnEnabled() {
    Listen(button->onClick, &UpgradeButtonHandler::UpgradeAction);
    Listen(Hub::OnTutorialTriggered, [this] { hold.Cancel(); });
}

bool UpgradeButtonHandler::IsTapVariant() const {
    return gameSettings->UpgradeButtonTapActiveAllTimeRW() ||
           gameSettings->CustomizationChestStackAndUpgradesRW();
}

void UpgradeButtonHandler::OnPointerDown(const PointerEvent& /*event*/) {
    if (IsTapVariant()) return;
    hold.Renew();
    _firstTap = true;
    Hold(hold.Token()).Forget();
}

void UpgradeButtonHandler::OnPointerUp(const PointerEvent& /*event*/) { hold.Cancel(); }

Task<> UpgradeButtonHandler::Hold(CancelToken token) {
    co_await Seconds(initialDelay, token);
    // The loop has no end of its own; the token stops it. With the defaults the first pause is 0.5
    // s and the second 0.3875 s, as a quarter of speedIncreaseTime has passed by then (0.5 - 0.45
    // * 0.25).
    for (float held = 0;;) {
        const float share = speedIncreaseTime > 0 ? std::clamp(held / speedIncreaseTime, 0.0f, 1.0f) : 1;
        const float rate = maxRepeatRate + (minRepeatRate - maxRepeatRate) * share;
        held += rate;
        UpgradeAction();
        co_await Seconds(rate, token);
        // Cleared after the pause, so the first purchase of a hold still counts as the first tap.
        _firstTap = false;
    }
}

void UpgradeButtonHandler::UpgradeAction() {
    if (gameSettings->UpgradeButtonHoldActive()) return upgradeManager->Upgrade(_firstTap, false);
    if (!IsTapVariant()) return;
    if (upgradeManager->IsAffordable()) return upgradeManager->Upgrade(_firstTap, false);
    if (!upgradeManager->IsClaimableWithRewardedAllTime()) return;
    adName->SetValue(upgradeManager->GetAdName());
    const auto onEnd = [upgrade = upgradeManager, first = _firstTap](bool isWatched) {
        if (isWatched && upgrade) upgrade->Upgrade(first, true);
    };
    adManager->ShowReward(onEnd, AdReward::ThisWorld);
}
