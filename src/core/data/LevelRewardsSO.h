#pragma once
#include "core/data/LevelRewardData.h"
#include "core/interfaces/ILevelRewardsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

class GameData;
struct LevelRewardsData;
namespace Interfaces {
class ILevelDatabaseProvider;
}

namespace Scriptables {

/// The driver chests that completing a level gives, and for which levels they were taken.
class LevelRewardsSO : public Asset, public Interfaces::ILevelRewardsProvider {
public:
    AssetRef<GameData> excelData;
    bool useOverrideReward = false;  // for tests: every level gives the same
    LevelRewardData overrideRewardData;
    FIELDS(excelData, useOverrideReward, overrideRewardData)

    using Rewards = OrderedMap<int, LevelRewardData>;  // by level id
    Rewards LevelCompleteRewards;
    Rewards CustomerGarageLevelCompleteRewards;  // from 1; they repeat

    /// Takes the rewards from the tables. Throws when a cell names no chest.
    void LoadExcel();

    const LevelRewardData* GetCompletedLevelRewards() const override;
    void RewardClaimed() override;
    void LoadCompletedLevelRewards() override;
    bool IsLevelCompleteRewardClaimed() const override;

private:
    void Read(const Json& content, DataReader& reader) override;
    Rewards LoadRewardBlock(const std::vector<LevelRewardsData>& rows) const;
    bool IsInCustomerGarage() const;
    int GetCurrentLevelID() const;
    void SaveCompletedLevelRewards() const;

    using Parameter = Inject<GenericParameter<int>>;
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Parameter currentLevelID{this, "CurrentLevelID"};
    Parameter customerGarageLevelID{this, "CustomerGarageLevelID"};

    std::vector<int> ClaimedLevelCompleteRewardIDs;
    std::vector<int> ClaimedCustomerGarageLevelCompleteRewardIDs;
};

}  // namespace Scriptables
