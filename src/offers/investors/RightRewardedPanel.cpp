/*
 * Slides an offer of money or gold onto the idle screen, leaves it there while its bar empties,
 * and pays its sum once an ad has been watched. The panel's endless loop waits for the cooldown
 * and the shared offer turn, picks an item, has it fix its sum, and awaits its offer. Taps and the
 * ad's callback run beside that loop: a watched ad clears the item's flag, which ends the offer at
 * the next frame, while a failed one only starts the cooldown early.
 */
#include "offers/investors/RightRewardedPanel.h"

#include <algorithm>

#include "core/hub/events/OpenScreens.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "offers/OfferTurn.h"
#include "offers/cycle/TimedEffects.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;
using StopwatchLib::Stopwatch;

namespace RewardedSystem {

REGISTER(InvestorOfferItem)
REGISTER(RightRewardedPanel)

namespace {
bool IsIdle() { return Hub::RecentMainScreen == ScreenType::Idle; }
}  // namespace

void InvestorOfferItem::OnCreated() {
    Listen(rewardButton->onClick, &InvestorOfferItem::OnRewardedButtonClicked);
    Listen(currentLevelID->OnValueUpdated, [this] { _isUp = false; });  // a new car is worth another offer
}

void InvestorOfferItem::Prepare() {
    _sum.Calculate(investorOfferType == InvestorOfferType::Gold, *levelMoneySettings, *gameSettings);
    offerLabel->SetText(Utilities::CurrencyFormatter::Format(_sum.Amount()));
    fillerImage->SetFillAmount(1);
}

Task<> InvestorOfferItem::Offer() {
    _isUp = true;
    // The floor of one second keeps a setting of zero from dividing by zero below. With 8 seconds
    // set and 2 gone, the bar stands at 6 / 8 = 0.75.
    const float time = std::max(1.0f, gameSettings->GetInvestorOfferScreenTime());
    for (float left = time; left > 0 && _isUp; left -= Clock::Delta()) {
        fillerImage->SetFillAmount(left / time);
        co_await NextFrame();
    }
    _isUp = false;
}

void InvestorOfferItem::OnRewardedButtonClicked() {
    // Only Offer() raises the flag, so taps while the item slides in or out do nothing.
    if (!_isUp) return;
    adName->SetValue(_sum.AdName());
    // Amount and late payment are copied at the tap: the time may run out during the ad, and the
    // item may be prepared with another sum before the ad ends.
    const auto onEnd = [item = Ref(this), value = _sum.Amount(), pay = _sum.PayLater()](bool isWatched) {
        if (item) return isWatched ? item->OnRewardedSuccessfullyCompleted(value) : item->onAdFailed();
        if (isWatched) pay();  // the screen is gone
    };
    adManager->ShowReward(onEnd, _sum.Kind(), _sum.Name());
}

/// The player has seen the ad: it counts though the time may be up.
void InvestorOfferItem::OnRewardedSuccessfullyCompleted(double value) {
    _isUp = false;
    currencyFlyActionHandler->QueueCurrencyFly(value, true, {.delay = 0.1f});
}

void RightRewardedPanel::OnCreated() {
    for (const auto& item : {investorOfferItemMoney, investorOfferItemGold}) {
        RectTransform& rect = RectTransform::On(item->Object());
        rect.SetAnchoredPosition({hideX, rect.AnchoredPosition().y});
        // The offer stays up while this cooldown runs: if the ad fails 5 seconds before the item
        // leaves, 55 of 60 seconds remain then.
        Listen(item->onAdFailed, [this] {
            if (!IsCoolingDown()) StartCooldown();  // the next comes the sooner
        });
    }
    Run().Forget();
}

Task<> RightRewardedPanel::Run() {
    co_await Until(&Stopwatch::IsInitialized);
    co_await Until([this] { return featureData->IsFeatureUnlocked(FeatureType::Garage); });
    StartCooldown();
    for (;;) {
        // It goes on while another screen shows, but an offer comes only to the idle screen.
        co_await Until([this] { return IsIdle() && !IsCoolingDown() && OfferTurn::IsFree(); });
        OfferTurn::Take(*this);
        InvestorOfferItem& item = Draw();
        item.Prepare();
        // The bar starts to empty only once the item is in place, so the slide costs the player no
        // time.
        co_await Slide(item, showX).Ease(Ease::OutBack).Wait();
        co_await item.Offer();
        // This slide is not awaited, so the turn is free again while the item is still on its way
        // out.
        Slide(item, hideX).Ease(Ease::OutBack);
        OfferTurn::End(*this);
        if (!IsCoolingDown()) StartCooldown();
    }
}

bool RightRewardedPanel::IsCoolingDown() const {
    return TimedEffects::Remaining(cooldownTimerKey) > TimeSpan();
}

void RightRewardedPanel::StartCooldown() {
    Stopwatch::Create(cooldownTimerKey,
                      TimeSpan::FromSeconds(std::max(1.0f, gameSettings->GetInvestorOfferTime())));
}

InvestorOfferItem& RightRewardedPanel::Draw() const {
    return InvestorSum::IsNextGold(*random) ? *investorOfferItemGold : *investorOfferItemMoney;
}

Tween RightRewardedPanel::Slide(const InvestorOfferItem& item, float x) const {
    RectTransform& rect = RectTransform::On(item.Object());
    return Tween::Value(&rect, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                        {x, rect.AnchoredPosition().y}, 0.5f);
}

}  // namespace RewardedSystem
