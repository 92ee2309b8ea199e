/*
 * Declares the interface by which a ladder fills its cards, the base that does the common work,
 * and two kinds of card that differ in their look. A ladder calls Initialize with a race, an
 * action and an animation type, and the base calls ShowLook back for whatever depends on the kind.
 * SetCarSelected comes after Initialize, because both set whether the button can be pressed and
 * the later call wins.
 */
#pragma once
#include <functional>
#include <vector>

#include "core/data/levels/RivalRaces.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/LayoutGroups.h"
#include "races/result/RaceRewardUIItem.h"

namespace Race::Rival {
struct RivalClanMember;
struct RivalClanSpriteMapping;
}  // namespace Race::Rival
namespace Scriptables {
class CarSpriteHolderSO;
}

/// What a card tells after a won race: that it was this one, or that this one is next.
ENUM(ClanCardAnimationType, None, Completed, Unlocked)

/// A race of the ladder with a button of its own.
class IClanCardInitializer {
public:
    virtual ~IClanCardInitializer() = default;
    // Can be called again on the same card, and replaces its data, action and running animation.
    // The item needs a RewardProvider, which is used at once. The action runs on each click until
    // the next call.
    virtual void Initialize(const Race::RivalFunnel::RivalFunnelUIData& item,
                            std::function<void()> buttonAction, ClanCardAnimationType animationType) = 0;
    virtual SceneObject& GetGameObject() const = 0;
    /// Whether there is a car to race with.
    virtual void SetCarSelected(bool selected) = 0;
};

/// What both kinds of these cards have.
class ClanCard : public Component, public IClanCardInitializer {
public:
    Ref<Button> raceButton;
    Ref<Label> raceButtonLabel, rivalRatingLabel;
    // The tier badge is set by the base; the other three images are left to ShowLook.
    Ref<Image> raceBtnImage, carTierBadgeImage, gradientImage, lockIconImage;
    // At rest one of the three is active. During an unlock the lock and active views overlap while
    // they fade.
    Ref<CanvasGroup> lockStateObject, activeStateObject, completedStateObject;
    std::vector<Ref<SceneObject>> bossObjects;
    std::vector<Ref<RaceRewardUIItem>> rewardUIItems;
    FIELDS(raceButton, raceButtonLabel, rivalRatingLabel, raceBtnImage, carTierBadgeImage, gradientImage,
           lockIconImage, lockStateObject, activeStateObject, completedStateObject, bossObjects,
           rewardUIItems)

    void Initialize(const Race::RivalFunnel::RivalFunnelUIData& item, std::function<void()> buttonAction,
                    ClanCardAnimationType animationType) override;
    SceneObject& GetGameObject() const override { return Object(); }
    void SetCarSelected(bool selected) override { raceButton->SetInteractable(selected); }

protected:
    // Called from Initialize after _funnelData is stored, and before a state view is chosen. It is
    // left out if the tier has no clan or the clan has no members, and the card then keeps the
    // look it had.
    virtual void ShowLook(const Race::Rival::RivalClanSpriteMapping& clan,
                          const Race::Rival::RivalClanMember& member) = 0;
    bool IsBoss() const { return _funnelData.Boss != BossType::None; }

    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    // A copy of the race last passed to Initialize; IsBoss is answered from it.
    Race::RivalFunnel::RivalFunnelUIData _funnelData;

private:
    void OnEnabled() override;
    void OnDisabled() override { StopAnimation(); }
    void StopAnimation();

    void ShowView(const Ref<CanvasGroup>& view) const;
    void SetRightPadding(float padding);
    Task<> CompletedAnimation(CancelToken token);
    Task<> UnlockAnimation(CancelToken token);

    // May be empty, in which case a click does nothing.
    std::function<void()> _onRaceButtonClick;
    // Renewed by each Initialize, so a task from an earlier filling can't go on changing the views
    // of the new one.
    CancelSource _animation;
    // Kept apart from _animation because the padding moves while the completing task is already
    // waiting for its next step.
    Tween _widening;
};

/// Shows the rival and his car.
class ClanCarCardUIItemA final : public ClanCard {
public:
    Ref<Image> strokeImage, carImage, bossImage;
    Ref<Label> carNameLabel;
    Ref<SceneObject> newBadge;
    // ShowLook picks the first for a boss and the second for other races.
    Sprite bossRaceBtnSprite, defRaceBtnSprite;
    FIELDS_AFTER(ClanCard, strokeImage, carImage, bossImage, carNameLabel, newBadge, bossRaceBtnSprite,
                 defRaceBtnSprite)

private:
    void ShowLook(const Race::Rival::RivalClanSpriteMapping& clan,
                  const Race::Rival::RivalClanMember& member) override;
};

/// Shows the rival and his clan, in its colours.
class ClanCardUIItem final : public ClanCard {
public:
    Ref<Image> mainBgImage, clanIconImage, characterImage;
    // One background for each reward place, all given the same clan sprite.
    std::vector<Ref<Image>> rewardBgImages;
    Ref<Label> characterNameLabel, clanNameLabel, clanSloganLabel, clanLeaderLabel, rivalRatingStaticLabel,
        rewardStaticLabel;
    // Hidden if the race has no reward packs.
    Ref<SceneObject> rewardTextArea;
    FIELDS_AFTER(ClanCard, mainBgImage, clanIconImage, characterImage, rewardBgImages, characterNameLabel,
                 clanNameLabel, clanSloganLabel, clanLeaderLabel, rivalRatingStaticLabel, rewardStaticLabel,
                 rewardTextArea)

private:
    void ShowLook(const Race::Rival::RivalClanSpriteMapping& clan,
                  const Race::Rival::RivalClanMember& member) override;
};
