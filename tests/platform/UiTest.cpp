/*
 * Builds small scenes of widgets on a canvas, feeds them touches, mouse presses, keys and typed
 * text, lets frames run, and checks what was clicked, where rectangles ended up and what was
 * drawn. Input reaches the widgets in the next frame, so a test goes from setting up to Input or
 * Taps, then to Frame::Run, then to its expectations. The fixture owns one screen canvas, and
 * places given to its helpers count from the middle of that screen with y going up. Counter stands
 * in for the game's own click handlers. Screen size and pointers belong to static classes rather
 * than to the fixture, so a test that changes the screen sets it back to 1080 by 1920.
 */
#include <gtest/gtest.h>
#include <imgui.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <stdexcept>

#include "platform/app/Frame.h"
#include "platform/assets/ContentReader.h"
#include "platform/data/Registry.h"
#include "platform/drawing/CameraView.h"
#include "platform/drawing/Fonts.h"
#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/ui/AutoWidgets.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Fitters.h"
#include "platform/ui/GuiPanel.h"
#include "platform/ui/Image.h"
#include "platform/ui/InputField.h"
#include "platform/ui/Label.h"
#include "platform/ui/LayoutElement.h"
#include "platform/ui/LayoutGroups.h"
#include "platform/ui/Pointers.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/ScrollView.h"
#include "platform/ui/Slider.h"
#include "platform/ui/Taps.h"
#include "platform/ui/Toggle.h"
#include "platform/ui/TouchFile.h"
#include "platform/ui/Ui.h"
#include "platform/ui/VisibleRows.h"

namespace {

/// Counts the clicks of one button.
class Counter : public Component {
public:
    int clicks = 0;
    // Starts as an empty lambda rather than an empty std::function, because OnClick calls it
    // without asking and an empty function would throw.
    std::function<void()> also = [] {};

private:
    // Takes the Button from the same object without a null check, so the button has to be added
    // before the counter.
    void OnEnabled() override { Listen(GetComponent<Button>()->onClick, &Counter::OnClick); }
    void OnClick() {
        // The count goes up first: the handler may destroy the button together with this counter,
        // as one test does, and nothing here touches the counter after that.
        clicks++;
        also();
    }
};

/// Fails to place its children as often as it is told.
class BrokenGroup : public LayoutPart {
public:
    BrokenGroup() : LayoutPart(Rank::Group) {}
    int failures = 1;

private:
    void Arrange(int) override {
        // With the default of 1 the first call throws and later ones pass, as the value is
        // compared before it is lowered.
        if (failures-- > 0) throw std::runtime_error("no room");
    }
};

// googletest builds a new fixture for each test. The canvas is declared after the screen because
// members are initialised in order and it is added to that object.
class UiTest : public testing::Test {
protected:
    SceneObject& screen = SceneObject::New("Screen");
    Canvas& canvas = screen.AddComponent<Canvas>();

    // Makes an object with a rectangle first and the widget second, so the widget finds its size
    // and place when it is added. Without a parent it hangs on the screen. The anchors stay in the
    // middle, so a position of {0, 0} puts the widget's centre on the parent's centre.
    template <class T = Image>
    T& Add(const char* name, glm::vec2 at, glm::vec2 size, SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::New(name, parent ? parent : &screen);
        auto& rect = object.AddComponent<RectTransform>();
        rect.SetSizeDelta(size);
        rect.SetAnchoredPosition(at);
        return object.AddComponent<T>();
    }
    // Buttons made here are 200 by 100, so they reach 100 to either side and 50 up and down from
    // the given place. Many of the tap offsets further down count on that.
    Counter& AddButton(const char* name, glm::vec2 at, SceneObject* parent = nullptr) {
        return Add<Button>(name, at, {200, 100}, parent).template AddComponent<Counter>();
    }
    // Dereferences the result at once, so it is only for components whose object has a
    // RectTransform.
    static RectTransform& RectOf(const Component& component) {
        return *RectTransform::Of(component.Object());
    }

    // An error logged during a test makes it fail even if its own expectations hold. Tests that
    // provoke errors catch them with a LogCapture.
    void TearDown() override { EXPECT_EQ(Log::ErrorCount(), 0); }
};

// Half of 1080 by 1920. It is a place in pixels, and equals the same place in canvas units only
// while the canvas scale is 1.
constexpr glm::vec2 middle{540, 960};  // of the screen

TEST_F(UiTest, RectanglesKeepToTheirAnchors) {
    Input::SetScreen({540, 1200});
    Frame::Run(0.01);
    // The scale is the smaller of width / 1080 and height / 1920. Here that is min(0.5, 0.625) =
    // 0.5, so 540 by 1200 pixels become 1080 by 2400 units.
    EXPECT_EQ(RectOf(canvas).Size(), glm::vec2(1080, 2400));

    RectTransform& bar = RectOf(Add("bar", {0, 0}, {0, 0}));
    bar.SetAnchors({0, 1}, {1, 1});
    bar.SetPivot({0.5f, 1});
    // With anchors at both ends the size is added to the distance between them: 1080 - 80 = 1000
    // wide. In height the anchors coincide, so 200 is the height itself.
    bar.SetSizeDelta({-80, 200});
    RectTransform& icon = RectOf(Add("icon", {-50, 0}, {60, 60}, &bar.Object()));
    icon.SetAnchors({1, 0.5f}, {1, 0.5f});
    EXPECT_EQ(bar.Size(), glm::vec2(1000, 200));
    EXPECT_EQ(glm::vec2(bar.Place().Position()), glm::vec2(270, 1200));  // in pixels, half a unit each
    // The bar's right edge is at 1040 units and its middle at 2400 - 100 = 2300. The icon sits 50
    // to the left, at (990, 2300), which is (495, 1150) in pixels.
    EXPECT_EQ(glm::vec2(icon.Place().Position()), glm::vec2(495, 1150));

    Input::SetScreen({1920, 960});  // a computer's window: as high as a phone's, and wider
    Frame::Run(0.01);
    // Now the height decides: min(1920 / 1080, 960 / 1920) = 0.5, so the canvas keeps 1920 units
    // in height and gains width.
    EXPECT_EQ(RectOf(canvas).Size(), glm::vec2(3840, 1920));

    Input::SetScreen({1080, 1920});
    Frame::Run(0.01);
    EXPECT_EQ(glm::vec2(icon.Place().Position()), glm::vec2(990, 1820));

    // Moved by its transform, the anchored position follows.
    icon.Place().SetPosition({500, 1000, 0});
    // The icon's anchor is at (1040, 1820) on this screen, and (500, 1000) minus that gives (-540,
    // -820).
    EXPECT_EQ(icon.AnchoredPosition(), glm::vec2(-540, -820));

    // An object without a rectangle in between changes nothing.
    SceneObject& folder = SceneObject::New("folder", &bar.Object());
    RectTransform& page = RectOf(Add("page", {0, 0}, {0, 0}, &folder));
    page.Fill(10);
    EXPECT_EQ(page.Size(), glm::vec2(980, 180));
    page.Place().SetLocalRotation(glm::angleAxis(glm::radians(90.0f), glm::vec3(0, 0, 1)));
    // Turned by a quarter, the page reaches 90 to the sides and 490 up and down from (540, 1820).
    // A point 200 below the centre is now inside, and one 400 to the left, which the unturned page
    // held, is outside.
    EXPECT_TRUE(page.ContainsPixel({540, 1920 - 300}));
    EXPECT_FALSE(page.ContainsPixel({140, 1820}));
}

// The second argument of SetScreen gives the lower left and upper right corners of the usable
// area. Widgets anchor to that area; a rectangle with coversScreen still fills the whole screen,
// but its children anchor to the usable area again.
TEST_F(UiTest, NothingStandsWhereANotchHidesIt) {
    ContentReader reader("test");
    SceneObject& page = reader.BuildObject(
        Json::Parse(R"({ "components": [{ "type": "Canvas" }], "children": [{ "name": "Ground",
            "components": [{ "type": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0], "coversScreen": true }],
            "children": [{ "name": "Title", "components": [{ "type": "RectTransform", "anchorMin": [0, 1], "anchorMax": [0, 1] }] }] }] })"),
        World::ActiveScene());
    reader.Report();
    World::Wake({&page});
    const RectTransform& ground = *RectTransform::Of(*page.Find("Ground"));
    const RectTransform& title = *RectTransform::Of(*page.Find("Ground/Title"));
    RectTransform& counter = RectOf(Add("counter", {0, 0}, {100, 100}));
    counter.SetAnchors({0, 1}, {0, 1});

    Input::SetScreen({540, 1200});
    Frame::Run(0.01);
    EXPECT_EQ(glm::vec2(counter.Place().Position()), glm::vec2(0, 1200));
    Input::SetScreen({540, 1200}, {{0, 30}, {540, 1140}});
    Frame::Run(0.01);
    // The usable area ends at pixel 1140, so a widget anchored to the top left moves down by 60
    // from 1200.
    EXPECT_EQ(glm::vec2(counter.Place().Position()), glm::vec2(0, 1140));
    EXPECT_EQ(glm::vec2(title.Place().Position()), glm::vec2(0, 1140));
    EXPECT_EQ(ground.Size(), glm::vec2(1080, 2400));

    // On a low screen what is left has to have room for everything.
    Input::SetScreen({1080, 1920}, {{0, 0}, {1080, 1728}});
    Frame::Run(0.01);
    // The scale comes from the usable height: 1728 / 1920 = 0.9, although the width alone would
    // allow 1.
    EXPECT_FLOAT_EQ(canvas.Scale(), 0.9f);
    // Gives the whole screen back, because other tests aim their taps with middle and count on a
    // scale of 1.
    Input::SetScreen({1080, 1920});
}

