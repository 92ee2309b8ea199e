#pragma once
#include <functional>
#include <map>
#include <utility>

#include "platform/tasks/Task.h"
#include "publishing/Partner.h"

class IAttribution;
class ICrossPromotion;
class IGameAnalytics;
class IPurchases;
struct StoreCustomerInfo;
struct PurchaseCallbacks;

/// Sells the game's products through the device's store.
class StorePurchases : public Partner {
public:
    SdkType Type() const override { return SdkType::PurchaseService; }
    const BootConfiguration& Boot() const override { return configs->purchaseService; }
    void Initialize(const PipwhistleAPI::Delegates& game) override;
    bool IsInitialized() const override { return hasAnswered; }

private:
    Task<> LogIn();
    Task<> FetchOffers(CancelToken token);
    Task<> SetAttributionId();
    void CustomerChanged(const StoreCustomerInfo& customer);

    void Purchase(Purchasable& product, const PurchaseCallbacks& callbacks);
    Task<> RunPurchase(Purchasable& product, PurchaseCallbacks callbacks);
    /// Everything that is paid for and not yet given, each once.
    Task<> GivePaid();
    /// The same now and later, since a store may list a payment minutes after it was made.
    Task<> GiveLatePaid(CancelToken token);
    /// Asks again and again until it is there.
    Task<> GiveAwaited(int purchase);
    Task<> FinishOnceKept(std::string payment, std::string mark);
    Purchasable* FindProduct(const std::string& package) const;
    /// Once for each payment, also a late one.
    void TrackPurchase(const Purchasable& product);

    Inject<IPurchases> store{this};
    Inject<IAttribution> attribution{this};
    Inject<ICrossPromotion> crossPromotion{this};
    Inject<IGameAnalytics> analytics{this};

    std::function<std::vector<Purchasable*>()> getPurchasables;
    CancelSource fetch;
    int purchases = 0;  // in this run
    /// Those of them whose reward hasn't come yet, by whether the store has answered, and by number. The last
    /// answer comes first: the shop waits for that one. What arrives before an answer was paid earlier.
    std::map<std::pair<bool, int>, Purchasable*, std::greater<>> awaited;
    bool hasAnswered = false;
    bool purchaseOffersFetched = false;
};
