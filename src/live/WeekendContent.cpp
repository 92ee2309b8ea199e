/*
 * Turns the player's progress into completed challenges, shows the weekend with its ranks and
 * rewards, and handles entering and leaving it. The three components meet in saved data: the
 * record under the event's `UniqueKey` holds challenges, claims and leaderboard, and a second
 * record holds the difficulties. The observer marks challenges as completed, the content then
 * shows and pays them. `Enter` goes straight in or passes through the difficulty screen, where
 * `Choose` stores the answer and goes in instead. Each change is made on a loaded value and lasts
 * only when that value is saved again.
 */
#include <algorithm>

#include "assets/PooledItems.h"
#include "core/data/events/WeekendEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/looks/CountryFlagSO.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Purchases.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IPurchasableProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/screens/IInitializable.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Screens.h"
#include "live/EventPopup.h"
#include "live/EventRecords.h"
#include "live/Leaderboard.h"
#include "live/LeaderboardItemView.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/text/Format.h"
#include "quests/track/QuestItem.h"
#include "shop/PurchaseSettings.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using OrrickSDK::Orrick;
using QuestSystem::QuestEventManager;
using SevenDayChallenge::QuestItem;

namespace Events::UI {

namespace {

constexpr Leaderboard::Rules rules{.bots = 15, .power = 2.5f, .hasGoal = true};

/// Ads count whatever car is driven.
int CarOf(const WeekendEventData& challenge) {
    return challenge.ChallengeType == ProgressType::WatchAd ? -1 : challenge.LevelId;
}
// The observer and the list both read progress here, so a challenge completes at the same number
// that its row shows.
double ProgressOf(const WeekendEventData& challenge) {
    return QuestEventManager::GetProgress(ProgressUseType::Event, challenge.ChallengeType, CarOf(challenge));
}

}  // namespace

/// Notes what the player has done in a weekend event, also while nobody looks at it.
class WeekendChallengeObserver final : public Component {
private:
    void OnEnabled() override {
        Listen(QuestEventManager::EventProgressUpdated, &WeekendChallengeObserver::OnEventProgressUpdated);
    }
    // The signal names only a type of progress, so every open challenge of that type is compared
    // with its total again. With a target of 3, a progress of 2 is passed over and 3 completes it.
    void OnEventProgressUpdated(ProgressType type) {
        const ActiveEventInstance* event = current->event;
        if (!event || event->Category != EventCategory::Weekend) return;
        auto data = SaveSystem::Load<WeekendEventSerializedData>(event->UniqueKey);
        std::vector<WeekendEventData>& challenges = data.WeekendEventPool.SelectedRecords;
        bool isChanged = false;
        for (WeekendEventData& challenge : challenges) {
            // Completed challenges are skipped, so further progress doesn't report them a second
            // time.
            if (challenge.ChallengeType != type || challenge.IsCompleted ||
                ProgressOf(challenge) < challenge.ChallengeTargetValue)
                continue;
            challenge.IsCompleted = isChanged = true;
            // The distance between the addresses is the index: the third challenge gives 2. The
            // parameter is set right before its own report, since a second completion in the same
            // loop overwrites it.
            eventQuestId->SetValue(static_cast<int>(&challenge - challenges.data()));
            PipwhistleAPI::TrackEvent("eventQuestComp");
        }
        // Without this return, progress made after the last challenge would run `Finish` again and
        // move the completion time.
        if (!isChanged) return;
        // Comes before the save because `Finish` writes the completion time into the same data.
        if (data.AllChallengeCompleted()) Finish(data, *event);
        SaveSystem::Save(event->UniqueKey, data);
    }
    static void Finish(WeekendEventSerializedData& data, const ActiveEventInstance& event) {
        // Only entries that aren't bots get the time; `ShowRanks` sorts by the span that ends with
        // it.
        for (Model::LeaderboardEntry& entry : data.LeaderboardData.entries)
            if (!entry.isBot) entry.CompleteDateUtc = Orrick::GetTime();
        // The difficulties have a key of their own and are saved here, while the weekend's data is
        // left to the caller.
        auto difficulties = Model::EventDifficultiesData::Load();
        difficulties.OnEventCompleted(event.EventType);
        SaveSystem::Save(Model::EventDifficultiesData::key, difficulties);
    }
    Inject<CurrentEvent> current{this};
    Inject<GenericParameter<int>> eventQuestId{this, "eventQuestId"};
};
REGISTER(WeekendChallengeObserver)

/// The trip to another country: its challenges, what they give with and without the pass, who else is there,
/// and the way there and back.
class WeekendContent final : public EventContent {
public:
    Ref<SceneObject> challengeList, rankList;
    Ref<Button> enterButton, exitButton, passButton;
    Ref<Label> passText;
    FIELDS(challengeList, rankList, enterButton, exitButton, passButton, passText)

