#pragma once
#include <tuple>
#include <vector>

struct ActiveEventInstance;
struct RaceRivalData;
struct RivalRaceCompletionRewardData;
namespace Race::RivalFunnel {
struct RivalFunnelUIData;
using RivalRaceCompletionReward = RivalRaceCompletionRewardData;
}  // namespace Race::RivalFunnel

namespace Race::RivalFunnel::Interface {

/// The ladders of races against rivals: the main one, that of the customers' garage, that of the weekend
/// event. The current one is where the player is, but the main one comes before the customers'.
class IRivalFunnelDataProvider {
public:
    virtual ~IRivalFunnelDataProvider() = default;

    /// All races of the current ladder.
    virtual std::vector<const RaceRivalData*> GetCurrentFunnelDataList() const = 0;
    /// The next one to drive, or none. While one of the collection book is driven, that.
    virtual const RaceRivalData* GetAvailableFunnelData() const = 0;
    /// The next one of the main ladder, or none.
    virtual const RaceRivalData* GetAvailableMainFunnelData() const = 0;
    /// Those that screens show: of the current garage, league or event.
    virtual std::vector<RivalFunnelUIData> GetRivalFunnelUIData() const = 0;

    // Of the next one.

    virtual float GetCurrentRaceDistance() const = 0;  // metres
    virtual float GetCurrentRaceRating() const = 0;
    virtual int GetRaceFunnelId() const = 0;  // -1 for none

    // Of the current ladder.

    virtual bool RaceCompleted(int raceId) const = 0;  // spare
    virtual int CompletedRaceCount() const = 0;
    /// Won: one of the garages' races, or the next one of a weekend event, whichever was driven. Answers
    /// false when there is none to count.
    virtual bool MarkAsWon(const RaceRivalData* race) = 0;

    // The customers' garage. Its ladder falls into three leagues.

    /// Whether the player is there, but has races of the main ladder left.
    virtual bool ShouldUseMainFunnelInsteadOfCustomerGarage() const = 0;
    /// From 1: that of a car, or of the customers' league.
    virtual int GetVisualGarageIDForCustomerGarage(int levelID) const = 0;
    /// How many races each league has.
    virtual std::tuple<int, int, int> GetCustomerGarageTierCounts() const = 0;
    /// From 0; -1 while its ladder isn't the current one.
    virtual int GetCustomerGarageLeagueIndex() const = 0;

    // What a whole ladder gives.

    virtual void CheckAndGiveCompletionRewards() = 0;
    /// The id of a reward that is due, or -1. It is saved as the one that the rewards popup gives.
    virtual int CheckForPendingCompletionReward() = 0;
    virtual const RivalRaceCompletionReward* GetRewardByID(int rewardID) const = 0;
    virtual const RivalRaceCompletionReward* GetWeekendEventCompletionReward() const = 0;
    /// What the ladder of a weekend that is over still owes, marked as given; or none.
    virtual const RivalRaceCompletionReward* TakeWeekendEventReward(const ActiveEventInstance& event) = 0;
    virtual void MarkRewardAsGiven(int rewardID) = 0;
    virtual bool IsRewardGiven(int rewardID) const = 0;
};

}  // namespace Race::RivalFunnel::Interface
