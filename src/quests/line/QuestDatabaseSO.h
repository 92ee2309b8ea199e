#pragma once
#include <vector>

#include "core/data/tables/TableAsset.h"
#include "platform/data/OrderedMap.h"
#include "platform/drawing/Colour.h"
#include "platform/ui/Sprite.h"
#include "quests/line/QuestData.h"

namespace QuestSystem {

/// The line of quests. Its groups come one after the other; each belongs to a car, that of its first quest,
/// and to all that follow.
class QuestDatabaseSO : public TableAsset {
public:
    OrderedMap<int, QuestGroupRewardType> groupRewards;
    /// Which of these rewards send the player to the garage before the next group begins.
    OrderedMap<QuestGroupRewardType, bool> groupGoStates;
    FIELDS_AFTER(TableAsset, groupRewards, groupGoStates)

    void LoadExcel() override;

    /// In the order in which they are played, with nothing done yet.
    const OrderedMap<int, std::vector<QuestData>>& GetQuestGroups() const { return questGroups; }
    /// -1 when there is no such quest.
    int GetGroupId(int questId) const;
    QuestGroupRewardType GetQuestGroupRewardType(int groupId) const { return groupRewards.Get(groupId); }
    bool GroupHasGoState(QuestGroupRewardType reward) const { return groupGoStates.Get(reward); }
    bool IsGroupAndCarConnected(int groupId, int levelID) const;
    /// The first car of the group; -1 when there is no such group.
    int GetCarIdByGroupId(int groupId) const;

private:
    void Check(const TableCheck& check) const override;

    OrderedMap<int, std::vector<QuestData>> questGroups;
};

/// How the rewards of whole groups look.
struct QuestGroupRewardLook {
    Sprite icon;
    Colour colour{1, 1, 1, 1};
    std::string header;      // its name
    std::string definition;  // what the player does to take it
    std::string tierText;    // of garages
    FIELDS(icon, colour, header, definition, tierText)
};
class QuestVisualMappingSO : public Asset {
public:
    OrderedMap<QuestGroupRewardType, QuestGroupRewardLook> groupRewards;
    FIELDS(groupRewards)
};

}  // namespace QuestSystem
