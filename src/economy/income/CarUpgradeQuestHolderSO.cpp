/*
 * Builds the sets of generators from the tables and keeps the player's progress inside those same
 * objects. GetCurrentLevelQuests picks the set for the current world, and loading, saving, income
 * and the check for affordable upgrades all work on the reference it returns. Saves go by level
 * and car and hold only unlocked generators, so loading first resets the set and then applies what
 * it finds.
 */
#include "economy/income/CarUpgradeQuestHolderSO.h"

#include <algorithm>

#include "core/data/levels/LevelLists.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/Upgrades.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace CarUpgradeQuest::Scriptables {

REGISTER(CarUpgradeQuestHolderSO)

/// A generator that the player has unlocked, as it is saved.
struct SerializableUpgradeQuest_A {
    // The place in the level's set, counted from 1. Reordering a level's rows in the table hands
    // saved progress to another generator.
    int QuestID = 0;
    std::string IsUnlocked;  // "T" or "F"
    int Level = 0;
    FIELDS(QuestID, IsUnlocked, Level)
    SAVED_AS("CarUpgradeQuest::Scriptables::SerializableUpgradeQuest_A")
};

namespace {

std::string SaveKey(int levelID, const std::string& carKey) {
    return "CarUpgradeQuestA_" + std::to_string(levelID) + carKey;
}

CarUpgradeQuestHolderSO::QuestSets SortByLevel(const std::vector<CarQuestUpgradeData>& rows) {
    CarUpgradeQuestHolderSO::QuestSets sets;
    for (const CarQuestUpgradeData& row : rows) {
        std::vector<UpgradeQuest_A>& set = sets[row.LevelID];
        // The size is read before the row is added, so a level's first row gets 1 and its third 3,
        // whatever rows of other levels lie between.
        set.push_back({.QuestID = static_cast<int>(set.size()) + 1,
                       .QuestType = row.QuestType,
                       .UnlockCost = row.UnlockCost,
                       .MaxLevel = row.MaxLevel,
                       .BaseCost = row.BaseCost,
                       .CostMultiplier = row.CostMultiplier,
                       .BaseIncome = row.BaseIncome,
                       .IncomeIncreaseRate = row.IncomeIncreaseRate,
                       .DoubleIncomeInterval = row.DoubleIncomeInterval,
                       .Header = row.Header});
    }
    return sets;
}

}  // namespace

// Replaces the sets, and with them the levels and unlocks held in memory, so
// LoadCurrentLevelQuestData has to run afterwards. Pointers and references into the old sets end
// here.
void CarUpgradeQuestHolderSO::LoadExcel() {
    Quests = SortByLevel(excelData->Rows(Tables::QuestUpgradeData));
    QuestsEvent = SortByLevel(excelData->Rows(Tables::QuestEventUpgradeData));
    CustomerGarageQuests = SortByLevel(excelData->Rows(Tables::CustomerGarageQuests));
    DungeonQuests = SortByLevel(excelData->Rows(Tables::DungeonQuestUpgradeData));
}

// Needs LoadExcel to have run, since it compares the tables with the sets built from them.
void CarUpgradeQuestHolderSO::Check(const TableCheck& check) const {
    const struct {
        const std::vector<CarQuestUpgradeData>& rows;
        size_t levels;
    } tables[] = {
        {excelData->Rows(Tables::QuestUpgradeData), excelData->Rows(Tables::LevelData).size()},
        {excelData->Rows(Tables::QuestEventUpgradeData), levelsPerEventGarage},
        {excelData->Rows(Tables::CustomerGarageQuests), CustomerGarageQuests.Count()},  // they repeat
        {excelData->Rows(Tables::DungeonQuestUpgradeData), excelData->Rows(Tables::DungeonLevelData).size()},
    };
    for (const auto& [rows, levels] : tables) {
        for (const CarQuestUpgradeData& row : rows) {
            check.IsLevel(row.LevelID, levels, &row, "LevelID");
            check.That(row.UnlockCost >= 0, &row, "UnlockCost", "must not be below 0");
            check.That(row.BaseCost > 0, &row, "BaseCost", "must be above 0");
            check.That(row.CostMultiplier > 0, &row, "CostMultiplier", "must be above 0");
            check.That(row.BaseIncome > 0, &row, "BaseIncome", "must be above 0");
        }
    }
    for (const LevelData& level : excelData->Rows(Tables::LevelData))
        check.That(Quests.Contains(level.LevelID), &excelData->Rows(Tables::QuestUpgradeData), "",
                   "nothing earns money on level " + std::to_string(level.LevelID));
    for (const LevelData& level : excelData->Rows(Tables::DungeonLevelData))
        check.That(DungeonQuests.Contains(level.LevelID), &excelData->Rows(Tables::DungeonQuestUpgradeData),
                   "", "nothing earns money on level " + std::to_string(level.LevelID));
}

