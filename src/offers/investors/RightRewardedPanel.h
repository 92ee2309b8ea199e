#pragma once
#include <string>

#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/parameters/GenericParameter.h"
#include "offers/investors/InvestorOffer.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"

class Random;
namespace Interfaces {
class IFeatureDataProvider;
class IGameSettingsProvider;
class ILevelMoneySettingsProvider;
}  // namespace Interfaces
namespace Managers {
class IAdManager;
}

namespace RewardedSystem {

ENUM(InvestorOfferType, Money, Gold)

/// Money or gold for an ad, for as long as its bar has not emptied.
class InvestorOfferItem final : public Component {
public:
    InvestorOfferType investorOfferType{};
    Ref<Button> rewardButton;
    Ref<Image> fillerImage;
    Ref<Label> offerLabel;
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
    FIELDS(investorOfferType, rewardButton, fillerImage, offerLabel, currencyFlyActionHandler)

    /// Until its time is up, or it is paid. An ad that fails leaves it as it is.
    Task<> Offer();
    void Prepare();
    Event<> onAdFailed;

private:
    void OnCreated() override;
    void OnRewardedButtonClicked();
    void OnRewardedSuccessfullyCompleted(double value);

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::ILevelMoneySettingsProvider> levelMoneySettings{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    InvestorSum _sum;
    bool _isUp = false;
};

/// Lets an offer of money or gold slide in after each cooldown, once there is a garage.
class RightRewardedPanel final : public Component {
public:
    std::string cooldownTimerKey = "INVESTOR_OFFER_COOLDOWN";
    Ref<InvestorOfferItem> investorOfferItemMoney, investorOfferItemGold;
    float hideX = 0, showX = 0;
    FIELDS(cooldownTimerKey, investorOfferItemMoney, investorOfferItemGold, hideX, showX)

private:
    void OnCreated() override;
    Task<> Run();
    bool IsCoolingDown() const;
    void StartCooldown();
    InvestorOfferItem& Draw() const;
    Tween Slide(const InvestorOfferItem& item, float x) const;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<Random> random{this};
};

}  // namespace RewardedSystem
