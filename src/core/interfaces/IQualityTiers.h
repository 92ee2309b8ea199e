#pragma once
#include <string>

namespace Interfaces {

/// The three tiers of quality that the player may choose from.
struct IQualityTiers {
    virtual ~IQualityTiers() = default;
    /// "low", "mid" or "high".
    virtual std::string GetCurrentAllowedBand() const = 0;
    /// From 0, the lowest, to 2. It is kept.
    virtual void Choose(int tier) = 0;
};

}  // namespace Interfaces
