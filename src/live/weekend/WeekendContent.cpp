/*
 * Fills the popup of a weekend event with a leaderboard, the list of challenges and the footer
 * buttons; the leaderboard can also stand on a screen of its own. The parts don't know each other:
 * each loads the saved record when it shows itself, and the leaderboard and the list do so again
 * at every quest progress while the event is on. Entering goes through the footer, which takes up
 * the cars, notes the first start and then either asks for a difficulty or builds the event.
 */
#include <algorithm>

#include "assets/PooledItems.h"
#include "core/data/events/WeekendEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/looks/CountryFlagSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QXButton.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/screens/IInitializable.h"
#include "core/util/EnumFormatter.h"
#include "core/util/FormatTime.h"
#include "core/vocabulary/Screens.h"
#include "live/EventPopup.h"
#include "live/EventRecords.h"
#include "live/Leaderboard.h"
#include "live/LeaderboardView.h"
#include "live/weekend/WeekendCars.h"
#include "live/weekend/WeekendItem.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using QuestSystem::QuestEventManager;
using Utilities::EnumFormatter;

namespace Events::UI {

/// A part of the popup that shows what the player has reached at the weekend.
class WeekendPart : public EventContent {
protected:
    // A part that overrides this has to call it to be redrawn on progress, as WeekendLeaderboard
    // does.
    void OnEnabled() override {
        Listen(QuestEventManager::EventProgressUpdated, [this] {
            if (IsStillOn()) Show();
        });
    }
    // Loads afresh at each call, since WeekendChallengeObserver and the other parts write to the
    // same record.
    WeekendEventSerializedData Load() const {
        return SaveSystem::Load<WeekendEventSerializedData>(Event().UniqueKey);
    }
};

/// Who else is there. The popup shows it beside the country, a screen of its own has more room.
class WeekendLeaderboard final : public WeekendPart, public Interfaces::IInitializable {
public:
    Ref<LeaderboardView> leaderboardView;
    // Of the popup:
    Ref<Image> regionImage, carImage;
    // Set only where a button leads on to the screen. Like the other references of just one place,
    // it is checked before use.
    Ref<Button> openButton;
    // Of the screen:
    Ref<Label> descriptionText;
    std::string descriptionFormat;  // {0} is the country
    FIELDS(leaderboardView, regionImage, carImage, openButton, descriptionText, descriptionFormat)

    /// For the screen. The popup opens its parts itself.
    void Initialize() override {
        // The screen may be initialized without an event or during one of another category; then
        // nothing is opened.
        if (current->event && current->event->Category == EventCategory::Weekend) Open(*current->event);
    }

private:
    void OnEnabled() override {
        WeekendPart::OnEnabled();
        if (openButton)
            Listen(openButton->onClick, [] { Hub::ChangeScreen(ScreenType::EventWeekendLeaderboard); });
    }

    // Brings the standings in the record up to date and saves them, then filters and sorts a copy
    // for the view.
    void Show() override {
        if (regionImage)
            regionImage->SetSprite(WeekendEvent::Find(Event().EventType)->look.eventPassCardSprite);
        const LevelList cars = levelDatabase->GetLevelDataListByEventType(Event().EventType);
        // The first car stands for the country. Without the check, front() on an empty list would
        // be undefined.
        if (carImage && !cars.empty())
            carImage->SetSprite(carSpriteHolder->GetCarSprite(cars.front()->CarType));
        if (descriptionText)
            descriptionText->SetText(
                Text::Format(descriptionFormat, EnumFormatter::FormatEnum(Event().EventType)));
        WeekendEventSerializedData data = Load();
        const Leaderboard leaderboard(*random, *names, CountryFlagSO::Instance());
        // At least 1, because the scores are divided by it below and a weekend without challenges
        // would give 0.
        const double goal = std::max(1, data.GetTotalChallengeCount());
        leaderboard.Update(data.LeaderboardData, Event(), Leaderboard::OfWeekend(),
                           data.CompletedChallengeCount(), goal);
        // Update works on the loaded record, so what it has changed there would be lost without
        // this.
        SaveSystem::Save(Event().UniqueKey, data);
        const float now = Event().GetRelativeEventProgress();
        // A copy, since the bots taken out below have to stay in the saved record, where they are
        // needed once their time comes.
        std::vector<Model::LeaderboardEntry> entries = data.LeaderboardData.entries;
        // A bot shows up when the event has got as far as its joinProgress: at 0.5 one with 0.7 is
        // still hidden and one with 0.5 is there. The player is kept in any case.
        std::erase_if(entries, [now](const auto& entry) { return entry.isBot && entry.joinProgress > now; });
        // Whoever is complete comes first, the shortest time on top. Two that are both incomplete
        // count as equal, and the stable sort leaves them in the order of the record.
        std::ranges::stable_sort(entries, [](const auto& a, const auto& b) {
            if (a.IsComplete() != b.IsComplete()) return a.IsComplete();
            return a.IsComplete() && a.CompleteTimeSpan() < b.CompleteTimeSpan();
        });
        // The score counts challenges: 3 of a goal of 8 are shown as 37.5 percent, with two
        // decimals. More than the goal stays at 100, and who is complete gets the time needed on a
        // second line.
        leaderboardView->Show(entries, [goal](const Model::LeaderboardEntry& entry, int) {
            std::string score = Text::FormatLocal("{0:F2}%", std::min(100.0, entry.score / goal * 100));
            if (entry.IsComplete()) score += "\n" + Utilities::FormatTime(entry.CompleteTimeSpan());
            return LeaderboardView::Texts{std::move(score), {}};
        });
    }

    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<BotNamesContainer> names{this};
    Inject<Random> random{this};
};
REGISTER(WeekendLeaderboard)

/// What there is to do, and what it gives.
class WeekendContent final : public WeekendPart {
public:
    Ref<SceneObject> contentRoot;
    Ref<Label> progressText;
    Ref<Image> footerLineImage;
    FIELDS(contentRoot, progressText, footerLineImage)

private:
    void Show() override {
        const WeekendEventSerializedData data = Load();
        progressText->SetText(
            Text::Format("{0} / {1}", data.CompletedChallengeCount(), data.GetTotalChallengeCount()));
        footerLineImage->SetSprite(WeekendEvent::Find(Event().EventType)->look.footerLineSprite);
        // The items of the last call go back to the pool first, or each redraw would add the whole
        // list once more.
        items.Release();
        for (const WeekendEventData& challenge : data.WeekendEventPool.SelectedRecords)
            items.Add(*contentRoot).Initialize(challenge, Event().EventType, data.IsPassActive);
    }
    PooledItems<WeekendItem> items{"WeekendItem"};
};
REGISTER(WeekendContent)

/// The way there and back, and the pass.
class WeekendFooter final : public WeekendPart {
public:
    Ref<Button> enterButton, exitButton;
    Ref<QXButton> passButton;
    Ref<Label> passText;
    FIELDS(enterButton, exitButton, passButton, passText)

private:
    void OnEnabled() override {
        Listen(enterButton->onClick, &WeekendFooter::Enter);
        Listen(exitButton->onClick, [] {
            // Cleared before the call, so that whatever leaving sets off already reads that no
            // weekend is loaded.
            Hub::WeekendEventLoaded = false;
            Hub::ExitWeekendEvent();
        });
        Listen(passButton->onClick, [] { Hub::ChangeScreen(ScreenType::EventBuyPass); });
    }

