/*
 * Works out what an investor gives, in soft or hard currency, shows it and pays it. Calculate
 * draws the currency and stores it with the amount, and Pay and PayLater use what it stored.
 * Whether the free first offer is gone is kept in Preferences under one key, so it holds for every
 * InvestorOffer.
 */
#include "offers/investors/InvestorOffer.h"

#include <algorithm>

#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Rewards.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"
#include "platform/text/NumberFormat.h"

namespace Hub = Managers::EventManager;

namespace {
constexpr const char* presentKey = "IsFirstInvestorOfferGiven";
}  // namespace

bool InvestorSum::IsNextGold(Random& random) {
    // A draw no higher than the card's value wins: at 10, draws from 0 to 10 give gold.
    return Hub::GetCardEffectValue(CardUpgradeType::GoldOffer) >= static_cast<float>(random.Range(0, 100));
}

void InvestorSum::Calculate(bool inGold, const Interfaces::ILevelMoneySettingsProvider& levelMoney,
                            const Interfaces::IGameSettingsProvider& gameSettings) {
    isGold = inGold;
    // The card raises money only, never gold: 500 at 1.2 becomes 600.
    amount = isGold ? gameSettings.GetInvestorGold()
                    : levelMoney.GetInvestorLevelMoney() *
                          Hub::GetCardEffectValue.Or(1, CardUpgradeType::MoneyPile);
}

std::function<void()> InvestorSum::PayLater() const {
    // Copies both values, so a later Calculate or the end of this object doesn't change what is
    // paid.
    return [isGold = isGold, amount = amount] {
        (isGold ? Hub::AddHardCurrency : Hub::AddSoftCurrency)(amount);
    };
}

bool InvestorOffer::HadPresent() { return Preferences::GetInt(presentKey) == 1; }

// Checks and marks in one step, so only the first call gets true.
bool InvestorOffer::TakePresent() {
    if (HadPresent()) return false;
    Preferences::Set(presentKey, 1);
    return true;
}

void InvestorOffer::Calculate(const Interfaces::ILevelMoneySettingsProvider& levelMoney,
                              const Interfaces::IGameSettingsProvider& gameSettings, Random& random) {
    constexpr int fewestIcons = 1, mostIcons = 20, moneyIcons = 10;
    InvestorSum::Calculate(IsNextGold(random), levelMoney, gameSettings);
    offerCurrencyImage->SetSprite(isGold ? hardCurrencySprite : softCurrencySprite);
    offerText->SetText(isGold ? ToText(amount) : Utilities::CurrencyFormatter::Format(amount));
    infoText->SetText(isGold ? "GET FREE GOLD" : "GET FREE CASH");
    currencyFlyActionHandler->SetCurrencyType(isGold ? RewardType::Gold : RewardType::Money);
    // Sets how many icons fly, not what is paid: 50 gold send 20.
    currencyFlyActionHandler->ChangeCurrencyAmount(
        isGold ? static_cast<int>(std::clamp<double>(amount, fewestIcons, mostIcons)) : moneyIcons);
    ShowPrice();
}

void InvestorOffer::ShowPrice() const {
    freeOfferLabel->SetActive(!HadPresent());
    rewardedOfferLabel->SetActive(HadPresent());
}
