/*
 * Gives the player an offer in return for a watched ad and tells the hub that it was claimed. The
 * base class runs the ad and decides at its end between success in the open popup and a late
 * payment without it; the derived classes supply the names, the kind of ad and what is paid.
 * Initialize() has to come before a claim, since it sets the offer and renews the token that ties
 * an ad to it.
 */
#include "offers/panels/InfoPopup.h"

#include <cmath>

#include "core/data/rewards/OfferData.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Investors.h"
#include "core/hub/events/Offers.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Presentation.h"
#include "offers/cycle/IncomeBoost.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/text/NumberFormat.h"

namespace Hub = Managers::EventManager;

REGISTER(BoostInfo)
REGISTER(CashInfo)

void InfoPopup::OnEnabled() { Listen(claimButton->onClick, &InfoPopup::ClaimOffer); }

void InfoPopup::Initialize(const OfferData& data) {
    _data = &data;
    _offer.Renew();
}

void InfoPopup::ClaimOffer() {
    // All that the ad's end needs is copied now, because the pooled popup may be closed or show
    // another offer by then.
    const auto onEnd = [popup = Ref(this), offer = _offer.Token(), data = _data,
                        pay = PayLater()](bool isWatched) {
        if (!isWatched) return;
        if (popup && popup->IsRunning() && !offer.IsCancelled()) return popup->OnRewardedSuccess();
        pay();
        Hub::RewardedOfferClaimed(data);
    };
    const auto [ad, name] = Names();
    adName->SetValue(ad);
    adManager->ShowReward(onEnd, Kind(), name);
}

void InfoPopup::OnRewardedSuccess() {
    Hub::RewardedOfferClaimed(_data);
    Managers::SoundManager::PlaySound(SoundType::Success);
    offerAction->SetValue("offerAccepted");
}

void BoostInfo::Initialize(const OfferData& data) {
    InfoPopup::Initialize(data);
    if (!multiplierText || !durationText) return;
    // 120 seconds give "2" and 90 give "1.5": the decimal appears only when the minutes are not
    // whole.
    const float minutes = Hub::GetCardEffectValue(CardUpgradeType::AdBoostDuration) / 60;
    multiplierText->SetText("x" + ToLocalText(IncomeBoost::Multiplier()));
    durationText->SetText("FOR +" + ToLocalText(minutes, minutes == std::floor(minutes) ? "F0" : "F1") +
                          " min");
}

InfoPopup::AdNames BoostInfo::Names() const {
    switch (_data->type) {
        case OfferType::PerformanceBoost:
            return {"rwPerformanceBoostOffer", "performanceBoost"};
        case OfferType::DoubleStamina:
            return {"rwStaminaBoostOffer", "staminaBoost"};
        default:
            return {"rwInvestorBoosterOffer", "boostInvestor"};
    }
}

void CashInfo::OnEnabled() {
    InfoPopup::OnEnabled();
    Listen(Hub::CalcucalteInvestorOffer, &CashInfo::CalculateInvestorOffer);
}

void CashInfo::Initialize(const OfferData& data) {
    InfoPopup::Initialize(data);
    CalculateInvestorOffer();
}

void CashInfo::CalculateInvestorOffer() { offer.Calculate(*levelMoneySettings, *gameSettings, *random); }

void CashInfo::ClaimOffer() {
    // A present skips the ad and goes straight to the success that a watched ad would bring.
    if (InvestorOffer::TakePresent()) return OnRewardedSuccess();
    InfoPopup::ClaimOffer();
}

void CashInfo::OnRewardedSuccess() {
    // Paid before the base announces the claim, which makes the slot leave and give this popup
    // back to its pool.
    offer.Pay();
    InfoPopup::OnRewardedSuccess();
}
