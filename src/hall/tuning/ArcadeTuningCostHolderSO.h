#pragma once
#include "core/data/tables/TableAsset.h"
#include "core/data/tables/rows/Tunings.h"

/// What a step of tuning costs in the hall, and what it gives.
class ArcadeTuningCostHolderSO final : public TableAsset {
public:
    /// Free, and for nothing, when the table doesn't know the step.
    ArcadeTuningCostData GetCost(int levelID, int tuningID) const;

private:
    void LoadExcel() override;
    void Check(const TableCheck& check) const override;

    std::vector<ArcadeTuningCostData> costs;
};
