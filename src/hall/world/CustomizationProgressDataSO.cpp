/*
 * Works out how far a car's experience has come along its milestones, and records which rewards
 * were claimed. Claims are kept per level: LoadClaimedExperiences picks the level, and the later
 * checks and claims refer to it.
 */
#include "hall/world/CustomizationProgressDataSO.h"

#include <algorithm>

#include "core/save/SaveSystem.h"
#include "core/util/Extensions.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"

using Managers::SaveSystem;

REGISTER(CustomizationProgressDataSO)

INSTALLER(CustomizationProgressInstaller) {
    BindAsset<CustomizationProgressDataSO>(container, "hall/Milestones");
}

namespace {
std::string ClaimedKey(int levelID) { return std::to_string(levelID) + "_ClaimedExperiences"; }
}  // namespace

float CustomizationProgressData::MaxExperience() const {
    // Starting from 0 makes a car without milestones return 0.
    float most = 0;
    for (const auto& [needed, reward] : Milestones) most = std::max(most, needed);
    return most;
}

int CustomizationProgressData::GetRewardIndex(float experience) const {
    int reached = 0;
    // Each comparison adds 1 or 0. With milestones at 10, 25 and 50, an experience of 30 gives 2,
    // and exactly 25 also gives 2.
    for (const auto& [needed, reward] : Milestones) reached += needed <= experience;
    return reached;
}

void CustomizationProgressDataSO::AddExperience(float addedExperience) {
    carCustomizationExperience->Add(addedExperience);
    SaveSystem::SaveLevelParameterAssets();
}

void CustomizationProgressDataSO::LoadClaimedExperiences() {
    _claimedLevelID = currentLevelID->Value();
    ClaimedExperiences = SaveSystem::Load<std::vector<int>>(ClaimedKey(_claimedLevelID));
}

bool CustomizationProgressDataSO::IsRewardClaimed(int rewardIndex) const {
    return std::ranges::count(ClaimedExperiences, rewardIndex) > 0;
}

void CustomizationProgressDataSO::RewardClaimed(int rewardIndex) {
    AddIfNew(ClaimedExperiences, rewardIndex);
    // Needs LoadClaimedExperiences beforehand, or the claim is saved under level 0.
    SaveSystem::Save(ClaimedKey(_claimedLevelID), ClaimedExperiences);
}
