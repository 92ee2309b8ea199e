/*
 * Plays a panel of three parts that slide in from the left and checks when each begins and comes
 * to rest. The fixture builds the panel, the tests start, stop or replace animations, and Look
 * turns the state of the parts into a short string to compare. The expected strings depend on the
 * animator's default durations, so changing those shifts the times given to Play.
 */
#include "GameTest.h"
#include "core/screens/ScreenAnimator.h"
#include "platform/objects/Copy.h"
#include "platform/time/Clock.h"

using namespace UI::Screens;

namespace {

struct ScreenAnimatorTest : GameTest {
    ScreenAnimatorTest() {
        PlayToTheRoad();
        screen = &SceneObject::New("Panel", &Find("Idle/Panel"));
        // Switched off while it is built, so the animator is first enabled with its items in place
        // and playWhenEnabled already cleared.
        screen->SetActive(false);
        RectTransform::On(*screen);
        animator = &screen->AddComponent<ScreenAnimator>();
        animator->playWhenEnabled = false;
        for (int i = 0; i < 3; i++) {
            RectTransform& part = RectTransform::On(SceneObject::New("Part", screen));
            part.SetAnchoredPosition({10, 20});
            animator->items.push_back({.target = &part, .direction = SlideDirection::FromLeft});
        }
        screen->SetActive(true);
    }
    /// Which have begun, which rest where they belong.
    std::string Look() const {
        std::string look;
        for (const auto& item : animator->items) {
            const float alpha = item.canvasGroup->Alpha();
            const bool rests = alpha == 1 && item.target->AnchoredPosition().x == 10;
            EXPECT_EQ(item.canvasGroup->BlocksRaycasts(), rests) << "nobody presses what he hasn't seen";
            // '-' is still invisible, 'x' is on its way, and 'X' is fully visible at its own x of
            // 10. "Xx-" thus means one has arrived, one is moving and one is waiting.
            look += alpha == 0 ? '-' : rests ? 'X' : 'x';
        }
        return look;
    }
    SceneObject* screen;
    ScreenAnimator* animator;
};

TEST_F(ScreenAnimatorTest, PartsComeOneAfterAnotherAndAPauseHoldsThemAll) {
    EXPECT_EQ(Look(), "---");
    animator->ShowAsync().Forget();
    Play(0.43);
    EXPECT_EQ(Look(), "X--");
    Play(0.1);
    EXPECT_EQ(Look(), "Xx-");
    animator->Stop();
    Play(2);
    EXPECT_EQ(Look(), "Xx-");
    // The two seconds of pause don't count: 0.43 + 0.1 + 0.34 makes 0.87 played, about twice the
    // time of one part, so the second has just arrived.
    animator->Continue();
    Play(0.34);
    EXPECT_EQ(Look(), "XX-");
    EXPECT_TRUE(animator->IsAnimating());
    Play(0.6);
    EXPECT_EQ(Look(), "XXX");
    EXPECT_FALSE(animator->IsAnimating());
}

TEST_F(ScreenAnimatorTest, ANewPlayTakesOver) {
    animator->ShowAsync().Forget();
    Play(0.6);
    // Comes while the show is still running and must replace it; otherwise parts would go on
    // appearing.
    animator->PlayAsync(PlayMode::ForceHide).Forget();
    Play(0.1);
    EXPECT_TRUE(animator->IsAnimating());
    Play(3);
    EXPECT_EQ(Look(), "---");
    EXPECT_LT(animator->items[0].target->AnchoredPosition().x, -1000);
    // Hiding has left the part far off to the left. Switching the panel off puts it back at 10, so
    // its proper place isn't lost.
    screen->SetActive(false);
    EXPECT_EQ(animator->items[0].target->AnchoredPosition().x, 10);
}

TEST_F(ScreenAnimatorTest, OthersPlayItByItsIdAndAGroupOneAfterAnother) {
    SceneObject& second = Copy(*screen, &Find("Idle/Panel"));
    const auto begun = [&] {
        return std::pair(animator->IsAnimating(), second.GetComponent<ScreenAnimator>()->IsAnimating());
    };
    for (SceneObject* each : {screen, &second}) {
        each->SetActive(false);
        each->GetComponent<ScreenAnimator>()->Group = "both";
        each->SetActive(true);
    }
    // Set after copying, so the copy doesn't share this id and stays still when "first" is played.
    animator->AnimatorId = "first";
    ScreenAnimator::ShowByIdAsync("first").Forget();
    ScreenAnimator::ShowByIdAsync("").Forget();
    EXPECT_EQ(begun(), std::pair(true, false));
    ScreenAnimator::StopById("first");
    Play(2);
    EXPECT_EQ(Look(), "---");
    ScreenAnimator::ContinueById("first");
    Play(2);
    EXPECT_EQ(Look(), "XXX");

    ScreenAnimator::PlayGroupAsync("both", PlayMode::ForceHide).Forget();
    EXPECT_EQ(begun(), std::pair(true, false));
    ScreenAnimator::StopGroup("both");
    Play(5);
    // A stopped animator still counts as animating, and the group doesn't pass on to the second
    // one while the first is held.
    EXPECT_EQ(begun(), std::pair(true, false));
    ScreenAnimator::ContinueGroup("both");
    Play(3);
    EXPECT_EQ(begun(), std::pair(false, true));
    Play(3);
    EXPECT_EQ(begun(), std::pair(false, false));
    EXPECT_EQ(Look(), "---");
}

TEST_F(ScreenAnimatorTest, ItemsCanGoTogetherOrAtATime) {
    animator->items[1].startMode = ItemStartMode::WithPrevious;
    animator->items[2].startMode = ItemStartMode::AtOffset;
    // Counted from the start of the show: nothing yet at 0.93, on its way at 1.13.
    animator->items[2].startOffset = 1;
    animator->ShowAsync().Forget();
    Play(0.43);
    EXPECT_EQ(Look(), "XX-");
    Play(0.5);
    EXPECT_EQ(Look(), "XX-");
    Play(0.2);
    EXPECT_EQ(Look(), "XXx");
}

}  // namespace
