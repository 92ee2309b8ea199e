/*
 * Turns the rows of the quest table into groups of quests and answers which group and car a quest
 * belongs to. LoadExcel builds the groups through GroupsOf. GetQuestGroups hands out a copy,
 * narrowed to the active groups, in which the caller can mark progress without changing this
 * asset. The lookups by id search all groups of the table, active or not.
 */
#include "quests/line/QuestDatabaseSO.h"

#include <algorithm>

#include "core/data/tables/ColourMarks.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/Quests.h"
#include "core/vocabulary/Progress.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"

namespace QuestSystem {

REGISTER(QuestDatabaseSO)
REGISTER(QuestVisualMappingSO)

INSTALLER(QuestLineInstaller) {
    BindAsset<QuestDatabaseSO>(container, "quests/QuestDatabase");
    BindAsset<QuestVisualMappingSO>(container, "quests/QuestLooks");
}

void QuestDatabaseSO::LoadExcel() {
    questGroups = GroupsOf(excelData->Rows(Tables::QuestExcelData));
    questGroupsTuningAB = GroupsOf(excelData->Rows(Tables::QuestExcelData_ER_A));
}

QuestDatabaseSO::QuestGroups QuestDatabaseSO::GroupsOf(const std::vector<QuestExcelData>& rows) const {
    QuestGroups groups;
    for (const QuestExcelData& row : rows) {
        std::string header = row.Header;
        // The plain header drops the marks but keeps the words between them: "<Win> 3 races"
        // becomes "Win 3 races".
        std::erase_if(header, [](char letter) { return letter == '<' || letter == '>'; });  // mark colours
        groups[row.GroupID].push_back(
            {.questID = row.QuestID,
             .levelID = row.LevelID,
             .header = std::move(header),
             .colorizedHeader = ColourMarks::Colourise(row.Header, row.ColorValue, looks->colours),
             .progressType = row.ProgressType,
             .targetValue = row.TargetValue,
             .rewardType = row.RewardType,
             .rewardAmount = row.RewardAmount});
    }
    return groups;
}

void QuestDatabaseSO::Check(const TableCheck& check) const {
    const size_t cars = excelData->Rows(Tables::LevelData).size();
    int car = 1;  // of the quest before
    for (const QuestExcelData& row : excelData->Rows(Tables::QuestExcelData)) {
        check.That(row.TargetValue > 0, &row, "TargetValue", "must be above 0");
        check.That(IsCounted(ProgressUseType::Quest, row.ProgressType), &row, "ProgressType",
                   "nothing in the game counts it here");
        check.GivesPrizes(row);
        ColourMarks::Check(check, &row, row.Header, row.ColorValue, looks->colours);
        // A row with an invalid car is left out of the comparison, so that the rows after it are
        // measured against the last valid one.
        if (!check.IsLevel(row.LevelID, cars, &row, "LevelID")) continue;
        check.That(row.LevelID >= car, &row, "LevelID", "must not be below that of the quest before");
        // Taken over even when it was too low, so cars 3, 2, 2 give one complaint, not two.
        car = row.LevelID;
    }
}

QuestDatabaseSO::QuestGroups QuestDatabaseSO::GetQuestGroups() const {
    if (activeQuestGroups.empty()) return questGroups;
    QuestGroups active;
    for (const int group : activeQuestGroups)
        if (const std::vector<QuestData>* quests = questGroups.Find(group)) active[group] = *quests;
    return active;
}

int QuestDatabaseSO::GetGroupId(int questId) const {
    for (const auto& [group, quests] : questGroups)
        if (std::ranges::find(quests, questId, &QuestData::questID) != quests.end()) return group;
    return -1;
}

int QuestDatabaseSO::GetCarIdByGroupId(int groupId) const {
    const std::vector<QuestData>* quests = questGroups.Find(groupId);
    // There is a first quest to read, because GroupsOf creates a group only to put a quest in it.
    return quests ? quests->front().levelID : -1;
}

bool QuestDatabaseSO::IsGroupAndCarConnected(int groupId, int levelID) const {
    const int first = GetCarIdByGroupId(groupId);
    // A group whose first quest is for car 3 is connected with cars 3 and 5 but not with 2. The
    // first test keeps an unknown group, -1, from matching every car.
    return first >= 0 && levelID >= first;
}

}  // namespace QuestSystem
