/*
 * Pays out the rewards of a product through the `IRewardProvider` and describes the product by the
 * first of them. The getters accept an empty list: the type is then `None`, the quantity 0 and the
 * ID the asset's own name.
 */
#include "core/data/rewards/IAPReward.h"

#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/rewards/RewardKind.h"
#include "core/interfaces/IRewardProvider.h"
#include "core/util/CurrencyFormatter.h"
#include "platform/data/Registry.h"
#include "platform/injection/Container.h"
#include "platform/text/NumberFormat.h"

namespace IAP {

REGISTER(IAPReward)
REGISTER(IAPPurchasable)

void IAPReward::OnPurchaseComplete() {
    PurchasePrepareAction();
    auto& provider = *Container::Root().Find<IRewardProvider>();
    // A throw leaves the loop, so `PurchaseCompleteAction` isn't raised then, though
    // `PurchasePrepareAction` has been.
    for (const IAPRewardMap& reward : rewards) provider.PurchaseComplete(reward);
    PurchaseCompleteAction();
}

RewardType IAPReward::GetRewardType() const {
    return rewards.empty() ? RewardType::None : rewards.front().rewardType;
}
float IAPReward::GetQuantity() const { return rewards.empty() ? 0 : rewards.front().quantity; }
bool IAPReward::IsBoosterProduct() const { return !rewards.empty() && rewards.front().IsBoosterProduct(); }
std::string IAPReward::GetId() const { return rewards.empty() ? Name() : rewards.front().GetId(); }
const Sprite& IAPReward::GetItemSprite() const {
    // With neither an own sprite nor a reward, this asks the mapping for the sprite of `None`.
    return itemSprite.IsEmpty()
               ? Scriptables::UISpriteMappingSO::Instance().GetSpriteByRewardType(GetRewardType())
               : itemSprite;
}

std::string IAPReward::GetPriceString() const { return ToLocalText(price, "F0"); }
std::string IAPReward::GetQuantityString() const {
    return IsBoosterProduct() ? ToLocalText(GetQuantity()) + "m"
                              : Utilities::CurrencyFormatter::Format(GetQuantity());
}
std::string IAPReward::GetShopQuantityString() const {
    return RewardKind::GetShopQuantityString(GetRewardType(), GetQuantity());
}

}  // namespace IAP