    void Show() override {
        const bool hasPass = Load().IsPassActive;
        // The two flags are opposites, so one of the buttons shows at a time.
        enterButton->Object().SetActive(!Hub::WeekendEventLoaded);
        exitButton->Object().SetActive(Hub::WeekendEventLoaded);
        passButton->SetInteractable(!hasPass);
        passButton->buttonType = WeekendEvent::Find(Event().EventType)->popupPassButton;
        passText->SetText(hasPass ? "PASS ACTIVE" : "EVENT PASS");
    }

    // Takes the player into the event, or to the difficulty popup, which then loads the event
    // itself. The cars are taken up in both cases, before the choice is made.
    void Enter() {
        // The event may have ended while the popup stood open.
        if (!IsStillOn()) return Hub::ChangeScreen(ScreenType::Idle);
        // Not before the player comes: a wrong date may announce the next weekend while the last one runs.
        cars->TakeUp(Event());
        WeekendEventSerializedData data = Load();
        // exchange sets the flag and gives its old value, so the block runs at the first entry
        // only. WeekendCars reads the same flag to tell whether a weekend has begun, so it has to
        // be saved.
        if (!std::exchange(data.IsEventStartedBefore, true)) {
            SaveSystem::Save(Event().UniqueKey, data);
            // Both parameters are shared with the rest of the game. They name the event's car and
            // place just for the two tracking calls and are put back afterwards.
            const int carAtHome = carID->Value();
            carID->SetValue(currentEventCarId->Value());
            gamePlace->SetValue(WeekendEvent::Find(Event().EventType)->place);
            PipwhistleAPI::TrackEvent("eventStart");
            PipwhistleAPI::TrackEvent("carUnl");
            carID->SetValue(carAtHome);  // where he may still stay
            gamePlace->SetValue("idle");
        }
        const Model::EventDifficultiesData difficulties = Model::EventDifficultiesData::Load();
        // Asks only while there is something left to complete, no choice is registered for the
        // country, and Normal has been completed there. Who comes for the first time therefore
        // goes straight in.
        if (!data.AllChallengeCompleted() && !difficulties.dictionary.Get(Event().EventType).register_ &&
            difficulties.IsDifficultyCompleted(Event().EventType, EventDifficulty::Normal))
            return Hub::ChangeScreen(ScreenType::EventWeekendDifficulty);
        // Set before building, so that code run by the call already finds the weekend marked as
        // loaded.
        Hub::WeekendEventLoaded = true;
        Hub::BuildWeekendEvent();
    }

    Inject<WeekendCars> cars{this};
    Inject<GenericParameter<int>> currentEventCarId{this, "CurrentEventCarId"};
    Inject<GenericParameter<int>> carID{this, "carID"};
    Inject<GenericParameter<std::string>> gamePlace{this, "gamePlace"};
};
REGISTER(WeekendFooter)

}  // namespace Events::UI