TEST_F(UiTest, RectanglesMoveWithTheirObjects) {
    RectTransform& bar = RectOf(Add("bar", {0, 860}, {1000, 200}));
    RectTransform& icon = RectOf(Add("icon", {-40, 40}, {60, 60}));
    icon.SetAnchors({1, 0.5f}, {1, 0.5f});
    icon.Object().SetParent(&bar.Object());  // stays where it was
    // Before the change of parent the icon was 40 left of the screen's right edge and 40 above its
    // middle: (1080 - 40, 960 + 40). That place is kept, so the anchored position is worked out
    // anew from the bar's right end at (1040, 1820).
    EXPECT_EQ(glm::vec2(icon.Place().Position()), glm::vec2(1040, 1000));
    EXPECT_EQ(icon.AnchoredPosition(), glm::vec2(0, -820));
    icon.Object().SetParent(&screen, false);  // keeps its anchored position
    // With false the offset (0, -820) is kept and the place changes: from the screen's anchor at
    // (1080, 960) it leads to (1080, 140).
    EXPECT_EQ(glm::vec2(icon.Place().Position()), glm::vec2(1080, 140));

    // A sleeping one takes the place that its transform was given.
    SceneObject& coin = World::NewAsleep("coin", screen.GetScene(), &screen);
    auto* rect = new RectTransform;
    coin.Attach(*rect);
    coin.transform.SetPosition({200, 300, 0});
    // The object is still asleep when its transform is set, so TellMoved comes before Wake to hand
    // the new place to the rectangle. From the centre (540, 960) to (200, 300) is (-340, -660).
    coin.TellMoved();
    World::Wake({&coin});
    EXPECT_EQ(rect->AnchoredPosition(), glm::vec2(-340, -660));

    bar.Object().AddComponent<HorizontalLayoutGroup>();
    RectTransform& first = RectOf(Add("first", {0, 0}, {0, 0}, &bar.Object()));
    RectTransform& second = RectOf(Add("second", {0, 0}, {0, 0}, &bar.Object()));
    Frame::Run(0.01);
    EXPECT_LT(first.AnchoredPosition().x, second.AnchoredPosition().x);
    // The group places its children in the order of siblings, so changing that order is enough to
    // swap them in the next frame.
    first.Object().SetAsLastSibling();
    Frame::Run(0.01);
    EXPECT_GT(first.AnchoredPosition().x, second.AnchoredPosition().x);
    first.Object().SetParent(&screen);
    Frame::Run(0.01);
    // With the first one gone, the second begins at the bar's left edge. An image without a size
    // gets 100 from the group, so its centre is at 50.
    EXPECT_EQ(second.AnchoredPosition().x, 50);
}

// Both buttons lie under the middle of the screen, and the pair says who got the tap: below first,
// above second. The later sibling is in front. The counts are reset as they are read, so each
// expectation stands for one tap.
TEST_F(UiTest, ATapReachesWhatIsInFront) {
    Counter& below = AddButton("below", {0, 0});
    Counter& above = AddButton("above", {50, 0});
    const auto clicks = [&] {
        Frame::RunFor(0.3);  // a tap of its own, not the second of two
        Taps::Tap(middle);
        return std::pair(std::exchange(below.clicks, 0), std::exchange(above.clicks, 0));
    };
    using Pair = std::pair<int, int>;
    EXPECT_EQ(clicks(), Pair(0, 1));
    above.Object().SetSiblingIndex(0);
    EXPECT_EQ(clicks(), Pair(1, 0));
    above.Object().SetAsLastSibling();

    // A button that can't be used still covers; what takes no presses does not.
    above.GetComponent<Button>()->SetInteractable(false);
    EXPECT_EQ(clicks(), Pair(0, 0));
    above.GetComponent<Button>()->SetInteractable(true);
    auto& group = above.AddComponent<CanvasGroup>();
    // A group that is not interactable disables the button inside it but leaves it in the way.
    // Only when it stops blocking raycasts does the tap fall through to the button behind.
    group.SetInteractable(false);
    EXPECT_EQ(clicks(), Pair(0, 0));
    EXPECT_EQ(above.GetComponent<Button>()->State(), SelectionState::Disabled);
    group.SetBlocksRaycasts(false);
    EXPECT_EQ(clicks(), Pair(1, 0));
    World::DestroyNow(&group);
    above.Object().SetActive(false);
    EXPECT_EQ(clicks(), Pair(1, 0));
    above.Object().SetActive(true);

    // A canvas of its own lifts a widget; another covers all.
    auto& lifted = below.AddComponent<Canvas>();
    // A nested canvas alone changes nothing about who is in front. It takes overrideSorting for
    // its sortingOrder to count.
    EXPECT_EQ(clicks(), Pair(0, 1));
    lifted.overrideSorting = true;
    lifted.sortingOrder = 100;
    EXPECT_EQ(clicks(), Pair(1, 0));
    SceneObject& cover = SceneObject::New("cover");
    cover.AddComponent<Canvas>().sortingOrder = 101;
    cover.AddComponent<Image>();
    EXPECT_EQ(clicks(), Pair(0, 0));
    const std::vector<SceneObject*> hits = Ui::Raycast(middle);
    // Raycast lists what lies under the point from front to back: the canvas of order 101, then
    // the one lifted to 100, then the plain button.
    EXPECT_EQ(hits, (std::vector{&cover, &below.Object(), &above.Object()}));
    EXPECT_TRUE(Ui::Raycast({5, 5}).front() == &cover);
}

