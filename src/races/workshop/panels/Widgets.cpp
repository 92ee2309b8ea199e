/*
 * Small pieces that the workshop's panels share: buttons held back for a moment, rows of marks, a
 * pop, and a button that offers a video. Offer() asks each second until a video is ready and then
 * lights the button. A tap withdraws the offer, shows the video and passes the answer on through
 * OnRewarded.
 */
#include "races/workshop/panels/Widgets.h"

#include "core/hub/PipwhistleAPI.h"
#include "core/hub/RaceEventManager.h"
#include "core/interfaces/IAdManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace RaceMechanics::Scripts::UI {

REGISTER(RewardedButton)

void GoToUpgradeArea() {
    Managers::EventManager::OnChangeScreen(UIScreenType::UPGRADEAREA);
    Managers::EventManager::OpenUpgradeArea();
}

void Reveal(Button& button) {
    constexpr float wait = 1, fade = 1;  // seconds
    const Ref words(button.Object().GetComponentInChildren<Label>(true));
    // Stops an earlier reveal, which could otherwise enable the button too soon.
    Tween::KillAll(&button);
    Tween::KillAll(words);
    button.SetInteractable(false);
    words->SetAlpha(0);
    Tween::After(wait).Of(&button).OnComplete(&button, [&button] { button.SetInteractable(true); });
    Tween::Value(words, &Label::SetAlpha, 0, 1, fade).Delay(wait);
}

void Retire(Button& button) {
    Tween::KillAll(&button);
    button.SetInteractable(false);
}

// Relies on DestroyNow() taking the child out of Children() at once, or the loop would not end.
void Clear(SceneObject& parent) {
    while (!parent.Children().empty()) World::DestroyNow(parent.Children().back());
}

void ShowMarks(SceneObject& parent, const Template& mark, int count, int reached,
               const Sprite& reachedSprite) {
    Clear(parent);
    for (int i = 0; i < count; i++) {
        const SceneObject& copy = Copy(mark.Root(), &parent);
        if (i < reached) copy.Need<Image>().SetSprite(reachedSprite);
    }
}

// OutBack overshoots full size and settles on 1, whatever scale the object had before.
void Pop(SceneObject& object) {
    object.transform.SetLocalScale(0);
    Tween::Scale(object, 1, 0.3f).Ease(Ease::OutBack);
}

void RewardedButton::OnEnabled() {
    Listen(button->onClick, &RewardedButton::ShowVideo);
    Withdraw();
}

void RewardedButton::Offer() {
    Withdraw();
    // The token is taken after Withdraw() has renewed the source; an earlier one would belong to
    // the offer just ended.
    WaitForVideo(_offer.Token()).Forget();
}

void RewardedButton::Withdraw() {
    _offer.Renew();
    SetRWButtonActivity(false);
}

Task<> RewardedButton::WaitForVideo(CancelToken token) {
    while (!PipwhistleAPI::IsRewardedReady()) co_await Seconds(1, token);
    SetRWButtonActivity(true);
}

void RewardedButton::ShowVideo() {
    Withdraw();
    adName->SetValue(videoName);
    // The panel leaves with the first answer.
    adManager->ShowReward([asked = Ref(this), hasAnswered = false](bool isWatched) mutable {
        // The first exchange gives false and lets the answer through, later ones give true. An
        // empty reference means that the button is gone.
        if (asked && !std::exchange(hasAnswered, true)) asked->OnRewarded(isWatched);
    });
}

void RewardedButton::SetRWButtonActivity(bool state) const {
    button->SetInteractable(state);
    button->Need<Image>().SetSprite(state ? activeSprite : passiveSprite);
}

}  // namespace RaceMechanics::Scripts::UI
