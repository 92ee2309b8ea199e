#pragma once
#include "core/data/tables/TableAsset.h"
#include "core/vocabulary/Upgrades.h"

namespace Scriptables {

/// What the balance test buys, in this order. Steps count from 0.
class TestUpgradeSO : public TableAsset {
public:
    struct TestUpgradeData {
        TestUpgradeTypes UpgradeType{};
        bool Debug = false;  // tell the time after this step
    };
    std::vector<TestUpgradeData> UpgradeDatas;

    void LoadExcel() override;

    /// `None` when there is no such step.
    TestUpgradeTypes GetNextUpgrade(int id) const { return Get(id).UpgradeType; }
    TestUpgradeTypes GetNextUpgrade(int id, bool& isLast) const;  // spare
    bool GetDebugStatus(int id) const { return Get(id).Debug; }
    bool IsFinished(int id) const { return id >= Count(); }

private:
    void Check(const TableCheck& check) const override;
    int Count() const { return static_cast<int>(UpgradeDatas.size()); }
    TestUpgradeData Get(int id) const;
};

}  // namespace Scriptables
