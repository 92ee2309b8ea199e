#pragma once
#include <vector>

class Purchasable;
enum class MerePurchaseType;
namespace IAP {
class IAPPurchasable;
}

namespace Interfaces {

/// Knows everything that the game sells for money.
class IPurchasableProvider {
public:
    virtual ~IPurchasableProvider() = default;
    virtual std::vector<Purchasable*> GetPurchasables() const = 0;
    /// Throws when there is no such product.
    virtual IAP::IAPPurchasable& GetPurchasableByType(MerePurchaseType type) const = 0;
};

}  // namespace Interfaces
