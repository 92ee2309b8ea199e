/*
 * Measures how many allocations a frame of a rival race takes, and how much the heap grows with
 * each trip into a race and back. Each benchmark starts a game of its own and warms it up before
 * the timed loop, so that starting and first loading don't count. Time in the game advances by
 * simulated steps, so the measured time is the cost of computing them, not of waiting.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <filesystem>

#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Worlds.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/memory/CountAllocations.h"
#include "program/Program.h"
#include "races/entry/TimeRaces.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace {

struct RaceGame : Program {
    RaceGame() : Program({.seed = 1, .data = std::filesystem::temp_directory_path() / "rival-race-bench"}) {
        Play(2);
    }
    /// Up to "GO!".
    void Begin() {
        Container::Root().Find<GenericParameter<RaceMode>>("RaceMode")->SetValue(RaceMode::Rivalry);
        // Still true from the race before, it would end the loop below at once.
        RaceHub::RaceStartedBool = false;
        Managers::EventManager::BuildRace();
        while (!RaceHub::RaceStartedBool) Play(0.1);
    }
};

/// One frame of a race against a rival, by a thumb that holds the throttle and changes lanes now and then.
void Race(benchmark::State& state) {
    RaceGame game;
    game.Begin();
    const auto thumb = [](TouchPhase phase, float x) {
        Input::TouchChanged(0, phase, Input::ScreenSize() * glm::vec2(x, 0.3f));
    };
    thumb(TouchPhase::Began, 0.5f);
    game.Play(6);  // until the countdown has gone

    // Taken after the start and the countdown, so the average holds only frames of driving.
    const size_t before = allocations;
    int frame = 0;
    for (auto _ : state) {
        // A round of 240 frames is 4 seconds. In frames 0 to 9 the thumb slides from 0.5 to 0.635
        // of the width, in frames 120 to 129 from 0.65 back to 0.515, and otherwise it rests.
        const int step = frame++ % 240;
        if (step < 10) thumb(TouchPhase::Moved, 0.5f + 0.015f * static_cast<float>(step));
        if (step >= 120 && step < 130)
            thumb(TouchPhase::Moved, 0.65f - 0.015f * static_cast<float>(step - 120));
        game.Step(1.0 / 60);
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
}
// 2000 frames are about 33 seconds of the race.
BENCHMARK(Race)->Iterations(2000);

/// To the start and back to the road. Each one should leave the memory as it was.
template <class Race>
void GoAndComeBack(benchmark::State& state, const Race& race) {
    // The first rounds fill what is loaded once and then kept, which would otherwise look like
    // growth.
    for (int i = 0; i < 10; i++) race();
    const size_t before = mallinfo2().uordblks;
    for (auto _ : state) race();
    // Both are cast before the subtraction, as the unsigned difference would wrap around if the
    // heap had shrunk.
    const auto grown = static_cast<double>(mallinfo2().uordblks) - static_cast<double>(before);
    state.counters["bytes"] = benchmark::Counter(grown, benchmark::Counter::kAvgIterations);
}
void GoToRaceAndBack(benchmark::State& state) {
    RaceGame game;
    GoAndComeBack(state, [&game] {
        game.Begin();
        Managers::EventManager::StartIdleWithNewCar();
        game.Play(3);
    });
}
BENCHMARK(GoToRaceAndBack)->Iterations(100)->Unit(benchmark::kMillisecond);

void GoToTimeRaceAndBack(benchmark::State& state) {
    RaceGame game;
    Managers::EventManager::CompleteSpesificTutorial(TutorialType::RaceInsideInfo);  // it would stop the race
    auto& races = *Container::Root().Find<::Race::TimeRaces>();
    GoAndComeBack(state, [&] {
        races.Enter();
        while (!Managers::EventManager::RaceLaunch) game.Play(0.1);
        game.Play(5);
        races.Leave();
        game.Play(3);
    });
}
BENCHMARK(GoToTimeRaceAndBack)->Iterations(100)->Unit(benchmark::kMillisecond);

}  // namespace
