/*
 * Keeps the list of unlocked features, links tutorials to the features they bring, and stores the
 * list under a single save key. Unlocking announces features through the event hub and then saves.
 * Queries look at the list in memory, so Load has to run before they can reflect an earlier
 * session.
 */
#include "core/data/settings/FeatureDataSO.h"

#include <algorithm>

#include "core/hub/events/Tutorials.h"
#include "core/save/SaveSystem.h"
#include "core/util/Extensions.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace Scriptables {

REGISTER(FeatureDataSO)

namespace {
constexpr const char* saveKey = "UnlockedFeatures";

/// What each tutorial brings.
constexpr struct {
    // A tutorial may have several rows: TabDependentTuning brings both Garage and Shop.
    TutorialType tutorial;
    FeatureType feature;
} unlocks[] = {
    {TutorialType::FirstTuning, FeatureType::Tuning},
    {TutorialType::FirstUpgrade, FeatureType::Income},
    {TutorialType::TabDependentTuning, FeatureType::Garage},
    {TutorialType::TabDependentTuning, FeatureType::Shop},
    {TutorialType::RaceButton, FeatureType::TimeAgainst},
    {TutorialType::RivalRaceButton, FeatureType::RivalRace},
    {TutorialType::InventoryButtonForce, FeatureType::DriverButton},
    {TutorialType::InventoryInside, FeatureType::DriverInside},
    {TutorialType::InventoryChestOpenButton, FeatureType::DriverChest},
    {TutorialType::CardUpgradeButton, FeatureType::CardUpgrade},
    {TutorialType::EventsButton, FeatureType::Events},
    {TutorialType::SevenDayChallenge, FeatureType::SevenDayChallenge},
    {TutorialType::DungeonButton, FeatureType::Dungeon},
    {TutorialType::AutoPilotButton, FeatureType::AutoPilot},
    {TutorialType::EnergySystem, FeatureType::EnergySystem},
    {TutorialType::SpecialEventButton, FeatureType::SpecialEventButton},
    {TutorialType::AutoPilotUpgradePanelButton, FeatureType::AutoPilotUpgradeButton},
    {TutorialType::AutoPilotUpgradeInside, FeatureType::AutoPilotUpgradeInside},
    {TutorialType::CollectionBookButton, FeatureType::CollectionBook},
};

std::vector<FeatureType> FeaturesOf(TutorialType tutorial) {
    std::vector<FeatureType> features;
    for (const auto& each : unlocks) {
        if (each.tutorial == tutorial) features.push_back(each.feature);
    }
    return features;
}
}  // namespace

// Announcements go out before the list changes, and also for features that it already holds. A
// tutorial without a row announces nothing and adds nothing.
void FeatureDataSO::FeatureUnlocked(TutorialType tutorialType) {
    const std::vector<FeatureType> features = FeaturesOf(tutorialType);
    for (const FeatureType feature : features) Hub::FeatureUnlocked(feature);
    for (const FeatureType feature : features) AddIfNew(UnlockedFeatures, feature);
    Save();
}

// A feature that is already in the list is neither announced nor saved again. Here the list grows
// first, so a listener to the announcement finds the feature in it.
void FeatureDataSO::FeatureUnlocked(FeatureType featureType) {
    if (std::ranges::count(UnlockedFeatures, featureType)) return;
    UnlockedFeatures.push_back(featureType);
    Hub::FeatureUnlocked(featureType);
    Save();
}

bool FeatureDataSO::IsFeatureUnlocked(FeatureType featureType) const {
    // None stands for no requirement, so it passes without being in the list.
    if (featureType == FeatureType::None) return true;
    // The energy system needs its switch as well as its place in the list. Turning the switch off
    // locks it without losing the saved unlock.
    if (featureType == FeatureType::EnergySystem && !energySystemActive->Value()) return false;
    return std::ranges::count(UnlockedFeatures, featureType);
}

// One unlocked feature is enough: TabDependentTuning gives true with Garage alone, even while Shop
// is missing. Tutorials without a row give false.
bool FeatureDataSO::IsFeatureUnlocked(TutorialType tutorialType) const {
    if (tutorialType == TutorialType::EnergySystem) return false;  // fuel may come before its tutorial
    return std::ranges::any_of(unlocks, [&](const auto& each) {
        return each.tutorial == tutorialType && IsFeatureUnlocked(each.feature);
    });
}

void FeatureDataSO::RemoveUnlockedFeature(FeatureType featureType) {
    if (std::erase(UnlockedFeatures, featureType)) Save();
}

// Replaces the whole list, so anything in memory that wasn't saved is gone.
void FeatureDataSO::Load() { UnlockedFeatures = SaveSystem::Load<std::vector<FeatureType>>(saveKey); }

// Writes a copy in which each feature keeps its first place and repeats are dropped. The list in
// memory stays as it is.
void FeatureDataSO::Save() {
    std::vector<FeatureType> once;
    for (const FeatureType feature : UnlockedFeatures) AddIfNew(once, feature);
    SaveSystem::Save(saveKey, once);
}

}  // namespace Scriptables
