#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/data/events/LeaderboardData.h"
#include "core/data/levels/RaceRewards.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Cancel.h"
#include "platform/tasks/Task.h"
#include "platform/ui/ScrollView.h"

namespace Events::UI {

/// The rows of a leaderboard. When it opens, it scrolls to the player's.
class LeaderboardView final : public Component {
public:
    Ref<ScrollView> scrollRect;  // its content holds the rows
    std::string rowKey = "LeaderboardRow";
    float scrollDuration = 0.5f;
    FIELDS(scrollRect, rowKey, scrollDuration)

    struct Texts {
        std::string score;
        std::vector<RaceRewardPack> reward;  // of the place
    };
    /// `describe` is asked for each entry, with its rank from 1.
    void Show(const std::vector<Model::LeaderboardEntry>& entries,
              std::function<Texts(const Model::LeaderboardEntry& entry, int rank)> describe);

private:
    void OnEnabled() override { _isNew = true; }
    void OnDisabled() override;
    Task<> ScrollToPlayer(float place, CancelToken token);

    bool _isNew = true;
    CancelSource _opening;
    Tween _scroll;
};

}  // namespace Events::UI
