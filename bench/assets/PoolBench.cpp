// What it costs to get objects out of a pool and to release them. Once the pool is warm, nothing may be
// allocated.
#include <benchmark/benchmark.h>

#include "assets/ProjectBuilder.h"
#include "platform/app/Frame.h"
#include "platform/injection/Installer.h"
#include "platform/memory/CountAllocations.h"
#include "platform/objects/World.h"

namespace {

/// Arguments: how many are in use at a time, and whether each gets a parent.
void GetAndRelease(benchmark::State& state) {
    Installer::Run("ProjectBuilderInstaller", Container::Root());
    SceneObject& road = SceneObject::New("Road");
    const Placement where = {.parent = state.range(1) ? &road : nullptr};
    std::vector<SceneObject*> used(static_cast<size_t>(state.range(0)));
    const auto round = [&] {
        for (SceneObject*& object : used) object = &ProjectBuilder::GetObjectFromPool("NpcSedan", where);
        for (SceneObject* object : used) ProjectBuilder::ReleaseObjectToPool(*object);
    };
    for (int i = 0; i < 3; i++) {
        round();
        Frame::Run(1.0 / 60);
    }
    const size_t before = allocations;
    for (auto _ : state) round();
    const size_t made = allocations - before;
    state.SetItemsProcessed(state.iterations() * state.range(0));
    state.counters["allocations"] = static_cast<double>(made);
    World::Quit();
    Container::Root().End();
}
BENCHMARK(GetAndRelease)->ArgsProduct({{1, 100}, {false, true}});

}  // namespace
