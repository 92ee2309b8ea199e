// What a frame costs: components with and without `OnFrame`, events, waiting tasks, copies of templates. Each
// says how often it allocates, which in steady play must be never.
#include <benchmark/benchmark.h>

#include "platform/app/Frame.h"
#include "platform/memory/CountAllocations.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"

namespace {

int frames = 0;

class Busy : public Component {
    void OnFrame() override { frames++; }
};
class Idle : public Component {};

class Hearer : public Component {
public:
    void Hear(int by) { frames += by; }
};

template <class Run>
void Measure(benchmark::State& state, const Run& run) {
    for (int i = 0; i < 3; i++) run();  // lists reach their size
    const size_t before = allocations;
    for (auto _ : state) run();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
}

/// Arguments: busy components, idle ones.
void FrameOfComponents(benchmark::State& state) {
    for (int64_t i = 0; i < state.range(0); i++) SceneObject::New("Busy").AddComponent<Busy>();
    for (int64_t i = 0; i < state.range(1); i++) SceneObject::New("Idle").AddComponent<Idle>();
    Measure(state, [] { Frame::Run(1.0 / 60); });
    World::Quit();
}
BENCHMARK(FrameOfComponents)
    ->Args({0, 0})
    ->Args({5000, 0})
    ->Args({5000, 20000})
    ->Unit(benchmark::kMicrosecond);

void RaiseToTenListeners(benchmark::State& state) {
    Event<int> event;
    for (int i = 0; i < 10; i++) event.Add(&SceneObject::New("Hearer").AddComponent<Hearer>(), &Hearer::Hear);
    Measure(state, [&] { event(1); });
    World::Quit();
}
BENCHMARK(RaiseToTenListeners);

class Subscriber : public Component {
public:
    inline static Event<> event;

private:
    void OnEnabled() override { Listen(event, &Subscriber::Hear); }
    void Hear() { frames++; }
};

/// Listens with a lambda that needs memory of its own.
class Captor : public Component {
    void OnEnabled() override {
        Listen(Subscriber::event,
               [this, a = 1L, b = 2L] { frames += static_cast<int>(a + b) + IsEnabled(); });
    }
};

/// The oldest go first, as when a scene is left.
template <class Listening>
void EndOfManyListeners(benchmark::State& state) {
    std::vector<Component*> all;
    for (int64_t i = 0; i < state.range(0); i++)
        all.push_back(&SceneObject::New("Subscriber").AddComponent<Listening>());
    Measure(state, [&] {
        for (bool enabled : {false, true}) {
            for (Component* one : all) one->SetEnabled(enabled);
        }
    });
    World::Quit();
}
BENCHMARK(EndOfManyListeners<Subscriber>)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK(EndOfManyListeners<Captor>)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);

/// A scene with so many root objects is removed.
void UnloadRoots(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        Scene& scene = World::AddScene("Race");
        World::SetActiveScene(scene);
        for (int64_t i = 0; i < state.range(0); i++) SceneObject::New("Cone");
        state.ResumeTiming();
        World::RemoveScene(scene);
        World::RemoveDestroyed();
    }
}
BENCHMARK(UnloadRoots)->Arg(1000)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

/// Nothing of the kind stands among so many objects.
void FindWhatIsAbsent(benchmark::State& state) {
    for (int64_t i = 0; i < state.range(0); i++) SceneObject::New("Idle").AddComponent<Idle>();
    for (auto _ : state) benchmark::DoNotOptimize(World::Find<Captor>());
    World::Quit();
}
BENCHMARK(FindWhatIsAbsent)->Arg(1000)->Arg(10000);

void FrameOfWaitingTasks(benchmark::State& state) {
    static bool go;
    go = false;
    const auto wait = []() -> Task<> { co_await Until([] { return go; }); };
    for (int i = 0; i < 1000; i++) wait().Forget();
    Measure(state, [] { Frame::Run(1.0 / 60); });
    go = true;
    Frame::Run(1);
}
BENCHMARK(FrameOfWaitingTasks)->Unit(benchmark::kMicrosecond);

/// Tasks that begin anew all the time, as play does.
void StartTask(benchmark::State& state) {
    const auto wait = []() -> Task<> { co_await NextFrame(); };
    Measure(state, [&] {
        wait().Forget();
        Tasks::CancelAll();
    });
}
BENCHMARK(StartTask);

void ActivateAndDeactivate(benchmark::State& state) {
    SceneObject& car = SceneObject::New("Car");
    for (int i = 0; i < 10; i++) SceneObject::New("Part", &car).AddComponent<Busy>();
    Measure(state, [&] {
        car.SetActive(false);
        car.SetActive(true);
        World::StartNew();
    });
    World::Quit();
}
BENCHMARK(ActivateAndDeactivate);

}  // namespace
