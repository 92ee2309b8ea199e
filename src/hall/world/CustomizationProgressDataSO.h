#pragma once
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"

/// What a car gives for the experience that its parts bring.
struct CustomizationProgressData {
    OrderedMap<float, double> Milestones;  // experience → reward
    FIELDS(Milestones)

    float MaxExperience() const;
    /// How many milestones that much experience reaches. So each has its rank, from 1.
    int GetRewardIndex(float experience) const;
};

/// The milestones of all cars, and which of them the player has been paid for on the car that was loaded
/// last.
class CustomizationProgressDataSO : public Asset {
public:
    OrderedMap<int, ::CustomizationProgressData> CustomizationProgressData;  // by level
    FIELDS(CustomizationProgressData)

    /// None when the level has no milestones.
    const ::CustomizationProgressData* GetCustomizationProgressData(int levelID) const {
        return CustomizationProgressData.Find(levelID);
    }
    /// For the current level.
    void AddExperience(float addedExperience);  // spare
    void LoadClaimedExperiences();
    bool IsRewardClaimed(int rewardIndex) const;
    void RewardClaimed(int rewardIndex);

private:
    Inject<GenericParameter<float>> carCustomizationExperience{this, "CarCustomizationExperience"};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    std::vector<int> ClaimedExperiences;
    int _claimedLevelID = 0;  // whose they are, also when another level is the current one by now
};
