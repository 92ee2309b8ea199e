#pragma once
#include <list>
#include <vector>

#include "economy/fly/UnlandedReward.h"
#include "inventory/autopilot/AutopilotUpgradeManager.h"

class Animator;
class Button;
class ICurrencyFlyActionHandler;
class Image;
class Label;
namespace Scriptables {
class GenericSpriteMappingSo;
}

/// One milestone on the autopilot's track, with what it gives. The first of a tier shows the tier, too.
class AutopilotMilestonePoint final : public Component {
public:
    /// Something that the milestone gives.
    struct Slot {
        Ref<Image> icon;
        Ref<Label> amountLabel;
        Ref<SceneObject> tickObject;  // when the player has it
        FIELDS(icon, amountLabel, tickObject)
    };
    /// How the points of one kind look.
    struct State {
        Ref<SceneObject> parent, rewardsContainer;
        Ref<Animator> animator;
        std::vector<Slot> slots;
        Ref<Label> incomeBonusLabel;
        FIELDS(parent, rewardsContainer, animator, slots, incomeBonusLabel)
    };
    State mainTier, subTier;
    Ref<Image> tierImage;
    Ref<Label> tierText, xpRequiredText;
    Ref<Button> rewardsInfoButton;
    Ref<SceneObject> rewardOverlay;
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
    FIELDS(mainTier, subTier, tierImage, tierText, xpRequiredText, rewardsInfoButton, rewardOverlay,
           currencyFlyActionHandler)

    using Milestone = AutopilotUpgradeManager::Milestone;

    void Initialize(const Milestone& milestone);
    bool IsOf(AutopilotTierType tier, int number) const {
        return _milestone.Tier == tier && _milestone.SubTier == number;
    }
    /// Shows whether the player has come so far.
    void CheckReached();
    /// The prizes are paid now: they wait here, then they fly.
    void HoldPrizes();
    void TriggerRewardAnimation();

private:
    void OnEnabled() override;
    void OnDisabled() override { _prizes.clear(); }
    bool IsMainTier() const { return _milestone.SubTier == 1; }
    const State& Shown() const { return IsMainTier() ? mainTier : subTier; }
    void ShowRewards();
    void SetRewardInfoActivity(bool isShown) const;

    Inject<AutopilotUpgradeManager> upgradeManager{this};
    Inject<Scriptables::GenericSpriteMappingSo> genericSpriteMapping{this};
    Milestone _milestone;
    std::list<UnlandedReward> _prizes;
};
