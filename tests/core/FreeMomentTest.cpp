/*
 * Plays the real game and checks when FreeMoment lets a visitor open a screen. Visit starts a task
 * that waits for such a moment and then changes the screen; the test meanwhile drives, taps or
 * lets time pass and asks which screen came last. The kinds of visitor differ in patience: an
 * uninvited one needs some driving first, an expected one can come without it, and an owned one is
 * put off by an ad but not by a screen the player opened.
 */
#include "core/hub/FreeMoment.h"

#include "GameTest.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IAdManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"

namespace Hub = Managers::EventManager;

namespace {

struct FreeMomentTest : GameTest {
    // The arguments are taken by value, since the task runs on after the call that started it.
    static Task<> Visit(ScreenType screen, Visitor visitor) {
        co_await FreeMoment({}, visitor);
        Hub::ChangeScreen(screen);
    }
    // Time passes before the answer, so even asking moves the game on, and the order of these
    // calls matters.
    ScreenType Shown(double seconds) {
        Play(seconds);
        return Hub::RecentPopupScreen;
    }
};

TEST_F(FreeMomentTest, OneThingShowsAtATimeAfterSomeDrivingAndNeverUnderAThumb) {
    PlayToTheRoad();
    Visit(ScreenType::Settings, Visitor::Uninvited).Forget();
    Visit(ScreenType::GoldPopup, Visitor::Uninvited).Forget();
    EXPECT_EQ(Shown(30), ScreenType::None);  // he doesn't drive
    // 19 seconds at the wheel are too few, and 2 more after a pause are enough: the driving is
    // added up.
    DriveFor(19);
    EXPECT_EQ(Shown(2), ScreenType::None);
    DriveFor(2);
    EXPECT_EQ(Shown(0.4), ScreenType::None);  // he may be about to buy
    EXPECT_EQ(Shown(0.2), ScreenType::Settings);

    Visit(ScreenType::LearnedPerks, Visitor::Expected).Forget();
    // The expected visitor needs no driving, but it does wait until Settings is closed.
    EXPECT_EQ(Shown(30), ScreenType::Settings);
    Hub::ChangeScreen(ScreenType::Idle);
    EXPECT_EQ(Shown(0.6), ScreenType::LearnedPerks);
    Hub::ChangeScreen(ScreenType::Idle);
    // The count starts anew after a screen, so the second uninvited visitor needs its own 21
    // seconds.
    DriveFor(19);
    EXPECT_EQ(Shown(2), ScreenType::None);
    DriveFor(2);
    EXPECT_EQ(Shown(1), ScreenType::GoldPopup);
}

TEST_F(FreeMomentTest, NothingShowsWhileOneOfTwoThumbsIsStillOnAButton) {
    PlayToTheRoad();
    Visit(ScreenType::GoldPopup, Visitor::Uninvited).Forget();
    DriveFor();
    const glm::vec2 onRoad = Input::ScreenSize() * 0.5f;
    const glm::vec2 onButton = *Taps::MiddleOf(Find("Idle/Panel/Upgrades/Stamina"));
    Input::TouchChanged(1, TouchPhase::Began, onRoad);
    Input::TouchChanged(2, TouchPhase::Began, onButton);
    Play(0.1);
    // The thumb on the road goes up while the other still holds the button, and that one alone has
    // to keep the popup away.
    Input::TouchChanged(1, TouchPhase::Ended, onRoad);
    EXPECT_EQ(Shown(5), ScreenType::None);
    // A cancelled touch has to free the button just as an ended one does.
    Input::TouchChanged(2, TouchPhase::Cancelled, onButton);
    EXPECT_NE(Shown(2), ScreenType::None);
}

TEST_F(FreeMomentTest, TheGuideLetsARewardLandFirst) {
    PlayToTheRoad();
    // Stands for one reward in flight; until the count is back at 0 even the expected visitor
    // waits.
    Hub::FlyingRewards++;
    Visit(ScreenType::LearnedPerks, Visitor::Expected).Forget();
    EXPECT_EQ(Shown(3), ScreenType::None);
    Hub::FlyingRewards--;
    EXPECT_EQ(Shown(0.1), ScreenType::LearnedPerks);
}

TEST_F(FreeMomentTest, WhatHeOpensHimselfPutsOffOnlyWhatIsNotHisYet) {
    PlayToTheRoad();
    const std::pair<const char*, std::function<void()>> sights[] = {
        {"a screen",
         [this] {
             Hub::ChangeScreen(ScreenType::Settings);
             Play(1);
             Hub::ChangeScreen(ScreenType::Idle);
         }},
        {"a panel over the road",
         [this] {
             SceneObject& panel = *Find("Idle").Find("CoPilots");
             panel.SetActive(true);
             Play(1);
             panel.SetActive(false);
         }},
        {"an ad", [] { Managers::IAdManager::OnRewardedHidden(); }}};
    for (const auto& [what, show] : sights) {
        const bool isAd = what == std::string("an ad");
        for (const auto& [visitor, isPutOff] :
             {std::pair(Visitor::Owned, isAd), {Visitor::Uninvited, true}}) {
            SCOPED_TRACE(what);
            Hub::ChangeScreen(ScreenType::Idle);
            // 25 seconds are more than an uninvited visitor needs, so only the sight that follows
            // can put it off.
            DriveFor(25);
            Visit(ScreenType::GoldPopup, visitor).Forget();
            show();
            DriveFor(7);
            // After 7 seconds of driving whoever was put off is still waiting; with the next 15 it
            // is 22, and the popup comes.
            EXPECT_EQ(Shown(1) == ScreenType::None, isPutOff);
            DriveFor(15);
            EXPECT_EQ(Shown(1), ScreenType::GoldPopup);
        }
    }
}

TEST_F(FreeMomentTest, WhoWatchesOneAdAfterTheOtherGetsWhatIsHisAllTheSame) {
    PlayToTheRoad();
    Visit(ScreenType::GoldPopup, Visitor::Owned).Forget();
    int ads = 0;
    // The condition plays a second before each round. After three ads with 10 seconds of driving
    // each the popup comes; the limit of 20 ends the loop if it never does.
    for (; ads < 20 && Shown(1) == ScreenType::None; ads++) {
        Managers::IAdManager::OnRewardedHidden();
        DriveFor(10);
    }
    EXPECT_EQ(ads, 3);
}

TEST_F(FreeMomentTest, WhoLooksInOnTheAutopilotGetsWhatIsHis) {
    PlayToTheRoad();
    Container::Root().Find<GenericParameter<bool>>("AutoBot")->SetValue(true);
    Play(70);
    Visit(ScreenType::GoldPopup, Visitor::Owned).Forget();
    EXPECT_EQ(Shown(100), ScreenType::None);
    Taps::Tap(Input::ScreenSize() * 0.5f);
    EXPECT_EQ(Shown(9), ScreenType::None);  // a single touch stops no car
    // The second tap comes about nine seconds after the first and shows that somebody is really
    // there.
    Taps::Tap(Input::ScreenSize() * 0.5f);
    EXPECT_EQ(Shown(3), ScreenType::GoldPopup);
}

TEST_F(FreeMomentTest, NothingStopsTheAutopilotOfWhoHasPutThePhoneDown) {
    PlayToTheRoad();
    Container::Root().Find<GenericParameter<bool>>("AutoBot")->SetValue(true);
    Play(70);
    Visit(ScreenType::Settings, Visitor::Expected).Forget();
    Visit(ScreenType::GoldPopup, Visitor::Uninvited).Forget();
    EXPECT_EQ(Shown(600), ScreenType::None);
    Taps::Tap(Input::ScreenSize() * 0.5f);  // he is back
    // One tap is enough for the expected visitor, while the owned one in the test above needed
    // two.
    EXPECT_EQ(Shown(1), ScreenType::Settings);
    Hub::ChangeScreen(ScreenType::Idle);
    EXPECT_EQ(Shown(25), ScreenType::None);
    Taps::Tap(Input::ScreenSize() * 0.5f);  // and still there
    EXPECT_EQ(Shown(5), ScreenType::GoldPopup);
}

}  // namespace
