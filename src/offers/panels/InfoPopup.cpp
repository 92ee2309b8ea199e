#include "offers/panels/InfoPopup.h"

#include <algorithm>
#include <cmath>

#include "core/data/rewards/OfferData.h"
#include "core/hub/EventManager.h"
#include "core/hub/SoundManager.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Rewards.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"
#include "platform/text/NumberFormat.h"

using Hub = Managers::EventManager;

REGISTER(InfoPopup)
REGISTER(BoostInfo)
REGISTER(CashInfo)

namespace {

/// The present can be had once, here or from the investor.
constexpr const char* firstOfferKey = "IsFirstInvestorOfferGiven";
bool IsFirstOfferGiven() { return Preferences::GetInt(firstOfferKey, 0) == 1; }

}  // namespace

void InfoPopup::OnEnabled() { Listen(claimButton->onClick, &InfoPopup::ClaimOffer); }

void InfoPopup::Initialize(const OfferData& data) { _data = &data; }

void InfoPopup::ClaimOffer() {
    adManager->ShowReward({.onSuccess = [popup = Ref(this)] {
        if (popup) popup->OnRewardedSuccess();
    }});
}

void InfoPopup::OnRewardedSuccess() {
    Hub::RewardedOfferClaimed(_data);
    Managers::SoundManager::PlaySound(SoundType::Success);
    _offerAction->SetValue("offerAccepted");
}

void InfoPopup::SetAnalytics(const char* ad, const char* offer) {
    _adName->SetValue(ad);
    _offerName->SetValue(offer);
}

void BoostInfo::Initialize(const OfferData& data) {
    InfoPopup::Initialize(data);
    if (!multiplierText || !durationText) return;
    const float minutes = Hub::GetCardEffectValue(CardUpgradeType::AdBoostDuration) / 60;
    multiplierText->SetText("x" +
                            ToLocalText(Hub::GetCardEffectValue.Or(2, CardUpgradeType::AdBoostMultiplier)));
    durationText->SetText("FOR +" + ToLocalText(minutes, minutes == std::floor(minutes) ? "F0" : "F1") +
                          " min");
}

void BoostInfo::OnRewardedSuccess() {
    switch (_data->type) {
        case OfferType::PerformanceBoost:
            SetAnalytics("rwPerformanceBoostOffer", "performanceBoost");
            break;
        case OfferType::DoubleStamina:
            SetAnalytics("rwStaminaBoostOffer", "staminaBoost");
            break;
        default:
            SetAnalytics("rwInvestorBoosterOffer", "boostInvestor");
    }
    InfoPopup::OnRewardedSuccess();
}

void CashInfo::OnEnabled() {
    InfoPopup::OnEnabled();
    Listen(Hub::CalcucalteInvestorOffer, &CashInfo::CalculateInvestorOffer);
}

void CashInfo::Initialize(const OfferData& data) {
    InfoPopup::Initialize(data);
    CalculateInvestorOffer();
}

void CashInfo::CalculateInvestorOffer() {
    constexpr int fewestIcons = 1, mostIcons = 20, moneyIcons = 10;
    _isHardCurrencyOffer =
        Hub::GetCardEffectValue(CardUpgradeType::GoldOffer) >= static_cast<float>(random->Range(0, 100));
    _investorOffer = _isHardCurrencyOffer ? _gameSettingsProvider->GetInvestorGold()
                                          : _levelMoneySettingsProvider->GetInvestorLevelMoney() *
                                                Hub::GetCardEffectValue.Or(1, CardUpgradeType::MoneyPile);
    offerCurrencyImage->SetSprite(_isHardCurrencyOffer ? hardCurrencySprite : softCurrencySprite);
    offerText->SetText(_isHardCurrencyOffer ? ToText(_investorOffer)
                                            : Utilities::CurrencyFormatter::Format(_investorOffer));
    infoText->SetText(_isHardCurrencyOffer ? "GET FREE GOLD" : "GET FREE CASH");
    _offerName->SetValue(_isHardCurrencyOffer ? "goldInvestor" : "moneyInvestor");
    currencyFlyActionHandler->SetCurrencyType(_isHardCurrencyOffer ? RewardType::Gold : RewardType::Money);
    currencyFlyActionHandler->ChangeCurrencyAmount(
        _isHardCurrencyOffer ? static_cast<int>(std::clamp<double>(_investorOffer, fewestIcons, mostIcons))
                             : moneyIcons);
    freeOfferLabel->SetActive(!IsFirstOfferGiven());
    rewardedOfferLabel->SetActive(IsFirstOfferGiven());
}

void CashInfo::ClaimOffer() {
    if (IsFirstOfferGiven()) return InfoPopup::ClaimOffer();
    Preferences::Set(firstOfferKey, 1);
    OnRewardedSuccess();
}

void CashInfo::OnRewardedSuccess() {
    SetAnalytics(_isHardCurrencyOffer ? "rwInvestorGoldOffer" : "rwInvestorMoneyOffer",
                 _isHardCurrencyOffer ? "goldInvestor" : "moneyInvestor");
    currencyFlyActionHandler->HandleCurrencyFly(_investorOffer, true);
    InfoPopup::OnRewardedSuccess();
}
