/*
 * Derives the texts and prices of a store product from its fetched package, and hands a purchase
 * to the handler in `PipwhistleAPI`.
 */
#include "core/data/rewards/Purchasable.h"

#include "core/hub/PipwhistleAPI.h"
#include "platform/text/Format.h"

std::string Purchasable::ProductCategory() const {
    if (!PurchaseServicePackage) return "";
    switch (PurchaseServicePackage->category) {
        case ProductCategory::NonSubscription:
            return "non-sub";
        case ProductCategory::Subscription:
            return "sub";
        default:
            return "null";
    }
}

std::string Purchasable::PriceText(float price) const {
    return Text::FormatLocal("{0} {1:F2}", CurrencyCode(), price);
}

std::string Purchasable::GetFakePrice() const {
    // At 100 the divisor below would be zero, so from there on the plain store price is shown. A
    // price of 6 with a discount of 40 gives 6 * 100 / 60 = 10.
    const bool isDiscount = HasFakeDiscountPercentage && FakeDiscountPercentage < 100;
    return PriceText(isDiscount ? StorePrice() * 100 / (100 - FakeDiscountPercentage) : StorePrice());
}

void Purchasable::Purchase(const PurchaseCallbacks& callbacks) {
    if (OfferFetchedSuccessfully() && !PipwhistleAPI::Purchase.IsEmpty()) {
        PipwhistleAPI::Purchase(*this, callbacks);
    } else if (callbacks.onFail) {
        callbacks.onFail();
    }
}
