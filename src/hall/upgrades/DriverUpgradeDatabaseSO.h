#pragma once
#include <vector>

#include "core/data/tables/TableAsset.h"
#include "hall/upgrades/DriverUpgrade.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/Sprite.h"

/// The levels that the driver can learn, one after another, and how each kind looks.
class DriverUpgradeDatabaseSO final : public TableAsset {
public:
    OrderedMap<DriverUpgradeType, Sprite> driverUpgradeIcons;
    FIELDS_AFTER(TableAsset, driverUpgradeIcons)

    /// As they are before the first purchase.
    const std::vector<DriverUpgrade>& GetUpgrades() const { return levelUpgrades; }
    /// What a kind is worth before that.
    float GetDefaultUpgradeMultiplier(DriverUpgradeType type) const;
    const Sprite& GetUpgradeIcon(DriverUpgradeType type) const { return driverUpgradeIcons.Get(type); }

private:
    void LoadExcel() override;
    void Check(const TableCheck& check) const override;

    std::vector<DriverUpgrade> levelUpgrades;
};
