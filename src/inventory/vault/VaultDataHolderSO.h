/*
 * Describes a vault with its levels and progress, and the asset that serves the vaults by type
 * through IVaultData. GetVaults hands out the live map, so a change made there counts at once but
 * is kept only by SaveData.
 */
#pragma once
#include <string>

#include "core/data/tables/TableAsset.h"
#include "core/interfaces/IVaultData.h"
#include "core/vocabulary/Upgrades.h"
#include "platform/ui/Sprite.h"

namespace VaultSystem::Scriptables {

/// A level of a vault.
struct Vault {
    // The number from the table; the current level is looked up by its position in Vaults instead.
    int Level = 0;
    double Cost = 0;
    float Value = 0;
    double DoubleValue = 0;  // of what is an amount
};

struct VaultSettings {
    std::vector<Vault> Vaults;  // its levels
    // Counts from 1, so level n is Vaults[n - 1].
    int CurrentLevel = 1;
    bool IsUnlocked = false;
    std::string Header, Description, UpgradeInfo;

    // False for a vault without levels as long as CurrentLevel is 1 or more.
    bool IsMaximized() const { return CurrentLevel == static_cast<int>(Vaults.size()); }
};

/// The vaults, `content/inventory/Vaults.json` and three tables.
class VaultDataHolderSO : public TableAsset, public Interfaces::IVaultData {
public:
    OrderedMap<VaultType, Sprite> VaultIcons;
    FIELDS_AFTER(TableAsset, VaultIcons)

    const std::vector<VaultType>& UnlockOrder() const override { return unlockOrder; }
    // The costs keep their places, so after a new order the second unlock still costs what the
    // second row says, whichever vault it opens.
    void SetUnlockOrder(std::vector<VaultType> order) override { unlockOrder = std::move(order); }
    OrderedMap<VaultType, VaultSettings>& GetVaults() override { return vaults; }
    void SaveData() const override;
    void LoadData() override;

    double GetNextUnlockCost() const override;
    void UnlockNextVault() override;
    bool IsNextVaultUnlockable() const override;
    int GetUnlockedVaultCount() const override;
    float GetVaultValue(VaultType type) const override;
    double GetVaultValueDouble(VaultType type) const override;
    bool IsAnyVaultDone() const override;
    bool IsVaultUnlocked(VaultType type) const override { return vaults.Get(type).IsUnlocked; }
    VaultType GetVaultType(const VaultSettings& vault) const override;
    const Sprite& GetVaultIcon(VaultType type) const override { return VaultIcons.Get(type); }
    double GetUnlockCost(VaultType type) const override;
    VaultType GetFirstVaultType() const override;

private:
    void LoadExcel() override;
    void AddLevel(VaultType type, const Vault& level);
    /// None while it is locked.
    const Vault* CurrentLevelOf(VaultType type) const;

    // GetVaultType finds an entry by its address in here.
    OrderedMap<VaultType, VaultSettings> vaults;
    std::vector<VaultType> unlockOrder;
    std::vector<double> unlockCosts;  // in this order
};

}  // namespace VaultSystem::Scriptables
