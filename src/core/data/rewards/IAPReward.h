#pragma once
#include <string>
#include <vector>

#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/Purchasable.h"
#include "core/vocabulary/Products.h"
#include "platform/events/Event.h"
#include "platform/ui/Sprite.h"

namespace IAP {

/// What a product gives, sold for money or gold, or earned; and how it is shown.
class IAPReward final : public PurchasableReward {
public:
    std::vector<IAPRewardMap> rewards;     // given in this order
    PriceType priceType = PriceType::IAP;  // rests: who has a price costs gold
    std::string analyticParameterName = "IAP Purchase";
    float price = 0;    // in gold
    Sprite itemSprite;  // in place of that of its first reward
    FIELDS(rewards, priceType, analyticParameterName, price, itemSprite)

    Event<> PurchasePrepareAction;   // before the first is given
    Event<> PurchaseCompleteAction;  // after the last

    /// Gives it. What can't be given throws; the rewards before it stay given.
    void OnPurchaseComplete() override;

    // The product is called, and counted, after its first reward.

    RewardType GetRewardType() const;
    float GetQuantity() const override;
    bool IsBoosterProduct() const;
    bool IsMoneyProduct() const { return GetRewardType() == RewardType::Money; }
    std::string GetId() const;
    const Sprite& GetItemSprite() const;

    float GetPrice() const { return price; }  // spare
    std::string GetPriceString() const;
    std::string GetQuantityString() const;  // spare
    std::string GetShopQuantityString() const;
};

/// A product of the device's store.
class IAPPurchasable final : public Purchasable {
public:
    /// None when the product has no reward of this kind.
    IAPReward* GetReward() const { return dynamic_cast<IAPReward*>(Reward.Get()); }
};

}  // namespace IAP