// The button reaches only 30 from its middle, yet a tap 80 away still clicks it and one 95 away
// does not. Such a reach beyond the edge counts only where the tap meets nothing else that takes
// presses.
TEST_F(UiTest, AThumbBesideASmallButtonMeansIt) {
    Counter& small = Add<Button>("small", {0, 0}, {60, 60}).AddComponent<Counter>();
    const auto taps = [&](glm::vec2 off) {
        Frame::RunFor(0.3);
        Taps::Tap(middle + off);
        return std::exchange(small.clicks, 0);
    };
    EXPECT_EQ(taps({80, 0}), 1);
    EXPECT_EQ(taps({0, -80}), 1);
    EXPECT_EQ(taps({95, 0}), 0);
    small.Place().SetLocalScale(0.5f);  // thumbs don't shrink with it
    // At half scale the edge is at 15, so this tap is 65 beyond it. That was too far at full size
    // (95 - 30), so the reach is not a fixed margin around the drawn edge.
    EXPECT_EQ(taps({80, 0}), 1);
    small.Place().SetLocalScale(1);

    Counter& neighbour = AddButton("neighbour", {150, 0});
    // The neighbour spans 50 to 250 from the middle, so this tap lands on it directly, and a
    // direct hit goes before a near miss.
    EXPECT_EQ(taps({80, 0}), 0);
    EXPECT_EQ(neighbour.clicks, 1);
    // The tap is 15 from the small button's edge and only 5 from the neighbour's, but the small
    // one's middle is nearer: 45 against 105.
    EXPECT_EQ(taps({45, 0}), 1);  // the gap between them belongs to the nearer one

    small.GetComponent<Button>()->SetInteractable(false);
    EXPECT_EQ(taps({0, 80}), 0);
    small.GetComponent<Button>()->SetInteractable(true);
    Add<Image>("panel", {0, 0}, {400, 400});
    // The panel spans 200 to each side and lies in front, so it takes the tap itself and the
    // button behind it gets no help.
    EXPECT_EQ(taps({0, 80}), 0);
    Counter& onThePanel = Add<Button>("onThePanel", {0, 0}, {40, 40}).AddComponent<Counter>();
    EXPECT_EQ(taps({0, 80}), 0);
    // The tap is on the panel but 60 from the edge of the small button in front of it, and that
    // button gets it.
    EXPECT_EQ(onThePanel.clicks, 1);
}

TEST_F(UiTest, AButtonGivesWayToTheFinger) {
    AddButton("button", {0, 0});
    const RectTransform& rect = RectOf(*World::Find<Button>());
    Input::TouchChanged(1, TouchPhase::Began, middle);
    Frame::Run(0.01);
    EXPECT_LT(rect.parts.drawnSize, 1);
    Input::TouchChanged(1, TouchPhase::Ended, middle);
    // Growing back takes time, so the test allows 0.6 seconds before it asks for the exact full
    // size.
    for (int i = 0; i < 60; i++) Frame::Run(0.01);
    EXPECT_EQ(rect.parts.drawnSize, 1);
}

// The sum tells both buttons apart in one number: the ones count the first button, the tens the
// other. So 1 is a click on the first, 0 none at all and 11 one on each.
TEST_F(UiTest, AClickNeedsBothEndsOnOneUsableWidget) {
    Counter& button = AddButton("button", {0, 0});
    Counter& other = AddButton("other", {0, 300});
    const auto touch = [](TouchPhase phase, glm::vec2 at, int finger = 1) {
        Input::TouchChanged(finger, phase, at);
        Frame::Run(0.01);
    };
    const glm::vec2 otherPlace = middle + glm::vec2(0, 300);
    // Presses the first button, makes sure that it is seen as pressed, lets something happen,
    // gives it a frame to be noticed and then lifts the finger at the given end.
    const auto pressed = [&](auto change, glm::vec2 end = middle) {
        touch(TouchPhase::Began, middle);
        EXPECT_EQ(button.GetComponent<Button>()->State(), SelectionState::Pressed);
        change();
        Frame::Run(0.01);
        touch(TouchPhase::Ended, end);
        return std::exchange(button.clicks, 0) + 10 * std::exchange(other.clicks, 0);
    };
    EXPECT_EQ(pressed([] {}), 1);
    EXPECT_EQ(pressed([] {}, otherPlace), 0);
    // Leaving the button and coming back before lifting still clicks. Only where the finger goes
    // up matters, not the way it took.
    EXPECT_EQ(pressed([&] { touch(TouchPhase::Moved, otherPlace), touch(TouchPhase::Moved, middle); }), 1);
    // Out of use in between, it is not clicked, even if it is back by the time the finger goes up.
    SceneObject& object = button.Object();
    Button& widget = *object.GetComponent<Button>();
    EXPECT_EQ(pressed([&] { object.SetActive(false), Frame::Run(0.01), object.SetActive(true); }), 0);
    EXPECT_EQ(pressed([&] { widget.SetEnabled(false), Frame::Run(0.01), widget.SetEnabled(true); }), 0);
    EXPECT_EQ(pressed([&] { widget.SetInteractable(false), Frame::Run(0.01), widget.SetInteractable(true); }),
              0);
    EXPECT_EQ(pressed([&] { object.SetActive(false); }), 0);
    object.SetActive(true);
    // ReleaseAll takes the finger away without a proper end, so the touch that ends afterwards has
    // no press to complete.
    EXPECT_EQ(pressed([] { Input::ReleaseAll(); }), 0);

    // Two fingers, each for itself.
    touch(TouchPhase::Began, middle, 1);
    touch(TouchPhase::Began, otherPlace, 2);
    touch(TouchPhase::Ended, middle, 1);
    touch(TouchPhase::Ended, otherPlace, 2);
    EXPECT_EQ(std::exchange(button.clicks, 0) + 10 * std::exchange(other.clicks, 0), 11);

    // The handler may do away with the button.
    button.also = [&] { World::DestroyNow(&button.Object()); };
    // The Ref turns false once the counter is destroyed, which a plain pointer could not show. The
    // second tap then makes sure that an empty place can be tapped.
    const Ref<Counter> gone = &button;
    Taps::Tap(middle);
    EXPECT_FALSE(gone);
    Taps::Tap(middle);
}

// Open and buy lie at the same place, with buy on a canvas in front. A tap 0.1 seconds after the
// screen changed under the finger is dropped, one after 0.35 seconds counts. Without a change even
// taps 0.07 seconds apart all count.
TEST_F(UiTest, ASecondTapIsNotMeantForWhatTheFirstOneOpenedOrClosed) {
    SceneObject &popup = SceneObject::New("Popup"), &panel = SceneObject::New("Panel");
    for (SceneObject* above : {&panel, &popup}) above->AddComponent<Canvas>().sortingOrder = 10;
    Counter &open = AddButton("open", {0, 0}), &buy = AddButton("buy", {0, 0}, &popup),
            &beside = AddButton("beside", {0, 400}, &panel);
    popup.SetActive(false);
    open.also = [&] { popup.SetActive(true); };
    buy.also = [&] { popup.SetActive(false); };
    const auto tap = [](const Counter& button, double secondsAfterTheLast) {
        // Takes two frames of a sixtieth off the wait to leave room for the press itself, so that
        // the given time runs from one tap to the next.
        Frame::RunFor(secondsAfterTheLast - 2.0 / 60);
        // Press is true as long as the tap could be made, even where the click is then dropped;
        // that is why the count is returned as well.
        EXPECT_TRUE(Taps::Press(button));
        return button.clicks;
    };
    Frame::Run(0.02);
    EXPECT_EQ(tap(open, 1), 1);
    EXPECT_EQ(tap(buy, 0.1), 0) << "it has just come under the finger";
    EXPECT_EQ(tap(buy, 0.35), 1);
    EXPECT_EQ(tap(open, 0.1), 1) << "what was above it has just gone";
    EXPECT_EQ(tap(open, 0.35), 2);

    // From here on nothing opens or closes. The popup is still there from the last tap on open, so
    // buy stays in reach and its count goes on from 1.
    buy.also = open.also = [] {};
    Frame::RunFor(0.3);
    for (int i = 2; i < 6; i++) EXPECT_EQ(tap(buy, 0.07), i) << "quickly, on one screen";
    for (int i = 1; i < 4; i++) {  // two fingers, on two that stay
        EXPECT_EQ(tap(beside, 0.07), i);
        // Buy stood at 5 after the loop above, so these three taps bring it to 6, 7 and 8.
        EXPECT_EQ(tap(buy, 0.07), 5 + i);
    }
}

