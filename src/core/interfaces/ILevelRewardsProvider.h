#pragma once

struct LevelRewardData;

namespace Interfaces {

/// What completing a level gives, once.
class ILevelRewardsProvider {
public:
    virtual ~ILevelRewardsProvider() = default;

    /// None when the level has no rewards.
    virtual const LevelRewardData* GetCompletedLevelRewards() const = 0;
    virtual void RewardClaimed() = 0;
    virtual void LoadCompletedLevelRewards() = 0;
    virtual bool IsLevelCompleteRewardClaimed() const = 0;

    /// From the moment in which a car is unlocked its rewards wait on the road, until they are claimed. It is
    /// kept: the game may end meanwhile, or the player unlock another car first.
    virtual void PromiseRewards() = 0;
    virtual bool AreRewardsDue() const = 0;
    /// What the player's card gives on top is paid when they show first. Answers true once.
    virtual bool TakeOpeningBonus() = 0;
};

}  // namespace Interfaces
