/*
 * Plays the game through its tutorials and checks, by the event hub and the objects in the scene,
 * which lessons complete, which open their button and which start a chat. The fixture first brings
 * the game to the road, then notes completions in a vector shared by the whole file. A test sets
 * parameters or raises a hub event, lets game time pass with Play, and only then looks, since the
 * tutorials need that time to react. State such as completed lessons carries over from one step of
 * a test to the next, so the order of steps and table rows matters.
 */
#include "GameTest.h"
#include "Tuning.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/RectTransform.h"
#include "tutorials/ButtonTutorial.h"
#include "tutorials/TutorialDataSO.h"

namespace Hub = Managers::EventManager;
using Tutorial::Scriptables::TutorialActionType;
using Tutorial::Scriptables::TutorialDataSO;
using enum TutorialActionType;

namespace {

// Outlives the fixture and isn't emptied by it, so a test that compares it has to clear it first.
std::vector<TutorialType> completed;
void NoteCompleted(TutorialDataSO* data) { completed.push_back(data->TutorialType); }

struct TutorialTest : GameTest {
    TutorialTest() {
        PlayToTheRoad();
        Play(0.5);
        // Added after the start has been played, so lessons that complete on the way to the road
        // aren't noted.
        Hub::OnTutorialCompleted.Add(NoteCompleted);
    }
    ~TutorialTest() override { Hub::OnTutorialCompleted.Remove(NoteCompleted); }

