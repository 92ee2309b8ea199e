#pragma once
#include <string>

#include "core/data/levels/RaceRewards.h"
#include "core/data/tables/Table.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Tutorials.h"

/// An identifier that nothing else has.
std::string NewRowId();

struct LeaderboardEventReward : Interfaces::IRaceRewardProvider {
    int Rank = 0;
    ::RewardType RewardType{};
    double RewardAmount = 0;
    ::RewardType RewardType2 = RewardType::None;
    double RewardAmount2 = 0;
    ::RewardType RewardType3 = RewardType::None;
    double RewardAmount3 = 0;
    FIELDS(Rank, RewardType, RewardAmount, RewardType2, RewardAmount2, RewardType3, RewardAmount3)

    int GetFunnelID() const override { return Rank; }
    std::vector<RaceRewardPack> GetRaceRewardPacks() const override;
};
TABLE(LeaderboardEventReward, LeaderboardEventRewards, .without = "RewardType3, RewardAmount3")

/// What a challenge of the week may ask for, once the player has the feature that it needs.
struct ChallengeEvent {
    ProgressType ChallengeType{};
    std::string Description;
    FeatureType FeatureCheck{};
    int MaxUsing = 0;
    FIELDS(ChallengeType, Description, FeatureCheck, MaxUsing)

    ChallengeEvent Clone() const { return *this; }
};
TABLE(ChallengeEvent, ChallengeEvent)

/// How much of it.
struct ChallengeEventItems {
    ProgressType ChallengeType{};
    ChallengeDifficultyType Difficulty{};
    int Count = 0;
    FIELDS(ChallengeType, Difficulty, Count)

    ChallengeEventItems Clone() const { return *this; }
};
TABLE(ChallengeEventItems, ChallengeEventItems)

struct ChallengeEventRewards : Interfaces::IRaceRewardProvider {
    std::string Id = NewRowId();
    ChallengeDifficultyType Difficulty{};
    ::RewardType RewardType{};
    double RewardAmount = 0;
    ::RewardType RewardType2 = RewardType::None;
    double RewardAmount2 = 0;
    int ListContainsByTier = 0;
    FIELDS(Id, Difficulty, RewardType, RewardAmount, RewardType2, RewardAmount2, ListContainsByTier)

    /// Has an id of its own.
    ChallengeEventRewards Clone() const;
    int GetFunnelID() const override { return static_cast<int>(Difficulty); }
    std::vector<RaceRewardPack> GetRaceRewardPacks() const override;
};
TABLE(ChallengeEventRewards, ChallengeEventRewards, .without = "Id, RewardType2, RewardAmount2",
      .key = "Difficulty")

/// What the merchant of the black market sells.
struct ShopEventItems : Interfaces::IRaceRewardProvider {
    int Id = 0;
    ::RewardType RewardType{};
    double RewardAmount = 0, Price = 0;
    FIELDS(Id, RewardType, RewardAmount, Price)

    ShopEventItems Clone() const { return *this; }
    int GetFunnelID() const override { return Id; }
    std::vector<RaceRewardPack> GetRaceRewardPacks() const override;
};
TABLE(ShopEventItems, ShopEventItems, .key = "Id")

/// A challenge of a weekend event. The event plays on copies, which know how far the player is.
struct WeekendEventData {
    int LevelId = 0;
    std::string Id = NewRowId();
    ProgressType ChallengeType{};
    double ChallengeTargetValue = 0;
    std::string Description;
    ::RewardType RewardType{};
    double RewardAmount = 0;
    bool IsCompleted = false, PassRewardClaimed = false, FreeRewardClaimed = false;
    FeatureType FeatureCheck{};
    FIELDS(LevelId, Id, ChallengeType, ChallengeTargetValue, Description, RewardType, RewardAmount,
           IsCompleted, PassRewardClaimed, FreeRewardClaimed, FeatureCheck)
    SAVED_AS("WeekendEventData")

    /// The same challenge with an id of its own, not yet played.
    WeekendEventData Clone() const;
    void MarkAsCompleted() { IsCompleted = true; }
    RaceRewardPack GetRaceRewardPack() const { return {RewardType, RewardAmount}; }  // spare
};
