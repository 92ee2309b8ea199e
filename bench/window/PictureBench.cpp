// What the picture of a frame costs all cores together. Needs a display: xvfb-run -a build/game/bench/window
#include <benchmark/benchmark.h>

#include <filesystem>

#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "hall/HallDoor.h"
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
    // The folder has a fixed name, so what an earlier run left in it is deleted before the game
    // can read it.
    Road() {
        window.Read();
        std::filesystem::remove_all(folder);
        game = std::make_unique<Program>(Options{.seed = 1, .data = folder});
        game->Play(2);
    }
    // The touch is not lifted at the end, so a car that is driven stays driven during the measured
    // frames. Passing false also ends a touch that an earlier measurement left held.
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

// The mode is set before the race is built.
void BuildRivalRace(Program& game) {
    Container::Root().Find<GenericParameter<RaceMode>>("RaceMode")->SetValue(RaceMode::Rivalry);
    Managers::EventManager::BuildRace();
    game.Play(7);
}

void EnterHall(Program& game) {
    Container::Root().Find<GenericParameter<int>>("ReachedMaxLevelID")->SetValue(24);
    Container::Root().Find<HallDoor>()->Enter();
    game.Play(4);
    Managers::EventManager::OnWelcomeScreenClaimed();
}

// The static road is shared by all the measurements, so each starts in the state that the last one
// left, and the order of the PICTURE lines matters. Preparation, driving and three more seconds of
// play happen before the measured loop.
void Measure(benchmark::State& state, double driven, ScreenType screen, void (*before)(Program&) = nullptr) {
    static Road road;
    if (before) before(*road.game);
    road.Drive(driven > 0, driven);
    if (screen != ScreenType::None) Managers::EventManager::ChangeScreen(screen);
    road.game->Play(3);
    for (auto _ : state) {
        road.game->Step(1.0 / 60);
        Stage::Fill(road.picture);
        road.renderer.Screenshot(road.picture, &Ui::Draw(), "");
    }
    // Closes the screen again for the next measurement, which goes on with the same game.
    if (screen != ScreenType::None) Managers::EventManager::ChangeScreen(ScreenType::Idle);
}
// Sixty rounds of 1/60 s each measure one second of the game.
#define PICTURE(name, ...)                        \
    BENCHMARK_CAPTURE(Measure, name, __VA_ARGS__) \
        ->Unit(benchmark::kMillisecond)           \
        ->Iterations(60)                          \
        ->MeasureProcessCPUTime()
PICTURE(AtRest, 0, ScreenType::None);
PICTURE(Driving, 4, ScreenType::None);
PICTURE(BoostStation, 0, ScreenType::CardUpgradeScreen);
PICTURE(Hall, 0, ScreenType::None, &EnterHall);
PICTURE(RivalRace, 4, ScreenType::None, &BuildRivalRace);

}  // namespace