    static void SetInt(const char* parameter, int value) {
        // The result of Find is used unchecked: the name must belong to a registered int
        // parameter.
        Container::Root().Find<GenericParameter<int>>(parameter)->SetValue(value);
    }
    /// A button on the idle screen, with a tutorial that doesn't wake before `prepare` has set it up.
    template <class T, class Prepare>
    static Button& AddButton(const Prepare& prepare) {
        // The object stays in the scene after the call. Tests that add several in a loop destroy
        // them themselves, or an earlier button would still be there for the next case.
        SceneObject& object = SceneObject::New("TestButton", &Find("Idle/Panel"));
        RectTransform::On(object).SetAnchoredPosition({0, 300});  // not on the road
        object.SetActive(false);
        auto& button = object.AddComponent<Button>();
        auto& tutorial = object.AddComponent<T>();
        tutorial.TargetButton = &button;
        prepare(tutorial);
        object.SetActive(true);
        return button;
    }
    /// Taps whatever the chat waits for, until it is over.
    void TapThroughChat(const std::vector<Ref<Button>>& buttons) {
        // At most 40 rounds of half a second, 20 seconds of waiting: a chat that hangs ends the
        // loop and fails the caller's expectations instead of blocking the run.
        for (int i = 0; i < 40 && Hub::IsTutorialRunning; i++) {
            Play(0.5);
            if (const SceneObject* next = World::FindObject("TutorialScreen/Box/Next")) Taps::Press(*next);
            // Asked for anew in each round and after the tap on Next, as that tap may have moved
            // the chat on to another button.
            const BaseTutorial* active = Hub::GetActiveTutorial();
            for (const Ref<Button>& button : buttons) {
                if (active && active->TargetButton == button) Taps::Press(*button);
            }
        }
    }
};

TEST_F(TutorialTest, EveryKindOfChatCompletesOnce) {
    // One action per message. The empty list is a case too: a chat with nothing to say must still
    // complete.
    const std::vector<TutorialActionType> chats[] = {
        {},
        {None, None},
        {None, AutoProceed, None},
        {HighlightWithGuide},
        {Highlight, None},
        {HighlightWithGuide, Highlight},
        {None, HighlightWithoutForce},
    };
    const auto data = Assets::Load<TutorialDataSO>("tutorials/CompleteCar");
    for (const auto& actions : chats) {
        // The second pass leaves out the buttons that the highlights ask for; the chat must get to
        // its end all the same.
        for (const bool hasButtons : {true, false}) {
            SCOPED_TRACE(testing::PrintToString(actions) + (hasButtons ? "" : " without its buttons"));
            // The loaded asset itself is changed, so the completion left by the previous run is
            // reset along with the actions and messages.
            data->MessageActions = actions;
            data->TutorialMessages.assign(actions.size(), "Hello");
            data->IsCompleted = false;
            completed.clear();
            std::vector<Ref<Button>> buttons;
            // ButtonID is the index of the step that highlights it: {None, HighlightWithoutForce}
            // gets one button with ID 1, {HighlightWithGuide, Highlight} gets two, with 0 and 1.
            for (size_t step = 0; hasButtons && step < actions.size(); step++) {
                if (actions[step] == None || actions[step] == AutoProceed) continue;
                buttons.emplace_back(&AddButton<BaseTutorial>([&](BaseTutorial& tutorial) {
                    tutorial.TutorialType = TutorialType::CompleteCar;
                    tutorial.ButtonID = static_cast<int>(step);
                }));
            }
            Play(0.1);
            Hub::TriggerTutorial(TutorialType::CompleteCar);
            TapThroughChat(buttons);
            Play(0.5);
            // Compares the whole list, so a second completion fails just as a missing one does.
            EXPECT_EQ(completed, std::vector{TutorialType::CompleteCar});
            EXPECT_FALSE(World::FindObject("TutorialScreen"));
            for (Button* button : buttons) World::DestroyNow(&button->Object());
        }
    }
}

TEST_F(TutorialTest, ASecondTutorialFollowsTheFirst) {
    completed.clear();
    // No time passes between the two triggers, so the second has to wait its turn. TapThroughChat
    // stops as soon as no tutorial runs, so the second must also follow without a gap.
    Hub::TriggerTutorial(TutorialType::CompleteCar_B);
    Hub::TriggerTutorial(TutorialType::RivalRaceButton);
    TapThroughChat({Find("Idle/Panel/RivalButton").GetComponent<Button>()});
    EXPECT_EQ(completed, (std::vector{TutorialType::CompleteCar_B, TutorialType::RivalRaceButton}));
}

TEST_F(TutorialTest, ButtonsOpenWhenTheirTimeHasCome) {
    // Waits: no chat, not completed, button locked. Opens: completed without a chat, button
    // usable. Chats: a chat runs, and until it is over the button stays locked.
    enum Result { Waits, Opens, Chats };
    using enum ButtonTutorialRule;
    for (const auto lesson : {TutorialType::FirstTuning, TutorialType::FirstUpgrade})
        Hub::CompleteSpesificTutorial(lesson);
    // Rows build on each other. RivalRaceButton waits at 4 upgrades until the row after it has
    // completed SpecialEventButton; later the same 4 upgrades start its chat. The last row expects
    // that chat to be gone once its button is destroyed.
    const struct {
        ButtonTutorialRule rule;
        TutorialType type;
        int level;  // from the one at which it begins
        int upgrades;
        Result result;
    } cases[] = {
        {RaceButton, TutorialType::RaceButton, -1, 90, Waits},
        {RaceButton, TutorialType::RaceButton, 0, 29, Waits},
        {RaceButton, TutorialType::RaceButton, 0, 30, Opens},
        {SevenDaysButton, TutorialType::SevenDayChallenge, 0, 54, Waits},
        {SevenDaysButton, TutorialType::SevenDayChallenge, 0, 55, Opens},
        {EventsButton, TutorialType::EventsButton, 0, 59, Waits},
        {EventsButton, TutorialType::EventsButton, 0, 60, Opens},
        {CardUpgradeButton, TutorialType::CardUpgradeButton, 0, 3, Opens},
        {RivalRaceButton, TutorialType::RivalRaceButton, 0, 4, Waits},  // special events come first
        {SpecialEventsButton, TutorialType::SpecialEventButton, 0, 3, Opens},
        {RivalRaceButton, TutorialType::RivalRaceButton, 0, 3, Waits},  // he drives his new car first
        {RivalRaceButton, TutorialType::RivalRaceButton, 0, 4, Chats},
        {DungeonButton, TutorialType::DungeonButton, 1, 3, Opens},
    };
    // The scene's own buttons for these lessons could complete them or start their chats in place
    // of the test's button.
    for (const char* own : {"Idle/Panel/SpecialEvents", "Idle/Panel/RivalButton"})
        World::DestroyNow(&Find(own));
    const auto& conditions = *Container::Root().Find<Interfaces::ITutorialConditionProvider>();
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message()
                     << NameOf(each.rule) << ", level " << each.level << ", upgrades " << each.upgrades);
        // Levels count from the provider's own threshold: were it 10, a row with -1 would set 9,
        // just too early.
        SetInt("CurrentLevelID", conditions.GetTutorialConditionValue(each.type) + each.level);
        // Stored two lower than the row says: the limit of 30 writes 28, and 29 writes 27.
        SetInt("StaminaUpgradeLevel", each.upgrades - 2);
        Button& button = AddButton<ButtonTutorial>([&](ButtonTutorial& tutorial) {
            tutorial.TutorialType = each.type;
            tutorial.rule = each.rule;
            tutorial.LockOnWait = each.rule != DungeonButton;
        });
        Play(0.5);
        EXPECT_EQ(Hub::IsTutorialRunning, each.result == Chats);
        EXPECT_EQ(Hub::IsTutorialCompleted(each.type), each.result == Opens);
        EXPECT_EQ(button.IsInteractable(), each.result == Opens);
        World::DestroyNow(&button.Object());
    }
}

