// What a physics step costs: a race with its cars and triggers, rays, and a world in which nothing moves.
#include <benchmark/benchmark.h>

#include "platform/objects/World.h"
#include "platform/physics/Collider.h"
#include "platform/physics/Physics.h"
#include "platform/physics/Rigidbody.h"

namespace {
// Gives the handlers a little work to do; its value is not reported.
int heard = 0;

class Hearer : public Component, public TriggerHandler, public CollisionHandler {
    void OnTriggerEnter(Collider&) override { heard++; }
    void OnTriggerStay(Collider&) override { heard++; }
    void OnCollision(Collider&, std::span<const glm::vec3>) override { heard++; }
};

// The position is relative to the parent if there is one. Without a `Rigidbody` from the caller
// the box is a bare collider.
SceneObject& NewBox(glm::vec3 position, glm::vec3 size, bool isTrigger = false,
                    SceneObject* parent = nullptr) {
    SceneObject& object = SceneObject::New("Box", parent);
    object.transform.SetLocalPosition(position);
    auto& box = object.AddComponent<BoxCollider>();
    box.size = size;
    box.isTrigger = isTrigger;
    return object;
}

/// Two racers with a bumper and two triggers each, so many cars of traffic that Bullet drives, ten pieces of
/// road with a trigger each.
struct Race {
    std::vector<SceneObject*> racers;
    std::vector<Rigidbody*> traffic;
    float z = 0;

    explicit Race(int64_t cars) {
        for (int i = 0; i < 10; i++) {
            // Centres lie 210 apart and each piece is 210 long, so the road runs without gaps from
            // z = -105 to 1995, with its top at y = 0. The trigger stands across the middle of
            // each piece.
            NewBox({0, -0.5f, 210.0f * i}, {20, 1, 210});
            NewBox({0, 1, 210.0f * i}, {20, 2, 1}, true).AddComponent<Hearer>();
        }
        for (const float x : {-1.2f, 1.2f}) {
            SceneObject& racer = *racers.emplace_back(&SceneObject::New("Racer"));
            racer.transform.SetPosition({x, 0, 0});
            racer.AddComponent<Rigidbody>().isKinematic = true;
            NewBox({0, 0.7f, 0}, {1.8f, 1, 4}, false, &racer).AddComponent<Hearer>();
            NewBox({0, 0.7f, 0}, {2, 1, 4.2f}, true, &racer).AddComponent<Hearer>();
            // Wide enough to meet the others: for the racer at x = 1.2 it spans -0.8 to 3.2. That
            // overlaps the other bumper, which ends at -0.3, and the right lane's cars, which
            // begin at 2.6. The bumpers themselves stay 0.6 apart.
            NewBox({0, 0.7f, 0}, {4, 1, 4}, true, &racer).AddComponent<Hearer>();
        }
        for (int64_t i = 0; i < cars; i++) {
            // Two lanes in turn, a car every 30 units, so 30 cars reach z = 870. They start 0.05
            // above the road.
            SceneObject& car = NewBox({i % 2 ? 3.5f : -3.5f, 0.55f, 30.0f * i}, {1.8f, 1, 4});
            traffic.push_back(&car.AddComponent<Rigidbody>());
        }
    }
    void Step() {
        // 1.66 units a step, so a lap to 1800 takes about 1085 steps. The zero is assigned and not
        // computed, which lets the line below compare with it exactly.
        z = z > 1800 ? 0 : z + 83 * 0.02f;
        for (SceneObject* racer : racers) {
            const glm::vec3 place{racer->transform.Position().x, 0, z};
            // The way back to the start is a jump, so that it does not pass for a movement of 1800
            // units in one step.
            z == 0 ? racer->transform.JumpTo(place) : racer->transform.SetPosition(place);
        }
        for (Rigidbody* car : traffic) {
            // Turned back before the road ends at 1995, in the same lane and at the starting
            // height.
            if (car->Place().Position().z > 1800) car->Place().JumpTo({car->Place().Position().x, 0.55f, 0});
            // Set anew before each step, so that friction and bumps do not bring the traffic to a
            // halt.
            car->velocity = {0, 0, 15};
        }
        Physics::Step();
    }
};

void StepOfARace(benchmark::State& state) {
    Race race(state.range(0));
    for (auto _ : state) race.Step();
    World::Quit();
}
BENCHMARK(StepOfARace)->Arg(0)->Arg(30)->Unit(benchmark::kMicrosecond);

void StepWithoutColliders(benchmark::State& state) {
    // The world is empty here because the benchmark before it ends with `World::Quit`.
    for (auto _ : state) Physics::Step();
}
BENCHMARK(StepWithoutColliders);

/// So many colliders, of which none moves.
void StepAtRest(benchmark::State& state) {
    // Boxes of width 1 stand 3 apart, so none touches its neighbour.
    for (int64_t i = 0; i < state.range(0); i++) NewBox({3.0f * i, 0, 0}, {1, 1, 1});
    for (auto _ : state) Physics::Step();
    World::Quit();
}
BENCHMARK(StepAtRest)->Arg(1000)->Unit(benchmark::kMicrosecond);

void FourHundredRays(benchmark::State& state) {
    Race race(30);
    // One step ahead of the loop keeps what a first step has to set up out of the time for the
    // rays.
    race.Step();
    for (auto _ : state) {
        for (int i = 0; i < 400; i++) {
            // Starts are spread over x = -4 to 3 and z = 0 to 1596, at the middle height of the
            // racers' boxes. The time shown is for all 400 rays.
            const glm::vec3 from{static_cast<float>(i % 8) - 4, 0.7f, 4.0f * i};
            benchmark::DoNotOptimize(Physics::CastRay(from, {0, 0, 1}, 60));
        }
    }
    World::Quit();
}
BENCHMARK(FourHundredRays)->Unit(benchmark::kMicrosecond);
}  // namespace
