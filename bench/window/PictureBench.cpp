// What the picture of a frame costs all cores together. Needs a display: xvfb-run -a build/game/bench/window
#include <benchmark/benchmark.h>

#include <filesystem>

#include "core/hub/events/Worlds.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/Stage.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/ui/Ui.h"
#include "platform/window/Renderer.h"
#include "platform/window/Window.h"
#include "program/Program.h"

namespace {

/// The real game in a window of a phone's shape.
struct Road {
    Road() {
        window.Read();
        std::filesystem::remove_all(folder);
        game = std::make_unique<Program>(Options{.seed = 1, .data = folder});
        game->Play(2);
    }
    void Drive(bool held, double seconds) {
        Input::TouchChanged(0, held ? TouchPhase::Began : TouchPhase::Ended, {270, 480});
        game->Play(seconds);
    }

    const std::string folder = std::filesystem::temp_directory_path() / "picture-bench";
    Window window{"Picture"};
    Renderer renderer{window};
    Picture picture;
    std::unique_ptr<Program> game;
};

enum class Place { Road, RivalRace };

void Measure(benchmark::State& state, double driven, Place place = Place::Road) {
    static Road road;
    if (place == Place::RivalRace) {
        Container::Root().Find<GenericParameter<RaceMode>>("RaceMode")->SetValue(RaceMode::Rivalry);
        Managers::EventManager::BuildRace();
        road.game->Play(7);
    }
    road.Drive(driven > 0, driven);
    for (auto _ : state) {
        road.game->Step(1.0 / 60);
        Stage::Fill(road.picture);
        road.renderer.Screenshot(road.picture, &Ui::Draw(), "");
    }
}
BENCHMARK_CAPTURE(Measure, AtRest, 0)->Unit(benchmark::kMillisecond)->Iterations(60)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(Measure, Driving, 4)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(60)
    ->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(Measure, RivalRace, 4, Place::RivalRace)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(60)
    ->MeasureProcessCPUTime();

}  // namespace
