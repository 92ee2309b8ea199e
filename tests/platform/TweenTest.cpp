/*
 * Checks tweens, which move a value of a component or scene object over time, and sequences, which
 * lay tweens and calls along one timeline. A test builds a tween, steps the clock with Frame::Run
 * or RunFor, and compares the value reached or the text that callbacks added. A Tween is a handle
 * that can be copied: the motion goes on without it, and a kept handle can still ask, pause, kill
 * or complete it later. Callbacks name an owner and are dropped when that owner is destroyed.
 */
#include "platform/motion/Tween.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "platform/app/Frame.h"
#include "platform/log/Log.h"
#include "platform/motion/Sequence.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"

namespace {

class Lamp : public Component {
public:
    float brightness = 0;
    int64_t coins = 0;
    Colour colour;
    std::string trace;

    float Height() const { return height; }
    void SetHeight(const float& value) { height = value; }
    void Note() { trace += "noted."; }
    void Switch() { trace += fmt::format("{:.3f} ", Clock::Time()); }

private:
    float height = 2;
};

// GoogleTest builds a new fixture for each test. Members are initialised in the order declared, so
// object must stay before lamp, and lamp before reference.
class Tweens : public testing::Test {
protected:
    SceneObject& object = SceneObject::New("lamp");
    Lamp& lamp = object.AddComponent<Lamp>();
    const Ref<Lamp> reference = &lamp;
    auto Write(const char* text) {
        return [this, text] { lamp.trace += text; };
    }
};

TEST_F(Tweens, MoveWhateverTheyAreGiven) {
    Tween::Value(&lamp, &Lamp::brightness, 1, 1).Ease(Ease::Linear);
    Tween::Value(reference, &Lamp::Height, &Lamp::SetHeight, 4, 1).Ease(Ease::InQuad);
    Tween::Value(&lamp, &Lamp::coins, 1'000'001, 1).Ease([](double t) { return t / 3; });
    Tween::Value(&lamp, &Lamp::colour, Colour(0, 0, 0, 1), 1);
    Tween::Position(reference, {2, 0, 0}, 1).Ease(Curve::Linear(0, 0, 1, 1));
    Tween::Scale(object, 3, 1).Ease(Ease::Linear);
    Tween::Turn(object, {0, 1, 0}, 720 + 180, 1).Ease(Ease::Linear);
    Frame::Run(0.25);
    Frame::Run(0.25);
    EXPECT_FLOAT_EQ(lamp.brightness, 0.5f);
    EXPECT_FLOAT_EQ(lamp.Height(), 2.5f);
    // Half way the custom ease gives 0.5 / 3, and a sixth of 1,000,001 is 166,666.8, which is
    // rounded to the nearest whole number.
    EXPECT_EQ(lamp.coins, 166'667);
    EXPECT_FLOAT_EQ(lamp.colour.g, 0.25f);
    EXPECT_FLOAT_EQ(object.transform.Position().x, 1);
    EXPECT_FLOAT_EQ(object.transform.LocalScale().y, 2);
    EXPECT_NEAR(object.transform.Forward().x, 1, 1e-5);  // 450 degrees
    // Frames of 0.3 do not meet the end at 1.0 but overshoot it to 1.1, and the values must still
    // be exactly the targets.
    Frame::RunFor(1, 0.3);
    EXPECT_EQ(lamp.brightness, 1);
    EXPECT_EQ(lamp.Height(), 4);
    EXPECT_EQ(object.transform.Position(), glm::vec3(2, 0, 0));
    EXPECT_NEAR(object.transform.Forward().z, -1, 1e-5);
}

TEST_F(Tweens, FadeFillAndColourWidgets) {
    CanvasGroup& group = object.AddComponent<CanvasGroup>();
    Image& image = object.AddComponent<Image>();
    Tween::Value(&group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, 1).Ease(Ease::Linear);
    Tween::Value(&image, &Image::SetFillAmount, 0, 1, 1).Ease(Ease::Linear);
    Tween::Value(&image, &Image::GetColour, &Image::SetColour, Colour(0, 0, 0), 1).Ease(Ease::Linear);
    Frame::Run(0.25);
    EXPECT_FLOAT_EQ(group.Alpha(), 0.75f);
    EXPECT_FLOAT_EQ(image.FillAmount(), 0.25f);
    EXPECT_EQ(image.GetColour(), Colour(0.75f, 0.75f, 0.75f));
}

TEST_F(Tweens, EndWithTheFrameInWhichTheirTimeIsUp) {
    const auto wait = [](Lamp& lamp) -> Task<> {
        co_await Seconds(0.5);
        lamp.Switch();
    };
    // One frame first, so the tweens begin at 0.1 and not at zero. Five steps of 0.1 must then add
    // up to 0.5 in spite of rounding, or the text would show 0.700.
    Frame::RunFor(0.1, 0.1);
    wait(lamp).Forget();
    Tween::After(0.5f).OnComplete(&lamp, &Lamp::Switch);
    Tween::After(0.2f).Delay(0.3f).OnComplete(&lamp, &Lamp::Switch);
    Tween::After(0.25f).Loops(2).OnComplete(&lamp, &Lamp::Switch);
    Frame::RunFor(1, 0.1);
    EXPECT_EQ(lamp.trace, "0.600 0.600 0.600 0.600 ");
    lamp.trace.clear();
    Clock::SetTimeScale(0.5f);
    Tween::After(0.2f).OnComplete(&lamp, &Lamp::Note);
    Tween::After(0.2f).Unscaled().OnComplete(&lamp, Write("real."));
    Frame::RunFor(0.4, 0.1);
    EXPECT_EQ(lamp.trace, "real.noted.");
}

TEST_F(Tweens, OfNoLengthIsOverWithTheNextStepAndStillCompletes) {
    Tween::Scale(object, 2, 0).OnComplete(&lamp, &Lamp::Note);
    EXPECT_EQ(lamp.trace, "");
    Frame::Run(0);
    EXPECT_EQ(lamp.trace, "noted.");
    EXPECT_EQ(object.transform.LocalScale().x, 2);
}

TEST_F(Tweens, LoopBackAndForthAndFromAndBy) {
    const auto run = [&](const char* name, Tween tween, const std::vector<float>& expected) {
        tween.Ease(Ease::Linear);
        std::vector<float> values;
        for (size_t i = 0; i < expected.size(); i++) {
            Frame::Run(0.25);
            values.push_back(lamp.brightness);
        }
        EXPECT_EQ(values, expected) << name;
        // Needed for the endless case, which would otherwise go on writing to brightness while the
        // next one runs.
        tween.Kill();
        lamp.brightness = 0;
    };
    const auto start = [&] { return Tween::Value(&lamp, &Lamp::brightness, 4, 1); };
    // In the fourth frame the end of one loop and the start of the next coincide; a restarting
    // tween shows the new start, 0, and one going back shows 4. After the last loop the value
    // stays.
    run("restart", start().Loops(2), {1, 2, 3, 0, 1, 2, 3, 4, 4});
    run("back", start().BackAndForth(2), {1, 2, 3, 4, 3, 2, 1, 0, 0});
    run("endless", start().BackAndForth(), {1, 2, 3, 4, 3, 2, 1, 0, 1});
    lamp.brightness = 8;
    run("by", start().Relative(), {9, 10, 11, 12});
    // From jumps to 4 at once and runs back to the value it found, here 0.
    const Tween from = start().From();
    EXPECT_EQ(lamp.brightness, 4);
    run("from", from, {3, 2, 1, 0, 0});
}

TEST_F(Tweens, KillStopsCompleteEnds) {
    const auto start = [&] {
        return Tween::Value(&lamp, &Lamp::brightness, 1, 1).Id("light").OnComplete(&lamp, &Lamp::Note);
    };
    struct {
        const char* name;
        void (*end)(Tween, Lamp*);
        bool completes;
    } const cases[] = {
        {"kill", [](Tween tween, Lamp*) { tween.Kill(); }, false},
        {"kill target", [](Tween, Lamp* lamp) { Tween::KillAll(lamp); }, false},
        {"kill id", [](Tween, Lamp*) { Tween::KillAll("light"); }, false},
        {"complete", [](Tween tween, Lamp*) { tween.Complete(); }, true},
        {"complete target", [](Tween, Lamp* lamp) { Tween::CompleteAll(lamp); }, true},
        {"complete id", [](Tween, Lamp*) { Tween::CompleteAll("light"); }, true},
    };
    for (const auto& [name, end, completes] : cases) {
        lamp.brightness = 0;
        lamp.trace.clear();
        const Tween tween = start();
        Frame::Run(0.25);
        const float before = lamp.brightness;
        end(tween, &lamp);
        EXPECT_FALSE(tween.IsRunning()) << name;
        // On a tween that is over both calls must do nothing, or a killed one would still jump to
        // its end and write "noted.".
        tween.Complete();
        tween.Kill();
        Frame::RunFor(2);
        EXPECT_EQ(lamp.brightness, completes ? 1 : before) << name;
        EXPECT_EQ(lamp.trace, completes ? "noted." : "") << name;
    }
    const Tween paused = start();
    Tween::KillAll(&object);  // another target
    paused.Pause();
    Frame::RunFor(2);
    // This "noted." is still the one from the last case above; the two seconds paused add nothing.
    // After Resume the full second is still to run.
    EXPECT_EQ(lamp.trace, "noted.");
    paused.Resume();
    Frame::RunFor(0.9, 0.1);
    EXPECT_EQ(lamp.trace, "noted.");
    Frame::Run(0.1);
    EXPECT_EQ(lamp.trace, "noted.noted.");
}

TEST_F(Tweens, PunchesAndShakesComeBackToWhereTheyBegan) {
    object.transform.SetLocalScale(2);
    Tween::Punch(lamp, Moved::Scale, glm::vec3(0.5f), 0.2f, {.perSecond = 0}).Ease(Ease::Linear);
    const Tween shake = Tween::Shake(lamp, Moved::Position, glm::vec3(3), 1);
    Frame::Run(0.1);
    EXPECT_FLOAT_EQ(object.transform.LocalScale().x, 2.5f);
    EXPECT_GT(glm::length(object.transform.LocalPosition()), 0.1f);
    Frame::Run(0.1);
    EXPECT_EQ(object.transform.LocalScale(), glm::vec3(2));
    shake.OnComplete(&lamp, &Lamp::Note);
    // Finish puts the target back where the shake began but, unlike Complete in the test above,
    // does not call OnComplete.
    shake.Finish();
    EXPECT_EQ(object.transform.LocalPosition(), glm::vec3(0));
    EXPECT_FALSE(shake.IsRunning());
    EXPECT_EQ(lamp.trace, "");  // what was chained to it did not start
}

TEST_F(Tweens, CallbacksMayDoAnything) {
    // Start another, which begins now and steps from the next frame on.
    Tween field = Tween::After(0.1f);
    field.OnComplete(&lamp, [&] {
        EXPECT_FALSE(field.IsRunning());
        // The tween counts as over before its callback runs, so the variable can take a new one.
        // Begun at 0.1, that one ends at 0.200.
        field = Tween::After(0.1f).OnComplete(&lamp, &Lamp::Switch);
    });
    // Kill and complete others and itself, from any callback.
    const Tween killed = Tween::After(0.1f).OnComplete(&lamp, Write("killed "));
    const Tween completed = Tween::After(5).OnComplete(&lamp, Write("completed "));
    const Tween both = Tween::After(5).OnComplete(&lamp, Write("self "));
    both.OnUpdate(&lamp, [&] { both.Complete(); });
    // Runs in the middle of a step: it removes killed and completes completed while the frame is
    // still working through the tweens, and then OnUpdate completes both itself.
    both.OnStart(&lamp, [&] {
        killed.Kill();
        completed.Complete();
    });
    Frame::Run(0);
    EXPECT_EQ(lamp.trace, "completed self ");
    lamp.trace.clear();
    Frame::RunFor(0.4, 0.1);
    EXPECT_EQ(lamp.trace, "0.200 ");
    // Fail.
    LogCapture log;
    // The error of the first callback is logged and does not keep the second from being called.
    Tween::After(0)
        .OnComplete(&lamp, [] { throw std::runtime_error("no bulb"); })
        .OnComplete(&lamp, &Lamp::Note);
    Frame::Run(0.1);
    EXPECT_EQ(lamp.trace, "0.200 noted.");
    EXPECT_EQ(log.Count("Lamp failed to handle an event: no bulb"), 1);
    // Destroy the target of what runs now.
    std::string after;
    SceneObject& other = SceneObject::New("other");
    // The first update destroys the target, so this tween never completes, although the owner of
    // its callback lives. The next one loses its callback's owner and stays silent. Only the third
    // writes.
    Tween::Scale(object, 2, 0.1f)
        .OnUpdate(&other, [&] { World::DestroyNow(&object); })
        .OnComplete(&other, [&] { after += "completed"; });
    Tween::Scale(other, 2, 0.1f).OnComplete(reference, [&] { after += "called"; });
    Tween::Scale(other, 2, 0.1f).OnComplete(&other, [&] { after += "fine"; });
    Frame::RunFor(0.5);
    EXPECT_EQ(after, "fine");
    EXPECT_THROW(Tween::Scale(reference, 1, 1), std::runtime_error);
}

TEST_F(Tweens, CanBeAwaited) {
    const auto wait = [](Lamp& lamp, Tween tween, CancelToken token, const char* text) -> Task<> {
        co_await tween.Wait(token);
        lamp.trace += text;
    };
    CancelSource source;
    const Tween kept = Tween::After(0.1f), killed = Tween::After(5), cancelled = Tween::After(5);
    wait(lamp, kept, {}, "complete ").Forget();
    wait(lamp, killed, {}, "killed ").Forget();
    wait(lamp, cancelled, source.Token(), "cancelled ").Forget();
    // Kill wakes the waiter, which goes on in the next frame; a cancelled token ends the waiter
    // instead, and the tween with it.
    killed.Kill();
    source.Cancel();
    EXPECT_FALSE(cancelled.IsRunning());
    Frame::Run(0.1);
    EXPECT_EQ(lamp.trace, "complete killed ");
    wait(lamp, kept, {}, "over ").Forget();
    EXPECT_EQ(lamp.trace, "complete killed over ");
}

TEST_F(Tweens, ASequenceKeepsOrderAndTimeHoweverLongTheFrames) {
    for (const double frame : {0.01, 0.07, 0.3}) {
        lamp.trace.clear();
        lamp.brightness = 0;
        // On the timeline a lies at 0, the first tween runs to 0.1 with b at 0.05 and c at its
        // end, the pause lasts to 0.12, the second tween runs to 0.22 with e inserted at 0.15, and
        // the last one to 1.22. A single frame of 0.3 leaps over all five letters and must still
        // write them in order.
        Sequence()
            .Call(&lamp, Write("a "))
            .Append(Tween::Value(&lamp, &Lamp::brightness, 1, 0.1f)
                        .Ease(Ease::Linear)
                        .OnComplete(&lamp, Write("c ")))
            .Join(Tween::After(0.05f).OnComplete(&lamp, Write("b ")))
            .Interval(0.02f)
            .Append(Tween::Value(&lamp, &Lamp::brightness, 1, 0.1f)
                        .Relative()
                        .Ease(Ease::Linear)
                        .OnStart(&lamp, Write("d ")))
            .Insert(0.15, Tween::After(0).OnComplete(&lamp, Write("e ")))
            .Append(Tween::Value(&lamp, &Lamp::brightness, 12, 1).Ease(Ease::Linear))
            .OnComplete(&lamp, &Lamp::Note);
        double time = 0;
        for (; time < 0.7; time += frame) Frame::Run(frame);
        EXPECT_EQ(lamp.trace, "a b c d e ") << frame;
        // The last part starts at 0.22 from 2, the 1 of the first part plus the relative 1. With
        // frames of 0.3 the loop stops at 0.9, which gives 8.8.
        EXPECT_NEAR(lamp.brightness, 2 + 10 * (time - 0.22), 1e-4) << frame;
        Frame::RunFor(1, frame);
        EXPECT_EQ(lamp.trace, "a b c d e noted.") << frame;
        EXPECT_EQ(lamp.brightness, 12) << frame;
    }
}

TEST_F(Tweens, SequencesLoop) {
    const auto pulse = [&] {
        return Sequence()
            .Append(Tween::Value(&lamp, &Lamp::brightness, 1, 0.5f).Ease(Ease::Linear))
            .Call(&lamp, Write("up "))
            .Append(Tween::Value(&lamp, &Lamp::brightness, 3, 0.5f).Ease(Ease::Linear));
    };
    const auto values = [&](int frames) {
        std::string text;
        for (int i = 0; i < frames; i++) {
            Frame::Run(0.25);
            text += fmt::format("{} ", lamp.brightness);
        }
        return text;
    };
    pulse().Loops(2);
    EXPECT_EQ(values(9), "0.5 1 2 0 0.5 1 2 3 3 ");
    EXPECT_EQ(lamp.trace, "up up ");
    lamp.trace.clear();
    lamp.brightness = 0;
    pulse().BackAndForth(3);
    EXPECT_EQ(values(13), "0.5 1 2 3 2 1 0.5 0 0.5 1 2 3 3 ");
    // The middle run goes backwards and skips its call, so three runs write "up " twice.
    EXPECT_EQ(lamp.trace, "up up ");
    // One inside another, completed half way.
    lamp.trace.clear();
    lamp.brightness = 0;
    const Tween outer = Sequence().Append(pulse().Loops(3)).OnComplete(&lamp, &Lamp::Note);
    // After six frames two loops have passed their call. Complete must still play the rest, which
    // adds the third "up " before "noted.".
    EXPECT_EQ(values(6), "0.5 1 2 0 0.5 1 ");
    outer.Complete();
    EXPECT_EQ(lamp.brightness, 3);
    EXPECT_EQ(lamp.trace, "up up up noted.");
}

TEST_F(Tweens, ASequenceGoesOnWithoutItsLostParts) {
    SceneObject& other = SceneObject::New("other");
    std::string trace;
    const auto build = [&] {
        return Sequence()
            .Append(Tween::Scale(object, 2, 0.1f).OnComplete(&other, [&] { trace += "lost "; }))
            .Append(Tween::Scale(other, 2, 0.1f).OnComplete(&other, [&] { trace += "other "; }))
            .OnComplete(&other, [&] { trace += "end "; });
    };
    build();
    // The lamp belongs to object, so this whole sequence ends with it. The one above has no such
    // tie and loses just its first part.
    build().Of(&lamp);
    const Tween completing = build();
    // Completes while starting, in a frame of no duration, and still makes all three calls in
    // order.
    completing.OnStart(&other, [completing] { completing.Complete(); });
    Frame::Run(0);
    EXPECT_EQ(trace, "lost other end ");
    trace.clear();
    World::DestroyNow(&object);
    Frame::RunFor(0.3, 0.1);
    EXPECT_EQ(trace, "other end ");
}

TEST(Ease, RunsFromZeroToOneWithoutJumps) {
    for (const EnumNames::Member& member : EnumNamesOf(Ease::Linear).members) {
        const Ease ease = static_cast<Ease>(member.value);
        EXPECT_EQ(Eased(ease, 0), 0) << member.name;
        EXPECT_EQ(Eased(ease, 1), 1) << member.name;
        for (double t = 0; t < 1; t += 0.001) {
            EXPECT_NEAR(Eased(ease, t), Eased(ease, t + 0.001), 0.05) << member.name << " at " << t;
        }
    }
    // A value above 1 is right for this curve: it overshoots the end and comes back.
    EXPECT_NEAR(Eased(Ease::OutBack, 0.5), 1.0876975, 1e-6);
    EXPECT_NEAR(Eased(Ease::OutBounce, 0.5), 0.765625, 1e-6);
    EXPECT_NEAR(Eased(Ease::OutElastic, 0.5), 1.015625, 1e-6);
    EXPECT_NEAR(Eased(Ease::InOutSine, 0.25), 0.1464466, 1e-6);
}

}  // namespace