    bool IsFor(const ActiveEventInstance& event) const override {
        return event.Category == EventCategory::Weekend;
    }

private:
    void OnEnabled() override {
        Listen(enterButton->onClick, &WeekendContent::Enter);
        // The flag is cleared before the exit runs, so whatever reads it meanwhile finds the
        // player already outside.
        Listen(exitButton->onClick, [] {
            Hub::WeekendEventLoaded = false;
            Hub::ExitWeekendEvent();
        });
        Listen(passButton->onClick, &WeekendContent::BuyPass);
        Listen(QuestEventManager::EventProgressUpdated, [this](ProgressType) { Show(); });
    }

    WeekendEventSerializedData Load() const {
        return SaveSystem::Load<WeekendEventSerializedData>(Event().UniqueKey);
    }

    // Rebuilds everything from the saved data, so it can be called after any change. The ranks
    // come first, as they update and save the same data that the challenges are then read from.
    void Show() override {
        WeekendEventSerializedData data = Load();
        ShowRanks(data);
        // Without the release, each call would add another set of rows below the old ones.
        challenges.Release();
        const std::vector<WeekendEventData>& pool = data.WeekendEventPool.SelectedRecords;
        // The index goes along so that `Claim` can find the same challenge in data loaded later;
        // this relies on the stored order staying as it is.
        for (size_t i = 0; i < pool.size(); i++) ShowChallenge(pool[i], i, data.IsPassActive);
        enterButton->Object().SetActive(!Hub::WeekendEventLoaded);
        exitButton->Object().SetActive(Hub::WeekendEventLoaded);
        const IAP::IAPPurchasable* pass = WeekendEvent::Find(Event().EventType)->pass;
        // `BuyPass` counts on this check for a pass that exists. An active pass locks the button,
        // and so does an offer that hasn't been fetched.
        passButton->SetInteractable(!data.IsPassActive && pass && pass->OfferFetchedSuccessfully());
        passText->SetText(data.IsPassActive ? "PASS ACTIVE"
                          : pass            ? "EVENT PASS " + pass->StorePriceStringWithCurrency()
                                            : "");
    }

    void ShowRanks(WeekendEventSerializedData& data) {
        const Leaderboard leaderboard(*random, *names, CountryFlagSO::Instance());
        // At least 1, because the scores are divided by it below.
        const double goal = std::max(1, data.GetTotalChallengeCount());
        leaderboard.Update(data.LeaderboardData, Event(), rules, data.CompletedChallengeCount(), goal);
        // Saved before the sorting, which works on a copy and leaves the stored order alone.
        SaveSystem::Save(Event().UniqueKey, data);
        std::vector<Model::LeaderboardEntry> entries = data.LeaderboardData.entries;
        // Finished entries come first, the shortest time on top. Two unfinished ones count as
        // equal, so the stable sort keeps their stored order: 50 min, A, 30 min, B becomes 30 min,
        // 50 min, A, B.
        std::ranges::stable_sort(entries, [](const auto& a, const auto& b) {
            if (a.IsComplete() != b.IsComplete()) return a.IsComplete();
            return a.IsComplete() && a.CompleteTimeSpan() < b.CompleteTimeSpan();
        });
        ranks.Release();
        constexpr int shown = 5;
        int rank = 0;
        for (const Model::LeaderboardEntry& entry : entries) {
            // A bot that hasn't joined is left out before the rank is counted, so it leaves no
            // gap: with a `joinProgress` of 0.6 it is missing at 0.4.
            if (entry.isBot && entry.joinProgress > Event().GetRelativeEventProgress()) continue;
            // The rank has to be raised before the test for bots, so that it counts the hidden
            // ones too. A player in ninth place is still shown, as 9, below the first five; that
            // is why the loop goes on instead of stopping.
            if (++rank > shown && entry.isBot) continue;
            // 3 of 7 challenges show as 43%.
            const double percent = std::min(100.0, entry.score / goal * 100);
            ranks.Add(*rankList).Initialize(entry, rank, Text::Format("{0:F0}%", percent), {});
        }
    }

