/*
 * Holds the generator sets of the different worlds and offers the current one through an
 * interface. LoadExcel fills the sets, LoadCurrentLevelQuestData puts the progress of the current
 * car into one of them, and changes made there last only once SaveCurrentLevelQuestData has run.
 */
#pragma once
#include <string>
#include <vector>

#include "core/data/levels/UpgradeQuest.h"
#include "core/data/tables/TableAsset.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/Sprite.h"

class Random;
namespace Interfaces {
class ICarModificationProvider;
class ICurrentLevelProvider;
}  // namespace Interfaces

namespace CarUpgradeQuest::Scriptables {

/// The generators of every car, and what the player has made of those of the car that he drives.
class CarUpgradeQuestHolderSO final : public TableAsset, public Interfaces::ICarUpgradeQuestHolderProvider {
public:
    using QuestSets = OrderedMap<int, std::vector<UpgradeQuest_A>>;

    QuestSets Quests;                // by level
    QuestSets QuestsEvent;           // by the car of a weekend event
    QuestSets CustomerGarageQuests;  // drawn anew for each of its levels
    QuestSets DungeonQuests;
    OrderedMap<CarUpgradeQuestType, Sprite> QuestIcons;
    // The sets aren't listed, as LoadExcel fills them from the tables.
    FIELDS_AFTER(TableAsset, QuestIcons)

    void LoadExcel() override;

    // Changeable in place: the caller gets the set itself, or a shared empty one if none fits.
    std::vector<UpgradeQuest_A>& GetCurrentLevelQuests() override;
    UpgradeQuest_A* GetFirstAvailableQuest() override;
    void SaveCurrentLevelQuestData() override;
    void LoadCurrentLevelQuestData() override;
    UpgradedValues_A GetUpgradeValues() override;
    // Unlocked is enough here, a generator needn't have reached its highest level.
    bool IsAllLevelQuestsCompleted() override { return !GetFirstAvailableQuest(); }
    bool IsAnyQuestAvailable() override;
    const Sprite* GetQuestIcon(CarUpgradeQuestType type) const override;
    void MoveQuestData(int fromLevelID, int toLevelID, const std::string& saveKey) override;
    void DeleteQuestData(const LevelData& level, const std::string& saveKey) override;
    void RollCustomerGarageLevelSettingsID() override;

private:
    void Check(const TableCheck& check) const override;
    std::string CurrentSaveKey() const;

    // Written by the roll, read when the set of a customer's garage is looked up.
    Inject<GenericParameter<int>> customerGarageQuestSettingsID{this, "CustomerGarageQuestSettingsID"};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Random> random{this};
};

}  // namespace CarUpgradeQuest::Scriptables