std::vector<UpgradeQuest_A>& CarUpgradeQuestHolderSO::GetCurrentLevelQuests() {
    const auto find = [](QuestSets& sets, int id) -> std::vector<UpgradeQuest_A>& {
        // A reference has to be returned even when no set exists. This shared vector is emptied
        // each time, so nothing a caller added to it shows up later.
        static std::vector<UpgradeQuest_A> none;
        std::vector<UpgradeQuest_A>* set = sets.Find(id);
        return set ? *set : (none.clear(), none);
    };
    switch (currentLevel->GetWorld()) {
        case GameWorld::Dungeon:
            return find(DungeonQuests, currentLevel->GetCurrentLevelID());
        case GameWorld::Weekend:
            return find(QuestsEvent, currentLevel->GetCurrentLevelID());
        case GameWorld::CustomersGarage: {
            auto& drawn = find(CustomerGarageQuests, customerGarageQuestSettingsID->Value());
            const bool isFirstCar =
                drawn.empty() && CustomerGarageQuests.Count() > 0;  // nothing is drawn for it
            return isFirstCar ? CustomerGarageQuests.At(0).second : drawn;
        }
        default:
            // Looked up by the real level id, while CurrentSaveKey uses the current one; don't
            // swap one for the other.
            return find(Quests, currentLevel->GetRealLevelID());
    }
}

// Goes by table order. Null means that all are unlocked, or that the set is empty. The pointer
// leads into the set itself, so changes through it count at once.
UpgradeQuest_A* CarUpgradeQuestHolderSO::GetFirstAvailableQuest() {
    std::vector<UpgradeQuest_A>& quests = GetCurrentLevelQuests();
    const auto locked = std::ranges::find(quests, false, &UpgradeQuest_A::IsUnlocked);
    return locked == quests.end() ? nullptr : &*locked;
}

std::string CarUpgradeQuestHolderSO::CurrentSaveKey() const {
    return SaveKey(currentLevel->GetCurrentLevelID(), carModification->GetCurrentCarSaveKey());
}

void CarUpgradeQuestHolderSO::SaveCurrentLevelQuestData() {
    std::vector<SerializableUpgradeQuest_A> unlocked;
    for (const UpgradeQuest_A& quest : GetCurrentLevelQuests())
        if (quest.IsUnlocked) unlocked.push_back({quest.QuestID, "T", quest.Level});
    SaveSystem::Save(CurrentSaveKey(), unlocked);
}

void CarUpgradeQuestHolderSO::LoadCurrentLevelQuestData() {
    std::vector<UpgradeQuest_A>& quests = GetCurrentLevelQuests();
    // The set is shared by all cars on the level, so what the last one left must go before the
    // save of this one is applied.
    for (UpgradeQuest_A& quest : quests) {
        quest.Level = 1;
        quest.IsUnlocked = quest.QuestType == CarUpgradeQuestType::Drift;  // from the start
    }
    for (const auto& saved : SaveSystem::Load<std::vector<SerializableUpgradeQuest_A>>(CurrentSaveKey())) {
        const auto quest = std::ranges::find(quests, saved.QuestID, &UpgradeQuest_A::QuestID);
        if (quest == quests.end()) continue;
        quest->IsUnlocked = saved.IsUnlocked == "T";
        // The table may have a lower MaxLevel than the save: a saved 12 becomes 10 if that is the
        // maximum. The inner max keeps the range valid, as std::clamp needs an upper bound not
        // below the lower one; a MaxLevel of 0 gives level 1.
        quest->Level = std::clamp(saved.Level, 1, std::max(1, quest->MaxLevel));
    }
}

UpgradedValues_A CarUpgradeQuestHolderSO::GetUpgradeValues() {
    // Indexed by the number of the quest type, so this order must follow the enum's.
    static constexpr double UpgradedValues_A::*incomes[] = {
        &UpgradedValues_A::ShiftIncome, &UpgradedValues_A::OvertakeIncome, &UpgradedValues_A::DriftIncome};
    UpgradedValues_A values;
    // Two unlocked generators of one type don't add up, the later one counts.
    for (const UpgradeQuest_A& quest : GetCurrentLevelQuests())
        if (quest.IsUnlocked) values.*incomes[static_cast<size_t>(quest.QuestType)] = quest.CurrentIncome();
    return values;
}

bool CarUpgradeQuestHolderSO::IsAnyQuestAvailable() {
    const double money = Hub::GetSoftCurrency();
    return std::ranges::any_of(GetCurrentLevelQuests(), [money](const UpgradeQuest_A& quest) {
        // A cost equal to the money counts as affordable; an unlocked generator at its maximum
        // doesn't count, however rich the player is.
        return quest.IsUnlocked ? !quest.IsMaximized() && quest.UpgradeCost() <= money
                                : quest.UnlockCost <= money;
    });
}

const Sprite* CarUpgradeQuestHolderSO::GetQuestIcon(CarUpgradeQuestType type) const {
    const Sprite* icon = QuestIcons.Find(type);
    if (!icon) Log::Error("Icon for {} not found.", NameOf(type));
    return icon;
}

// Touches only the save; the sets in memory keep their state until the next load.
void CarUpgradeQuestHolderSO::MoveQuestData(int fromLevelID, int toLevelID, const std::string& saveKey) {
    SaveSystem::Move(SaveKey(fromLevelID, saveKey), SaveKey(toLevelID, saveKey));
}

void CarUpgradeQuestHolderSO::DeleteQuestData(const LevelData& level, const std::string& saveKey) {
    SaveSystem::Delete(SaveKey(level.LevelID, saveKey));
}

void CarUpgradeQuestHolderSO::RollCustomerGarageLevelSettingsID() {
    if (CustomerGarageQuests.Count() == 0) return;
    // Draws a position, not an id: with the ids 1, 2 and 5, position 2 stores 5. The same set may
    // come twice in a row.
    const int drawn = random->Range(0, static_cast<int>(CustomerGarageQuests.Count()));
    customerGarageQuestSettingsID->SetValue(CustomerGarageQuests.At(static_cast<size_t>(drawn)).first);
}

}  // namespace CarUpgradeQuest::Scriptables
