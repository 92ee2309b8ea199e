#pragma once
#include <optional>
#include <vector>

#include "core/data/tables/TableAsset.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Rewards.h"

namespace CollectionBook {

struct CollectionBookRewardEntry {
    RewardType rewardType = RewardType::None;
    double amount = 0;
};

/// What the collection book gives for a car, a section, and for all of it.
class CollectionBookRewardMapping final : public TableAsset {
public:
    void LoadExcel() override;

    /// Of a garage, a section or the whole book.
    std::vector<CollectionBookRewardEntry> GetRewardsForArea(RewardAreaType area) const;
    std::optional<CollectionBookRewardEntry> GetRewardForCarComplete(CollectionEntryPoint entryPoint,
                                                                     int levelID) const;
    /// Garages count from 1. None when there is no such place.
    static std::optional<RewardAreaType> GetCategoryAreaForEntryPoint(CollectionEntryPoint entryPoint,
                                                                      int garageIndex1Based);  // spare

private:
    void Check(const TableCheck& check) const override;

    struct RewardAreaRow {
        RewardAreaType areaType{};
        CollectionEntryPoint entryPoint{};
        int levelId = 0;
        CollectionBookRewardEntry reward;
    };
    std::vector<RewardAreaRow> areaRewardTable;
};

}  // namespace CollectionBook
