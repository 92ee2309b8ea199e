/*
 * Fills a ladder card from the data of one race and plays the change of state after a win.
 * Initialize stores the data, sets the parts common to both looks, calls the subclass's ShowLook
 * for the rest and then shows one of three state views. A card that has just been won or unlocked
 * starts in its earlier state, and a task working on timed waits turns it into the new one.
 * Initialize, like disabling the card, first stops what is still running, so that a card can be
 * filled again.
 */
#include "races/ladder/ClanCards.h"

#include <algorithm>

#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/screens/CanvasUtilities.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"

using Race::Rival::RivalClanMember;
using Race::Rival::RivalClanSpriteMapping;
using Utilities::CanvasUtilities;

REGISTER(ClanCarCardUIItemA)
REGISTER(ClanCardUIItem)  // spare

namespace {
constexpr float openPadding = 50, completedPadding = -600;  // on the right: a completed card is wider
}

void ClanCard::OnEnabled() {
    // The stored action is looked up at the moment of the click, so Initialize can replace it
    // without listening again.
    Listen(raceButton->onClick, [this] {
        if (_onRaceButtonClick) _onRaceButtonClick();
    });
}

void ClanCard::Initialize(const Race::RivalFunnel::RivalFunnelUIData& item,
                          std::function<void()> buttonAction, ClanCardAnimationType animationType) {
    // This has to come first, as IsBoss and both versions of ShowLook read the stored data and not
    // the argument.
    _funnelData = item;
    _onRaceButtonClick = std::move(buttonAction);
    raceButtonLabel->SetText(IsBoss() ? "BOSS RACE" : "RACE");
    rivalRatingLabel->SetText(Text::Format("{0}", item.RivalRating));
    carTierBadgeImage->SetSprite(carSpriteHolder->GetCarTierBadgeSprite(item.Tier));
    for (const Ref<SceneObject>& object : bossObjects) object->SetActive(IsBoss());
    RaceRewardUIItem::Show(rewardUIItems, item.RewardProvider->GetRaceRewardPacks());
    const RivalClanSpriteMapping* clan =
        carSpriteHolder->GetRivalClanSpriteMapping(carSpriteHolder->GetRivalClanTypeByTier(item.Tier));
    // The members take turns by race number, which counts from 1. With four members race 4 gets
    // index 3 and race 5 gets 4 % 4 = 0, the first again; a number below 1 counts as 1. Without a
    // clan or members ShowLook is skipped, since the remainder needs a size above zero.
    if (clan && !clan->clanMembers.empty())
        ShowLook(*clan, clan->clanMembers[static_cast<size_t>(std::max(item.FunnelId, 1) - 1) %
                                          clan->clanMembers.size()]);

    using enum ClanCardAnimationType;
    // An animated card opens in the state it is about to leave. One with Completed shows the
    // active view although its race is already won, and one with Unlocked shows the lock although
    // its race is already available. Only None follows ItemState directly.
    const bool isCompleted = animationType == None && item.ItemState == RacePopupUIItemState::Completed;
    const bool isLocked =
        animationType == Unlocked || (animationType == None && item.ItemState == RacePopupUIItemState::Lock);
    ShowView(isCompleted ? completedStateObject : isLocked ? lockStateObject : activeStateObject);
    SetRightPadding(isCompleted ? completedPadding : openPadding);

    // The button is off while the card changes; SetCarSelected decides about it afterwards.
    raceButton->SetInteractable(animationType == None);
    StopAnimation();
    _animation.Renew();
    if (animationType == Completed) CompletedAnimation(_animation.Token()).Forget();
    if (animationType == Unlocked) UnlockAnimation(_animation.Token()).Forget();
}

void ClanCard::StopAnimation() {
    _animation.Cancel();
    // Cancelling the token ends the waiting tasks, but the widening is not awaited by them and has
    // to be killed by itself.
    _widening.Kill();
}

void ClanCard::ShowView(const Ref<CanvasGroup>& view) const {
    for (const auto* each : {&lockStateObject, &activeStateObject, &completedStateObject})
        (*each)->Object().SetActive(*each == view);
    // A fade may have left this view at 0 or part of the way, so being active is not enough to
    // make it visible.
    view->SetAlpha(1);
}

