#pragma once
#include <vector>

#include "core/data/tables/TableAsset.h"
#include "platform/data/OrderedMap.h"
#include "platform/drawing/Colour.h"
#include "platform/ui/Sprite.h"
#include "quests/line/QuestData.h"

struct QuestExcelData;

namespace QuestSystem {

/// How the rewards of whole groups look.
struct QuestGroupRewardLook {
    Sprite icon;
    Colour colour{1, 1, 1, 1};
    std::string header;      // its name
    std::string definition;  // what the player does to take it
    std::string tierText;    // of garages
    Colour tierColour{1, 1, 1, 1};
    FIELDS(icon, colour, header, definition, tierText, tierColour)
};
class QuestVisualMappingSO : public Asset {
public:
    OrderedMap<QuestGroupRewardType, QuestGroupRewardLook> groupRewards;
    OrderedMap<std::string, Colour> colours;  // that texts of quests name
    FIELDS(groupRewards, colours)
};

/// The line of quests. Its groups come one after the other; each belongs to a car, that of its first quest,
/// and to all that follow.
class QuestDatabaseSO : public TableAsset {
public:
    using QuestGroups = OrderedMap<int, std::vector<QuestData>>;

    AssetRef<QuestVisualMappingSO> looks;
    /// Which groups are played, in their order; without any, all as they stand in the table.
    std::vector<int> activeQuestGroups;
    OrderedMap<int, QuestGroupRewardType> groupRewards;
    /// Which of these rewards send the player to the garage before the next group begins.
    OrderedMap<QuestGroupRewardType, bool> groupGoStates;
    FIELDS_AFTER(TableAsset, looks, activeQuestGroups, groupRewards, groupGoStates)

    void LoadExcel() override;

    /// In the order in which they are played, with nothing done yet.
    QuestGroups GetQuestGroups() const;
    /// -1 when there is no such quest.
    int GetGroupId(int questId) const;
    QuestGroupRewardType GetQuestGroupRewardType(int groupId) const { return groupRewards.Get(groupId); }
    bool GroupHasGoState(QuestGroupRewardType reward) const { return groupGoStates.Get(reward); }
    bool IsGroupAndCarConnected(int groupId, int levelID) const;
    /// The first car of the group; -1 when there is no such group.
    int GetCarIdByGroupId(int groupId) const;

private:
    void Check(const TableCheck& check) const override;
    QuestGroups GroupsOf(const std::vector<QuestExcelData>& rows) const;

    QuestGroups questGroups;
    QuestGroups questGroupsTuningAB;  // spare; those of a second table, if there is one
};

}  // namespace QuestSystem
