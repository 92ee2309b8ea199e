#include <DeveloperBuild.h>

#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/DebugAction.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Screens.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/util/GameUtilities.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/motion/Sequence.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/ui/RectTransform.h"
#include "quests/challenge/SevenDayChallengeManager.h"
#include "quests/track/QuestItem.h"
#include "quests/track/XpTrack.h"

namespace Hub = Managers::EventManager;

namespace SevenDayChallenge {

namespace {
constexpr const char* selectedDayKey = "LastSelectedChallengeDay";
constexpr RewardSource source{ScreenType::SevenDayChallenge, ChestDropType::sevenDayChallenge,
                              InventorySystem::ChestDropType::SevenDayChallenge};
}  // namespace

/// Chooses a day. One that has just opened says so once.
class DayTab final : public Component {
public:
    Ref<Label> dayText;
    Ref<Button> dayButton;
    Ref<CanvasGroup> lockObject;
    Ref<SceneObject> notifObject, completedObject, selectedObject;
    FIELDS(dayText, dayButton, lockObject, notifObject, completedObject, selectedObject)

    void Initialize(const SevenDayChallengeManager& challenge, int day, bool isSelected) {
        const bool isOpen = challenge.IsDayOpen(day);
        dayText->SetText(Text::Format("Day {0}", day));
        dayButton->SetInteractable(isOpen);
        notifObject->SetActive(challenge.HasDayNotification(day));
        completedObject->SetActive(challenge.IsDayCompleted(day));
        selectedObject->SetActive(isSelected);
        const std::string playedKey = "IsDayUnlockAnimPlayed" + ToText(day);
        const bool isNew = day > 1 && isOpen && Preferences::GetInt(playedKey) != 1;
        lockObject->SetAlpha(isOpen && !isNew ? 0 : 1);
        if (!isNew) return;
        Preferences::Set(playedKey, 1);
        Sequence()
            .Append(Tween::Scale(this, 1.12f, 0.26f).Ease(Ease::OutBack))
            .Append(Tween::Value(lockObject, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, 0.5f))
            .Append(Tween::Scale(this, 1, 0.18f).Ease(Ease::InOutSine));
    }
};
REGISTER(DayTab)

class SevenDayChallengeScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<Label> timeText;
    Ref<XpTrack> track;
    std::vector<Ref<DayTab>> dayTabs;
    std::vector<Ref<QuestItem>> questItems;
    Ref<Button> closeButton;
    FIELDS(timeText, track, dayTabs, questItems, closeButton)

    void Initialize() override {
        challenge->Open();
        Show();
    }

private:
    void OnEnabled() override {
        Listen(EventManager::ResetChallenge, &SevenDayChallengeScreenController::Initialize);
        Listen(EventManager::NotificationStateChanged, &SevenDayChallengeScreenController::Show);
        Listen(closeButton->onClick, [] { Hub::ChangeScreen(ScreenType::Idle); });
        Listen(track->onClaimed, &SevenDayChallengeScreenController::ClaimPinPoint);
        Listen(track->onGrown, &SevenDayChallengeScreenController::Show);
        for (size_t i = 0; i < dayTabs.size(); i++)
            Listen(dayTabs[i]->dayButton->onClick, [this, day = static_cast<int>(i) + 1] {
                Preferences::Set(selectedDayKey, day);
                Show();
            });
        for (size_t i = 0; i < questItems.size(); i++)
            Listen(questItems[i]->claimButton->onClick, [this, i] { Claim(i); });
        if (DEVELOPER_BUILD) {
            Listen(DebugAction("Reset Challenge", "SEVEN DAY CHALLENGE", Key('r'), HotkeyModifier::Alt),
                   [this] { challenge->Reset(); });
            Listen(DebugAction("Change Quest State To Claim", "SEVEN DAY CHALLENGE", Key('c'),
                               HotkeyModifier::Alt),
                   [this] {
                       for (const QuestConfig& quest : challenge->QuestsOf(SelectedDay()))
                           QuestSystem::QuestEventManager::ResetProgress(ProgressUseType::SevenDayChallenge,
                                                                         quest.progressType,
                                                                         quest.targetValue, true, quest.day);
                   });
        }
        _clock.Renew();
        TellTime(_clock.Token()).Forget();
    }
    void OnDisabled() override { _clock.Cancel(); }

    static int SelectedDay() { return Preferences::GetInt(selectedDayKey, 1); }

    void Show() {
        track->Initialize(challenge->PinPoints(), challenge->CollectedXp(), challenge->MaxXp());
        for (size_t i = 0; i < dayTabs.size(); i++)
            dayTabs[i]->Initialize(*challenge, static_cast<int>(i) + 1,
                                   static_cast<int>(i) + 1 == SelectedDay());
        const std::vector<QuestConfig>& quests = challenge->QuestsOf(SelectedDay());
        for (size_t i = 0; i < questItems.size(); i++) {
            questItems[i]->Object().SetActive(i < quests.size());
            if (i < quests.size()) questItems[i]->Initialize(ShownQuest(quests[i]));
        }
    }

    QuestItem::Quest ShownQuest(const QuestConfig& quest) const {
        const bool isReached = challenge->IsReached(quest);
        return {.progressType = quest.progressType,
                .header = quest.header,
                .target = quest.targetValue,
                .progress = isReached ? quest.targetValue : SevenDayChallengeManager::ProgressOf(quest),
                .isReached = isReached,
                .isClaimed = quest.isCompleted,
                .hidesRewards = quest.isCompleted,
                .xp = {RewardType::ChallengeXp, static_cast<double>(quest.xpAmount)},
                .reward = quest.reward};
    }

    void Claim(size_t place) {
        const std::vector<QuestConfig>& quests = challenge->QuestsOf(SelectedDay());
        if (place < quests.size() && challenge->Claim(SelectedDay(), quests[place].questId))
            questItems[place]->Give(source, [track = track] { track->Grow(); });
    }
    void ClaimPinPoint(size_t place) {
        if (challenge->ClaimPinPoint(place)) track->Give(place, challenge->PinPoints()[place], source);
    }

    Task<> TellTime(CancelToken token) {
        for (;; co_await Seconds(1, token)) {
            const TimeSpan left = challenge->RemainingTime();
            timeText->SetText(left <= TimeSpan() ? "FINISHED"
                              : left.Days() > 0  ? Text::Format("{0}d {1}h", left.Days(), left.Hours())
                              : left.Hours() > 0 ? Text::Format("{0}h {1}m", left.Hours(), left.Minutes())
                                                 : Text::Format("{0}m {1}s", left.Minutes(), left.Seconds()));
        }
    }

    Inject<SevenDayChallengeManager> challenge{this};
    CancelSource _clock;
};
REGISTER(SevenDayChallengeScreenController)

/// The dot on the way to the challenge: something can be claimed.
class SevenDayChallengeButton final : public Component {
public:
    Ref<SceneObject> notification;
    FIELDS(notification)

private:
    void OnEnabled() override {
        Listen(EventManager::NotificationStateChanged, &SevenDayChallengeButton::Show);
        Show();
    }
    void Show() { notification->SetActive(EventManager::HasButtonNotification()); }
};
REGISTER(SevenDayChallengeButton)

}  // namespace SevenDayChallenge