TEST_F(UiTest, ASecondTapIsDroppedOnlyWhereTheFirstHasBroughtAnotherButton) {
    SceneObject& popup = SceneObject::New("Popup");
    popup.AddComponent<Canvas>().sortingOrder = 10;
    Counter &tuning = AddButton("tuning", {0, 0}), &upgrades = AddButton("upgrades", {0, 0}),
            &open = AddButton("open", {0, 200}), &next = AddButton("next", {0, 400}, &popup);
    for (SceneObject* hidden : {&upgrades.Object(), &popup}) hidden->SetActive(false);
    tuning.also = [&] { tuning.Object().SetActive(false), upgrades.Object().SetActive(true); };
    open.also = [&] { popup.SetActive(true); };
    Frame::RunFor(0.3);
    // The four presses follow one another without a pause. Upgrades appears exactly where tuning
    // was tapped and is skipped; next appears 200 above the tap on open and counts.
    for (const Counter* button : {&tuning, &upgrades, &open, &next}) EXPECT_TRUE(Taps::Press(*button));
    EXPECT_EQ(upgrades.clicks, 0) << "it took the place of the first, on the same screen";
    EXPECT_EQ(next.clicks, 1) << "it has just come, too, but elsewhere";
}

// A button with readFirst has to have been in sight for a while before it takes a click. The time
// starts when it is uncovered, not when it was made, and further taps during the wait do not get
// through.
TEST_F(UiTest, WhatIsReadFirstWaitsForAThumbThatTapsOn) {
    SceneObject& popup = SceneObject::New("Popup");
    popup.AddComponent<Canvas>().sortingOrder = 10;
    Counter &buy = AddButton("buy", {0, 0}), &close = AddButton("close", {0, 0}, &popup);
    buy.GetComponent<Button>()->readFirst = true;
    close.also = [&] { popup.SetActive(false); };
    // Taps the middle the given number of times, 0.1 seconds apart, and returns how many of those
    // buy has counted. The close button may take the first one.
    const auto clicksAfter = [&](int taps) {
        for (int tap = 0; tap < taps; tap++) {
            Taps::Tap(middle);
            Frame::RunFor(0.1);
        }
        return std::exchange(buy.clicks, 0);
    };
    Frame::RunFor(1);
    // The first tap closes the popup, and the next three come about 0.1, 0.2 and 0.3 seconds after
    // buy came into view, which is too soon. After another 0.1 seconds it has been in view for
    // about half a second and counts.
    EXPECT_EQ(clicksAfter(4), 0) << "it was there all the time, but hidden";
    Frame::RunFor(0.1);
    EXPECT_EQ(clicksAfter(3), 3);

    popup.SetActive(true);
    Frame::RunFor(1);
    Taps::Tap(middle);
    Taps::Tap({10, 10});
    EXPECT_EQ(clicksAfter(1), 0) << "the other thumb has tapped meanwhile";
    Frame::RunFor(0.4);
    EXPECT_EQ(clicksAfter(1), 1) << "a tap that came too early costs no more time";

    buy.Object().SetActive(false);
    Frame::RunFor(1);
    buy.Object().SetActive(true);
    EXPECT_EQ(clicksAfter(1), 0) << "it came just before the thumb";
    Frame::RunFor(0.4);
    EXPECT_EQ(clicksAfter(1), 1);

    // The button comes while a finger is held down. With the 0.1 seconds after lifting it has been
    // in view for 0.3 or 0.7 seconds, and only the second is enough. The time counts although the
    // finger was on the screen.
    for (const double sight : {0.2, 0.6}) {
        buy.Object().SetActive(false);
        Input::TouchChanged(1, TouchPhase::Began, middle);  // on the road
        Frame::RunFor(1);
        buy.Object().SetActive(true);
        Frame::RunFor(sight);
        Input::TouchChanged(1, TouchPhase::Ended, middle);
        Frame::RunFor(0.1);
        EXPECT_EQ(clicksAfter(1), sight > 0.5) << "he has driven on for " << sight << " s";
    }

    close.Object().SetActive(false);
    Add("panel", {0, 0}, {200, 100}, &popup);
    popup.SetActive(true);
    // This tap meets the plain image and is only there to be made; the close button is off, so the
    // popup stays until the test hides it.
    clicksAfter(1);
    Frame::RunFor(0.3);
    popup.SetActive(false);
    EXPECT_EQ(clicksAfter(1), 0) << "it lay hidden under what can't be clicked";
}

TEST_F(UiTest, AMouseClicksButIsNoTouch) {
    Counter& button = AddButton("button", {0, 0});
    Input::MouseMoved(middle);
    Frame::Run(0.01);
    EXPECT_EQ(button.GetComponent<Button>()->State(), SelectionState::Highlighted);
    // Down and up between two frames still takes two.
    Input::MouseButton(0, true);
    Input::MouseButton(0, false);
    Frame::Run(0.01);
    // Both events came before the first frame, but the release is held back to the next one.
    // Otherwise a quick click could pass without a frame in which the button is down.
    EXPECT_TRUE(Input::MouseDown() && Input::MouseHeld() && !Input::MouseUp());
    EXPECT_TRUE(Input::Touches().empty());
    Frame::Run(0.01);
    EXPECT_TRUE(Input::MouseUp() && !Input::MouseHeld());
    EXPECT_EQ(button.clicks, 1);

    Input::TouchChanged(7, TouchPhase::Began, {10, 20});
    Input::TouchChanged(8, TouchPhase::Began, {30, 20});
    Frame::Run(0.01);
    EXPECT_EQ(Input::Touches().size(), 2u);
    EXPECT_TRUE(Input::MouseDown());  // the first finger is the mouse, too
    EXPECT_EQ(Input::MousePosition(), glm::vec2(10, 20));
    Input::TouchChanged(7, TouchPhase::Ended, {10, 20});
    Frame::Run(0.01);
    EXPECT_TRUE(Input::MouseUp());
    Frame::Run(0.01);
    EXPECT_FALSE(Input::MouseHeld());
    // Finger 8 is still down. With multi-touch off a further finger is ignored, so the count stays
    // at 1.
    EXPECT_EQ(Input::Touches().size(), 1u);
    Input::SetMultiTouch(false);
    Input::TouchChanged(9, TouchPhase::Began, {10, 20});
    Frame::Run(0.01);
    EXPECT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(button.clicks, 1);
}

// Runs once with a frame between finger and mouse and once with both in the same frame. In either
// case the click has to land at the mouse's place and not at the finger's {10, 20}.
TEST_F(UiTest, AMousePressLiftsAllFingersAndLandsWhereTheMouseIs) {
    Counter& button = AddButton("button", {0, 0});
    for (const int framesBetween : {1, 0}) {
        Input::TouchChanged(1, TouchPhase::Began, {10, 20});
        for (int i = 0; i < framesBetween; i++) Frame::Run(0.01);
        Input::MouseMoved(middle);
        Input::MouseButton(0, true);
        Frame::Run(0.01);
        Input::MouseButton(0, false);
        Frame::Run(0.01);
        EXPECT_TRUE(Input::Touches().empty()) << framesBetween;
        EXPECT_EQ(std::exchange(button.clicks, 0), 1) << framesBetween;
        Frame::Run(0.01);
    }
}

