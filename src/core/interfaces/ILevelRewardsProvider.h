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

    /// From the moment in which a car is unlocked until its rewards show on the road. It is kept: the game
    /// may end between the two.
    virtual void SetRewardsDue(bool due) = 0;
    virtual bool AreRewardsDue() const = 0;
};

}  // namespace Interfaces
