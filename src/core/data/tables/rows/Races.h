#pragma once
#include <array>
#include <optional>
#include <string>

#include "core/data/levels/RaceRewards.h"
#include "core/data/tables/Table.h"
#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Races.h"

/// A race against the clock. Which ones are won is saved for each level.
struct RaceFunnelData : Interfaces::IRaceRewardProvider {
    int LevelId = 0, RaceFunnelId = 0;
    float RaceDistance = 0;  // metres
    float RaceTime = 0;      // seconds
    ::RewardType RewardType{};
    double RewardAmount = 0;
    int RaceDifficulty = 0;
    ::RewardType RewardType2 = RewardType::None;
    double RewardAmount2 = 0;
    std::string completedKey = "RaceFunnel_";
    FIELDS(LevelId, RaceFunnelId, RaceDistance, RaceTime, RewardType, RewardAmount, RaceDifficulty,
           RewardType2, RewardAmount2, completedKey)

    int GetFunnelID() const override { return RaceFunnelId; }
    std::vector<RaceRewardPack> GetRaceRewardPacks() const override;
    bool IsCompleted(int currentLevelID) const;
    void MarkAsCompleted(int currentLevelID) const;
};
TABLE(RaceFunnelData, RaceFunnelData, .without = "completedKey")

/// A race against a rival. Whether it is won is saved for each garage.
struct RaceRivalData : Interfaces::IRaceRewardProvider {
    CarTier RaceTier{};
    int RaceFunnelId = 0, PlayerCarID = 0;
    float RaceDistance = 0;  // metres
    ::RivalType RivalType{};
    ::RewardType RewardType{};
    double RewardAmount = 0;
    int RaceDifficulty = 0;
    BossType Boss{};
    ::RewardType RewardType2 = RewardType::None;
    double RewardAmount2 = 0;
    std::string completedKey = "RivalFunnel_Updated";
    ::EventTypes EventTypes{};
    int IsDungeonFunnel = 0;
    FIELDS(RaceTier, RaceFunnelId, PlayerCarID, RaceDistance, RivalType, RewardType, RewardAmount,
           RaceDifficulty, Boss, RewardType2, RewardAmount2, completedKey, EventTypes, IsDungeonFunnel)

    int GetFunnelID() const override { return RaceFunnelId; }
    std::vector<RaceRewardPack> GetRaceRewardPacks() const override;
    bool IsCompleted(int garageId, LevelMode levelMode) const;
    void MarkAsCompleted(int garageId, LevelMode levelMode) const;

private:
    std::string SaveKey(int garageId, LevelMode levelMode) const;
};
TABLE(RaceRivalData, RivalFunnelData, .without = "completedKey, EventTypes, IsDungeonFunnel")
TABLE(RaceRivalData, ContractGarageRivalFunnelData, .without = "completedKey, EventTypes, IsDungeonFunnel")
TABLE(RaceRivalData, EventRivalFunnelData, .without = "completedKey, IsDungeonFunnel")
TABLE(RaceRivalData, CollectionBookRivalFunnelData, .without = "completedKey")

/// A race for money. Each milestone is rewarded once; the best score is saved.
struct MoneyRaceData : Interfaces::IRaceRewardProvider {
    static constexpr int TotalMilestones = 4;

    int LevelId = 0;
    float RaceTime = 0;  // seconds
    float MilestoneScore1 = 0, MilestoneScore2 = 0, MilestoneScore3 = 0, MilestoneScore4 = 0;
    ::RewardType RewardType{};
    double RewardAmount = 0;
    ::RewardType RewardType2 = RewardType::None;
    double RewardAmount2 = 0;
    ::RewardType RewardType3 = RewardType::None;
    double RewardAmount3 = 0;
    ::RewardType RewardType4 = RewardType::None;
    double RewardAmount4 = 0;
    std::string completedKey = "MoneyRaceFunnel_";
    FIELDS(LevelId, RaceTime, MilestoneScore1, MilestoneScore2, MilestoneScore3, MilestoneScore4, RewardType,
           RewardAmount, RewardType2, RewardAmount2, RewardType3, RewardAmount3, RewardType4, RewardAmount4,
           completedKey)

    int GetFunnelID() const override { return LevelId; }
    std::vector<RaceRewardPack> GetRaceRewardPacks() const override;
    float GetPlayerHighScore() const;
    /// Milestones count from 1.
    bool IsCompleted(int milestoneIndex) const;
    void MarkAsCompleted() const;
    void UpdateHighScore(float newScore) const;  // spare
    /// The rewards of the milestones that a new score reaches for the first time. `dataSave` remembers it.
    std::vector<RaceRewardPack> GetGrantedRaceRewardPacks(float newScore, bool dataSave) const;
    /// From 0.
    std::optional<RaceRewardPack> GetRaceRewardPackById(int id) const;  // spare
    std::vector<Race::RaceFunnel::UI::MoneyRaceFunnelUIData> GetUIData() const;

private:
    struct Milestone {
        float score;
        RaceRewardPack reward;
    };
    std::array<Milestone, TotalMilestones> Milestones() const;
    std::string SaveKey() const;
    MoneyRaceSerializedFunnelData Progress() const;
};
TABLE(MoneyRaceData, MoneyRaceFunnelData, .without = "completedKey")
TABLE(MoneyRaceData, MoneyRaceFunnelData_A, .without = "completedKey", .mayBeMissing = true)
TABLE(MoneyRaceData, MoneyRaceFunnelData_B, .without = "completedKey", .mayBeMissing = true)

/// What a league of rivals gives once all its races are won.
struct RivalRaceCompletionRewardData {
    int ID = 0;
    int GarageID = -1;       // of the main list, from 1
    int LeagueIndex = -1;    // of the customers' garage, from 0
    int IsWeekendEvent = 0;  // 1: of any weekend event
    ::RewardType RewardType{};
    double RewardAmount = 0;
    ::RewardType RewardType2 = RewardType::None;
    double RewardAmount2 = 0;
    ::RewardType RewardType3 = RewardType::None;
    double RewardAmount3 = 0;
    FIELDS(ID, GarageID, LeagueIndex, IsWeekendEvent, RewardType, RewardAmount, RewardType2, RewardAmount2,
           RewardType3, RewardAmount3)

    std::vector<RaceRewardPack> GetRewardPacks() const;
};
TABLE(RivalRaceCompletionRewardData, RivalRaceCompletionRewardData)

/// What an area of the collection book gives once it is complete.
struct CollectionBookRewardExcelData {
    CollectionBook::RewardAreaType RewardAreaType{};
    CollectionBook::CollectionEntryPoint EntryPoint{};
    int LevelId = 0;
    ::RewardType RewardType{};
    double Amount = 0;
    FIELDS(RewardAreaType, EntryPoint, LevelId, RewardType, Amount)
};
TABLE(CollectionBookRewardExcelData, CollectionBookRewardData)