TEST_F(UiTest, GroupsPlaceTheirChildren) {
    SceneObject& list = Add("list", {0, 0}, {400, 1000}).Object();
    auto& group = list.AddComponent<VerticalLayoutGroup>();
    // In the order left, right, top, bottom: the rows get 400 - 20 = 380 in width and the first
    // one starts 20 from the top.
    group.padding = {10, 10, 20, 20};
    group.spacing = 5;
    group.expandWidth = true;
    const auto row = [&](const char* name, float height, float flexible) -> RectTransform& {
        auto& element = Add(name, {0, 0}, {50, 50}, &list).AddComponent<LayoutElement>();
        element.preferred.y = height;
        element.flexible.y = flexible;
        // The fields are set directly, so the layout only learns of it through Changed.
        element.Changed();
        return element.Rect();
    };
    RectTransform& first = row("first", 100, 0);
    RectTransform& second = row("second", 100, 1);
    RectTransform& third = row("third", 50, 0);
    // Writes each row as its distance from the list's top plus its height. Local places count from
    // the list's centre, hence the 500, half of its height.
    const auto lines = [&] {
        std::string text;
        for (const RectTransform* rect : {&first, &second, &third}) {
            const auto [min, max] = rect->LocalArea();
            const float top = 500 - (rect->Place().LocalPosition().y + max.y);
            text += fmt::format("{}+{} ", top, max.y - min.y);
        }
        return text;
    };
    Frame::Run(0.01);
    EXPECT_EQ(first.Size(), glm::vec2(380, 100));
    // Of 1000, padding takes 40, spacing 10 and the wished heights 250. The remaining 700 go to
    // the one flexible row, which grows from 100 to 800; the third then starts at 20 + 100 + 5 +
    // 800 + 5 = 930.
    EXPECT_EQ(lines(), "20+100 125+800 930+50 ");
    second.Object().SetActive(false);
    Frame::Run(0.01);
    // An inactive child takes neither room nor spacing: the third row starts at 125, and its
    // centre is 25 lower.
    EXPECT_EQ(third.AnchoredPosition(), glm::vec2(200, -150));
    second.Object().SetActive(true);
    list.AddComponent<ContentSizeFitter>().vertical = FitMode::PreferredSize;
    Layout::Rebuild(*RectTransform::Of(list));
    // The fitter shrinks the list to what it needs, 40 + 10 + 250 = 300, so nothing is left for
    // the flexible row. Rebuild does it at once, without a frame.
    EXPECT_EQ(RectTransform::Of(list)->Size(), glm::vec2(400, 300));
    EXPECT_EQ(third.AnchoredPosition(), glm::vec2(200, -255));

    // Without a size of their own a picture and a button still show.
    SceneObject& line = Add("line", {0, 0}, {900, 300}).Object();
    line.AddComponent<HorizontalLayoutGroup>();
    RectTransform& picture = Add("picture", {0, 0}, {0, 0}, &line).Rect();
    RectTransform& button = Add<Button>("button", {0, 0}, {0, 0}, &line).Rect();
    Frame::Run(0.01);
    EXPECT_EQ(picture.Size(), glm::vec2(100, 100));
    EXPECT_EQ(button.Size(), glm::vec2(330, 110));

    SceneObject& grid = Add("grid", {0, 0}, {350, 500}).Object();
    auto& cells = grid.AddComponent<GridLayoutGroup>();
    cells.spacing = {20, 10};
    cells.childAlignment = ChildAlignment::UpperCentre;
    for (int i = 0; i < 5; i++) Add("cell", {0, 0}, {1, 1}, &grid);
    Frame::Run(0.01);
    // Three cells of 100 with gaps of 20 take 340 of 350, so centring leaves 5 at the left. The
    // fifth cell is the second in the second row: 5 + 120 + 50 across and 110 + 50 down.
    EXPECT_EQ(RectTransform::Of(*grid.Children()[4])->AnchoredPosition(), glm::vec2(5 + 120 + 50, -160));
}

// The group that throws is added first, so the list after it is laid out only if the error is
// caught for that one group. The message has to come once, and later changes have to work as
// usual.
TEST_F(UiTest, AnErrorInOneLayoutLeavesTheOthersAlone) {
    Add("broken", {0, 0}, {400, 400}).AddComponent<BrokenGroup>();
    SceneObject& list = Add("list", {0, 0}, {400, 400}).Object();
    auto& group = list.AddComponent<VerticalLayoutGroup>();
    RectTransform& row = Add("row", {0, 0}, {50, 50}, &list).Rect();
    LogCapture log;
    Frame::Run(0.01);
    EXPECT_EQ(log.Count("no room", LogLevel::Error), 1);
    const float before = row.AnchoredPosition().y;
    EXPECT_LT(before, 0);
    group.padding = {0, 0, 30, 0};
    group.Changed();
    Frame::Run(0.01);
    // The top padding grew by 30, and y goes up, so the row's place falls by 30.
    EXPECT_EQ(row.AnchoredPosition().y, before - 30);
}

TEST_F(UiTest, LabelsMeasureTheirText) {
    auto& label = Add<Label>("label", {0, 0}, {300, 100});
    label.SetText("Buy a car");
    const float width = label.PreferredSize().x;
    EXPECT_GT(width, 100);
    label.SetText("<b>Buy</b> <color=#FFC83D>a</color> <size=50%>car</size> <3");
    // The six pieces fit a cut at each change of style: three marked words, the spaces between
    // them, and the rest. The final <3 is no tag and stays in the text.
    EXPECT_EQ(label.Lines().pieces.size(), 6u);
    EXPECT_EQ(label.Lines().count, 1);
    label.SetText("Hold to drive and overtake five cars to earn a bonus chest before the flag");
    EXPECT_GT(label.Lines().count, 2);
    EXPECT_LE(label.Lines().size.x, 300);
    EXPECT_GT(label.Lines().size.y, 100);
    label.autoSize = true;
    label.Changed();
    // With autoSize the text that was higher than 100 is made smaller until it fits the rectangle.
    EXPECT_LE(label.Lines().size.y, 100);
    label.autoSize = label.wrap = false;
    label.overflow = TextOverflow::Ellipsis;
    label.Changed();
    const TextLines::Piece &first = label.Lines().pieces.front(), &last = label.Lines().pieces.back();
    EXPECT_EQ(last.text, "…");
    EXPECT_EQ(first.at.x, 0);
    // On one line and without shrinking, the text is cut so that the ellipsis ends within 20 of
    // the right edge at 300.
    EXPECT_NEAR(last.at.x + last.width, 300, 20);
}

TEST_F(UiTest, NoWordIsLeftAloneOnTheLastLine) {
    auto& label = Add<Label>("label", {0, 0}, {300, 100});
    label.SetText("Find more of the same to level up");
    // Five units too little for one line, so moving just the last short word down would be enough.
    // The test wants the last line to be wider than a third of the room instead.
    const float room = label.PreferredSize().x - 5;
    label.Rect().SetSizeDelta({room, 100});
    for (const TextAlign align : {TextAlign::Left, TextAlign::Centre, TextAlign::Right}) {
        label.align = align;
        label.Changed();
        ASSERT_EQ(label.Lines().count, 2);
        const TextLines::Piece& last = label.Lines().pieces.back();
        EXPECT_GT(last.width, room / 3);
        // Relies on the values of Left, Centre and Right being 0, 1 and 2: the free room is
        // multiplied by 0, a half or 1.
        EXPECT_NEAR(last.at.x, (room - last.width) * static_cast<float>(align) / 2, 0.1f);
    }
}

// The widths are shares of the measured line, so the cases hold for whatever font is loaded. Empty
// text still has one line, and a line end at the close adds an empty one that counts in the
// height, too.
TEST(TextLines, BreakAtSpacesAndLineEnds) {
    const TextStyle style{.size = 20};
    const float whole = Fonts::Measure("Overtake five cars", style.face, style.size).x;
    struct Case {
        const char* text;
        float room;  // as a share of the whole line's
        int lines;
    };
    for (const Case& c : {Case{"Overtake five cars", 1, 1}, Case{"Overtake five cars", 0.99f, 2},
                          Case{"Overtake five cars", 0.5f, 2}, Case{"Overtake five cars", 0.3f, 3},
                          Case{"Overtake\nfive cars", 1, 2}, Case{"", 1, 1}, Case{"Overtake\n", 1, 2}}) {
        TextLines lines;
        lines.Lay(false, c.text, style, whole * c.room, true, TextAlign::Left);
        EXPECT_EQ(lines.count, c.lines) << c.text << c.room;
        EXPECT_NEAR(lines.size.y, Fonts::LineHeight(20) * static_cast<float>(c.lines), 1e-3f);
    }
}

TEST_F(UiTest, AFingerThatRestsStaysOnItsButtonUntilThatGoes) {
    Counter& button = AddButton("buy", {0, 0});
    Frame::Run(0.02);
    // Hides the file's constant of the same name with the button's measured middle, which it asks
    // for after a frame has laid things out.
    const glm::vec2 middle = *Taps::MiddleOf(button.Object());
    Input::TouchChanged(0, TouchPhase::Began, middle);
    // No touch event comes in these frames; a finger that does not move must still count as
    // pressing.
    for (int i = 0; i < 3; i++) Frame::Run(0.02);
    EXPECT_TRUE(Pointers::IsPressed(button.Object()));
    button.Object().SetActive(false);
    Frame::Run(0.02);
    EXPECT_FALSE(Pointers::IsHovered(button.Object()));
    Input::TouchChanged(0, TouchPhase::Ended, middle);
    Frame::Run(0.02);
    EXPECT_EQ(button.clicks, 0);
}

