#pragma once
#include <vector>

struct MoneyRaceData;
struct RaceFunnelData;
namespace Race::RaceFunnel::UI {
struct MoneyRaceFunnelUIData;
struct RaceFunnelUIData;
}  // namespace Race::RaceFunnel::UI

namespace Race::RaceFunnel::Interface {

/// The races against the clock, a short ladder for each level.
class IRaceFunnelDataProvider {
public:
    virtual ~IRaceFunnelDataProvider() = default;

    virtual std::vector<const RaceFunnelData*> GetCurrentFunnelDataList() const = 0;
    /// The next one to drive, or none.
    virtual const RaceFunnelData* GetAvailableFunnelData() const = 0;
    virtual std::vector<UI::RaceFunnelUIData> GetFunnelUIData() const = 0;
    virtual float GetCurrentRaceDistance() const = 0;  // metres
    /// What the player's car has to drive: more than that when it is too weak.
    virtual float GetDistanceToFinish() const = 0;
    virtual float GetCurrentRaceTime() const = 0;  // seconds
    virtual float GetCurrentRaceRating() const = 0;
    virtual int GetRaceFunnelId() const = 0;           // -1 for none
    virtual bool RaceCompleted(int raceId) const = 0;  // spare
    virtual int CompletedRaceCount() const = 0;
};

/// The race for money of each level. It can be driven again and again.
class IMoneyRaceDataProvider {
public:
    virtual ~IMoneyRaceDataProvider() = default;

    virtual const MoneyRaceData* GetAvailableFunnelData() const = 0;  // or none
    virtual std::vector<UI::MoneyRaceFunnelUIData> GetFunnelUIData() const = 0;
    virtual float GetCurrentRaceTime() const = 0;  // seconds
};

}  // namespace Race::RaceFunnel::Interface
