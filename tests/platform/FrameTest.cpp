/*
 * Checks the order of the steps within a frame and how time is counted. A component called Diary
 * hooks into the steps and notes each in a shared trace, which is compared as one string, so a
 * step that moves, repeats or goes missing changes it. The frame is driven by hand through
 * Frame::Run with a length in seconds, so no test has to wait for real time.
 */
#include "platform/app/Frame.h"

#include <gtest/gtest.h>

#include <string>

#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/motion/Tween.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"
#include "platform/time/PerformanceTimer.h"

namespace {

std::string trace;

void Note(const char* step) { trace += std::string(step) + ' '; }

struct Service : ITickable {
    void Tick() override { Note("tick"); }
};

class Diary : public Component {
public:
    int heard = 0;
    Event<> event;

private:
    // Each wait hands over to a later phase of the same frame, so all three notes appear in a
    // single Run.
    Task<> Wait() {
        co_await NextFrame();
        Note("task");
        co_await LatePhase();
        Note("late-task");
        co_await EndOfFrame();
        Note("end-task");
    }
    Routine Blink() {
        co_await NextFrame();
        Note("routine");
    }
    void Draw() { Note("draw"); }
    void Hear() { heard++; }

    void OnCreated() override {
        Listen(Frame::OnDraw, &Diary::Draw);
        Listen(event, &Diary::Hear);
        Wait().Forget();
        Blink().Forget();
        Tween::After(0.01f).OnComplete(this, [] { Note("tween"); });
    }
    void OnStarted() override { Note("started"); }
    void OnPhysicsStep() override { Note("physics"); }
    void OnFrame() override {
        Note("frame");
        // Takes effect at the end of the frame only, so the late step, the drawing and the end of
        // the task still come before "disabled".
        World::Destroy(&Object());
    }
    void OnLateFrame() override { Note("late"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override {
        Note("destroyed");
        // The component still hears its own event while being destroyed. After Unlisten it does
        // not, which leaves the count at 1.
        event();
        Unlisten(event, &Diary::Hear);
        event();
        EXPECT_EQ(heard, 1);
    }
    void OnApplicationPause(bool paused) override { Note(paused ? "pause" : "resume"); }
    void OnApplicationFocus(bool focused) override { Note(focused ? "focus" : "blur"); }
    void OnApplicationQuit() override { Note("quit"); }
};

TEST(Frame, GoesThroughItsStepsInOrder) {
    Container::Root().Bind<Service>().New<Service>().Eager();
    Container::Root().Start();
    SceneObject::New("Diary").AddComponent<Diary>();
    // Long enough for two physics steps and for the tween of 0.01 seconds to finish.
    Frame::Run(0.05);
    EXPECT_EQ(trace,
              "started physics physics task tick frame routine tween late late-task draw end-task disabled "
              "destroyed ");
}

TEST(Frame, WhatItBringsHasStartedBeforeItIsDrawn) {
    const auto bring = []() -> Task<> {
        // By now the frame step is over, so the diary gets neither "frame" nor "late", and is not
        // destroyed either. It still has to start before it is drawn.
        co_await LatePhase();
        SceneObject::New("Diary").AddComponent<Diary>();
    };
    bring().Forget();
    Frame::Run(0.01);
    EXPECT_EQ(trace, "started draw ");
}

TEST(Frame, TheApplicationTellsItsComponents) {
    SceneObject::New("Diary").AddComponent<Diary>();
    World::Focus(false);
    World::Pause(true);
    World::Pause(false);
    World::Focus(true);
    World::Quit();
    // No frame has run, so "started" is missing, yet the component gets the application's messages
    // and a proper end.
    EXPECT_EQ(trace, "blur pause resume focus quit disabled destroyed ");
}

TEST(Frame, GameTimeDoesNotJumpAfterALongPauseButRealTimeDoes) {
    Clock::SetUtcNow(DateTime(2026, 3, 1));
    Clock::SetTimeScale(0.5);
    Frame::Run(8 * 3600);
    // The frame counts for at most a third of a second of game time. The time scale of 0.5 halves
    // that to a sixth, while the unscaled time keeps the full third.
    EXPECT_NEAR(Clock::Delta(), 1.0 / 6, 1e-6);
    EXPECT_NEAR(Clock::UnscaledTime(), 1.0 / 3, 1e-6);
    // Real time and the calendar take in the whole eight hours.
    EXPECT_EQ(Clock::RealTime(), 8 * 3600);
    EXPECT_EQ(Clock::UtcNow(), DateTime(2026, 3, 1, 8));
}

TEST(PerformanceTimer, CountsUntilItIsStopped) {
    const LogCapture quiet;
    // A timer that was never started gives -1 and a line in the log.
    EXPECT_EQ(PerformanceTimer::Stop("road"), -1);
    EXPECT_EQ(quiet.Count("No timer found for key: road"), 1);
    PerformanceTimer::Start("road");
    Frame::Run(0.25);
    EXPECT_EQ(PerformanceTimer::Stop("road"), 250);
    Frame::Run(1);
    // Times are in milliseconds. Once stopped, the timer keeps its 250, although another second
    // has passed.
    EXPECT_EQ(PerformanceTimer::GetElapsed("road"), 250);
    PerformanceTimer::ClearAll();
    EXPECT_EQ(PerformanceTimer::GetElapsed("road"), -1);
}

}  // namespace
