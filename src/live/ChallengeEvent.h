#pragma once
#include <string>
#include <vector>

#include "core/data/tables/TableAsset.h"
#include "core/data/tables/rows/LiveEvents.h"

class Random;
namespace Interfaces {
class IFeatureDataProvider;
}

namespace Events {

/// One challenge of the week's challenge event.
struct ChallengeEventRecord {
    ProgressType ChallengeType{};
    ChallengeDifficultyType Difficulty{};
    int ChallengeCount = 0;
    std::string Description;   // "{0}" stands for the count
    bool IsCompleted = false;  // claimed
    FIELDS(ChallengeType, Difficulty, ChallengeCount, Description, IsCompleted)
    SAVED_AS("Events::ChallengeEventRecord")

    double Progress() const;
    bool IsReached() const { return Progress() >= ChallengeCount; }
};

struct ChallengeEventPool {
    std::vector<ChallengeEventRecord> SelectedRecords;
    FIELDS(SelectedRecords)
    SAVED_AS("Events::ChallengeEventPool")

    /// Of each difficulty as many as its reward says; 11 in all, as far as the player has what they need.
    static ChallengeEventPool Draw(const Interfaces::IFeatureDataProvider& features, Random& random);
    bool AnyCompletedChallenges() const;
};

/// What the challenges and the merchant of the week's events may have.
class LiveEventTables : public TableAsset {
public:
    /// Reads all, so that what is wrong there is told today, and not on the day of the event.
    void LoadExcel() override;
    const GameData& Numbers() const { return *excelData; }
    /// None for a difficulty or a rank without a reward.
    std::vector<RaceRewardPack> RewardOf(ChallengeDifficultyType difficulty) const;
    std::vector<RaceRewardPack> RewardOfRank(int rank) const;

private:
    void Check(const TableCheck& check) const override;
};

}  // namespace Events