// Brings the first car to the moment after its last tuning step. No time is played after that, so
// a test can still change the state before the praise appears.
struct FirstCompleteCar : TutorialTest {
    FirstCompleteCar() {
        for (const auto type : {TutorialType::FirstUpgrade, TutorialType::FirstTuning})
            Hub::CompleteSpesificTutorial(type);
        Play(3);
        // The checks here and below show that neither waiting nor the finished tuning alone brings
        // the praise before the last action is reported.
        EXPECT_FALSE(IsPraising());
        SetInt("StaminaUpgradeLevel", 9);
        Hub::OnPanelChanged(PanelType::Tuning);
        CompleteTuning();
        Play(3);
        EXPECT_FALSE(IsPraising());
        Hub::TuningActionCompleted();  // the last step shows the way on
    }
    static bool IsPraising() {
        const SceneObject* text = World::FindObject("TutorialScreen/Box/Text");
        // No text object means no chat, which counts as not praising.
        return text && text->GetComponentInChildren<Label>()->Text().starts_with("Every part is in place");
    }
};

TEST_F(FirstCompleteCar, IsPraisedByTheGuideWhoShowsTheWayToTheNext) {
    Play(3);
    EXPECT_TRUE(IsPraising());
    EXPECT_TRUE(Taps::Press("Idle/Panel/TuningButton/NextCar"));
    Play(2);
    EXPECT_TRUE(Hub::IsTutorialCompleted(TutorialType::CompleteCar_B));
    EXPECT_TRUE(Hub::IsGarageOpened);
}

TEST_F(FirstCompleteCar, IsNotPraisedOnceThePlayerDrivesTheNext) {
    // Too short for the praise to appear, so the change of car comes first. The lesson then counts
    // as completed and can't turn up later.
    Play(0.1);
    SetInt("CurrentLevelID", 2);
    Play(3);
    EXPECT_FALSE(IsPraising());
    EXPECT_TRUE(Hub::IsTutorialCompleted(TutorialType::CompleteCar_B));
}

TEST_F(FirstCompleteCar, IsNotPraisedWhileThePlayerDrivesTheRaceCar) {
    // Unlike a change of car, this merely postpones the praise: it appears within three seconds of
    // the flag being cleared.
    Hub::FormulaActive = true;
    Play(3);
    EXPECT_FALSE(IsPraising());
    Hub::FormulaActive = false;
    Play(3);
    EXPECT_TRUE(IsPraising());
}

