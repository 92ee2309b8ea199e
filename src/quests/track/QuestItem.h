#pragma once
#include <string>

#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Progress.h"
#include "platform/objects/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "quests/track/ChallengeReward.h"

namespace SevenDayChallenge {

class SevenDayChallengeMappingSO;

/// A quest of a challenge or a mission of the day: what to do, how far one is, and what it gives.
class QuestItem final : public Component {
public:
    Ref<Image> icon, progressBar;
    Ref<Label> headerText, progressText;
    Ref<ChallengeReward> xpReward, otherReward;
    Ref<SceneObject> progressBarParent, claimedState;
    Ref<Button> claimButton;
    // Only for missions of the day: the way to what it asks for, and another mission once it is claimed.
    Ref<Button> goTaskButton, rwButton;
    FIELDS(icon, progressBar, headerText, progressText, xpReward, otherReward, progressBarParent,
           claimedState, claimButton, goTaskButton, rwButton)

    struct Quest {
        ProgressType progressType{};
        std::string header;
        double target = 0, progress = 0;
        bool isReached = false, isClaimed = false, canBeReplaced = false, hidesRewards = false;
        RewardConfig xp, reward;  // either may be none
    };
    void Initialize(const Quest& quest);
    /// Calls back when the experience has arrived.
    void Give(const RewardSource& source, const std::function<void()>& onXp = {}) const;

private:
    double SpeedFactor() const { return mph->Value() ? 0.621371 : 1; }
    /// Speeds are told as the player reads them.
    std::string HeaderOf(const Quest& quest) const;

    Inject<SevenDayChallengeMappingSO> mapping{this};
    Inject<GenericParameter<bool>> mph{this, "Mph"};
};

}  // namespace SevenDayChallenge
