#pragma once
#include <optional>

#include "platform/time/TimeSpan.h"

enum class BoostType;

namespace Boosters {

/// Boosts that multiply the income for a time.
class IBoostManager {
public:
    virtual ~IBoostManager() = default;

    /// What is left of it, the longest time there is for one that never ends. None while it isn't active.
    virtual std::optional<TimeSpan> IsBoostActive(BoostType type) const = 0;
};

}  // namespace Boosters
