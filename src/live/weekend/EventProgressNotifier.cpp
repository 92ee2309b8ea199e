/*
 * Waits for a quiet moment, shows one completed challenge with open rewards, pays it and starts
 * over. The loop runs from enabling to disabling and is stopped through the token of `_queue`. The
 * data is loaded once to choose what to show and again for each payment, because other code can
 * change it during the animations.
 */
#include "core/data/events/CurrentEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Screens.h"
#include "live/EventRecords.h"
#include "live/weekend/WeekendItem.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/CanvasGroup.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace Events::Content::Weekend::UI {

using Events::UI::WeekendItem;

/// Pays the challenges that the player has completed at the weekend, one after another, while he drives and
/// nothing else is open. Who buys the pass later gets its rewards for all that he has done before.
class EventProgressNotifier final : public Component {
public:
    Ref<WeekendItem> weekendItem;
    Ref<CanvasGroup> notifierCanvasGroup;
    FIELDS(weekendItem, notifierCanvasGroup)

private:
    void OnEnabled() override {
        notifierCanvasGroup->Object().SetActive(false);
        // Each enabling gets a fresh token, as the old one was cancelled when the component was
        // disabled.
        _queue.Renew();
        ProcessQueue(_queue.Token()).Forget();
    }
    void OnDisabled() override { _queue.Cancel(); }

    static bool IsIdle() {
        return Hub::RecentMainScreen == ScreenType::Idle && Hub::RecentPopupScreen == ScreenType::None &&
               !Hub::IsTutorialRunning;
    }
    bool IsWeekend() const { return current->event && current->event->Category == EventCategory::Weekend; }

    Task<> ProcessQueue(CancelToken token) {
        for (;;) {
            co_await Until(&IsIdle, token);
            // The second gives other screens time to open, hence the check after it. It also paces
            // the loop when there is nothing to pay.
            co_await Seconds(1, token);
            if (IsIdle() && IsWeekend()) co_await ShowNext(token);
        }
    }

    Task<> ShowNext(CancelToken token) {
        const auto data = SaveSystem::Load<WeekendEventSerializedData>(current->event->UniqueKey);
        const auto rewards = data.GetAvailableRewards();
        if (rewards.empty()) co_return;
        // Only the first is handled in each round. The next waits for `IsIdle` again, so a screen
        // opened meanwhile isn't covered.
        const WeekendEventData challenge = *rewards.front();
        weekendItem->Initialize(challenge, current->event->EventType, data.IsPassActive);
        // A free reward taken before the pass was bought is ticked from the start.
        weekendItem->freeReward.OpenCheckmark(challenge.FreeRewardClaimed);
        co_await Fade(1).Wait(token);
        // When the reward has been claimed elsewhere in the meantime, `Claim` returns false and
        // the animation is left out.
        if (Claim(challenge.Id, &WeekendEventData::FreeRewardClaimed, weekendItem->freeReward, 1))
            co_await WeekendItem::ShowAsTaken(weekendItem->freeReward, token);
        // This is the state from the start of the round; a pass bought during the animation counts
        // from the next round on.
        if (data.IsPassActive) {
            co_await Seconds(0.15, token);
            if (Claim(challenge.Id, &WeekendEventData::PassRewardClaimed, weekendItem->passReward,
                      settings->eventPassMultiplier))
                co_await WeekendItem::ShowAsTaken(weekendItem->passReward, token);
        }
        co_await Seconds(1.5, token);  // to be read
        co_await Fade(0).Wait(token);
        notifierCanvasGroup->Object().SetActive(false);
    }
    // Starts from the opposite end: `Fade(1)` runs from 0 to 1 and `Fade(0)` from 1 to 0. The
    // object is switched on first, as it is inactive between rounds.
    Tween Fade(float alpha) const {
        notifierCanvasGroup->Object().SetActive(true);
        return Tween::Value(notifierCanvasGroup, &CanvasGroup::SetAlpha, 1 - alpha, alpha, 0.5f)
            .Ease(Ease::OutCubic);
    }

    /// Stores the claim in the frame that pays it, unless that has happened or the weekend is over.
    bool Claim(const std::string& id, bool WeekendEventData::*claimed, const WeekendItem::Reward& reward,
               int times) {
        // Time has passed since the round began, so the event is checked again.
        if (!IsWeekend()) return false;
        auto data = SaveSystem::Load<WeekendEventSerializedData>(current->event->UniqueKey);
        for (WeekendEventData& challenge : data.WeekendEventPool.SelectedRecords) {
            // `claimed` points to one of the two flags, so the same code serves the free and the
            // pass reward.
            if (challenge.Id != id || challenge.*claimed) continue;
            challenge.*claimed = true;
            // Saved before the payment, so an interruption in between can't pay twice.
            SaveSystem::Save(current->event->UniqueKey, data);
            // `times` is 1 for the free reward. A reward of 200 with a pass multiplier of 3 pays
            // 600 for the pass.
            const double amount = settings->GetReward(challenge, current->event->EventType) * times;
            reward.flyHandler->Pay(challenge.RewardType, amount);
            return true;
        }
        return false;
    }

    Inject<CurrentEvent> current{this};
    Inject<Model::EventConfigurationSettings> settings{this};
    CancelSource _queue;
};
REGISTER(EventProgressNotifier)

}  // namespace Events::Content::Weekend::UI
