#pragma once
#include <vector>

#include "races/workshop/data/CustomizationData.h"

class Random;

namespace RaceMechanics::Scripts::Scriptables {

/// Every few won races the player is shown something that his cars could wear, and that no car brings.
class ItemProgressDataSO final : public WorkshopAsset<ItemProgressDataSO> {
public:
    static constexpr auto path = "races/workshop/ItemProgress";

    int LevelAmountToUnlockItem = 4;  // won races
    FIELDS(LevelAmountToUnlockItem)

    float CurrentProgress = 0;                                      // as last read or written
    std::vector<CustomizationData*> AvailableCustomizationObjects;  // of the last draw

    /// Percent.
    Stored<float> GetCurrentProgress() { return {"CurrentItemProgress", 0, &CurrentProgress}; }
    /// After a won race; 100 is one more item.
    void AddProgress();

    /// None when he has all of them. While there is a choice, not the last one again.
    CustomizationData* GetRewardedItem(Random& random);
    static int TotalAvailableItemCount();
};

}  // namespace RaceMechanics::Scripts::Scriptables
