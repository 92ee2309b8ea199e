/*
 * Keeps the player's lasting upgrades: what the next level costs, what value the current one
 * gives, and whether it may be bought. LoadExcel builds the list from the table, and
 * LoadUpgradeData then resets the progress and lays the save over it, so it has to run after each
 * LoadExcel. A save holds only progress and finds its upgrade by UpgradeID; costs and values come
 * from the table.
 */
#include "core/data/levels/PlayerUpgradeDataHolderSO.h"

#include <algorithm>
#include <cmath>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Upgrades.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

using Managers::SaveSystem;

// Level 1 costs BaseCost, as the exponent is then 0. A base of 100 with a multiplier of 1.5 costs
// 150 at level 2 and 225 at level 3.
double PlayerUpgrade::UpgradeCost() const {
    // Whole, as balances show it.
    return std::round(BaseCost * std::pow(static_cast<double>(CostMultiplier), Level - 1));
}

/// Shifting and reloading get quicker; the car rolls out longer.
float PlayerUpgrade::ValueAt(int level) const {
    // Level 1 gives BaseValue unchanged. With a base of 0.5 and a rate of 0.1, level 3 gives 0.7
    // for BrakeDeceleration and 0.3 for the others.
    const float change = ValueChangeRate * static_cast<float>(level - 1);
    return UpgradeType == PlayerUpgradeType::BrakeDeceleration ? BaseValue + change : BaseValue - change;
}

