/*
 * Answers from the tables of one asset at which car a tutorial or a driver tab begins, and which
 * picture stands for it. The installer binds that asset to the provider interface, through which
 * other code asks. Single questions go through Find, which logs a missing key, while the list of a
 * car's features walks the tables itself. The variant is chosen anew at each call, so nothing here
 * has to be refreshed when the settings change.
 */
#include "tutorials/TutorialConditionDataSO.h"

#include "core/interfaces/IGameSettingsProvider.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"
#include "platform/text/Format.h"

INSTALLER(TutorialInstaller) {
    BindAsset<Tutorial::Scriptables::TutorialConditionDataSO, Interfaces::ITutorialConditionProvider>(
        container, "GameSettings/TutorialConditions");
}

namespace Tutorial::Scriptables {

REGISTER(TutorialConditionDataSO)

namespace {
template <class K, class V>
const V* Find(const OrderedMap<K, V>& map, K key, const char* missing) {
    const V* found = map.Find(key);
    if (!found) Log::Error("{}", Text::Format(missing, key));
    return found;
}
// A missing key gives 0 besides the logged error. A test such as "car >= value" then passes for
// every car from 0 up, so what has no entry counts as begun.
template <class K>
int ValueOf(const OrderedMap<K, int>& map, K key, const char* missing) {
    const int* found = Find(map, key, missing);
    return found ? *found : 0;
}
}  // namespace

// OnboardingA is asked first and wins if both are set.
const OrderedMap<TutorialType, int>& TutorialConditionDataSO::Conditions() const {
    return gameSettings->OnboardingA()   ? ConditionValues_OnboardingA
           : gameSettings->OnboardingB() ? ConditionValues_OnboardingB
                                         : ConditionValues;
}
const OrderedMap<InventorySystem::ItemType, int>& TutorialConditionDataSO::DriverTabs() const {
    return gameSettings->OnboardingA()   ? DriverTabConditions_OnboardingA
           : gameSettings->OnboardingB() ? DriverTabConditions_OnboardingB
                                         : DriverTabConditions;
}

int TutorialConditionDataSO::GetTutorialConditionValue(TutorialType type) const {
    return ValueOf(Conditions(), type, "Tutorial condition for {0} not found.");
}
int TutorialConditionDataSO::GetDriverTabConditionValue(ItemType tab) const {
    return ValueOf(DriverTabs(), tab, "Driver tab condition for {0} not found.");
}

// The result can't be null, so a missing entry falls back to FirstTuning after the error is
// logged.
TutorialType TutorialConditionDataSO::GetDependencyForDisplay(TutorialType type) const {
    const TutorialType* found = Find(DisplayDependencies, type, "Dependency for display not found for {0}.");
    return found ? *found : TutorialType::FirstTuning;
}

// Lists what begins exactly at this car, tutorials before tabs: for car 3 an entry with 3 is
// taken, one with 2 is not. No match gives an empty list.
std::vector<Interfaces::LevelFeature> TutorialConditionDataSO::GetCurrentLevelFeatures(
    int currentLevelID) const {
    std::vector<Interfaces::LevelFeature> features;
    for (const auto& [type, level] : Conditions()) {
        // The switch hides the fuel from this list alone; GetTutorialConditionValue still answers
        // for it.
        const bool isInGame = type != TutorialType::EnergySystem || energySystemActive->Value();
        if (level == currentLevelID && isInGame) features.push_back({.tutorial = type});
    }
    for (const auto& [tab, level] : DriverTabs()) {
        if (level == currentLevelID) features.push_back({.driverTab = tab});
    }
    return features;
}

const TutorialVisualMapping* TutorialConditionDataSO::GetTutorialSprite(TutorialType type) const {
    return Find(TutorialSprites, type, "Tutorial sprite for {0} not found.");
}
const TutorialVisualMapping* TutorialConditionDataSO::GetDriverTabSprite(ItemType tab) const {
    return Find(DriverTabSprites, tab, "Driver tab sprite for {0} not found.");
}
const TutorialVisualMapping* TutorialConditionDataSO::GetCustomizationTabSprite(CustomizationType tab) const {
    return Find(CustomizationTabSprites, tab, "Customization tab sprite for {0} not found.");
}

}  // namespace Tutorial::Scriptables