    // What a challenge gives: with the pass a second time, and much more.

    int Factor() const {
        return settings->GetEventRewardMultiplier(
            Model::EventDifficultiesData::Load().selectedEventDifficulty);
    }

    void ShowChallenge(const WeekendEventData& challenge, size_t place, bool hasPass) {
        const double amount = challenge.RewardAmount * Factor();
        // Without the pass, the free reward alone settles a challenge. Buying the pass afterwards
        // makes the row claimable again until its second reward is taken.
        const bool isClaimed = challenge.FreeRewardClaimed && (challenge.PassRewardClaimed || !hasPass);
        QuestItem& item = challenges.Add(*challengeList);
        // The `xp` slot carries the pass reward and is of kind `None` without the pass. With a
        // `RewardAmount` of 100, a factor of 2 and a pass multiplier of 3, `reward` is 200 and
        // `xp` is 600. A completed challenge shows its full target, whatever the counter says now.
        item.Initialize(
            {.progressType = challenge.ChallengeType,
             .header = Text::Format("Car {0}: ", challenge.LevelId) +
                       Text::Format(challenge.Description, challenge.ChallengeTargetValue),
             .target = challenge.ChallengeTargetValue,
             .progress = challenge.IsCompleted ? challenge.ChallengeTargetValue : ProgressOf(challenge),
             .isReached = challenge.IsCompleted,
             .isClaimed = challenge.IsCompleted && isClaimed,
             .xp = {hasPass ? challenge.RewardType : RewardType::None,
                    amount * settings->eventPassMultiplier},
             .reward = {challenge.RewardType, amount}});
        // A pooled row may still have the listener of the challenge it showed before, and one
        // press would then claim for both.
        Unlisten(item.claimButton->onClick);
        Listen(item.claimButton->onClick, [this, place, &item] { Claim(place, item); });
    }

    /// Each reward is stored as claimed in the frame that gives it.
    void Claim(size_t place, const QuestItem& item) {
        if (!IsStillOn()) return Hub::ChangeScreen(ScreenType::Idle);
        WeekendEventSerializedData data = Load();
        // Loaded again at the press, since progress or a purchase may have changed the data after
        // the row was built.
        WeekendEventData& challenge = data.WeekendEventPool.SelectedRecords.at(place);
        const WeekendEvent& weekend = *WeekendEvent::Find(Event().EventType);
        const SevenDayChallenge::RewardSource source{ScreenType::EventPopup, weekend.carChestSource,
                                                     weekend.chestSource};
        // Both are worked out before the flags below change. If the free reward was taken earlier
        // and the pass bought since, only `isPass` is true and only that part is paid.
        const bool isFree = !challenge.FreeRewardClaimed;
        const bool isPass = data.IsPassActive && !challenge.PassRewardClaimed;
        if (!challenge.IsCompleted || (!isFree && !isPass)) return;
        challenge.FreeRewardClaimed = true;
        // Stays false without the pass, which keeps this reward open for a later purchase.
        challenge.PassRewardClaimed = data.IsPassActive;
        // Saving comes before giving: an interruption between the two can't lead to a second
        // payment.
        SaveSystem::Save(Event().UniqueKey, data);
        if (isFree) item.otherReward->Give(source);
        if (isPass) item.xpReward->Give(source);
        // Comes last because it releases the rows, including the one that has just paid.
        Show();
    }

    // The way there.

