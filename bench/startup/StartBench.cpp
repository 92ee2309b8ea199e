#include <benchmark/benchmark.h>
#include <malloc.h>
#include <unistd.h>

#include <filesystem>

#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Worlds.h"
#include "program/Program.h"

namespace Hub = Managers::EventManager;

namespace {

/// A game without a window, for a new player.
struct NewGame {
    const std::string folder =
        std::filesystem::temp_directory_path() / ("start-bench-" + std::to_string(getpid()));
    std::unique_ptr<Program> program = std::make_unique<Program>(Options{.seed = 1, .data = folder});

    ~NewGame() {
        program.reset();
        std::filesystem::remove_all(folder);
    }
    void Play() const { program->Step(1.0 / 60); }
    void PlayToTheRoad() const {
        while (!Hub::GameStarted) Play();
    }
};

/// From the start of the program to the first frame in which the player can drive.
void Start(benchmark::State& state) {
    int frames = 0;
    for (auto _ : state) {
        const NewGame game;
        for (frames = 0; !Hub::GameStarted; frames++) game.Play();
    }
    state.counters["frames"] = frames;
}
BENCHMARK(Start)->Unit(benchmark::kMillisecond);

/// The world again and again, and what is left of each in memory.
void Rebuild(benchmark::State& state) {
    const NewGame game;
    game.PlayToTheRoad();
    int frames = 0;
    const auto rebuild = [&] {
        Hub::RestartGame();
        for (frames = 0; Hub::GameStarted; frames++) game.Play();
        for (; !Hub::GameStarted; frames++) game.Play();
    };
    rebuild();
    const size_t before = mallinfo2().uordblks;
    for (auto _ : state) rebuild();
    const auto grown = static_cast<double>(mallinfo2().uordblks) - static_cast<double>(before);
    state.counters["bytes kept"] = grown / static_cast<double>(state.iterations());
    state.counters["frames"] = frames;
    state.counters["MB"] = static_cast<double>(mallinfo2().uordblks) / 1e6;
}
BENCHMARK(Rebuild)->Iterations(100)->Unit(benchmark::kMillisecond);

}  // namespace
