/*
 * Times tweens and splines. The tween benchmarks differ in what happens between two calls of
 * `StepAll`: time passes, one tween is started and killed, or each object changes its tween. The
 * spline benchmarks ask a closed road of 100 points for a place and for the nearest point.
 */
#include <benchmark/benchmark.h>

#include "platform/motion/Spline.h"
#include "platform/motion/Tween.h"
#include "platform/objects/World.h"
#include "platform/time/Clock.h"

namespace {
/// One frame's step of so many running tweens.
void TweenStep(benchmark::State& state) {
    for (int i = 0; i < state.range(0); i++) {
        SceneObject& object = SceneObject::New("object");
        // Two kinds in turn, so 1000 objects give 500 moves and 500 scalings with an overshooting
        // ease.
        if (i % 2) {
            Tween::LocalPosition(object, {1, 2, 3}, 1).BackAndForth().Id("bench");
        } else {
            Tween::Scale(object, 2, 1).Ease(Ease::OutBack).BackAndForth().Id("bench");
        }
    }
    for (auto _ : state) {
        Clock::Advance(1.0 / 60);
        Tween::StepAll();
    }
    // The shared id ends both kinds at once, so that they do not burden the `StepAll` of the
    // benchmarks that follow.
    Tween::KillAll("bench");
}
BENCHMARK(TweenStep)->Arg(1000)->Unit(benchmark::kMicrosecond);

void TweenStartAndKill(benchmark::State& state) {
    SceneObject& object = SceneObject::New("object");
    for (auto _ : state) {
        Tween::Scale(object, 2, 1).OnComplete(&object, [] {}).Kill();
        Tween::StepAll();
    }
}
BENCHMARK(TweenStartAndKill);

/// Each of so many objects drops its tween for a new one.
void TweenKillAllAndStart(benchmark::State& state) {
    std::vector<SceneObject*> all;
    for (int64_t i = 0; i < state.range(0); i++) all.push_back(&SceneObject::New("object"));
    for (auto _ : state) {
        for (SceneObject* one : all) {
            Tween::KillAll(one);
            Tween::Scale(*one, 2, 1);
        }
        Tween::StepAll();
    }
    World::Quit();
}
// Two sizes show whether dropping one tween gets dearer the more of them run.
BENCHMARK(TweenKillAllAndStart)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);

Spline Road() {
    Spline road;
    road.closed = true;
    for (int i = 0; i < 100; i++) {
        // A hundredth of a full turn: the last point, at 99 steps, stops one step short of the
        // first, and `closed` joins them. The factor for z swings between 250 and 350, seven times
        // a round.
        const float angle = static_cast<float>(i) * 0.0628318f;
        road.points.push_back(
            {{300 * std::cos(angle), 0, (300 + 50 * std::cos(angle * 7)) * std::sin(angle)}});
    }
    return road;
}

void SplineAt(benchmark::State& state) {
    const Spline road = Road();
    double distance = 0;
    // Moves on each time, so that the same piece is not asked for over and over.
    for (auto _ : state) benchmark::DoNotOptimize(road.At(distance += 13.7));
}
BENCHMARK(SplineAt);

void SplineNearest(benchmark::State& state) {
    const Spline road = Road();
    // Almost on the road: at an angle of about 1.23 the formula gives x = 100 and z close to 250.
    for (auto _ : state) benchmark::DoNotOptimize(road.Nearest({100, 0, 250}));
}
BENCHMARK(SplineNearest)->Unit(benchmark::kMicrosecond);
}  // namespace