namespace ArcadeGarage::Upgrade {

REGISTER(PlayerUpgradeDataHolderSO)

namespace {
// Under another key the progress already saved would no longer be found.
constexpr const char* saveKey = "PlayerUpgrade_";

// The saved progress of one upgrade. LoadUpgradeData takes any flag text other than "T" as false.
struct SerializablePlayerUpgrade {
    // Holds the UpgradeID of a PlayerUpgrade.
    int QuestID = 0;
    int Level = 1;
    std::string IsUpgradable, ReadyToUpgrade;  // "T" or "F"
    FIELDS(QuestID, Level, IsUpgradable, ReadyToUpgrade)
    SAVED_AS("ArcadeGarage::Upgrade::(anonymous namespace)::SerializablePlayerUpgrade")
};
const char* Letter(bool flag) { return flag ? "T" : "F"; }
}  // namespace

void PlayerUpgradeDataHolderSO::LoadExcel() {
    Upgrades.clear();
    for (const PlayerUpgradeData& row : excelData->Rows(Tables::PlayerUpgradeData)) {
        if (row.UpgradeType == PlayerUpgradeType::None) continue;
        // Numbers count from 1 in table order, and rows of type None take none. Saves refer to
        // these numbers, so a row put in or moved before others would hand saved progress to a
        // different upgrade.
        Upgrades.push_back({.UpgradeID = static_cast<int>(Upgrades.size()) + 1,
                            .UpgradeType = row.UpgradeType,
                            .MaxLevel = row.MaxLevel,
                            .BaseCost = row.BaseCost,
                            .CostMultiplier = row.CostMultiplier,
                            .BaseValue = row.BaseValue,
                            .ValueChangeRate = row.ValueChangeRate,
                            .Header = row.Header,
                            .Description = row.Description});
    }
}

void PlayerUpgradeDataHolderSO::Check(const TableCheck& check) const {
    using enum PlayerUpgradeType;  // driving goes by all of them
    // Looks at the built list, so LoadExcel must have run. GetUpgradeValues fills one number from
    // each of these types.
    for (const PlayerUpgradeType type : {ShiftSpeed, StaminaReload, BrakeDeceleration})
        check.That(std::ranges::count(Upgrades, type, &PlayerUpgrade::UpgradeType) > 0,
                   &excelData->Rows(Tables::PlayerUpgradeData), "UpgradeType",
                   std::string(NameOf(type)) + " is missing");
}

PlayerUpgrade* PlayerUpgradeDataHolderSO::GetUpgrade(PlayerUpgradeType type) {
    const auto found = std::ranges::find(Upgrades, type, &PlayerUpgrade::UpgradeType);
    // Points into the list, so the result must not be kept across LoadExcel.
    if (found != Upgrades.end()) return &*found;
    Log::Error("Upgrade for {} not found.", NameOf(type));
    return nullptr;
}

const Sprite* PlayerUpgradeDataHolderSO::GetIcon(PlayerUpgradeType type) const {
    const Sprite* icon = QuestIcons.Find(type);
    if (!icon) Log::Error("Icon for {} not found.", NameOf(type));
    return icon;
}

PlayerUpgradeValues PlayerUpgradeDataHolderSO::GetUpgradeValues() const {
    PlayerUpgradeValues values;
    for (const PlayerUpgrade& upgrade : Upgrades) {
        // Picks the field to write. Whatever is neither of the first two types lands in
        // BrakeDeceleration, so a new type needs its own branch here. If two rows share a type,
        // the later one wins.
        float& value = upgrade.UpgradeType == PlayerUpgradeType::ShiftSpeed      ? values.ShiftSpeed
                       : upgrade.UpgradeType == PlayerUpgradeType::StaminaReload ? values.StaminaReload
                                                                                 : values.BrakeDeceleration;
        value = upgrade.CurrentValue();
    }
    return values;
}

void PlayerUpgradeDataHolderSO::SetAsUpgradable(PlayerUpgradeType type) {
    PlayerUpgrade* upgrade = GetUpgrade(type);
    // Sets both flags only on the first unlock, so a repeated call does not raise ReadyToUpgrade
    // again once it has been cleared. The save below happens either way.
    if (upgrade && !upgrade->IsUpgradable) upgrade->IsUpgradable = upgrade->ReadyToUpgrade = true;
    SaveUpgradeData();
}

bool PlayerUpgradeDataHolderSO::IsAnyUpgradeAvailable() const {
    return std::ranges::any_of(Upgrades, &PlayerUpgrade::CanLevelUp);
}

bool PlayerUpgradeDataHolderSO::IsUpgradeAvailable(PlayerUpgradeType type) const {
    // Searches by itself because GetUpgrade is not const and logs an error for a missing type,
    // which here just means no.
    const auto found = std::ranges::find(Upgrades, type, &PlayerUpgrade::UpgradeType);
    return found != Upgrades.end() && found->IsUpgradable;
}

double PlayerUpgradeDataHolderSO::GetLowestUpgradeCost() const {
    double lowest = 0;
    for (const PlayerUpgrade& upgrade : Upgrades) {
        // Zero stands for an upgrade that can't be bought, and in the result for none at all.
        // Costs of 300 and 120 with a third upgrade at its end give 120.
        const double cost = upgrade.CanLevelUp() ? upgrade.UpgradeCost() : 0;
        if (cost > 0 && (lowest == 0 || cost < lowest)) lowest = cost;
    }
    return lowest;
}

void PlayerUpgradeDataHolderSO::LoadUpgradeData() {
    for (PlayerUpgrade& upgrade : Upgrades) {
        // Resets first, so an upgrade that the save lacks does not keep progress from before. A
        // new player starts with ShiftSpeed alone open; SetAsUpgradable opens the others.
        upgrade.Level = 1;
        upgrade.ReadyToUpgrade = false;
        upgrade.IsUpgradable = upgrade.UpgradeType == PlayerUpgradeType::ShiftSpeed;
    }
    for (const auto& saved : SaveSystem::Load<std::vector<SerializablePlayerUpgrade>>(saveKey)) {
        const auto upgrade = std::ranges::find(Upgrades, saved.QuestID, &PlayerUpgrade::UpgradeID);
        // The save may name an upgrade that the table no longer has.
        if (upgrade == Upgrades.end()) continue;
        // Costs and values count from level 1, so a lower saved level is raised to it.
        upgrade->Level = std::max(saved.Level, 1);
        upgrade->IsUpgradable = saved.IsUpgradable == "T";
        upgrade->ReadyToUpgrade = saved.ReadyToUpgrade == "T";
    }
}

void PlayerUpgradeDataHolderSO::SaveUpgradeData() {
    std::vector<SerializablePlayerUpgrade> saved;
    for (const PlayerUpgrade& upgrade : Upgrades) {
        // Filled by position, in the field order of SerializablePlayerUpgrade.
        saved.push_back(
            {upgrade.UpgradeID, upgrade.Level, Letter(upgrade.IsUpgradable), Letter(upgrade.ReadyToUpgrade)});
    }
    SaveSystem::Save(saveKey, saved);
}

}  // namespace ArcadeGarage::Upgrade
