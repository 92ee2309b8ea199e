/*
 * Carries out both ways of buying. A store purchase marks itself in _buying, opens the loading
 * screen and then waits for the store's callbacks or a GiveUp timer, whichever is first; their
 * endings all go through End, which accepts one per purchase. A purchase for gold takes two calls:
 * AskForGold remembers the product and where it flies, PayWithGold takes it up again, charges and
 * grants. Show comes last in both and only animates what the player already has.
 */
#include "shop/PurchaseSettings.h"

#include <algorithm>

#include "core/data/rewards/IAPReward.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Purchases.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace Shop {

INSTALLER(ShopInstaller) { container.Bind<PurchaseSettings>().New<PurchaseSettings>(); }

// From the device's store.

void PurchaseSettings::BuyFromStore(IAP::IAPPurchasable& product, const Fly& fly) {
    constexpr double longestAnswer = 120;   // seconds, since the player may have to type a password
    constexpr double longestDelivery = 30;  // after he has paid
    // Both refusals come before anything is changed, so a refused call opens no screen and needs
    // no End.
    if (_buying || !product.OfferFetchedSuccessfully()) return;
    _buying.emplace(product.GetReward() ? product.GetReward()->GetRewardType() : RewardType::None, 0);
    // Raised after _buying is set: listeners that ask GetIAPOperation in return already get true.
    IAPPurchaseOperation(true);
    // The number ties callbacks and timers to this purchase. If purchase 1 was given up and 2 has
    // begun, a late answer to 1 finds _purchases at 2, and End ignores it.
    const int purchase = ++_purchases;
    Hub::ChangeScreen(ScreenType::ShopLoading);
    GiveUp(*this, purchase, longestAnswer).Forget();
    // Payment starts a second timer beside the first, and the earlier one ends the wait. Paid
    // after 10 seconds, it ends at 40 at the latest; paid after 100, still at 120.
    product.Purchase({.onPaid = [this, purchase] { GiveUp(*this, purchase, longestDelivery).Forget(); },
                      .onSuccess =
                          [this, purchase, &product, fly] {
                              const IAP::IAPReward* reward = product.GetReward();
                              // End goes first: when it answers false, the player has stopped
                              // waiting and nothing flies.
                              if (End(purchase, true) && reward) Show(*reward, fly);
                          },
                      .onFail = [this, purchase] { End(purchase, false); },
                      .onDismiss = [this, purchase] { End(purchase, false); }});
}

/// The store may still answer: what is paid is given then, too. Pauses don't count: its window is one.
Task<> PurchaseSettings::GiveUp(PurchaseSettings& settings, int purchase, double seconds) {
    co_await UnscaledSeconds(seconds);
    settings.End(purchase, false);
}

bool PurchaseSettings::End(int purchase, bool isPaid) {
    if (!_buying || purchase != _purchases) return false;
    // Cleared before the event, so that shop items which redraw on it find the store free again.
    // The published state then takes the loading screen away.
    _buying.reset();
    IAPPurchaseOperation(false);
    Hub::OnPurchaseStatePublished(isPaid);
    return true;
}

// For gold.

void PurchaseSettings::AskForGold(IAP::IAPReward& product, const Fly& fly) {
    _asked = &product;
    _askedFly = fly;
    Hub::ChangeScreen(ScreenType::PurchaseConfirm);
}

bool PurchaseSettings::PayWithGold() {
    IAP::IAPReward* product = std::exchange(_asked, nullptr);  // a second tap buys nothing
    // Exactly the price is enough. The product was taken out before this check, so a refusal also
    // leaves nothing asked.
    if (!product || Hub::GetHardCurrency() < product->price) return false;
    Hub::RemoveHardCurrency(product->price);
    // The rewards have to carry their origin before OnPurchaseComplete grants them.
    for (IAP::IAPRewardMap& reward : product->rewards) reward.chestDropType = ChestDropType::shop;
    Hub::ChangeScreen(ScreenType::Shop);  // chests open above it at once
    product->OnPurchaseComplete();
    transactionCurrency->SetValue("gold");
    transactionProductName->SetValue(product->analyticParameterName);
    transactionSpent->SetValue(product->price);
    transactionScreen->SetValue("shop");
    // Reads back the parameters just set, so the log shows the values that stand when the event is
    // tracked.
    Log::Info("[TransComp] transName: {} | transScreen: {} | transPrice: {}", transactionProductName->Value(),
              transactionScreen->Value(), transactionSpent->Value());
    PipwhistleAPI::TrackEvent("transComp");
    Show(*product, _askedFly);
    return true;
}

// What the player sees.

double PurchaseSettings::AmountOf(const IAP::IAPReward& product) const {
    // A money product's worth comes from the level settings, not from its own quantity.
    return product.IsMoneyProduct() ? levelMoneySettings->GetShopLevelMoney() : product.GetQuantity();
}

std::string PurchaseSettings::QuantityOf(const IAP::IAPReward& product) const {
    return product.IsMoneyProduct() ? Utilities::CurrencyFormatter::Format(AmountOf(product))
                                    : product.GetShopQuantityString();
}

Colour PurchaseSettings::ColourOf(const IAP::IAPReward& product) const {
    constexpr Colour white;
    const RewardKind& kind = RewardKind::Of(product.GetRewardType());
    if (!kind.IsChest() || kind.tier == InventorySystem::ItemTierType::MYTHIC) return white;
    // The tiers of car parts are the same, after `None`. Half as strong they are read on blue, too.
    const auto tier = static_cast<CustomizationTierType>(static_cast<int>(kind.tier) + 1);
    // Halfway between white and the tier's colour: a channel of 0.2 becomes 0.6, and one of 1
    // stays 1.
    return Colour::Lerp(white, tierMapping->GetTierColor(tier), 0.5f);
}

void PurchaseSettings::Show(const IAP::IAPReward& product, const Fly& fly) const {
    // Bundles of several rewards don't fly, nor does anything without a counter or a handler to
    // show it.
    if (!fly || product.rewards.size() != 1 || !RewardKind::Of(product.GetRewardType()).hasCounter) return;
    // Only the number of icons is limited, the amount goes along in full: 0.5 gives 1 icon, 7.9
    // gives 7, and 500 gives 12. Clamping before the cast also keeps huge quantities within an
    // int.
    const int icons = static_cast<int>(std::clamp(product.GetQuantity(), 1.0f, 12.0f));
    fly->Show(product.GetRewardType(), AmountOf(product), icons);
}

}  // namespace Shop
