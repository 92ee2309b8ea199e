#pragma once

struct RaceRivalData;

namespace Race::RivalFunnel::Interface {

/// The ladder of races against rivals.
class IRivalFunnelDataProvider {
public:
    virtual ~IRivalFunnelDataProvider() = default;
    /// The next one to drive, or none.
    virtual const RaceRivalData* GetAvailableFunnelData() const = 0;
    /// The next one of the main ladder, or none.
    virtual const RaceRivalData* GetAvailableMainFunnelData() const = 0;
    /// Of the current ladder.
    virtual int CompletedRaceCount() const = 0;
    /// Whether a reward waits to be shown; it is then the one that its popup shows.
    virtual bool CheckForPendingCompletionReward() = 0;
};

}  // namespace Race::RivalFunnel::Interface
