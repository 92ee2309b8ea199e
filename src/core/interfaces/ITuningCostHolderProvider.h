#pragma once

namespace Interfaces {

/// What tuning costs.
class ITuningCostHolderProvider {
public:
    virtual ~ITuningCostHolderProvider() = default;

    virtual double GetCost(int levelID, int tuningID) const = 0;
    /// Whether the player can pay for one.
    virtual bool IsAnyTuningAvailable(int levelID) const = 0;
    virtual bool IsFirstTuningAvailable(int levelID) const = 0;
};

}  // namespace Interfaces
