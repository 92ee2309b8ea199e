#pragma once
#include <vector>

class Purchasable;

namespace Interfaces {

/// Knows everything that the game sells for money.
class IPurchasableProvider {
public:
    virtual ~IPurchasableProvider() = default;
    virtual std::vector<Purchasable*> GetPurchasables() const = 0;
};

}  // namespace Interfaces
