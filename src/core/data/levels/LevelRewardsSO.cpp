/*
 * Finds the chests for the level just completed and remembers whether they were taken. There are
 * two sets of rewards and of claimed ids, one for the main list and one for customers' cars:
 * IsForCustomer picks the set and GetCurrentLevelID the number in it, and both are worked out
 * afresh at each call from the mode, the parameters and the claims. Claims go to the save, while
 * the promise that rewards are due goes to Preferences under a key for each level.
 * LoadCompletedLevelRewards has to run before the claims are asked for, or earlier ones are
 * unknown.
 */
#include "core/data/levels/LevelRewardsSO.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Garages.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/storage/Preferences.h"

using Managers::SaveSystem;

namespace Scriptables {

REGISTER(LevelRewardsSO)

namespace {

// Claims already saved are found by these two keys; under other names they would count as not
// taken.
constexpr const char* claimedKey = "ClaimedLevelCompleteRewardIDs";
constexpr const char* claimedInCustomerGarageKey = "ClaimedCustomerGarageLevelCompleteRewardIDs";

/// The chest that a cell names in any letter case, unless it is empty or says NONE.
void AddIfChest(std::string cell, std::vector<InventorySystem::ChestType>& chests, const char* column) {
    // Kept for the error message, which shows the cell as it was typed.
    const std::string written = cell;
    // The cast to unsigned char is needed because toupper is undefined for negative values, which
    // a plain char can have.
    for (char& letter : cell) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    if (cell.find_first_not_of(" \t") == cell.npos || cell == "NONE") return;
    const auto chest = EnumFrom<InventorySystem::ChestType>(cell);
    if (!chest) throw std::invalid_argument(fmt::format("Unknown ChestType in {}: '{}'", column, written));
    chests.push_back(*chest);
}

bool Contains(const std::vector<int>& ids, int id) {
    return std::find(ids.begin(), ids.end(), id) != ids.end();
}

// Keeps the first of each id and the order: 3, 5, 3 becomes 3, 5.
std::vector<int> WithoutRepeats(const std::vector<int>& ids) {
    std::vector<int> once;
    for (int id : ids) {
        if (!Contains(once, id)) once.push_back(id);
    }
    return once;
}

}  // namespace

LevelRewardsSO::Rewards LevelRewardsSO::LoadRewardBlock(const std::vector<LevelRewardsData>& rows) const {
    Rewards rewards;
    for (const LevelRewardsData& row : rows) {
        // Level ids begin at 1. Other rows are passed over before their chests are read, so a
        // wrong chest name there raises no error.
        if (row.LevelID <= 0) continue;
        LevelRewardData reward;
        try {
            AddIfChest(row.DriverChestReward1, reward.DriverChestRewards, "DriverChestReward1");
            AddIfChest(row.DriverChestReward2, reward.DriverChestRewards, "DriverChestReward2");
            AddIfChest(row.DriverChestReward3, reward.DriverChestRewards, "DriverChestReward3");
        } catch (const std::invalid_argument& error) {
            // The error from AddIfChest knows only the column and the cell, so the place of the
            // row is added here.
            throw std::invalid_argument(fmt::format("{}: {}", excelData->PlaceOf(&row), error.what()));
        }
        rewards[row.LevelID] = reward;
    }
    return rewards;
}

void LevelRewardsSO::LoadExcel() {
    LevelCompleteRewards = LoadRewardBlock(excelData->Rows(Tables::LevelRewardsData));
    CustomerGarageLevelCompleteRewards =
        LoadRewardBlock(excelData->Rows(Tables::CustomerGarageLevelRewardsData));
}

void LevelRewardsSO::Check(const TableCheck& check) const {
    check.Covers(excelData->Rows(Tables::LevelRewardsData),
                 static_cast<int>(excelData->Rows(Tables::LevelData).size()));
    // These repeat by their number.
    const auto& repeated = excelData->Rows(Tables::CustomerGarageLevelRewardsData);
    // The lookup wraps by the number of rows, so the ids have to run from 1 to that number. An
    // empty table is still asked for level 1.
    check.Covers(repeated, std::max(1, static_cast<int>(repeated.size())));
}

/// With his first customer's car the player has just completed the last main one.
bool LevelRewardsSO::IsForCustomer() const {
    if (currentLevel->GetCurrentLevelMode() == LevelMode::MainFunnel) return false;
    // Customer number 1 alone does not tell whether the last main level's reward is still to come.
    // It is, until that level is among the claimed ones; from then on the rewards are the
    // customer's.
    return customerGarageLevelID->Value() > 1 ||
           Contains(ClaimedLevelCompleteRewardIDs, currentLevel->GetReachedMaxLevelID());
}

/// The level just completed: in the main list the player is already at the next.
int LevelRewardsSO::GetCurrentLevelID() const {
    if (IsForCustomer()) return customerGarageLevelID->Value();
    const bool isLast = currentLevel->GetCurrentLevelMode() == LevelMode::CustomerGarage;
    // In the main list a player now at level 6 has just completed 5. After the last main level
    // there is no next one to have moved to, so the highest level reached is itself the completed
    // one.
    return isLast ? currentLevel->GetReachedMaxLevelID() : currentLevelID->Value() - 1;
}

const LevelRewardData* LevelRewardsSO::GetCompletedLevelRewards() const {
    if (useOverrideReward) {
        Log::Error("[LevelRewardsSO] Override reward aktif! Test ödülü dönülüyor.");
        return &overrideRewardData;
    }
    const int level = GetCurrentLevelID();
    const LevelRewardData* reward = nullptr;
    if (!IsForCustomer()) {
        reward = LevelCompleteRewards.Find(level);
    } else if (const int count = static_cast<int>(CustomerGarageLevelCompleteRewards.Count())) {
        // Starts again after the last reward: with 10 of them, level 12 gives (12 - 1) % 10 + 1 =
        // 2. The condition above keeps a count of 0 away from the division.
        reward = CustomerGarageLevelCompleteRewards.Find((std::max(level, 1) - 1) % count + 1);
    }
    if (!reward) Log::Error("No rewards found for level ID: {}", level);
    return reward;
}

void LevelRewardsSO::RewardClaimed() {
    // A second call for the same level stops here, so its id is not added twice.
    if (IsLevelCompleteRewardClaimed()) return;
    auto& claimed =
        IsForCustomer() ? ClaimedCustomerGarageLevelCompleteRewardIDs : ClaimedLevelCompleteRewardIDs;
    claimed.push_back(GetCurrentLevelID());
    SaveCompletedLevelRewards();
    SetPromise(Promise::None);
}

/// Also with the first car, before which no level was completed: who takes it out again after he has got
/// another finds that one's rewards later.
bool LevelRewardsSO::IsLevelCompleteRewardClaimed() const {
    const int level = GetCurrentLevelID();
    return level < 1 || Contains(IsForCustomer() ? ClaimedCustomerGarageLevelCompleteRewardIDs
                                                 : ClaimedLevelCompleteRewardIDs,
                                 level);
}

std::string LevelRewardsSO::PromiseKey() const {
    // Main level 5 gives LevelRewardsDue5 and customer level 5 LevelRewardsDueCustomerGarage5, so
    // equal numbers do not share a promise.
    return fmt::format("LevelRewardsDue{}{}", IsForCustomer() ? "CustomerGarage" : "", GetCurrentLevelID());
}

LevelRewardsSO::Promise LevelRewardsSO::GetPromise() const {
    return static_cast<Promise>(Preferences::GetInt(PromiseKey()));
}

void LevelRewardsSO::SetPromise(Promise promise) const {
    Preferences::Set(PromiseKey(), static_cast<int>(promise));
    Preferences::Flush();
}

bool LevelRewardsSO::TakeOpeningBonus() {
    if (GetPromise() == Promise::WithoutBonus) return false;
    // Stored before the bonus is granted, so that the next call for the same level answers false.
    SetPromise(Promise::WithoutBonus);
    return true;
}

void LevelRewardsSO::SaveCompletedLevelRewards() const {
    // Repeats are dropped only from what is saved; the lists in memory stay as they are.
    SaveSystem::Save(claimedKey, WithoutRepeats(ClaimedLevelCompleteRewardIDs));
    SaveSystem::Save(claimedInCustomerGarageKey, WithoutRepeats(ClaimedCustomerGarageLevelCompleteRewardIDs));
}

void LevelRewardsSO::LoadCompletedLevelRewards() {
    // Replaces the lists in memory. RewardClaimed saves each claim at once, so loading again
    // brings it back.
    ClaimedLevelCompleteRewardIDs = SaveSystem::Load<std::vector<int>>(claimedKey);
    ClaimedCustomerGarageLevelCompleteRewardIDs =
        SaveSystem::Load<std::vector<int>>(claimedInCustomerGarageKey);
}

}  // namespace Scriptables
