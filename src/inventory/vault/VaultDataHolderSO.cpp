/*
 * Builds the vaults from three tables and lays the player's progress over them. LoadExcel empties
 * and refills levels, texts and unlock order, so LoadData has to run after it. Vaults are unlocked
 * strictly along unlockOrder, where the first locked one is the next. Values are read through
 * CurrentLevelOf, which also covers locked vaults and levels outside the table.
 */
#include "inventory/vault/VaultDataHolderSO.h"

#include <algorithm>

#include "core/data/tables/GameData.h"
#include "core/data/tables/rows/Vault.h"
#include "core/save/SaveSystem.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"

using Managers::SaveSystem;

namespace VaultSystem::Scriptables {

REGISTER(VaultDataHolderSO)

INSTALLER(VaultInstaller) {
    BindAsset<VaultDataHolderSO, Interfaces::IVaultData>(container, "inventory/Vaults");
}

namespace {

constexpr const char* saveKey = "_Vault";

/// What stands between "<" and ">" is dark.
std::string WithColours(std::string_view text) {
    // "a<b>c" becomes "a", the dark colour, "b", the light colour, "c". No tag is closed; the
    // light colour simply holds from there on.
    std::string coloured;
    for (const char sign : text) {
        if (sign == '<') {
            coloured += "<color=#353535>";
        } else if (sign == '>') {
            coloured += "<color=#969696>";
        } else {
            coloured += sign;
        }
    }
    return coloured;
}

}  // namespace

/// What is kept of a vault.
struct SerializableVaultData {
    int CurrentLevel = 1;
    bool IsUnlocked = false;
    FIELDS(CurrentLevel, IsUnlocked)
    SAVED_AS("VaultSystem::Scriptables::SerializableVaultData")
};

void VaultDataHolderSO::LoadExcel() {
    using enum VaultType;
    // Without this a second load would append the levels again. It also drops the current levels
    // and the unlocked state.
    vaults.Clear();
    unlockOrder.clear();
    unlockCosts.clear();
    // Both lists grow together, so a place in one belongs to the same place in the other.
    for (const VaultUnlockCostData& row : excelData->Rows(Tables::VaultUnlockData)) {
        unlockOrder.push_back(row.UnlockOrder);
        unlockCosts.push_back(row.UnlockCosts);
    }
    for (const VaultUpgradeData& row : excelData->Rows(Tables::VaultUpgradeData)) {
        // One row holds the same level of several vaults, one column for each.
        const auto add = [&](VaultType type, float value) { AddLevel(type, {row.Level, row.Cost, value}); };
        add(InvestorMoneyIncrease, row.InvestorMoneyIncrease);
        add(InvestorGoldOfferPercentage, row.InvestorGoldOfferPercentage);
        add(AdBoostMultiplier, row.AdBoostMultiplier);
        add(AdBoostTime, row.AdBoostTime);
        // The start cash goes into DoubleValue and leaves Value at 0, so it must be read with
        // GetVaultValueDouble.
        AddLevel(StartCash, {row.Level, row.Cost, 0, row.StartCash});
        add(GearShiftSpeed, row.GearShiftSpeed);
        add(FuelReloadTime, row.FuelReloadTime);
        add(StaminaCoolTime, row.StaminaCoolTime);
    }
    for (const VaultDescriptionData& row : excelData->Rows(Tables::VaultDescriptionData)) {
        // A vault with a description but no levels gets its entry here.
        VaultSettings& vault = vaults[row.VaultType];
        vault.Header = row.Header;
        vault.Description = WithColours(row.Description);
        vault.UpgradeInfo = row.UpgradeInfo;
    }
}

void VaultDataHolderSO::AddLevel(VaultType type, const Vault& level) {
    // A level without a positive value is left out, so a vault may have fewer levels than the
    // table has rows.
    if (level.Value > 0 || level.DoubleValue > 0) vaults[type].Vaults.push_back(level);
}

void VaultDataHolderSO::SaveData() const {
    OrderedMap<VaultType, SerializableVaultData> saved;
    for (const auto& [type, vault] : vaults) saved[type] = {vault.CurrentLevel, vault.IsUnlocked};
    SaveSystem::Save(saveKey, saved);
}

void VaultDataHolderSO::LoadData() {
    const auto saved = SaveSystem::Load<OrderedMap<VaultType, SerializableVaultData>>(saveKey);
    // Goes through the vaults of the tables, so a saved type that they no longer have is ignored,
    // and is gone after the next SaveData.
    for (auto& [type, vault] : vaults) {
        vault.CurrentLevel = saved.Get(type).CurrentLevel;
        vault.IsUnlocked = saved.Get(type).IsUnlocked;
    }
}

int VaultDataHolderSO::GetUnlockedVaultCount() const {
    // Counts the unbroken run from the start: if the first and third are unlocked but the second
    // isn't, the result is 1. With all unlocked it is the size of the list.
    const auto firstLocked =
        std::ranges::find_if(unlockOrder, [this](VaultType type) { return !IsVaultUnlocked(type); });
    return static_cast<int>(firstLocked - unlockOrder.begin());
}

double VaultDataHolderSO::GetNextUnlockCost() const {
    const auto next = static_cast<size_t>(GetUnlockedVaultCount());
    // -1 means that there is no further cost in the table.
    return next < unlockCosts.size() ? unlockCosts[next] : -1;
}

bool VaultDataHolderSO::IsNextVaultUnlockable() const {
    const auto next = static_cast<size_t>(GetUnlockedVaultCount());
    // The order may name a type that has neither levels nor a description; unlocking that would
    // create an empty entry.
    return next < unlockOrder.size() && vaults.Contains(unlockOrder[next]);
}

void VaultDataHolderSO::UnlockNextVault() {
    // Neither takes the cost nor saves; both are up to the caller.
    if (IsNextVaultUnlockable()) vaults[unlockOrder[GetUnlockedVaultCount()]].IsUnlocked = true;
}

const Vault* VaultDataHolderSO::CurrentLevelOf(VaultType type) const {
    const VaultSettings& vault = vaults.Get(type);
    if (!vault.IsUnlocked || vault.Vaults.empty()) return nullptr;
    // Level 1 is at index 0. With 10 levels, a saved 12 gives index 9, and a saved 0 gives index
    // 0.
    return &vault.Vaults[std::clamp(vault.CurrentLevel, 1, static_cast<int>(vault.Vaults.size())) - 1];
}

float VaultDataHolderSO::GetVaultValue(VaultType type) const {
    const Vault* level = CurrentLevelOf(type);
    // Without a level this gives 1, whereas GetVaultValueDouble gives 0.
    return level ? level->Value : 1;
}

double VaultDataHolderSO::GetVaultValueDouble(VaultType type) const {
    const Vault* level = CurrentLevelOf(type);
    return level ? level->DoubleValue : 0;
}

bool VaultDataHolderSO::IsAnyVaultDone() const {
    for (const auto& [type, vault] : vaults)
        if (vault.CurrentLevel > 1) return true;
    return false;
}

VaultType VaultDataHolderSO::GetVaultType(const VaultSettings& vault) const {
    // Compares addresses, so the argument must be a reference into GetVaults; a copy gives None.
    for (const auto& [type, each] : vaults)
        if (&each == &vault) return type;
    return VaultType::None;
}

double VaultDataHolderSO::GetUnlockCost(VaultType type) const {
    const auto place = static_cast<size_t>(std::ranges::find(unlockOrder, type) - unlockOrder.begin());
    return place < unlockOrder.size() && place < unlockCosts.size() ? unlockCosts[place] : -1;
}

VaultType VaultDataHolderSO::GetFirstVaultType() const {
    return unlockOrder.empty() ? VaultType::None : unlockOrder.front();
}

}  // namespace VaultSystem::Scriptables
