#pragma once
#include <vector>

#include "core/data/events/LeaderboardData.h"
#include "platform/objects/Component.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "races/result/RaceRewardUIItem.h"

namespace Events::UI {

/// A row of a leaderboard.
class LeaderboardItemView final : public Component {
public:
    Ref<Label> rankText, playerNameText, scoreText;
    Ref<Image> flagImage, cupImage;              // the first three have a cup in place of their rank
    Ref<SceneObject> playerFlagObject;           // marks the player's own row
    std::vector<Ref<RaceRewardUIItem>> rewards;  // of the place
    FIELDS(rankText, playerNameText, scoreText, flagImage, cupImage, playerFlagObject, rewards)

    void Initialize(const Model::LeaderboardEntry& entry, int rank, const std::string& score,
                    const std::vector<RaceRewardPack>& reward);
};

}  // namespace Events::UI
