/*
 * Shows the daily missions with their weekly track, and the dot on the button that leads there.
 * The screen turns the manager's records into the items that the shared quest screen displays, and
 * passes claims, replacements and jumps to a task back to the manager or the hub. It holds no
 * mission state itself: events from the manager make it read everything afresh. The button
 * likewise asks for its state whenever a notification event arrives.
 */
#include <DeveloperBuild.h>

#include <algorithm>

#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/DebugAction.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IAdManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "quests/daily/DailyMissionManager.h"
#include "quests/track/QuestScreen.h"

namespace Hub = Managers::EventManager;
using QuestSystem::QuestEventManager;
using SevenDayChallenge::QuestItem;

namespace DailyMission::UI {

namespace {

constexpr SevenDayChallenge::RewardSource source{ScreenType::DailyMission, ChestDropType::dailyMission,
                                                 InventorySystem::ChestDropType::DailyMission};

/// Where the player does what is asked for, when that is a screen of its own.
constexpr std::pair<ProgressType, ScreenType> places[] = {
    {ProgressType::RivalRaceWin, ScreenType::RaceRivalPopup},
    {ProgressType::CardUnlocked, ScreenType::CardUpgradeScreen},
    {ProgressType::MoneyRaceWin, ScreenType::RaceProgressPopup},
    {ProgressType::DriverItemUpgrade, ScreenType::DriverScreen}};

// Leaves for the idle screen first, then goes on by kind: the tuning panel, a screen from the
// table, or a highlight for kinds that the table lacks. The task is passed by value, so the
// coroutine keeps its own copy across the wait, whatever becomes of the pool.
Task<> GoTo(ProgressType task) {
    Hub::ChangeScreen(ScreenType::Idle);
    if (task == ProgressType::Tuning || task == ProgressType::CarCompleted) {
        co_await Frames(2);
        // The test comes after the two frames, so it judges the state after the change to Idle.
        // With a race car in the way, the player stays on the idle screen.
        if (!Hub::IsRaceCarInTheWay()) Hub::OnPanelChanged(PanelType::Tuning);
        co_return;
    }
    const auto place = std::ranges::find(places, task, &std::pair<ProgressType, ScreenType>::first);
    if (place != std::end(places))
        Hub::ChangeScreen(place->second);
    else
        QuestEventManager::HighlightCurrentQuest(task, true);
}

}  // namespace

/// The missions of the day, and the track of experience that they fill in a week.
class DailyMissionScreenController final : public SevenDayChallenge::QuestScreen {
public:
    DailyMissionScreenController() : QuestScreen(source) {}

    Ref<Label> weeklyProgressLabel;
    FIELDS_AFTER(QuestScreen, weeklyProgressLabel)

private:
    void OnEnabled() override {
        QuestScreen::OnEnabled();
        // Both events lead to a full redraw: DailyRefresh follows a new pool or a replaced
        // mission, the other follows claims and progress.
        Listen(EventManager::DailyRefresh, &DailyMissionScreenController::Show);
        Listen(EventManager::NotificationStateChanged, &DailyMissionScreenController::Show);
        // The handlers keep the place, not the mission, so a click acts on whatever mission stands
        // there at that moment. The index is captured by value because the loop variable is gone
        // by then.
        for (size_t i = 0; i < questItems.size(); i++) {
            Listen(questItems[i]->rwButton->onClick, [this, i] { AskForAnother(i); });
            Listen(questItems[i]->goTaskButton->onClick,
                   [this, i] { GoTo(missions->Missions().at(i).ChallengeType).Forget(); });
        }
        if (DEVELOPER_BUILD) {
            Listen(DebugAction("Reset Daily Mission", "DAILY MISSION", Key('r'), HotkeyModifier::Alt),
                   [this] { missions->ResetMission(); });
            Listen(DebugAction("Change Quest State To Claim", "DAILY MISSION", Key('c'), HotkeyModifier::Alt),
                   [] { EventManager::CompleteAllQuests(); });
        }
    }

    void Show() override {
        QuestScreen::Show();
        weeklyProgressLabel->SetText(Text::Format("Weekly Prizes (Day {0}/7)", missions->DayOfWeek()));
    }

    SevenDayChallenge::IQuestTrack& Quests() const override { return *missions; }
    std::vector<QuestItem::Quest> ShownQuests() const override {
        std::vector<QuestItem::Quest> shown;
        for (const DailyMissionRecord& mission : missions->Missions()) {
            // A claimed mission counts as reached whatever its counter says. The counter belongs
            // to the kind, and a replacement of the same kind sets it back.
            const bool isReached = mission.IsCompleted || mission.IsReached();
            shown.push_back({.progressType = mission.ChallengeType,
                             .header = Text::Format(mission.Description, mission.ChallengeCount),
                             .target = static_cast<double>(mission.ChallengeCount),
                             .progress = isReached ? mission.ChallengeCount : mission.Progress(),
                             .isReached = isReached,
                             .isClaimed = mission.IsCompleted,
                             .canBeReplaced = mission.IsCompleted && !mission.IsRwQuest,
                             .xp = {RewardType::DailyMissionXp, static_cast<double>(mission.XpAmount)},
                             .reward = {mission.Reward.rewardType, mission.Reward.rewardAmount}});
        }
        return shown;
    }
    bool Claim(size_t place) override { return missions->Claim(place); }
    std::string TimeText(TimeSpan left) const override {
        // Also the text while the clock isn't ready, since RemainingTime is zero then.
        return left <= TimeSpan() ? "RESET" : HoursOrMinutes(left);
    }

    void AskForAnother(size_t place) {
        adName->SetValue("rwDailyNewTask");
        // The place and the day are noted before the ad runs. If it starts at 23:59 and ends after
        // midnight, the pool has been drawn anew, the noted day no longer matches, and Replace
        // does nothing. The callback holds a Ref to the manager instead of this screen, which may
        // be closed by then, and tests it before use. An ad that wasn't watched changes nothing.
        adManager->ShowReward(
            [missions = Ref(&*missions), claimed = missions->NoteClaimed(place)](bool isWatched) {
                if (isWatched && missions) missions->Replace(claimed);
            });
    }

    Inject<DailyMissionManager> missions{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
};
REGISTER(DailyMissionScreenController)

/// The dot on the way to the missions: something can be claimed.
class DailyMissionButton final : public Component {
public:
    Ref<SceneObject> notification;
    FIELDS(notification)

private:
    void OnEnabled() override {
        Listen(EventManager::NotificationStateChanged, &DailyMissionButton::Show);
        // Sets the dot at once; otherwise it would keep its old state until the next event.
        Show();
    }
    // The answer comes from the manager, which listens to this event: true for a reached but
    // unclaimed mission or point of the track.
    void Show() { notification->SetActive(EventManager::HasButtonNotification()); }
};
REGISTER(DailyMissionButton)

}  // namespace DailyMission::UI
