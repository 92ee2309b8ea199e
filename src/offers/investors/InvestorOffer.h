#pragma once
#include <functional>

#include "core/interfaces/IAdManager.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "platform/data/Fields.h"
#include "platform/objects/Component.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

class Random;
namespace Interfaces {
class IGameSettingsProvider;
class ILevelMoneySettingsProvider;
}  // namespace Interfaces

/// Money that somebody gives for an ad, or gold.
class InvestorSum {
public:
    /// Draws lots: a boost card makes gold likelier.
    static bool IsNextGold(Random& random);
    void Calculate(bool inGold, const Interfaces::ILevelMoneySettingsProvider& levelMoney,
                   const Interfaces::IGameSettingsProvider& gameSettings);
    double Amount() const { return amount; }
    AdReward Kind() const { return isGold ? AdReward::Everywhere : AdReward::ThisWorld; }
    /// Pays it, for an ad that outlives its screen.
    std::function<void()> PayLater() const;
    // For analytics.
    const char* Name() const { return isGold ? "goldInvestor" : "moneyInvestor"; }
    const char* AdName() const { return isGold ? "rwInvestorGoldOffer" : "rwInvestorMoneyOffer"; }

protected:
    double amount = 0;
    bool isGold = false;
};

/// Such a sum, now and then in gold, with all that shows it. The very first offer of this kind in a player's
/// life is a present, whoever makes it.
class InvestorOffer : public InvestorSum {
public:
    Ref<Label> offerText, infoText;
    Ref<Image> offerCurrencyImage;
    Sprite softCurrencySprite, hardCurrencySprite;
    Ref<SceneObject> freeOfferLabel, rewardedOfferLabel;
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
    FIELDS(offerText, infoText, offerCurrencyImage, softCurrencySprite, hardCurrencySprite, freeOfferLabel,
           rewardedOfferLabel, currencyFlyActionHandler)

    void Calculate(const Interfaces::ILevelMoneySettingsProvider& levelMoney,
                   const Interfaces::IGameSettingsProvider& gameSettings, Random& random);
    /// Whether it is free or for an ad, which another offer may have changed.
    void ShowPrice() const;
    void Pay() const { currencyFlyActionHandler->HandleCurrencyFly(amount, true); }

    /// Answers false when the player has had it: then an ad is due. Pay in the same frame.
    static bool TakePresent();
    static bool HadPresent();
};
