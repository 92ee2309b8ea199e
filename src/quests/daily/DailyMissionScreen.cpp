#include <DeveloperBuild.h>

#include <algorithm>

#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/DebugAction.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IAdManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/time/TimeSpan.h"
#include "quests/daily/DailyMissionManager.h"
#include "quests/track/QuestItem.h"
#include "quests/track/XpTrack.h"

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

Task<> GoTo(ProgressType task) {
    Hub::ChangeScreen(ScreenType::Idle);
    if (task == ProgressType::Tuning || task == ProgressType::CarCompleted) {
        co_await Frames(2);
        Hub::OnPanelChanged(PanelType::Tuning);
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
class DailyMissionScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<Label> timeLabel, weeklyProgressLabel;
    Ref<SevenDayChallenge::XpTrack> track;
    std::vector<Ref<QuestItem>> questItems;
    Ref<Button> closeButton;
    FIELDS(timeLabel, weeklyProgressLabel, track, questItems, closeButton)

    void Initialize() override {
        missions->Open();
        Show();
    }

private:
    void OnEnabled() override {
        Listen(EventManager::DailyRefresh, &DailyMissionScreenController::Show);
        Listen(EventManager::NotificationStateChanged, &DailyMissionScreenController::Show);
        Listen(closeButton->onClick, [] { Hub::ChangeScreen(ScreenType::Idle); });
        Listen(track->onClaimed, &DailyMissionScreenController::ClaimPinPoint);
        Listen(track->onGrown, &DailyMissionScreenController::Show);
        for (size_t i = 0; i < questItems.size(); i++) {
            Listen(questItems[i]->claimButton->onClick, [this, i] { Claim(i); });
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
        _clock.Renew();
        TellTime(_clock.Token()).Forget();
    }
    void OnDisabled() override { _clock.Cancel(); }

    void Show() {
        track->Initialize(missions->PinPoints(), missions->CollectedXp(), missions->MaxXp());
        weeklyProgressLabel->SetText(Text::Format("Weekly Prizes (Day {0}/7)", missions->DayOfWeek()));
        const auto& records = missions->Missions();
        for (size_t i = 0; i < questItems.size(); i++) {
            questItems[i]->Object().SetActive(i < records.size());
            if (i < records.size()) questItems[i]->Initialize(ShownMission(records[i]));
        }
    }

    static QuestItem::Quest ShownMission(const DailyMissionRecord& mission) {
        const bool isReached = mission.IsCompleted || DailyMissionManager::IsReached(mission);
        return {.progressType = mission.ChallengeType,
                .header = Text::Format(mission.Description, mission.ChallengeCount),
                .target = static_cast<double>(mission.ChallengeCount),
                .progress = isReached ? mission.ChallengeCount : DailyMissionManager::ProgressOf(mission),
                .isReached = isReached,
                .isClaimed = mission.IsCompleted,
                .canBeReplaced = mission.IsCompleted && !mission.IsRwQuest,
                .xp = {RewardType::DailyMissionXp, static_cast<double>(mission.XpAmount)},
                .reward = {mission.Reward.rewardType, mission.Reward.rewardAmount}};
    }

    void Claim(size_t place) {
        if (missions->Claim(place)) questItems[place]->Give(source, [track = track] { track->Grow(); });
    }
    void ClaimPinPoint(size_t place) {
        if (missions->ClaimPinPoint(place)) track->Give(place, missions->PinPoints()[place], source);
    }

    void AskForAnother(size_t place) {
        adName->SetValue("rwDailyNewTask");
        adManager->ShowReward(
            [missions = Ref(&*missions), claimed = missions->NoteClaimed(place)](bool isWatched) {
                if (isWatched && missions) missions->Replace(claimed);
            });
    }

    Task<> TellTime(CancelToken token) {
        for (;; co_await Seconds(1, token)) {
            const TimeSpan left = DailyMissionManager::RemainingTime();
            timeLabel->SetText(left <= TimeSpan() ? "RESET"
                               : left.Hours() > 0
                                   ? Text::Format("{0}h {1}m", left.Hours(), left.Minutes())
                                   : Text::Format("{0}m {1}s", left.Minutes(), left.Seconds()));
        }
    }

    Inject<DailyMissionManager> missions{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    CancelSource _clock;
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
        Show();
    }
    void Show() { notification->SetActive(EventManager::HasButtonNotification()); }
};
REGISTER(DailyMissionButton)

}  // namespace DailyMission::UI
