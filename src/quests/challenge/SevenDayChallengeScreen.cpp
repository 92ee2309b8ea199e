/*
 * Shows the challenge: a row of day tabs, the quests of the selected day and a dot on the button
 * that leads here. The selected day lives in the preferences, so tabs, quest list and claims all
 * read the same value. Choosing a tab stores its day and redraws; claims go to the challenge
 * manager, whose notification redraws the screen and the dot. The manager keeps the quests and the
 * time, while the code here turns them into texts, marks and a short opening animation.
 */
#include <DeveloperBuild.h>

#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/DebugAction.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Screens.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/motion/Sequence.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Format.h"
#include "quests/challenge/SevenDayChallengeManager.h"
#include "quests/track/QuestScreen.h"

namespace SevenDayChallenge {

namespace {
// The manager lists this key by its text, so that the choice is swapped and deleted with the
// challenge; both spellings must agree.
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
    float animMultiplier = 1.12f, animDuration = 0.44f;  // of one that opens: how large it grows, seconds
    FIELDS(dayText, dayButton, lockObject, notifObject, completedObject, selectedObject, animMultiplier,
           animDuration)

    void Initialize(const SevenDayChallengeManager& challenge, int day, bool isSelected) {
        // This runs again on each redraw, so all marks are set in both directions and nothing
        // relies on the tab's earlier look.
        const bool isOpen = challenge.IsDayOpen(day);
        dayText->SetText(Text::Format("Day {0}", day));
        dayButton->SetInteractable(isOpen);
        notifObject->SetActive(challenge.HasDayNotification(day));
        completedObject->SetActive(challenge.IsDayCompleted(day));
        selectedObject->SetActive(isSelected);
        const std::string playedKey = "IsDayUnlockAnimPlayed" + ToText(day);
        // Day 1 is left out because it is open from the start and has nothing to unlock. A reset
        // deletes the key, so the animation plays again in the next challenge.
        const bool isNew = day > 1 && isOpen && Preferences::GetInt(playedKey) != 1;
        // A newly opened day keeps its lock visible at first, so that the sequence below has
        // something to fade out.
        lockObject->SetAlpha(isOpen && !isNew ? 0 : 1);
        if (!isNew) return;
        // Saved before the animation starts, so that a redraw in the meantime doesn't start it a
        // second time.
        Preferences::Set(playedKey, 1);
        // The tab grows, the lock fades, then the tab shrinks back to its size. With the default
        // values that takes 0.1 + 0.264 + 0.5 + 0.176 seconds, about 1.04; the fade doesn't scale
        // with animDuration.
        Sequence()
            .Append(Tween::Scale(this, animMultiplier, 0.6f * animDuration).Delay(0.1f).Ease(Ease::OutBack))
            .Append(Tween::Value(lockObject, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, 0.5f))
            .Append(Tween::Scale(this, 1, 0.4f * animDuration).Ease(Ease::InOutSine));
    }
};
REGISTER(DayTab)

class SevenDayChallengeScreenController final : public QuestScreen {
public:
    SevenDayChallengeScreenController() : QuestScreen(source) {}

    std::vector<Ref<DayTab>> dayTabs;
    FIELDS_AFTER(QuestScreen, dayTabs)

private:
    void OnEnabled() override {
        QuestScreen::OnEnabled();
        Listen(EventManager::ResetChallenge, &SevenDayChallengeScreenController::Initialize);
        Listen(EventManager::NotificationStateChanged, &SevenDayChallengeScreenController::Show);
        // Tabs are matched to days by their order: the first in the list is day 1. The day is
        // captured by value, since the loop counter is gone when a click comes.
        for (size_t i = 0; i < dayTabs.size(); i++)
            Listen(dayTabs[i]->dayButton->onClick, [this, day = static_cast<int>(i) + 1] {
                // Must be stored before Show(), which reads the selected day back from the
                // preferences.
                Preferences::Set(selectedDayKey, day);
                Show();
            });
        if (DEVELOPER_BUILD) {
            Listen(DebugAction("Reset Challenge", "SEVEN DAY CHALLENGE", Key('r'), HotkeyModifier::Alt),
                   [this] { challenge->Reset(); });
            Listen(DebugAction("Change Quest State To Claim", "SEVEN DAY CHALLENGE", Key('c'),
                               HotkeyModifier::Alt),
                   [this] {
                       // The day is passed along with the type because progress is asked for by
                       // both, so the same type may appear on several days.
                       for (const QuestConfig& quest : challenge->QuestsOf(SelectedDay()))
                           QuestSystem::QuestEventManager::ResetProgress(ProgressUseType::SevenDayChallenge,
                                                                         quest.progressType,
                                                                         quest.targetValue, true, quest.day);
                   });
        }
    }

    /// Whoever gives a day more quests hears of it today, not on that day.
    void OnStarted() override {
        for (int day = 1; day <= static_cast<int>(dayTabs.size()); day++)
            if (const size_t quests = challenge->QuestsOf(day).size(); quests > questItems.size())
                Log::Error("{} has no place for the {} quests of day {}", Object().name, quests, day);
    }

    // Falls back to day 1 when nothing is stored, as after a reset.
    static int SelectedDay() { return Preferences::GetInt(selectedDayKey, 1); }

    void Show() override {
        QuestScreen::Show();
        for (size_t i = 0; i < dayTabs.size(); i++)
            dayTabs[i]->Initialize(*challenge, static_cast<int>(i) + 1,
                                   static_cast<int>(i) + 1 == SelectedDay());
    }

    IQuestTrack& Quests() const override { return *challenge; }
    // Keeps the order of the day's list and leaves no quest out, because Claim() uses a quest's
    // place here as its index there. Sorting or filtering only here would claim the wrong quest.
    std::vector<QuestItem::Quest> ShownQuests() const override {
        std::vector<QuestItem::Quest> shown;
        for (const QuestConfig& quest : challenge->QuestsOf(SelectedDay())) {
            const bool isReached = challenge->IsReached(quest);
            shown.push_back(
                {.progressType = quest.progressType,
                 .header = quest.header,
                 .target = quest.targetValue,
                 .progress = isReached ? quest.targetValue : SevenDayChallengeManager::ProgressOf(quest),
                 .isReached = isReached,
                 .isClaimed = quest.isCompleted,
                 .hidesRewards = quest.isCompleted,
                 .xp = {RewardType::ChallengeXp, static_cast<double>(quest.xpAmount)},
                 .reward = quest.reward});
        }
        return shown;
    }
    bool Claim(size_t place) override {
        const std::vector<QuestConfig>& quests = challenge->QuestsOf(SelectedDay());
        // The screen may have more places than the day has quests, so a place beyond the list is
        // refused.
        return place < quests.size() && challenge->Claim(SelectedDay(), quests[place].questId);
    }
    std::string TimeText(TimeSpan left) const override {
        // The manager stops the remaining time at zero, so this text stands through the whole
        // eighth day, while rewards can still be claimed.
        if (left <= TimeSpan()) return "FINISHED";
        // With 2 days and 5 hours left it reads "2d 5h"; below one day the smaller units take
        // over.
        return left.Days() > 0 ? Text::Format("{0}d {1}h", left.Days(), left.Hours()) : HoursOrMinutes(left);
    }

    Inject<SevenDayChallengeManager> challenge{this};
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
        // Changes that came while the button was disabled weren't heard, so the dot is set once on
        // enabling.
        Show();
    }
    // Asks through the event hub, so the button needs no reference to the manager.
    void Show() { notification->SetActive(EventManager::HasButtonNotification()); }
};
REGISTER(SevenDayChallengeButton)

}  // namespace SevenDayChallenge
