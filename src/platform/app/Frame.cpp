/*
 * Runs one frame as a fixed sequence: clock and input first, then newly made objects and pointers,
 * physics in steps of constant length, finished requests and other queued work, object updates,
 * layout, drawing, and last the removal of what was destroyed. The task queues are turned at set
 * points between these steps, so a waiting task resumes at the same place in each frame.
 */
#include "platform/app/Frame.h"

#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/motion/Tween.h"
#include "platform/net/Http.h"
#include "platform/objects/World.h"
#include "platform/physics/Physics.h"
#include "platform/sound/Sound.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/MainThread.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"
#include "platform/ui/GuiPanel.h"
#include "platform/ui/Pointers.h"
#include "platform/ui/Ui.h"

namespace {
constexpr double physicsStep = 0.02;
// Time that has passed but is not yet simulated; less than one step is left after each frame.
double physicsTime = 0;
}  // namespace

void Frame::Run(double realSeconds) {
    Clock::Advance(realSeconds);
    Input::NextFrame();
    World::StartNew();
    Pointers::Handle();  // after the widgets' OnStarted, in which many begin to listen
    // With nothing left over, a frame of 0.05 s runs two steps and keeps 0.01 s for the next
    // frame, while one of 0.01 s runs none.
    for (physicsTime += Clock::Delta(); physicsTime >= physicsStep; physicsTime -= physicsStep) {
        World::PhysicsStep();
        Physics::Step();
    }
    Http::Poll();
    MainThread::Drain();
    Tasks::Queue(TaskPhase::Frame).Turn();
    Container::Root().Tick();
    World::Frame();
    Tasks::Queue(TaskPhase::Routines).Turn();
    Tween::StepAll();
    World::LateFrame();
    Tasks::Queue(TaskPhase::Late).Turn();
    World::StartNew();  // what this frame has brought, too: many hide or fill their parts only then
    Ui::Arrange();
    GuiPanel::DrawAll();
    Sound::Update();
    OnDraw();
    Tasks::Queue(TaskPhase::EndOfFrame).Turn();
    World::RemoveDestroyed();
    Preferences::EndFrame(Clock::RealTime());
}

void Frame::Rest() {
    Http::Poll();
    Preferences::FlushNow();
}

void Frame::BeginAnew() {
    Tween::KillAll();
    Clock::SetTimeScale(1);
    physicsTime = 0;
}

void Frame::RunFor(double seconds, double secondsPerFrame) {
    // Stopping half a frame early keeps rounding errors from adding a frame: for 1 s in frames of
    // 0.25 s the limit lies at 0.875, and exactly four run.
    const double end = Clock::RealTime() + seconds - secondsPerFrame / 2;
    while (Clock::RealTime() < end) Run(secondsPerFrame);
}
