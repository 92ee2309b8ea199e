#include <benchmark/benchmark.h>

#include <filesystem>

#include "core/data/tables/rows/LevelSettings.h"
#include "core/hub/events/Driving.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "driving/traffic/TrafficSlot.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/memory/CountAllocations.h"
#include "platform/objects/World.h"
#include "platform/tasks/Task.h"
#include "program/Program.h"

namespace {

/// One frame of the game on the road, the throttle held now and then. The argument is the wanted number of
/// cars.
void DriveInTraffic(benchmark::State& state) {
    const std::filesystem::path data = std::filesystem::temp_directory_path() / "road-bench";
    std::filesystem::remove_all(data);  // a player who has got on sees more on his screen
    Program game({.seed = 1, .data = data});
    game.Play(2);
    auto& levels = *Container::Root().Find<Interfaces::ILevelSettingsProvider>();
    LevelSettings level = *levels.LevelSettings();
    level.TrafficDensity = static_cast<int>(state.range(0));
    levels.SetLevelSettings(&level);
    Managers::EventManager::AddNpcToTraffic();
    game.Play(5);

    size_t before = allocations;
    int frame = 0;
    auto& progress = *Container::Root().Find<GenericParameter<double>>("Progress");
    for (auto _ : state) {
        if (frame++ % 480 == 0) {
            Input::TouchChanged(0, TouchPhase::Began, {500, 500});
            progress.SetValue(0);  // or he has to choose a perk, and stands
        }
        if (frame % 480 == 240) Input::TouchChanged(0, TouchPhase::Ended, {500, 500});
        game.Step(1.0 / 60);
    }
    using benchmark::Counter;
    state.counters["allocations"] =
        Counter(static_cast<double>(allocations - before), Counter::kAvgIterations);
    int cars = 0;
    for (const auto* slot : World::FindAll<Mechanic::Traffic::TrafficSlot>()) cars += slot->IsNpcSlot();
    state.counters["cars"] = cars;
}
BENCHMARK(DriveInTraffic)->Arg(5)->Arg(10)->Arg(20)->Arg(40);

}  // namespace
