/*
 * Carries out the purchase of a generator: it raises the level, passes it on to analytics, takes
 * the money and saves. It checks neither money nor maximum.
 */
#include "economy/upgrades/GeneratorUpgrades.h"

#include "core/data/levels/UpgradeQuest.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"

namespace Hub = Managers::EventManager;

void GeneratorUpgrades::Buy(UpgradeQuest_A& generator, double cost) {
    // Unlocking starts at level 1, whatever Level held. This reads IsUnlocked before the next line
    // sets it.
    generator.Level = generator.IsUnlocked ? generator.Level + 1 : 1;
    generator.IsUnlocked = true;

    constexpr const char* names[] = {"shiftProfit", "overtakeProfit", "driftProfit"};
    const Inject<GenericParameter<int>>* levels[] = {
        &generatorUpgradeShiftLevel, &generatorUpgradeOvertakeLevel, &generatorUpgradeDriftLevel};
    // Index into both tables above, whose order must therefore follow QuestType.
    const auto type = static_cast<size_t>(generator.QuestType);
    generatorUpgradeNewLevel->SetValue(generator.Level + 1);  // analytics count so
    generatorUpgradeName->SetValue(names[type]);
    (*levels[type])->SetValue(generator.Level);
    Hub::PublishUpgradeQuestLevel(generator.QuestType, generator.Level);

    // Stays behind the parameters, so that the save already holds their new values.
    Hub::RemoveSoftCurrency(cost);  // saves the level's parameters, too
    carUpgradeQuestHolder->SaveCurrentLevelQuestData();
}
