/*
 * Keeps price, amount and button of the shop's items up to date and hands taps on to
 * PurchaseSettings. The base connects the button and draws the reward; the two kinds add the price
 * and the events that can change it. Items for money redraw when offers arrive and when a store
 * purchase begins or ends, items for gold recheck their button when the gold changes. The setters
 * redraw only a running item, since OnEnabled draws the others later.
 */
#include "shop/ShopItems.h"

#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/interfaces/IPurchasableProvider.h"
#include "core/time/Stopwatch.h"
#include "core/time/TimeLeft.h"
#include "core/util/FormatTime.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;
using StopwatchLib::Stopwatch;

namespace Shop {

REGISTER(ShopIAPItem)
REGISTER(ShopNonIAPItem)

void ShopItemBase::OnEnabled() { Listen(itemPurchaseButton->onClick, &ShopItemBase::PurchaseButtonClicked); }

void ShopItemBase::ShowReward(const IAP::IAPReward& reward) const {
    quantityLabel->SetText(purchaseSettings->QuantityOf(reward));
    quantityLabel->SetColour(purchaseSettings->ColourOf(reward));
    itemImage->SetSprite(reward.GetItemSprite());
}

// For money.

void ShopIAPItem::SetMerePurchaseType(MerePurchaseType type) {
    iapPurchaseType = type;
    if (IsRunning()) Update();
}

// Null when the type is None, so callers have to check before they use it.
IAP::IAPPurchasable* ShopIAPItem::Product() const {
    return iapPurchaseType == MerePurchaseType::None ? nullptr
                                                     : &products->GetPurchasableByType(iapPurchaseType);
}

void ShopIAPItem::OnEnabled() {
    ShopItemBase::OnEnabled();
    // The event's bool isn't needed: PurchaseSettings changes its state before raising it, and
    // Update asks for that state.
    Listen(purchaseSettings->IAPPurchaseOperation, [this] { Update(); });
    Listen(PipwhistleAPI::OnPurchaseOffersFetched, [this] { Update(); });
    Update();
}

void ShopIAPItem::Update() const {
    const IAP::IAPPurchasable* product = Product();
    const bool isOffered = product && product->OfferFetchedSuccessfully();
    // Picture and amount don't wait for the store. Until its offer is there, only the price reads
    // "--" and the button is locked.
    if (product && product->GetReward()) ShowReward(*product->GetReward());
    itemPriceLabel->SetText(isOffered ? product->StorePriceStringWithCurrency() : "--");
    // One purchase under way locks the items for all products, not just the one being bought.
    itemPurchaseButton->SetInteractable(isOffered && !purchaseSettings->GetIAPOperation());
}

void ShopIAPItem::PurchaseButtonClicked() {
    if (Product()) purchaseSettings->BuyFromStore(*Product(), currencyFlyActionHandler);
}

// For gold.

void ShopNonIAPItem::SetReward(const AssetRef<IAP::IAPReward>& reward) {
    iapReward = reward;
    if (IsRunning()) UpdatePriceAndQuantity();
}

void ShopNonIAPItem::OnEnabled() {
    ShopItemBase::OnEnabled();
    Listen(Hub::OnHardCurrencyChanged, &ShopNonIAPItem::CheckPrice);
    UpdatePriceAndQuantity();
    if (remainingTimeLabel) TellTimeLeft(*this, &ShopNonIAPItem::ShowTime);
}

void ShopNonIAPItem::UpdatePriceAndQuantity() const {
    if (!iapReward) return;
    ShowReward(*iapReward);
    itemPriceLabel->SetText(iapReward->GetPriceString());
    CheckPrice();
}

void ShopNonIAPItem::CheckPrice() const {
    // The same limit as in PayWithGold: with a price of 50, 50 gold is enough and 49 isn't.
    itemPurchaseButton->SetInteractable(iapReward && Hub::GetHardCurrency() >= iapReward->price);
}

void ShopNonIAPItem::ShowTime() const {
    // A boost's stopwatch is found by the id of the reward that starts it. None or an expired one
    // hides the label.
    const auto boost = Stopwatch::TryGet(iapReward->GetId());
    const bool isRunning = boost && !boost->IsExpired();
    remainingTimeLabel->Object().SetActive(isRunning);
    if (isRunning) remainingTimeLabel->SetText(Utilities::FormatTime(boost->RemainingTime()));
}

}  // namespace Shop