void ClanCard::SetRightPadding(float padding) {
    auto* group = GetComponent<VerticalLayoutGroup>();
    if (!group) return;
    // The tween passes fractions on its way from 50 to -600, while the padding gets whole numbers.
    group->padding.right = std::round(padding);
    group->Changed();
    CanvasUtilities::LayoutArranger(this);
}

Task<> ClanCard::CompletedAnimation(CancelToken token) {
    co_await Seconds(0.8, token);
    activeStateObject->Object().SetActive(false);
    // The widening runs beside the waits below. It starts at 0.8 s and ends at 1.55 s, while the
    // completed view starts to fade in at 1.3 s and is full at 2.05 s.
    _widening = Tween::Value(this, &ClanCard::SetRightPadding, openPadding, completedPadding, 0.75f)
                    .Ease(Ease::OutQuad);
    co_await Seconds(0.5, token);
    completedStateObject->Object().SetActive(true);
    completedStateObject->SetAlpha(0);
    co_await CanvasUtilities::DOFade(*completedStateObject, 1, 0.75f).Ease(Ease::OutSine).Wait(token);
}

Task<> ClanCard::UnlockAnimation(CancelToken token) {
    // The wait lets the card before this one finish its own change, which takes 2.05 s.
    co_await Seconds(2.55, token);
    activeStateObject->Object().SetActive(true);
    activeStateObject->SetAlpha(0);
    // Not awaited, so that lock and active view cross-fade: the active one starts 0.1 s later and
    // is full after 0.35 s.
    CanvasUtilities::DOFade(*lockStateObject, 0, 0.33f).Ease(Ease::OutCirc);
    co_await CanvasUtilities::DOFade(*activeStateObject, 1, 0.25f)
        .Delay(0.1f)
        .Ease(Ease::InCubic)
        .Wait(token);
}

void ClanCarCardUIItemA::ShowLook(const RivalClanSpriteMapping& /*clan*/, const RivalClanMember& member) {
    if (const auto* tier = carSpriteHolder->GetTierUIMapping(_funnelData.Tier)) {
        gradientImage->SetSprite(tier->tierGradientSprite);
        lockIconImage->SetSprite(tier->tierLockedBadge);
        strokeImage->SetSprite(tier->tierStroke);
    }
    // A boss card goes without the tier's gradient and the badge.
    gradientImage->Object().SetActive(!IsBoss());
    newBadge->SetActive(!IsBoss());
    carImage->SetSprite(carSpriteHolder->GetRivalSprite(_funnelData.RivalType));
    bossImage->SetSprite(member.memberSprite);
    carNameLabel->SetText(member.memberName);
    raceBtnImage->SetSprite(IsBoss() ? bossRaceBtnSprite : defRaceBtnSprite);
}

void ClanCardUIItem::ShowLook(const RivalClanSpriteMapping& clan, const RivalClanMember& member) {
    raceBtnImage->SetSprite(clan.raceBtnBg);
    mainBgImage->SetSprite(clan.mainBg);
    gradientImage->SetSprite(clan.gradient);
    clanIconImage->SetSprite(clan.clanIcon);
    lockIconImage->SetSprite(clan.lockIcon);
    characterImage->SetSprite(member.memberSprite);
    for (const Ref<Image>& image : rewardBgImages) image->SetSprite(clan.rewardBg);
    characterNameLabel->SetText(member.memberName);
    clanNameLabel->SetText(clan.clanName);
    clanSloganLabel->SetText(clan.clanSlogan);
    clanLeaderLabel->SetText("\"" + clan.clanName + " Leader\"");
    for (const auto* label : {&clanLeaderLabel, &clanNameLabel, &clanSloganLabel, &characterNameLabel,
                              &rivalRatingLabel, &rivalRatingStaticLabel, &rewardStaticLabel})
        (*label)->SetColour(clan.clanColor);
    // The reward items were filled by Initialize before this call, so only their colour is left to
    // set.
    for (const Ref<RaceRewardUIItem>& reward : rewardUIItems) reward->SetLabelColor(clan.clanColor);
    rewardTextArea->SetActive(!_funnelData.RewardProvider->GetRaceRewardPacks().empty());
}