TEST_F(UiTest, OnlyWhatFillsTheScreenHidesTheScene) {
    auto& ground = Add<Image>("ground", {0, 0}, {0, 0});
    RectOf(ground).Fill();
    // No frame runs here, so the layout is brought up to date by Arrange before Draw works out how
    // much of the scene is covered.
    const auto hides = [] {
        Ui::Arrange();
        Ui::Draw();
        return Ui::SceneCover() >= 1;
    };
    EXPECT_TRUE(hides());
    ground.SetAlpha(0.9f);
    EXPECT_FALSE(hides());
    ground.SetAlpha(1);
    auto& group = screen.AddComponent<CanvasGroup>();
    group.SetAlpha(0.5f);
    EXPECT_FALSE(hides());
    group.SetAlpha(1);
    ground.SetSprite("box 40 #FFFFFF");
    EXPECT_FALSE(hides()) << "one sees past its corners";
    ground.SetSprite("box 0 #FFFFFF");
    EXPECT_TRUE(hides());
    RectOf(ground).Fill(10);
    EXPECT_FALSE(hides());
    RectOf(ground).Fill();
    ground.Object().SetActive(false);
    EXPECT_FALSE(hides());
}

// Colours fade only where the player has already seen the button. Changed before its first frame,
// or while its group is hidden, it has its new colour as soon as it shows.
TEST_F(UiTest, AButtonThatAppearsShowsItsStateAtOnce) {
    Frame::Run(1);
    auto& button = Add<Button>("button", {0, 0}, {600, 800});
    const Colour& tint = button.targetGraphic->Tint();
    button.SetInteractable(false);
    EXPECT_EQ(tint, button.colours.disabled);
    Frame::Run(0.01);
    button.SetInteractable(true);
    EXPECT_EQ(tint, button.colours.disabled) << "it fades before everybody's eyes";

    auto& group = button.AddComponent<CanvasGroup>();
    group.Show(false);
    Frame::Run(1);
    // It became usable while it was fading in no time at all and was then hidden, so the old tint
    // has stayed. Showing it again brings the normal colour without a fade.
    EXPECT_EQ(tint, button.colours.disabled);
    group.Show(true);
    EXPECT_EQ(tint, button.colours.normal);
}

// The list calls make for rows that come into the window and release for those that leave it. The
// window of 800 holds about eight rows of 100, so no more than ten may exist, yet the content is
// as high as if all 1000 did.
TEST_F(UiTest, ALongListMakesOnlyTheRowsThatShow) {
    auto& view = Add<ScrollView>("list", {0, 0}, {600, 800});
    SceneObject& content = view.content->Object();
    auto& list = content.AddComponent<VisibleRows>();
    std::vector<size_t> shown;
    const auto make = [&](size_t index) -> SceneObject& {
        shown.push_back(index);
        SceneObject& row = SceneObject::New(std::to_string(index), &content);
        row.AddComponent<LayoutElement>().preferred = {100, 100};
        return row;
    };
    const auto release = [](SceneObject& row) { World::DestroyNow(&row); };
    const auto names = [&] {
        std::string all;
        for (const SceneObject* row : content.Children()) all += row->name + " ";
        return all;
    };
    list.Show(1000, make, release);
    Frame::Run(0.02);
    EXPECT_LE(content.Children().size(), 10u);
    const float height = view.content->Height();
    EXPECT_GT(height, 1000 * 100);

    view.SetNormalisedPosition({0, 0});
    // A normalised position of 0 is the bottom end. A few frames let the list make the rows there
    // and settle.
    for (int i = 0; i < 3; i++) Frame::Run(0.02);
    EXPECT_EQ(content.Children().back()->name, "999") << names();
    EXPECT_LE(shown.size(), 25u) << "none between was made";
    EXPECT_NEAR(view.content->Height(), height, 1);
    const auto last = content.Children().back();
    EXPECT_TRUE(Taps::MiddleOf(*last) && view.Rect().ContainsPixel(*Taps::MiddleOf(*last)));

    // The way that can be scrolled is some 100,000 units, so one step is around 20, a fraction of
    // a row. Rows enter at the front one after another, and new objects are added last, so the
    // list has to put them in order itself.
    for (float way = 0; way <= 0.004f; way += 0.0002f) {  // back a little, row by row
        view.SetNormalisedPosition({0, way});
        Frame::Run(0.02);
    }
    // Compares the names as numbers, since as text "99" would come after "100".
    EXPECT_TRUE(std::ranges::is_sorted(content.Children(), {}, [](const SceneObject* row) {
        return std::stoi(row->name);
    })) << names();
    list.Show(3, make, release);
    for (int i = 0; i < 60; i++) Frame::Run(0.02);
    EXPECT_EQ(names(), "0 1 2 ");
    EXPECT_LT(view.content->Height(), 400);
}

TEST_F(UiTest, ADragScrollsAndDoesNotClick) {
    auto& view = Add<ScrollView>("list", {0, 0}, {600, 800});
    std::vector<Counter*> rows;
    for (int i = 0; i < 20; i++) {
        rows.push_back(&AddButton("row", {0, 0}, &view.content->Object()));
        rows.back()->AddComponent<LayoutElement>().preferred = {-1, 100};
    }
    Frame::Run(0.01);
    // Twenty rows of 100, with 16 between them and at both ends: 2000 + 19 * 16 + 2 * 16 = 2336.
    EXPECT_EQ(view.content->Height(), 20 * 116 + 16);
    EXPECT_EQ(view.NormalisedPosition().y, 1);
    const auto clicks = [&] {
        int sum = 0;
        for (Counter* row : rows) sum += std::exchange(row->clicks, 0);
        return sum;
    };
    Taps::Drag(middle, middle + glm::vec2(0, 300));
    EXPECT_EQ(clicks(), 0);
    const float dropped = view.content->AnchoredPosition().y;
    // The content follows the finger one to one, apart from a little that may be lost before the
    // touch is taken for a drag.
    EXPECT_NEAR(dropped, 300, 30);
    Frame::RunFor(5);
    EXPECT_GT(view.content->AnchoredPosition().y, dropped + 50);  // it rolls on
    EXPECT_EQ(view.Velocity(), glm::vec2(0));

    Taps::Drag(middle, middle + glm::vec2(0, 300));
    const float held = view.content->AnchoredPosition().y;
    Taps::Tap(middle);  // a finger stops it, and is not meant for what it meets
    Frame::RunFor(1);
    EXPECT_NEAR(view.content->AnchoredPosition().y, held, 1);
    EXPECT_EQ(clicks(), 0);
    Taps::Tap(middle);
    EXPECT_EQ(clicks(), 1);

    view.SetNormalisedPosition({0, 0});
    // At the bottom the content is moved by its height less that of the window: 2336 - 800 = 1536.
    EXPECT_NEAR(view.content->AnchoredPosition().y, 20 * 116 + 16 - 800, 0.01);
    Taps::Drag(middle, middle + glm::vec2(0, 300));
    // The content can be pulled beyond its end, where the normalised position falls below 0, and
    // comes back once it is let go.
    EXPECT_LT(view.NormalisedPosition().y, 0);
    Frame::RunFor(3);
    EXPECT_NEAR(view.NormalisedPosition().y, 0, 0.001);

    // Only what is in the window takes taps.
    Taps::Tap(middle + glm::vec2(0, 395));
    EXPECT_EQ(clicks(), 1);
    Taps::Tap(middle + glm::vec2(0, 405));
    EXPECT_EQ(clicks(), 0);
}

