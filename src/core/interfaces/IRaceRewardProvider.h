#pragma once
#include <vector>

struct RaceRewardPack;

namespace Interfaces {

/// A row that gives rewards, as race screens show it.
class IRaceRewardProvider {
public:
    virtual ~IRaceRewardProvider() = default;

    /// The number of the row.
    virtual int GetFunnelID() const = 0;  // spare
    /// Without empty slots.
    virtual std::vector<RaceRewardPack> GetRaceRewardPacks() const = 0;
};

}  // namespace Interfaces
