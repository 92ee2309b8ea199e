/*
 * Declares the asset that owns the player's upgrades and their icons. The upgrades come from a
 * table and their progress from the save, so LoadExcel goes before LoadUpgradeData.
 */
#pragma once
#include "core/data/tables/TableAsset.h"
#include "core/interfaces/IPlayerUpgradeData.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/Sprite.h"

namespace ArcadeGarage::Upgrade {

class PlayerUpgradeDataHolderSO : public TableAsset, public Interfaces::IPlayerUpgradeData {
public:
    // Part of the asset's own fields, unlike the upgrades, which LoadExcel builds.
    OrderedMap<PlayerUpgradeType, Sprite> QuestIcons;
    FIELDS_AFTER(TableAsset, QuestIcons)

    void LoadExcel() override;

    // Gives out the live list, so changes made through it take effect at once but last only after
    // SaveUpgradeData.
    std::vector<PlayerUpgrade>& GetUpgrades() override { return Upgrades; }
    PlayerUpgrade* GetUpgrade(PlayerUpgradeType type) override;
    const Sprite* GetIcon(PlayerUpgradeType type) const override;
    PlayerUpgradeValues GetUpgradeValues() const override;
    void SaveUpgradeData() override;
    void LoadUpgradeData() override;
    void SetAsUpgradable(PlayerUpgradeType type) override;
    // Returns 0 when nothing can be bought.
    double GetLowestUpgradeCost() const override;
    bool IsAnyUpgradeAvailable() const override;
    /// Whether the player may buy levels of it.
    bool IsUpgradeAvailable(PlayerUpgradeType type) const;  // spare

private:
    void Check(const TableCheck& check) const override;
    std::vector<PlayerUpgrade> Upgrades;
};

}  // namespace ArcadeGarage::Upgrade
