#include <cmath>

#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/events/Screens.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/util/CurrencyFormatter.h"
#include "core/util/GameUtilities.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/Asset.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/motion/Sequence.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/ui/RectTransform.h"
#include "quests/challenge/SevenDayChallengeManager.h"
#include "quests/track/XpTrack.h"

namespace Hub = Managers::EventManager;
using Utilities::CurrencyFormatter;

namespace SevenDayChallenge {

namespace {
constexpr const char* selectedDayKey = "LastSelectedChallengeDay";
constexpr RewardSource source{ScreenType::SevenDayChallenge, ChestDropType::sevenDayChallenge,
                              InventorySystem::ChestDropType::SevenDayChallenge};
}  // namespace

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

/// One quest of the chosen day.
class QuestItem final : public Component {
public:
    Ref<Image> icon, progressBar;
    Ref<Label> headerText, progressText;
    Ref<ChallengeReward> xpReward, otherReward;
    Ref<SceneObject> progressBarParent, claimedState;
    Ref<Button> claimButton;
    FIELDS(icon, progressBar, headerText, progressText, xpReward, otherReward, progressBarParent,
           claimedState, claimButton)

    void Initialize(const SevenDayChallengeManager& challenge, const QuestConfig& quest) {
        icon->SetSprite(mapping->questIcons.Get(quest.progressType));
        headerText->SetText(HeaderOf(quest));
        xpReward->Initialize({RewardType::ChallengeXp, static_cast<double>(quest.xpAmount)});
        otherReward->Initialize(quest.reward);
        const bool isReached = challenge.IsReached(quest);
        const double factor = quest.progressType == ProgressType::ReachSpeed ? SpeedFactor() : 1;
        const double progress = isReached ? quest.targetValue : SevenDayChallengeManager::ProgressOf(quest);
        progressText->SetText(CurrencyFormatter::Format(std::floor(progress * factor)) + "/" +
                              CurrencyFormatter::Format(std::floor(quest.targetValue * factor)));
        progressBar->SetFillAmount(static_cast<float>(std::min(1.0, progress / quest.targetValue)));
        progressBarParent->SetActive(!isReached && !quest.isCompleted);
        claimButton->Object().SetActive(isReached && !quest.isCompleted);
        claimedState->SetActive(quest.isCompleted);
    }
    void Give() const {
        xpReward->Give(source);
        otherReward->Give(source);
    }

private:
    double SpeedFactor() const { return mph->Value() ? 0.621371 : 1; }
    /// Speeds are told as the player reads them.
    std::string HeaderOf(const QuestConfig& quest) const {
        std::string header = quest.header;
        if (quest.progressType != ProgressType::ReachSpeed || !mph->Value()) return header;
        const auto replace = [&header](const std::string& text, const std::string& by) {
            if (const size_t at = header.find(text); at != header.npos) header.replace(at, text.size(), by);
        };
        replace("km/h", "mph");
        replace(ToText(std::floor(quest.targetValue)), ToText(std::floor(quest.targetValue * SpeedFactor())));
        return header;
    }
    Inject<SevenDayChallengeMappingSO> mapping{this};
    Inject<GenericParameter<bool>> mph{this, "Mph"};
};
REGISTER(QuestItem)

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
        for (size_t i = 0; i < dayTabs.size(); i++)
            Listen(dayTabs[i]->dayButton->onClick, [this, day = static_cast<int>(i) + 1] {
                Preferences::Set(selectedDayKey, day);
                Show();
            });
        for (size_t i = 0; i < questItems.size(); i++)
            Listen(questItems[i]->claimButton->onClick, [this, i] { Claim(i); });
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
            if (i < quests.size()) questItems[i]->Initialize(*challenge, quests[i]);
        }
    }

    void Claim(size_t place) {
        const std::vector<QuestConfig>& quests = challenge->QuestsOf(SelectedDay());
        if (place < quests.size() && challenge->Claim(SelectedDay(), quests[place].questId))
            questItems[place]->Give();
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
