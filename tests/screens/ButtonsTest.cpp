/*
 * Builds small screens from JSON, presses their buttons and checks the event hub, the hints and
 * which objects are visible. Show puts the buttons in front of the running game, so the tests use
 * the real input path and the components react as they would on shipped screens. State on the hub,
 * such as the active race car, is set before the press that depends on it.
 */
#include "GameTest.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/OpenScreens.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/ContentReader.h"
#include "platform/ui/CanvasGroup.h"

namespace Hub = Managers::EventManager;

namespace {

struct ScreenButtonsTest : GameTest {
    // The game has to be on the road first, since the hints and popups the tests look at belong to
    // it.
    ScreenButtonsTest() { PlayToTheRoad(); }

    /// On a screen of its own, "Test", in front of all others.
    static void Show(const std::string& children) {
        // Takes one or more JSON objects separated by commas, without brackets, as they are pasted
        // into the children array. The finished screen is woken last, once its whole tree exists.
        ContentReader reader("test");
        SceneObject& screen = reader.BuildObject(
            Json::Parse(
                R"({ "name": "Test", "components": [{ "type": "Canvas", "sortingOrder": 200 }], "children": [)" +
                children + "]}"),
            World::ActiveScene());
        reader.Report();
        World::Wake({&screen});
    }
    // Returns the texts of the hints that exist at this moment, so its size also tells how many
    // haven't yet gone.
    static std::vector<std::string> Hints() {
        std::vector<std::string> hints;
        for (const Label* label : Find("Managers/Hints").GetComponentsInChildren<Label>())
            hints.push_back(label->Text());
        return hints;
    }
};

TEST_F(ScreenButtonsTest, OpenAScreenUnlessTheRaceCarIsOut) {
    // The second button sits 300 higher, so the two don't cover each other and each press reaches
    // the one it names.
    Show(
        R"({ "name": "Gold", "components": [{ "type": "Button" }, { "type": "ScreenOpener", "targetScreen": "GoldPopup" }] },
            { "name": "Dungeon", "components": [
                { "type": "RectTransform", "anchoredPosition": [0, 300] },
                { "type": "Button" }, { "type": "ScreenOpener", "targetScreen": "DungeonMenu" }] })");
    Hub::FormulaActive = true;
    EXPECT_TRUE(Taps::Press("Test/Dungeon"));
    // The press itself succeeds, but the active race car keeps this screen shut and gives a hint
    // instead. The gold popup opens under the same condition.
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
    EXPECT_EQ(Hints(), std::vector<std::string>{"RACE CAR ACTIVE!"});
    EXPECT_TRUE(Taps::Press("Test/Gold"));
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::GoldPopup);
    Play(0.3);
    EXPECT_TRUE(Taps::Press("GoldPopup/Panel/Close"));
    EXPECT_FALSE(World::FindObject("GoldPopup"));
    EXPECT_TRUE(World::FindObject("Idle"));
}

TEST_F(ScreenButtonsTest, ALockedOneTellsItsCar) {
    Show(R"({ "name": "Rival", "components": [{ "type": "Button" },
              { "type": "LockedButton", "button": ".", "overrideMessage": true, "tutorialType": "RivalRaceButton" }] })");
    EXPECT_TRUE(Taps::Press("Test/Rival"));
    Play(1);
    EXPECT_TRUE(Taps::Press("Test/Rival"));
    EXPECT_EQ(Hints(), (std::vector<std::string>{"UNLOCKS AT CAR 4", "UNLOCKS AT CAR 4"}));
    // The first hint is now 3.6 seconds old and the second 2.6, and just one is left. A hint
    // therefore lasts somewhere between the two, and another second ends the other.
    Play(2.6);
    EXPECT_EQ(Hints().size(), 1);
    Play(1);
    EXPECT_TRUE(Hints().empty());
}

TEST_F(ScreenButtonsTest, APanelButtonOpensAndClosesItsPanel) {
    // The third object ties the other two together by name: one button opens the panel, the other
    // closes it.
    Show(R"({ "name": "Open", "components": [{ "type": "QXButton" }] },
            { "name": "Close", "components": [{ "type": "QXButton" }] },
            { "name": "Tuning", "components": [{ "type": "PanelButton", "activePanelType": "Tuning",
              "panelActivateButton": "Open", "panelDeactivateButton": "Close" }] })");
    Play(0.1);
    EXPECT_TRUE(Taps::Press("Test/Open"));
    EXPECT_EQ(Hub::CurrentPanelType, PanelType::Tuning);
    Play(0.3);  // a second tap on the same spot isn't meant for what it has brought
    EXPECT_TRUE(Taps::Press("Test/Close"));
    // Closing goes back to the Upgrade panel, not to none, and shows the opening button again.
    EXPECT_EQ(Hub::CurrentPanelType, PanelType::Upgrade);
    EXPECT_TRUE(World::FindObject("Test/Open"));
    EXPECT_FALSE(World::FindObject("Test/Close"));
}

}  // namespace
