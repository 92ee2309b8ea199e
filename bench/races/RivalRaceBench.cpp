#include <benchmark/benchmark.h>

#include <filesystem>

#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Worlds.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "platform/assets/Assets.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/memory/CountAllocations.h"
#include "program/Program.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace {

/// One frame of a race against a rival, by a thumb that holds the throttle and changes lanes now and then.
void Race(benchmark::State& state) {
    Assets::ReleaseUnused();  // configuration still knows the last game
    const std::filesystem::path data = std::filesystem::temp_directory_path() / "rival-race-bench";
    Program game({.seed = 1, .data = data});
    game.Play(2);
    Container::Root().Find<GenericParameter<RaceMode>>("RaceMode")->SetValue(RaceMode::Rivalry);
    Managers::EventManager::BuildRace();
    while (!RaceHub::RaceStartedBool) game.Play(0.1);
    const auto thumb = [](TouchPhase phase, float x) {
        Input::TouchChanged(0, phase, Input::ScreenSize() * glm::vec2(x, 0.3f));
    };
    thumb(TouchPhase::Began, 0.5f);
    game.Play(6);  // until the countdown has gone

    const size_t before = allocations;
    int frame = 0;
    for (auto _ : state) {
        const int step = frame++ % 240;
        if (step < 10) thumb(TouchPhase::Moved, 0.5f + 0.015f * static_cast<float>(step));
        if (step >= 120 && step < 130)
            thumb(TouchPhase::Moved, 0.65f - 0.015f * static_cast<float>(step - 120));
        game.Step(1.0 / 60);
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(Race)->Iterations(2000);

}  // namespace
