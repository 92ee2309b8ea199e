#pragma once
#include <initializer_list>
#include <vector>

#include "core/interfaces/IRaceRewardProvider.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Rewards.h"
#include "platform/data/Fields.h"

/// One reward of a race.
struct RaceRewardPack {
    ::RewardType RewardType{};
    double RewardAmount = 0;

    /// Without those of type `None`.
    static std::vector<RaceRewardPack> Filled(std::initializer_list<RaceRewardPack> packs);
};

struct MoneyRaceRewardPack : Interfaces::IRaceRewardProvider {
    MoneyRaceRewardPack(RewardType type, double amount) : RewardType(type), RewardAmount(amount) {}
    ::RewardType RewardType;
    double RewardAmount;

    int GetFunnelID() const override { return 1; }
    std::vector<RaceRewardPack> GetRaceRewardPacks() const override {
        return RaceRewardPack::Filled({{RewardType, RewardAmount}});
    }
};

namespace Race::RaceFunnel::UI {

/// A race against the clock, as the race screens show it.
struct RaceFunnelUIData {
    ::RewardType RewardType{};  // the first of its rewards
    double RewardAmount = 0;
    int RaceDifficulty = 0;  // the rating that a car needs
    RacePopupUIItemState ItemState{};
    int RaceFunnelID = 0;
    const Interfaces::IRaceRewardProvider* RewardProvider = nullptr;
};

/// A milestone of a money race, as the race screens show it.
struct MoneyRaceFunnelUIData {
    RacePopupUIItemState ItemState{};
    RaceRewardPack RewardPack;
    float MilestoneScore = 0;
};

}  // namespace Race::RaceFunnel::UI

// What is saved of the races.

struct SerializableFunnelData {
    int FunnelId = 0;
    bool IsCompleted = false;
    FIELDS(FunnelId, IsCompleted)
    SAVED_AS("SerializableFunnelData")
};

struct MoneyRaceSerializedFunnelData {
    float HighScore = 0;
    int CompletedMilestonesCount = 0;
    FIELDS(HighScore, CompletedMilestonesCount)
    SAVED_AS("MoneyRaceSerializedFunnelData")
};
