#pragma once
#include <optional>
#include <vector>

#include "core/data/tables/TableAsset.h"
#include "core/data/tables/rows/Quests.h"
#include "quests/track/PinPoint.h"

class Random;
namespace Interfaces {
class IFeatureDataProvider;
}
namespace Race::RivalFunnel::Interface {
class IRivalFunnelDataProvider;
}

namespace DailyMission {

struct RewardConfig {
    RewardType rewardType = RewardType::None;
    double rewardAmount = 0;
    FIELDS(rewardType, rewardAmount)
    SAVED_AS("DailyMission::RewardConfig")
};

/// One mission of the day, as it is saved.
struct DailyMissionRecord {
    ProgressType ChallengeType{};
    ChallengeDifficultyType Difficulty{};
    int ChallengeCount = 0;
    std::string Description;  // "{0}" stands for the count
    int XpAmount = 0;
    RewardConfig Reward;       // besides the experience; may be none
    bool IsCompleted = false;  // claimed
    bool IsRwQuest = false;    // came in another's place, for an ad
    FIELDS(ChallengeType, Difficulty, ChallengeCount, Description, XpAmount, Reward, IsCompleted, IsRwQuest)
    SAVED_AS("DailyMission::DailyMissionRecord")

    double Progress() const;
    bool IsReached() const { return Progress() >= ChallengeCount; }
    void MarkAsCompleted() { IsCompleted = true; }
};

struct DailyMissionPool {
    std::vector<DailyMissionRecord> SelectedRecords;
    FIELDS(SelectedRecords)
    SAVED_AS("DailyMission::DailyMissionPool")

    /// Whose reward waits.
    bool AnyCompletedMissions() const;
    void DebugLogMissionPool() const;
};

/// What daily missions may ask for, and how they are drawn: an easy one, a normal and a hard one.
class DailyMissionDataSo : public TableAsset {
public:
    std::vector<DailyMissionItems> dailyMissionItems;
    std::vector<DailyMissionMapping> dailyMissionMappings;
    std::vector<SevenDayChallenge::PinPointConfig> pinPoints;  // of the weekly track

    void LoadExcel() override;

    /// What the player has by now: it decides which missions he can do.
    struct Player {
        const Interfaces::IFeatureDataProvider& features;
        const Race::RivalFunnel::Interface::IRivalFunnelDataProvider* rivals;  // may be missing
        Random& random;
    };
    DailyMissionPool GetInitialDailyMissionPool(const Player& player) const;
    /// For a claimed mission, as difficult where that is possible. None when there is none left.
    std::optional<DailyMissionRecord> GetRwMission(const DailyMissionPool& pool,
                                                   const DailyMissionRecord& completed,
                                                   const Player& player) const;
    int GetMaxXp() const;

private:
    void Check(const TableCheck& check) const override;

    using Items = std::vector<const DailyMissionItems*>;
    Items ItemsOf(std::optional<ChallengeDifficultyType> difficulty) const;
    /// Draws among the missions that these items allow. The limits are those of one day.
    std::optional<DailyMissionRecord> Draw(const Items& items, const DailyMissionPool& pool, bool withLimits,
                                           const Player& player) const;
};

}  // namespace DailyMission
