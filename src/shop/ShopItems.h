/*
 * Declares the common base of the shop's items and its two kinds, which differ in how they are
 * paid. The base's OnEnabled connects the button to PurchaseButtonClicked, so an override has to
 * call it, or taps lead nowhere. Neither kind charges anything itself: both pass the product to
 * the shared PurchaseSettings.
 */
#pragma once
#include "core/data/rewards/IAPReward.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/vocabulary/Products.h"
#include "platform/objects/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "shop/PurchaseSettings.h"

namespace Interfaces {
class IPurchasableProvider;
}

namespace Shop {

/// Something that the shop offers.
class ShopItemBase : public Component {
public:
    Ref<Label> quantityLabel, itemPriceLabel;
    Ref<Image> itemImage;
    Ref<Button> itemPurchaseButton;
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;  // for what has a counter
    FIELDS(quantityLabel, itemPriceLabel, itemImage, itemPurchaseButton, currencyFlyActionHandler)

protected:
    void OnEnabled() override;
    virtual void PurchaseButtonClicked() = 0;
    // Leaves the price alone, because each kind has its own source for it.
    void ShowReward(const IAP::IAPReward& reward) const;

    Inject<PurchaseSettings> purchaseSettings{this};
};

/// For money, from the device's store.
class ShopIAPItem : public ShopItemBase {
public:
    MerePurchaseType iapPurchaseType{};
    FIELDS_AFTER(ShopItemBase, iapPurchaseType)

    /// None: it isn't sold now.
    void SetMerePurchaseType(MerePurchaseType type);

protected:
    void OnEnabled() override;
    void PurchaseButtonClicked() override;
    // Runs when the item is enabled, its type is set, offers arrive, or a store purchase begins or
    // ends.
    virtual void Update() const;

private:
    IAP::IAPPurchasable* Product() const;

    Inject<Interfaces::IPurchasableProvider> products{this};
};

/// For gold.
class ShopNonIAPItem final : public ShopItemBase {
public:
    AssetRef<IAP::IAPReward> iapReward;
    // May be left empty; then no time is followed.
    Ref<Label> remainingTimeLabel;  // of a boost that runs
    FIELDS_AFTER(ShopItemBase, iapReward, remainingTimeLabel)

    void SetReward(const AssetRef<IAP::IAPReward>& reward);

private:
    void OnEnabled() override;
    // Spends nothing yet. It opens the question, and the gold goes only with PayWithGold.
    void PurchaseButtonClicked() override {
        purchaseSettings->AskForGold(*iapReward, currencyFlyActionHandler);
    }
    void UpdatePriceAndQuantity() const;
    void CheckPrice() const;
    void ShowTime() const;
};

}  // namespace Shop
