#pragma once
#include <optional>

#include "core/parameters/GenericParameter.h"
#include "economy/fly/UnlandedReward.h"
#include "platform/drawing/Colour.h"
#include "platform/events/Event.h"
#include "platform/injection/Inject.h"
#include "platform/objects/Ref.h"
#include "platform/tasks/Task.h"

class ICurrencyFlyActionHandler;
class ITierMappingProvider;
namespace IAP {
class IAPPurchasable;
class IAPReward;
}  // namespace IAP
namespace Interfaces {
class ILevelMoneySettingsProvider;
}

namespace Shop {

/// Buys what the shop offers: from the device's store, one purchase at a time, or for gold, after a question.
/// When something flies to its counter, the player has it already.
class PurchaseSettings final : public Injectable {
public:
    using Fly = Ref<ICurrencyFlyActionHandler>;

    /// An overlay takes all touches until the store has answered, or is silent for too long.
    void BuyFromStore(IAP::IAPPurchasable& product, const Fly& fly);
    bool GetIAPOperation() const { return _buying.has_value(); }
    Event<bool> IAPPurchaseOperation;  // whether one is under way

    /// Asks whether the player wants it for its price in gold.
    void AskForGold(IAP::IAPReward& product, const Fly& fly);
    IAP::IAPReward* GetConfirmScreenProduct() const { return _asked; }
    /// Answers whether he had enough.
    bool PayWithGold();

    /// As the shop writes it: money is worth more from car to car.
    std::string QuantityOf(const IAP::IAPReward& product) const;
    /// The colour of a chest's tier. White for all else, and for mythic ones.
    Colour ColourOf(const IAP::IAPReward& product) const;
    /// Lets fly what the player has just got, where it has a counter.
    void Show(const IAP::IAPReward& product, const Fly& fly) const;

private:
    /// Answers whether the player was still waiting for it.
    bool End(int purchase, bool isPaid);
    static Task<> GiveUp(PurchaseSettings& settings, int purchase, double seconds);
    double AmountOf(const IAP::IAPReward& product) const;

    Inject<Interfaces::ILevelMoneySettingsProvider> levelMoneySettings{this};
    Inject<ITierMappingProvider> tierMapping{this};
    Inject<GenericParameter<std::string>> transactionCurrency{this, "transactionCurrency"};
    Inject<GenericParameter<std::string>> transactionProductName{this, "transactionProductName"};
    Inject<GenericParameter<std::string>> transactionScreen{this, "transactionScreen"};
    Inject<GenericParameter<float>> transactionSpent{this, "transactionSpent"};

    std::optional<UnlandedReward> _buying;  // the store pays it a moment before it can fly
    int _purchases = 0;
    Ref<IAP::IAPReward> _asked;
    Fly _askedFly;
};

}  // namespace Shop
