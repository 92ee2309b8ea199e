/*
 * Maps each product type to the asset that describes it, and answers lookups of that map through
 * IPurchasableProvider. The content is read first, then every weekend event adds its own pass, so
 * callers look up passes like other products.
 */
#include <fmt/format.h>

#include <stdexcept>

#include "core/data/events/WeekendEvent.h"
#include "core/data/rewards/IAPReward.h"
#include "core/interfaces/IPurchasableProvider.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/OrderedMap.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"

namespace IAP {

/// The catalogue of what the game sells for money.
class IAPManager final : public Asset, public Interfaces::IPurchasableProvider {
public:
    OrderedMap<MerePurchaseType, AssetRef<IAPPurchasable>> purchasables;
    FIELDS(purchasables)

    std::vector<Purchasable*> GetPurchasables() const override {
        std::vector<Purchasable*> all;
        // A type whose reference is empty is left out, so callers need not check for null.
        for (const auto& [type, product] : purchasables)
            if (product) all.push_back(product);
        return all;
    }
    IAPPurchasable& GetPurchasableByType(MerePurchaseType type) const override {
        IAPPurchasable* product = purchasables.Get(type);
        // The result is a reference and can't say "none", so an unsold type throws.
        if (!product) throw std::out_of_range(fmt::format("The product {} is not sold", NameOf(type)));
        return *product;
    }

private:
    void Read(const Json& content, DataReader& reader) override {
        Asset::Read(content, reader);
        // Runs after the base has read the fields: an event's pass replaces what the content lists
        // under the same type.
        for (const WeekendEvent* event : WeekendEvent::All()) purchasables[event->passProduct] = event->pass;
    }
};

REGISTER(IAPManager)

}  // namespace IAP

INSTALLER(CatalogueInstaller) {
    BindAsset<IAP::IAPManager, Interfaces::IPurchasableProvider>(container, "IAP/IAPManager");
}
