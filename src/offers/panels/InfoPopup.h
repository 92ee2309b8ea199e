#pragma once
#include <string>

#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Offers.h"
#include "offers/investors/InvestorOffer.h"
#include "platform/objects/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

struct OfferData;
namespace Interfaces {
class IGameSettingsProvider;
class ILevelMoneySettingsProvider;
}  // namespace Interfaces

/// Explains an offer, and gives it for an ad.
class InfoPopup : public Component {
public:
    Ref<Button> claimButton;
    FIELDS(claimButton)

    virtual void Initialize(const OfferData& data);
    virtual void ClaimOffer();

protected:
    void OnEnabled() override;
    virtual void OnRewardedSuccess();
    /// What comes on top of the offer's effect, when the popup is gone before the ad ends.
    virtual std::function<void()> PayLater() const {
        return [] {};
    }
    virtual AdReward Kind() const { return AdReward::Everywhere; }
    struct AdNames {
        const char *ad, *offer;
    };
    /// For analytics.
    virtual AdNames Names() const = 0;

    Inject<GenericParameter<std::string>> offerAction{this, "offerAction"};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    Inject<Managers::IAdManager> adManager{this};
    Ref<const OfferData> _data;  // of the pool of offers

private:
    CancelSource _offer;  // until the next one is shown
};

/// A boost: how much, and for how long.
class BoostInfo final : public InfoPopup {
public:
    Ref<Label> multiplierText, durationText;  // the income boost has them
    FIELDS_AFTER(InfoPopup, multiplierText, durationText)

    void Initialize(const OfferData& data) override;

private:
    AdNames Names() const override;
};

/// Money, or now and then gold. The first one in a player's life is a present.
class CashInfo final : public InfoPopup {
public:
    InvestorOffer offer;
    FIELDS_AFTER(InfoPopup, offer)

    void Initialize(const OfferData& data) override;
    void ClaimOffer() override;

private:
    void OnEnabled() override;
    void OnRewardedSuccess() override;
    std::function<void()> PayLater() const override { return offer.PayLater(); }
    AdReward Kind() const override { return offer.Kind(); }
    AdNames Names() const override { return {offer.AdName(), offer.Name()}; }
    void CalculateInvestorOffer();

    Inject<Interfaces::ILevelMoneySettingsProvider> levelMoneySettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Random> random{this};
};
