/*
 * Tells which driver chests are due for the level just completed, and keeps that they are taken
 * only once. A reward goes through PromiseRewards, perhaps TakeOpeningBonus, and then
 * RewardClaimed. No method takes a level id: each works out the current one, so the calls for one
 * reward have to come before the player's level changes.
 */
#pragma once
#include "core/data/levels/LevelRewardData.h"
#include "core/data/tables/TableAsset.h"
#include "core/interfaces/ILevelRewardsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/OrderedMap.h"

struct LevelRewardsData;
namespace Interfaces {
class ICurrentLevelProvider;
}

namespace Scriptables {

/// The driver chests that completing a level gives, and for which levels they were taken.
class LevelRewardsSO : public TableAsset, public Interfaces::ILevelRewardsProvider {
public:
    bool useOverrideReward = false;  // for tests: every level gives the same
    LevelRewardData overrideRewardData;
    FIELDS_AFTER(TableAsset, useOverrideReward, overrideRewardData)

    using Rewards = OrderedMap<int, LevelRewardData>;  // by level id
    // A level without a row has no entry, and GetCompletedLevelRewards then gives null.
    Rewards LevelCompleteRewards;
    Rewards CustomerGarageLevelCompleteRewards;  // from 1; they repeat

    void LoadExcel() override;

    const LevelRewardData* GetCompletedLevelRewards() const override;
    void RewardClaimed() override;
    void LoadCompletedLevelRewards() override;
    bool IsLevelCompleteRewardClaimed() const override;
    void PromiseRewards() override { SetPromise(Promise::Whole); }
    // Still true once the opening bonus is taken, as the rest of the rewards is then outstanding.
    bool AreRewardsDue() const override { return GetPromise() != Promise::None; }
    bool TakeOpeningBonus() override;

private:
    void Check(const TableCheck& check) const override;
    Rewards LoadRewardBlock(const std::vector<LevelRewardsData>& rows) const;
    bool IsForCustomer() const;
    int GetCurrentLevelID() const;
    void SaveCompletedLevelRewards() const;

    // Stored as a number: None is 0, Whole 1 and WithoutBonus 2. Another order would change the
    // meaning of promises already stored.
    enum class Promise { None, Whole, WithoutBonus };
    std::string PromiseKey() const;
    Promise GetPromise() const;
    // Can be const because it writes to Preferences and not to a member.
    void SetPromise(Promise promise) const;

    using Parameter = Inject<GenericParameter<int>>;
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Parameter currentLevelID{this, "CurrentLevelID"};
    Parameter customerGarageLevelID{this, "CustomerGarageLevelID"};

    // These hold what was loaded from the save and the claims made since.
    std::vector<int> ClaimedLevelCompleteRewardIDs;
    std::vector<int> ClaimedCustomerGarageLevelCompleteRewardIDs;
};

}  // namespace Scriptables
