/*
 * Fills the widgets of one quest from a plain `Quest`, and picks whether the bar, the claim button
 * or the claimed mark shows. It keeps no copy of the quest, so a change shows after another
 * `Initialize`. Speeds are converted for display here, while the target and progress passed in
 * keep their unit.
 */
#include "quests/track/QuestItem.h"

#include <algorithm>
#include <cmath>

#include "platform/assets/Asset.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/OrderedMap.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/Sprite.h"

namespace SevenDayChallenge {

/// A picture for each kind of progress.
class SevenDayChallengeMappingSO : public Asset {
public:
    OrderedMap<ProgressType, Sprite> questIcons;
    FIELDS(questIcons)
};
REGISTER(SevenDayChallengeMappingSO)
INSTALLER(SevenDayChallengeLooks) {
    BindAsset<SevenDayChallengeMappingSO>(container, "quests/ProgressIcons");
}

REGISTER(QuestItem)

void QuestItem::Initialize(const Quest& quest) {
    icon->SetSprite(mapping->questIcons.Get(quest.progressType));
    headerText->SetText(HeaderOf(quest));
    for (const auto& [widget, reward] : {std::pair(xpReward, quest.xp), {otherReward, quest.reward}}) {
        widget->Object().SetActive(reward.rewardType != RewardType::None && !quest.hidesRewards);
        widget->Initialize(reward);
    }
    const double factor = quest.progressType == ProgressType::ReachSpeed ? SpeedFactor() : 1;
    // The target is rounded but the progress is floored and held one below it, so an open quest
    // doesn't read as full. In mph a target of 100 shows as 62; a progress of 99.9 gives 62.07,
    // floors to 62 and is held at 61, hence "61/62".
    const double target = std::round(quest.target * factor);
    const double progress =
        quest.isReached ? target : std::min(std::floor(quest.progress * factor), target - 1);
    progressText->SetText(ToText(progress, "F0") + "/" + ToText(target, "F0"));
    // The bar takes the unconverted ratio, since the factor would cancel out. Progress past the
    // target is clamped to a full bar.
    progressBar->SetFillAmount(static_cast<float>(std::clamp(quest.progress / quest.target, 0.0, 1.0)));
    const bool isOpen = !quest.isReached && !quest.isClaimed;
    progressBarParent->SetActive(isOpen);
    claimButton->Object().SetActive(quest.isReached && !quest.isClaimed);
    claimedState->SetActive(quest.isClaimed);
    if (goTaskButton) goTaskButton->Object().SetActive(isOpen);
    if (rwButton) rwButton->Object().SetActive(quest.canBeReplaced);
}

void QuestItem::Give(const RewardSource& source, const std::function<void()>& onXp) const {
    xpReward->Give(source, onXp);
    otherReward->Give(source);
}

std::string QuestItem::HeaderOf(const Quest& quest) const {
    std::string header = quest.header;
    if (quest.progressType != ProgressType::ReachSpeed || !mph->Value()) return header;
    // Replaces the first match, and leaves the header as it is when the text isn't in it.
    const auto replace = [&header](const std::string& text, const std::string& by) {
        if (const size_t at = header.find(text); at != header.npos) header.replace(at, text.size(), by);
    };
    replace("km/h", "mph");
    // The number is looked up as the floored target, so the header has to spell it that way: with
    // a target of 100, "100 km/h" turns into "62 mph".
    replace(ToText(std::floor(quest.target)), ToText(quest.target * SpeedFactor(), "F0"));
    return header;
}

}  // namespace SevenDayChallenge