// The shelf lies inside the page, so both could take the drag. The longer direction decides: 200
// up against 30 across moves the page, 200 across against 30 up moves the shelf. The limit of 150
// leaves room for the start of the drag.
TEST_F(UiTest, ADragGoesToTheListThatRunsThatWay) {
    auto& page = Add<ScrollView>("page", {0, 0}, {600, 800});
    auto& shelf = Add<ScrollView>("shelf", {0, 0}, {600, 400}, &page.content->Object());
    shelf.AddComponent<LayoutElement>().preferred = {-1, 2000};
    shelf.horizontal = true, shelf.vertical = false;
    shelf.content->SetSize({2000, 400});
    Frame::Run(0.01);
    Taps::Drag(middle, middle + glm::vec2(30, 200));
    EXPECT_GT(page.content->AnchoredPosition().y, 150);
    const float start = shelf.content->AnchoredPosition().x;
    Taps::Drag(middle, middle + glm::vec2(-200, 30));
    EXPECT_LT(shelf.content->AnchoredPosition().x, start - 150);
}

TEST_F(UiTest, TogglesSlidersAndFieldsKeepWhatThePlayerSets) {
    auto& music = Add<Toggle>("music", {0, 700}, {400, 100});
    for (const bool isOn : {true, false}) {
        EXPECT_TRUE(Taps::Press(music));
        EXPECT_EQ(music.IsOn(), isOn);
    }

    auto& slider = Add<Slider>("volume", {0, 0}, {400, 100});
    slider.maxValue = 10;
    slider.wholeNumbers = true;
    Taps::Drag(middle, middle + glm::vec2(82, 0));
    // The finger ends at (200 + 82) / 400 = 0.705 of the width, which is 7.05 of 10 and is rounded
    // to 7.
    EXPECT_EQ(slider.Value(), 7);

    auto& field = Add<InputField>("name", {0, -300}, {600, 100});
    field.characterLimit = 4;
    EXPECT_TRUE(Taps::Press(field));
    EXPECT_TRUE(InputField::WantsKeyboard());
    // Four characters but five bytes, as ë takes two in UTF-8. The limit of four lets them all in,
    // and Backspace then removes just the question mark.
    Input::TextTyped("Zoë?");
    Frame::Run(0.01);
    Input::KeyChanged(Key::Backspace, true);
    Frame::Run(0.01);
    EXPECT_EQ(field.Text(), "Zoë");
    Frame::RunFor(1);  // the key stays held
    EXPECT_EQ(field.Text(), "");
    field.content = InputContent::Name;
    field.SetText("Aë漢Ж😀é");
    // A name takes neither the Chinese character nor the emoji. They are dropped before the limit
    // of four is applied, or else the é at the end would have been cut off.
    EXPECT_EQ(field.Text(), "AëЖé");
    Taps::Tap({5, 5});
    EXPECT_FALSE(InputField::WantsKeyboard());
}

// A panel of 200 by 100 units at a scale of 0.01 is 2 by 1 in the world. At a distance of 4 with a
// field of view of 90 degrees, the view reaches 4 up and down, so one unit is 960 / 4 = 240
// pixels.
TEST_F(UiTest, PanelsInTheSceneTakeTaps) {
    auto& view = SceneObject::New("camera").AddComponent<CameraView>();
    view.fieldOfView = 90;
    Frame::Run(0.01);
    SceneObject& panel = SceneObject::New("panel");
    panel.SetActive(false);
    panel.transform.SetLocalScale(0.01f);
    panel.transform.SetPosition({0, 1, 4});  // where content puts it, before it wakes
    panel.AddComponent<Canvas>().space = CanvasSpace::World;
    panel.AddComponent<RectTransform>().SetSizeDelta({200, 100});
    panel.SetActive(true);
    auto& button = panel.AddComponent<Button>().AddComponent<Counter>();
    const auto tap = [&](glm::vec2 at) {
        Taps::Tap(at);
        return std::exchange(button.clicks, 0);
    };
    const glm::vec2 place = middle + glm::vec2(0, 240);  // a quarter of the way up
    EXPECT_EQ(view.AsCamera().ToScreen({0, 1, 4}, Input::ScreenSize()), place);
    EXPECT_EQ(tap(place), 1);
    EXPECT_EQ(tap(place + glm::vec2(230, 0)), 1);
    // The panel reaches one unit to the side, which is 240 pixels: 230 is on it and 250 is past
    // it.
    EXPECT_EQ(tap(place + glm::vec2(250, 0)), 0);
    panel.transform.SetPosition({0, 1, -4});
    // Behind the camera the panel must not be hit, although it would be projected onto the screen
    // as well.
    EXPECT_EQ(tap(place), 0);
    panel.transform.SetPosition({0, 1, 4});
    Add("screen widget", {0, 240}, {100, 100});
    // A widget of the screen's canvas goes before a panel in the scene at the same place.
    EXPECT_EQ(tap(place), 0);
}

TEST_F(UiTest, ATouchFilePlaysTheGame) {
    Counter& button = AddButton("button", {0, 0});
    auto& slider = Add<Slider>("slider", {0, -480}, {540, 100});
    auto& field = Add<InputField>("field", {0, 480}, {540, 100});
    const std::string path = testing::TempDir() + "/touches.txt";
    std::ofstream(path)
        << "# a comment\n\n0.5 tap Screen/button\n1 tap 0.5 0.5\n2 drag 0.5 0.25 0.625 0.25 0.5\n"
           "4 tap Screen/field\n5 type Zoe B\n0 jump\n";
    LogCapture log;
    TouchFile file(path);
    EXPECT_EQ(log.Count("touches.txt:8: expected"), 1);
    while (!file.IsOver()) {
        // Play hands over the input that is due, and the frame after it acts on it. The extra
        // frame behind the loop is for whatever came last.
        file.Play();
        Frame::Run(0.02);
    }
    Frame::Run(0.02);
    EXPECT_EQ(button.clicks, 2);
    // The drag ends at 0.625 * 1080 = 675, which is 135 right of the slider's middle. On a width
    // of 540 that is a quarter more than a half.
    EXPECT_NEAR(slider.Value(), 0.75f, 0.001f);
    EXPECT_EQ(field.Text(), "Zoe B");
}

/// A button over a field to type in.
class TestPanel final : public GuiPanel {
public:
    int presses = 0;
    char text[16] = {};

private:
    void OnGui() override {
        const float half = ImGui::GetContentRegionAvail().y / 2;
        if (ImGui::Button("button", {-1, half})) presses++;
        // From the second press on it throws with a tab bar, a tab, a child window and an ID still
        // open. Whoever calls it has to close these, or ImGui's stacks would be out of balance for
        // what follows.
        if (presses == 2) {
            ImGui::BeginTabBar("pages");
            ImGui::BeginTabItem("page");
            ImGui::BeginChild("page");
            ImGui::PushID("group");
            throw std::runtime_error("no such thing");
        }
        ImGui::InputTextMultiline("##field", text, sizeof text, {-1, -1});
    }
};

TEST_F(UiTest, APanelForDevelopersIsPressedAndTypedInto) {
    Add<Image>("panel", {0, 0}, {400, 400}).Object().AddComponent<TestPanel>();
    auto& panel = *World::Find<TestPanel>();
    // The offset counts from the middle of the screen: 100 up is the button, 100 down the field,
    // and 300 up is past the panel's edge at 200. Some frames follow so that ImGui can work
    // through the press.
    const auto tap = [](glm::vec2 from) {
        Taps::Tap(Input::ScreenSize() / 2.0f + from);
        for (int i = 0; i < 3; i++) Frame::Run(0.02);
    };
    Frame::Run(0.02);
    tap({0, 100});
    EXPECT_EQ(panel.presses, 1);
    tap({0, -100});
    EXPECT_TRUE(GuiPanel::WantsKeyboard());
    Input::TextTyped("Zoe");
    Frame::Run(0.02);
    EXPECT_STREQ(panel.text, "Zoe");
    tap({0, 300});  // beside it
    EXPECT_EQ(panel.presses, 1);
    LogCapture log;
    tap({0, 100});
    EXPECT_GT(log.Count("no such thing"), 0);
    EXPECT_GT(GuiPanel::Drawn()->TotalVtxCount, 0);
    panel.SetEnabled(false);
    EXPECT_FALSE(GuiPanel::Drawn());
    SceneObject::New("on no canvas").AddComponent<TestPanel>();
    Frame::Run(0.02);
    // A panel on an object without any canvas is drawn, too.
    EXPECT_TRUE(GuiPanel::Drawn());
}