TEST_F(TutorialTest, NoHandPointsAtWhatThePlayerKnows) {
    Hub::CompleteSpesificTutorial(TutorialType::FirstTuning);
    // Starts again with the lesson already completed, so the button is set up in that knowledge.
    Restart();
    PlayToTheRoad();
    Play(0.5);
    // Guards the next line, which would also pass if the whole Open object were missing.
    EXPECT_TRUE(World::FindObject("Idle/Panel/TuningButton/Open"));
    EXPECT_FALSE(World::FindObject("Idle/Panel/TuningButton/Open/Pointer"));
}

/// Who plays a minute at a time may not drive for twenty seconds before he leaves again.
TEST_F(TutorialTest, WhoHasOpenedHisFirstChestIsShownTheClothesBeforeHeDrivesOn) {
    for (const auto lesson :
         {TutorialType::FirstTuning, TutorialType::FirstUpgrade, TutorialType::InventoryChestOpenButton})
        Hub::CompleteSpesificTutorial(lesson);
    Hub::ChangeScreen(ScreenType::Idle);  // as the chest's screen does when it closes
    Play(3);
    EXPECT_TRUE(TextOf("TutorialScreen/Box/Text").starts_with("New clothes"));
}

TEST_F(TutorialTest, WhoHadTheBookAndTheDungeonBeforeTheirLessonsKeepsThem) {
    const struct {
        int car;
        bool hasBook, hasDungeon;
    } cases[] = {{5, false, false}, {6, true, false}, {8, true, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.car);
        SetInt("ReachedMaxLevelID", each.car);
        // Saved before the restart, so that the game comes up with this car. With the entry below
        // deleted, the start has to judge by the car which lessons are already known.
        Managers::SaveSystem::SaveCommonParameterAssets();
        Managers::SaveSystem::Delete("tutorial_known_lessons");
        // The second start must repeat the first one's answer. With car 5 both lessons stay open
        // even after the value rises to 9, though a first start at 8 would have granted both.
        for (const bool isAgain : {false, true}) {
            Restart();
            PlayToTheRoad();
            EXPECT_EQ(Hub::IsTutorialCompleted(TutorialType::CollectionBookButton), each.hasBook);
            EXPECT_EQ(Hub::IsTutorialCompleted(TutorialType::DungeonButton), each.hasDungeon);
            if (!isAgain) SetInt("ReachedMaxLevelID", 9);  // later cars bring their lessons as usual
        }
    }
}

TEST_F(TutorialTest, ANewCarTellsWhatItUnlocks) {
    const auto& conditions = *Container::Root().Find<Interfaces::ITutorialConditionProvider>();
    const auto autopilot = conditions.GetCurrentLevelFeatures(
        conditions.GetTutorialConditionValue(TutorialType::AutoPilotButton));
    const auto hats = conditions.GetCurrentLevelFeatures(
        conditions.GetDriverTabConditionValue(InventorySystem::ItemType::HatTab));
    // Asserted, not expected, because the lines below read element 0.
    ASSERT_EQ(autopilot.size(), 1);
    ASSERT_EQ(hats.size(), 1);
    EXPECT_TRUE(conditions.GetTutorialSprite(autopilot[0].tutorial.value()));
    EXPECT_TRUE(conditions.GetDriverTabSprite(hats[0].driverTab.value()));
}

TEST_F(TutorialTest, AButtonThatIsToComeNeverShowsBefore) {
    const Button& button = AddButton<BaseTutorial>([](BaseTutorial& tutorial) {
        tutorial.TutorialType = TutorialType::DungeonButton;
        tutorial.HideOnWait = true;
    });
    // The first step is a single frame at 60 per second, to catch a button that flashes up before
    // its tutorial hides it; the second shows that it stays hidden.
    for (const double seconds : {1.0 / 60, 1.0}) {
        Play(seconds);
        EXPECT_EQ(button.GetComponent<CanvasGroup>()->Alpha(), 0);
    }
}

}  // namespace
