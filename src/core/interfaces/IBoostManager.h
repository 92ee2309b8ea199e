#pragma once
#include <optional>
#include <string>

#include "platform/time/TimeSpan.h"

enum class BoostType;

namespace Boosters {

/// A boost as its screen shows it.
struct BoostState {
    std::string name;
    float value = 1;
    TimeSpan remaining;
    bool isInfinite = false;
};

/// Boosts that multiply the income for a time.
class IBoostManager {
public:
    virtual ~IBoostManager() = default;

    /// What is left of it, the longest time there is for one that never ends. None while it isn't active.
    virtual std::optional<TimeSpan> IsBoostActive(BoostType type) const = 0;
    /// None for a kind that the game doesn't know.
    virtual std::optional<BoostState> GetBoost(BoostType type) const = 0;
    /// Of all that are active.
    virtual float TotalMultiplier() const = 0;
};

}  // namespace Boosters
