#include "offers/investors/RightRewardedPanel.h"

#include <algorithm>

#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Cards.h"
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
    _offerValue = investorOfferType == InvestorOfferType::Gold
                      ? gameSettings->GetInvestorGold()
                      : levelMoneySettings->GetInvestorLevelMoney() *
                            Hub::GetCardEffectValue.Or(1, CardUpgradeType::MoneyPile);
    offerLabel->SetText(Utilities::CurrencyFormatter::Format(_offerValue));
    fillerImage->SetFillAmount(1);
}

Task<> InvestorOfferItem::Offer() {
    _isUp = true;
    const float time = std::max(1.0f, gameSettings->GetInvestorOfferScreenTime());
    for (float left = time; left > 0 && _isUp; left -= Clock::Delta()) {
        fillerImage->SetFillAmount(left / time);
        co_await NextFrame();
    }
    _isUp = false;
}

void InvestorOfferItem::OnRewardedButtonClicked() {
    if (!_isUp) return;
    const bool isGold = investorOfferType == InvestorOfferType::Gold;
    adName->SetValue(isGold ? "rwInvestorGoldOffer" : "rwInvestorMoneyOffer");
    const auto onEnd = [item = Ref(this), isGold, value = _offerValue](bool isWatched) {
        if (item) return isWatched ? item->OnRewardedSuccessfullyCompleted(value) : item->onAdFailed();
        if (isWatched) (isGold ? Hub::AddHardCurrency : Hub::AddSoftCurrency)(value);  // the screen is gone
    };
    adManager->ShowReward(onEnd, isGold ? AdReward::Everywhere : AdReward::ThisWorld,
                          isGold ? "goldInvestor" : "moneyInvestor");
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
        Listen(item->onAdFailed, &RightRewardedPanel::StartCooldown);  // the next comes the sooner
    }
    Run().Forget();
}

Task<> RightRewardedPanel::Run() {
    co_await Until(&Stopwatch::IsInitialized);
    co_await Until([this] { return featureData->IsFeatureUnlocked(FeatureType::Garage); });
    StartCooldown();
    for (;;) {
        // It goes on while another screen shows, but an offer comes only to the idle screen.
        co_await Until([this] {
            return IsIdle() && TimedEffects::Remaining(cooldownTimerKey) <= TimeSpan() && OfferTurn::IsFree();
        });
        OfferTurn::Take(*this);
        InvestorOfferItem& item = Draw();
        item.Prepare();
        co_await Slide(item, showX).Ease(Ease::OutBack).Wait();
        co_await item.Offer();
        Slide(item, hideX).Ease(Ease::OutBack);
        OfferTurn::End(*this);
        if (TimedEffects::Remaining(cooldownTimerKey) <= TimeSpan()) StartCooldown();
    }
}

void RightRewardedPanel::StartCooldown() {
    Stopwatch::Create(cooldownTimerKey,
                      TimeSpan::FromSeconds(std::max(1.0f, gameSettings->GetInvestorOfferTime())));
}

InvestorOfferItem& RightRewardedPanel::Draw() const {
    const bool isGold =
        Hub::GetCardEffectValue(CardUpgradeType::GoldOffer) >= static_cast<float>(random->Range(0, 100));
    return isGold ? *investorOfferItemGold : *investorOfferItemMoney;
}

Tween RightRewardedPanel::Slide(const InvestorOfferItem& item, float x) const {
    RectTransform& rect = RectTransform::On(item.Object());
    return Tween::Value(&rect, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                        {x, rect.AnchoredPosition().y}, 0.5f);
}

}  // namespace RewardedSystem