/// How much of the screen a drawing covers, in pixels.
float Covered(const Ui::DrawLists& lists) {
    float sum = 0;
    for (const ImDrawList* list : lists) {
        for (int at = 0; at < list->IdxBuffer.Size; at += 3) {
            const ImDrawVert* corner[3];
            float opacity = 0;
            for (int k = 0; k < 3; k++) {
                corner[k] = &list->VtxBuffer[list->IdxBuffer[at + k]];
                opacity += static_cast<float>(corner[k]->col >> 24) / 255 / 3;
            }
            const ImVec2 a = corner[0]->pos, b = corner[1]->pos, c = corner[2]->pos;
            // The cross product of two sides is twice the triangle's area, and abs makes the
            // winding irrelevant. It is weighted with the mean opacity of the corners: a square of
            // 400 at half opacity counts 2 * 80,000 * 0.5 = 80,000. What overlaps is counted more
            // than once.
            sum += std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)) / 2 * opacity;
        }
    }
    return sum;
}

TEST_F(UiTest, DrawingFollowsFillFadeAndPlace) {
    auto& image = Add("image", {0, 0}, {400, 400});
    const auto covered = [] { return Covered(Ui::Draw()) / (400 * 400); };
    EXPECT_NEAR(covered(), 1, 0.01);
    const ImDrawVert* kept = Ui::Draw()[0]->VtxBuffer.Data;
    // Nothing has changed between the two calls, so the vertices have to be the same ones in the
    // same memory.
    EXPECT_EQ(Ui::Draw()[0]->VtxBuffer.Data, kept);
    for (const FillMethod method : {FillMethod::Horizontal, FillMethod::Vertical, FillMethod::Radial}) {
        image.SetFill(method, FillOrigin::Top);
        for (const float amount : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f}) {
            image.SetFillAmount(amount);
            EXPECT_NEAR(covered(), amount, 0.01) << NameOf(method);
        }
    }
    image.AddComponent<CanvasGroup>().SetAlpha(0.5f);
    EXPECT_NEAR(covered(), 0.5, 0.01);
    image.Place().SetLocalScale(0.5f);
    // Half the scale leaves a quarter of the area, at half opacity: 0.25 * 0.5 = 0.125. Turning it
    // changes nothing about that.
    EXPECT_NEAR(covered(), 0.125, 0.01);
    image.Place().SetLocalRotation(glm::angleAxis(1.0f, glm::vec3(0, 0, 1)));
    EXPECT_NEAR(covered(), 0.125, 0.01);
    image.Object().SetActive(false);
    EXPECT_EQ(covered(), 0);
}

TEST_F(UiTest, LettersAreRightAlsoInTheFrameInWhichOthersTakeTheirPlaces) {
    Add<Label>("kept", {0, 0}, {400, 100}).SetText("Road");
    auto& other = Add<Label>("other", {0, 0}, {400, 100});
    other.size = 200;
    // Reads where in the font atlas the very first vertex takes its picture from. That belongs to
    // "kept", as it was added first.
    const auto placeOfFirst = [] {
        const ImVec2 place = Ui::Draw()[0]->VtxBuffer[0].uv;
        return glm::vec2(place.x, place.y);
    };
    const unsigned version = Fonts::Version();
    glm::vec2 place = placeOfFirst();
    // Shows ever new letters in a large size until the atlas changes its version. The place read
    // in that very drawing has to be valid already, so one more drawing must give the same.
    for (int character = 0xa1; Fonts::Version() == version; character++) {
        ASSERT_LT(character, 0x250) << "the atlas holds them all";
        // Writes the character as two bytes of UTF-8, upper bits first: 0xa1 becomes c2 a1. This
        // form holds up to 0x7ff, and the loop ends at 0x250.
        other.SetText(std::string{char(0xc0 | character >> 6), char(0x80 | (character & 0x3f))});
        place = placeOfFirst();
    }
    EXPECT_EQ(placeOfFirst(), place);
}

TEST_F(UiTest, WhatStaysTheSameNeedsNoNewPicture) {
    std::vector<Image*> images;
    for (int i = 0; i < 40; i++) images.push_back(&Add("image", {0, 0}, {10, 10}));
    Ui::Draw();
    const uint64_t version = Ui::Version();
    Ui::Draw();
    EXPECT_EQ(Ui::Version(), version);
    images[30]->SetAlpha(0.5f);
    // Each image covers 100 pixels. One at half opacity leaves 39.5 of 40, and hiding another
    // leaves 38.5.
    EXPECT_NEAR(Covered(Ui::Draw()), 39.5 * 100, 1);
    EXPECT_NE(Ui::Version(), version);
    images[35]->Object().SetActive(false);
    EXPECT_NEAR(Covered(Ui::Draw()), 38.5 * 100, 1);

    SceneObject& page = SceneObject::New("Page");  // hides them all
    page.AddComponent<Canvas>().sortingOrder = 1;
    page.AddComponent<Image>();
    Frame::Run(0.02);
    Ui::Draw();
    const uint64_t hidden = Ui::Version();
    images[30]->SetAlpha(0.7f);
    Ui::Draw();
    // The page in front covers the changed image completely, so the picture stays the same and so
    // does the version.
    EXPECT_EQ(Ui::Version(), hidden);
}

// Words has to give back exactly the text that was read, down to the spelling of numbers and
// colours. Parse reports a bad description by its result and does not throw.
TEST(SpriteTest, IsWrittenInWords) {
    for (const char* words : {"fa-car #FFFFFF", "box 24 #FF9A2E #E8731A", "circle #1B243080 fa-bolt #FFC83D",
                              "box 0 #FFFFFF00 line 6.5 #FFFFFF edge #1B57A8"})
        EXPECT_EQ(Sprite(words).Words(), words);
    Sprite sprite;
    for (const char* words : {"bax", "fa-no-such-icon", "no/such/model", "box 3 4", "#FFFFFF", "circle #12"})
        EXPECT_FALSE(Sprite::Parse(words, sprite)) << words;
}

/// A screen as the game writes it.
class Shop : public Component {
public:
    Ref<Button> buyCarButton;
    Ref<Label> priceLabel;
    Ref<Image> carImage;
    Ref<SceneObject> soldOut;
    Ref<ScrollView> cars;
    Ref<Slider> volume;
    Ref<Shop> other;
    // Lists the references by name, which is how AddMissingWidgets can find the empty ones and
    // name the widgets after them.
    FIELDS(buyCarButton, priceLabel, carImage, soldOut, cars, volume, other)
};
REGISTER(Shop)

TEST_F(UiTest, AScreenWorksBeforeAnybodyLaysItOut) {
    // Kept asleep until the widgets are there, so that the screen wakes with its references
    // filled.
    SceneObject& object = World::NewAsleep("Shop", screen.GetScene(), &screen);
    auto* shop = new Shop;
    object.Attach(*shop);
    AddMissingWidgets(*shop, shop->Object());
    World::Wake({&object});
    Frame::Run(0.01);
    EXPECT_FALSE(shop->other);
    // Seven fields but six children: a reference to another Shop is no widget and stays empty. The
    // texts come from the field names without the type at the end, so buyCarButton reads "Buy
    // car".
    EXPECT_EQ(object.Children().size(), 6u);
    EXPECT_EQ(shop->priceLabel->Text(), "Price");
    EXPECT_EQ(shop->buyCarButton->Object().GetComponentInChildren<Label>()->Text(), "Buy car");
    auto& counter = shop->buyCarButton->AddComponent<Counter>();
    EXPECT_TRUE(Taps::Press("Screen/Shop/buyCarButton"));
    EXPECT_EQ(counter.clicks, 1);
    float top = 1920;
    for (const SceneObject* child : object.Children()) {
        const auto corners = RectTransform::Of(*child)->WorldCorners();
        // Corner 1 is at the top and corner 0 at the bottom. Each child has to begin below the end
        // of the one before, starting from the screen's height of 1920, and the last has to end
        // above 0.
        EXPECT_LT(corners[1].y, top) << child->name;
        top = corners[0].y;
    }
    EXPECT_GT(top, 0);
}

}  // namespace