    void Enter() {
        if (!IsStillOn()) return Hub::ChangeScreen(ScreenType::Idle);
        WeekendEventSerializedData data = Load();
        // `std::exchange` sets the mark and returns the old one, so the block runs on the first
        // entry into this event only.
        if (!std::exchange(data.IsEventStartedBefore, true)) {
            SaveSystem::Save(Event().UniqueKey, data);
            carID->SetValue(currentEventCarId->Value());
            gamePlace->SetValue(WeekendEvent::Find(Event().EventType)->place);
            PipwhistleAPI::TrackEvent("eventStart");
            PipwhistleAPI::TrackEvent("carUnl");
        }
        const Model::EventDifficultiesData difficulties = Model::EventDifficultiesData::Load();
        // The choice is offered only when Normal is completed here and none is registered yet.
        // `Choose` registers it, so the next press goes straight in.
        if (!difficulties.dictionary.Get(Event().EventType).register_ &&
            difficulties.IsDifficultyCompleted(Event().EventType, EventDifficulty::Normal))
            return Hub::ChangeScreen(ScreenType::EventWeekendDifficulty);
        Hub::WeekendEventLoaded = true;
        Hub::BuildWeekendEvent();
    }

    void BuyPass() {
        if (Load().IsPassActive || !IsStillOn()) return;
        purchaseSettings->BuyFromStore(*WeekendEvent::Find(Event().EventType)->pass, nullptr);
    }

    Inject<Model::EventConfigurationSettings> settings{this};
    Inject<BotNamesContainer> names{this};
    Inject<Random> random{this};
    Inject<Shop::PurchaseSettings> purchaseSettings{this};
    Inject<GenericParameter<int>> currentEventCarId{this, "CurrentEventCarId"};
    Inject<GenericParameter<int>> carID{this, "carID"};
    Inject<GenericParameter<std::string>> gamePlace{this, "gamePlace"};
    PooledItems<QuestItem> challenges{"EventChallenge"};
    PooledItems<LeaderboardItemView> ranks{"LeaderboardRow"};
};
REGISTER(WeekendContent)

/// Who has completed a country chooses how hard the next weekend there is, and how much it gives.
class WeekendDifficultyPopup final : public Component, public Interfaces::IInitializable {
public:
    std::vector<Ref<Button>> difficultyButtons;  // from Normal on
    Ref<Button> closeButton;
    FIELDS(difficultyButtons, closeButton)

    void Initialize() override {
        // Without an event the buttons stay as they were.
        if (!current->event) return;
        const auto next =
            Model::EventDifficultiesData::Load().GetNextUncompletedDifficulty(current->event->EventType);
        // Shows the difficulties up to the next uncompleted one: if that is the second, places 0
        // and 1 are visible and the rest hidden. When none is left to complete, all can be chosen.
        for (size_t i = 0; i < difficultyButtons.size(); i++)
            difficultyButtons[i]->Object().SetActive(!next || DifficultyAt(i) <= *next);
    }

private:
    // Place 0 is Normal and each further place is one value higher, so the buttons must be listed
    // in the order of the enum.
    static EventDifficulty DifficultyAt(size_t place) {
        return static_cast<EventDifficulty>(static_cast<int>(EventDifficulty::Normal) +
                                            static_cast<int>(place));
    }
    void OnEnabled() override {
        Listen(closeButton->onClick, [] { Hub::ChangeScreen(ScreenType::EventPopup); });
        for (size_t i = 0; i < difficultyButtons.size(); i++)
            Listen(difficultyButtons[i]->onClick, [this, i] { Choose(DifficultyAt(i)); });
    }
    void Choose(EventDifficulty difficulty) {
        const ActiveEventInstance* event = current->event;
        // The event may have changed while the screen was open, so it is checked again before
        // anything is stored.
        if (!event || event->Category != EventCategory::Weekend) return Hub::ChangeScreen(ScreenType::Idle);
        auto difficulties = Model::EventDifficultiesData::Load();
        // `WeekendContent::Factor` reads this value to scale the rewards.
        difficulties.selectedEventDifficulty = difficulty;
        difficulties.dictionary[event->EventType].register_ = true;
        // Saved before the weekend is built, so that code reading the difficulty from then on
        // finds the new choice.
        SaveSystem::Save(Model::EventDifficultiesData::key, difficulties);
        Hub::WeekendEventLoaded = true;
        Hub::BuildWeekendEvent();
    }
    Inject<CurrentEvent> current{this};
};
REGISTER(WeekendDifficultyPopup)

}  // namespace Events::UI
