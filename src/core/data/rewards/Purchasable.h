#pragma once
#include <functional>
#include <optional>

#include "platform/assets/Asset.h"
#include "platform/partners/IPurchases.h"

/// What a product gives to its buyer.
class PurchasableReward : public Asset {
public:
    virtual void OnPurchaseComplete() {}
    virtual float GetQuantity() const { return 0; }
};

/// What becomes of a purchase: one of success, fail and dismiss. Each may be empty. They are for the screen:
/// the reward is given in any case, also when it is paid later or after a restart.
struct PurchaseCallbacks {
    std::function<void()> onPaid;  // before the reward is given
    std::function<void()> onSuccess;
    std::function<void()> onFail;
    std::function<void()> onDismiss;  // the player has thought better of it
};

/// A product that the device's store sells.
class Purchasable : public Asset {
public:
    std::string PurchaseServiceID;  // of its package in the store's offering
    AssetRef<PurchasableReward> Reward;
    bool IsSubscription = false;
    bool HasFakeDiscountPercentage = false;
    float FakeDiscountPercentage = 0;
    bool HasMMPEvent = false;
    std::string MMPEvent;  // the token by which the attribution service knows the purchase
    bool HasBuiltInEvents = true;
    FIELDS(PurchaseServiceID, Reward, IsSubscription, HasFakeDiscountPercentage, FakeDiscountPercentage,
           HasMMPEvent, MMPEvent, HasBuiltInEvents)

    /// What the store says of it; none while it isn't on offer. Only what is on offer can be bought.
    std::optional<StorePackage> PurchaseServicePackage;
    bool OfferFetchedSuccessfully() const { return PurchaseServicePackage.has_value(); }

    float StorePrice() const { return PurchaseServicePackage ? PurchaseServicePackage->price : 0; }
    std::string CurrencyCode() const {
        return PurchaseServicePackage ? PurchaseServicePackage->currency : "";
    }
    /// "non-sub", "sub", "null"; empty while it isn't on offer.
    std::string ProductCategory() const;
    /// As the player reads it: "EUR 4.99".
    std::string StorePriceStringWithCurrency() const { return PriceText(StorePrice()); }
    /// The price before the discount that the product pretends to have.
    virtual std::string GetFakePrice() const;

    void Purchase(const PurchaseCallbacks& callbacks);
    /// Comes last, after a purchase.
    virtual void AfterPurchaseCallback() {}

private:
    std::string PriceText(float price) const;
};
