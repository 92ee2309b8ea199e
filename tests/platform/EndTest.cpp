// What goes takes nothing else down, whatever its last words are.
#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <stdexcept>
#include <string>

#include "ContentTest.h"
#include "platform/app/Frame.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Copy.h"
#include "platform/objects/ObjectPool.h"
#include "platform/objects/World.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

namespace {

// Replaced at the start of each round with the round's number as seed, so a failing round can be
// repeated by itself.
Random dice(1);
// The first bounds how much mischief a frame may hold, since deeds set off callbacks that do
// further deeds. The second weighs constructions against destructions and must come back to 0.
int deedsLeft = 0, vandalsAlive = 0;
Event<> alarm;

/// Does something to somebody in each of its callbacks.
class Vandal : public Component {
public:
    Vandal() { vandalsAlive++; }
    ~Vandal() override { vandalsAlive--; }
    // Picks a random victim and does one random deed to it. A deed can run callbacks that come
    // straight back here, to any depth deedsLeft allows.
    static void Act();
    /// From where no error may come out.
    static void ActQuietly() {
        try {
            Act();
        } catch (const std::exception&) {
        }
    }

private:
    struct LastWord {
        // Runs when the coroutine's frame is destroyed, whether it finished or was cancelled, and
        // so acts in the middle of that clean-up. An error leaving a destructor would end the
        // program, hence the quiet form.
        ~LastWord() { ActQuietly(); }
    };
    void OnCreated() override {
        // Listens by method here and by lambda in OnEnabled, so that alarm holds both kinds when
        // it is raised.
        Listen(alarm, &Vandal::Hear);
        Act();
    }
    void OnEnabled() override {
        Listen(alarm, [] { Act(); });
        Act();
        // The first deed may have switched off or destroyed this very component, and the second
        // then runs in that state.
        Act();
    }
    void OnStarted() override {
        Wander().Forget();
        Act();
    }
    void OnFrame() override { Act(); }
    void OnLateFrame() override { Act(); }
    void OnPhysicsStep() override { Act(); }
    void OnDisabled() override { Act(); }
    void OnDestroyed() override {
        Act();
        Act();
    }
    void OnMoved(bool) override { Act(); }
    void Hear() { Act(); }
    Task<> Wander() {
        const LastWord lastWord;
        for (;;) {
            // The token is fetched anew on each turn, so after a Renew the next wait hangs on the
            // new one.
            co_await NextFrame(_source.Token());
            Act();
        }
    }
    Routine Blink() {
        const LastWord lastWord;
        co_await Frames(2);
        Act();
    }
    CancelSource _source;
};
REGISTER(Vandal)

SceneObject* Somebody() {
    std::vector<SceneObject*> all;
    // An object with several Vandals is listed once for each of them and is picked more often.
    for (Vandal* one : World::FindAll<Vandal>(true)) all.push_back(&one->Object());
    return all.empty() ? nullptr : dice.Pick(all);
}

void Vandal::Act() {
    if (deedsLeft <= 0) return;
    // Counted down before the deed, because the deed may call Act again before it returns.
    deedsLeft--;
    SceneObject* one = Somebody();
    // May be the same object as the first, or a child of it, so the deeds below also try parents
    // that make no sense.
    SceneObject* other = Somebody();
    const int deed = dice.Range(0, 24);
    if (!one || deed == 0) {
        SceneObject::New("Root").AddComponent<Vandal>();
        return;
    }
    auto* vandal = one->GetComponent<Vandal>();
    switch (deed) {
        case 1:
        case 2:
            return one->SetActive(!one->IsActiveSelf());
        case 3:
            return vandal->SetEnabled(!vandal->IsEnabled());
        case 4:
            SceneObject::New("Child", one).AddComponent<Vandal>();
            return;
        case 5:
            one->AddComponent<Vandal>();
            return;
        case 6:
            return one->SetParent(other);
        case 7:
            return one->SetParent(nullptr, false);
        case 8:
            return World::Destroy(one);
        case 9:
            return World::Destroy(vandal);
        case 10:
            return World::DestroyNow(one);
        case 11:
            return World::DestroyNow(vandal);
        case 12:
            Copy(*one, {.parent = other});
            return;
        case 13:
            return World::SetActiveScene(World::AddScene("Scene"));
        case 14:
            return World::RemoveScene(one->GetScene());
        case 15:
            if (!one->Parent()) World::KeepForever(*one);
            return;
        case 16:
            // Cancels a wait that Wander may be in, so its last word can act while Renew is still
            // at work.
            return vandal->_source.Renew();
        case 17:
            return vandal->Wander().Forget();
        case 18:
            return vandal->Blink().Forget();
        case 19:
            // Can be reached from a handler of the same event, which makes raises nest until
            // deedsLeft runs out.
            return alarm();
        case 20:
            return one->SetSiblingIndex(dice.Range(-1, 3));
        case 21:
            // Shorter than the frame of 0.02, so the completion comes soon, provided the vandal is
            // still there to receive it.
            Tween::Scale(one, 2, 0.01f).OnComplete(vandal, [] { Act(); });
            return;
        case 22:
            one->SetActive(false);
            return one->SetActive(true);
        case 23:
            // Must be caught by whoever runs the callback. The test adds its components without a
            // try, so an error passed on would end the test.
            throw std::runtime_error("a vandal's error");
    }
}

// Each of the 300 rounds builds objects, runs ten frames of random deeds and quits. Nothing is
// asked of the middle; what counts is that the program survives and that nothing is left over at
// the end.
TEST(End, WhateverCallbacksDoTheWorldGoesOn) {
    for (int round = 0; round < 300; round++) {
        SCOPED_TRACE(round);
        dice = Random(static_cast<uint64_t>(round));
        LogCapture log;
        for (int frame = 0; frame < 10; frame++) {
            // A small allowance while objects are being added, and a larger one for the frame
            // itself.
            deedsLeft = 5;
            for (int i = 0; i < 5; i++) SceneObject::New("Root").AddComponent<Vandal>();
            deedsLeft = 50;
            Frame::Run(0.02);
        }
        deedsLeft = 50;  // the end itself, too
        World::Quit();
        ASSERT_EQ(vandalsAlive, 0);
        ASSERT_TRUE(alarm.IsEmpty());
        // However many scenes the deeds added or removed, one remains after the end.
        ASSERT_EQ(World::Scenes().size(), 1u);
    }
}

/// Runs a function when its component is switched off or destroyed.
class LastWill : public Component {
public:
    // Filled with functions that do nothing, because calling an empty std::function throws.
    std::function<void()> disabled = [] {}, destroyed = [] {};

private:
    void OnDisabled() override { disabled(); }
    void OnDestroyed() override { destroyed(); }
};

TEST(End, ASceneMayBeRemovedByOneOfItsOwn) {
    Scene& scene = World::AddScene("Race");
    World::SetActiveScene(scene);
    SceneObject& car = SceneObject::New("Car");
    SceneObject::New("Other");
    const Ref<Scene> reference = &scene;
    // Removes the scene while DestroyNow is still busy with an object in it, so the removal comes
    // from inside another destruction.
    car.AddComponent<LastWill>().disabled = [&] { World::RemoveScene(scene); };
    World::DestroyNow(&car);
    // The scene is gone as soon as DestroyNow returns, without waiting for a frame.
    EXPECT_FALSE(reference);
    Frame::Run(0.01);
    EXPECT_EQ(World::Scenes().size(), 1u);
    EXPECT_EQ(World::Find<LastWill>(true), nullptr);
}

TEST(End, WhatComesTooLateIsOneClearError) {
    // Each deed needs the car to be alive while it is already in OnDestroyed: freeing its child,
    // giving it a new child, and adding a component.
    for (int deed = 0; deed < 3; deed++) {
        SceneObject& car = SceneObject::New("Car");
        SceneObject& wheel = SceneObject::New("Wheel", &car);
        car.AddComponent<LastWill>().destroyed = [&, deed] {
            if (deed == 0) wheel.SetParent(nullptr);
            if (deed == 1) SceneObject::New("Wheel", &car);
            if (deed == 2) car.AddComponent<LastWill>();
        };
        LogCapture log;
        World::DestroyNow(&car);
        EXPECT_EQ(log.Count("is being destroyed", LogLevel::Error), 1) << deed;
        // The refusal is the only line in the log, so no second error follows from it.
        EXPECT_EQ(log.lines.size(), 1u) << deed;
    }
}

TEST(End, ACompletionMayBelongToItsWaiter) {
    Completion* loaded = nullptr;
    const auto wait = [](Completion*& loaded) -> Task<> {
        Completion own;
        // The completion lives in the coroutine's own frame. The pointer is set before the first
        // wait, so it is valid once Forget returns.
        loaded = &own;
        co_await own.Wait();
    };
    wait(loaded).Forget();
    // Resumes the waiter, which runs to its end and destroys the completion while Finish is still
    // on the stack. Finish may therefore touch no member afterwards. There is nothing to compare;
    // surviving is the test.
    loaded->Finish();
}

TEST(End, AFollowersEndMayDestroyTheOthers) {
    CancelSource leader;
    std::vector<std::unique_ptr<CancelSource>> followers;
    const auto wait = [](std::vector<std::unique_ptr<CancelSource>>& followers, CancelToken token) -> Task<> {
        struct Guard {
            std::vector<std::unique_ptr<CancelSource>>& followers;
            // Runs when the cancelled task is taken down, and destroys all five followers,
            // including the one whose cancelling led here.
            ~Guard() { followers.clear(); }
        } guard{followers};
        co_await NextFrame(token);
    };
    for (int i = 0; i < 5; i++)
        followers.push_back(std::make_unique<CancelSource>(std::vector{leader.Token()}));
    wait(followers, followers[0]->Token()).Forget();
    // Cancelling the leader reaches the first follower, which ends the task, whose guard empties
    // the list while the leader is still informing its followers.
    leader.Cancel();
    EXPECT_TRUE(followers.empty());
}

TEST(End, AListenerMayEndAnother) {
    struct Ear {
        // Takes the listener out, so the shared alarm keeps no pointer to an object that has gone.
        ~Ear() { alarm.Remove(this, &Ear::Hear); }
        void Hear() {
            heard++;
            // Destroys the second ear while the raise that would reach it next is under way. It
            // must then be skipped, as its memory is gone.
            other.reset();
        }
        int heard = 0;
        std::unique_ptr<Ear> other;
    } ear;
    ear.other = std::make_unique<Ear>();
    alarm.Add(&ear, &Ear::Hear);
    alarm.Add(ear.other.get(), &Ear::Hear);
    alarm();
    EXPECT_EQ(ear.heard, 1);
}

TEST(End, ATaskThatTriesForEverEndsWithTheGame) {
    static int tries;
    tries = 0;
    const auto retry = [](bool patient) -> Task<> {
        for (;;) {
            try {
                co_await NextFrame();
                tries++;
                throw std::runtime_error("no network");
            } catch (...) {
            }
            // The patient form also waits outside the try, while the other goes straight back into
            // it. Both have to end.
            if (patient) co_await NextFrame();
        }
    };
    retry(true).Forget();
    retry(false).Forget();
    Frame::Run(0.01);
    World::Quit();
    const int before = tries;
    Frame::Run(0.01);
    EXPECT_EQ(tries, before);
}

TEST(End, APoolHandsOutNothingThatGoesInThisFrame) {
    ObjectPool pool([] { return &SceneObject::New("Coin"); }, 4, 4);
    SceneObject& shelf = SceneObject::New("Shelf");
    SceneObject& coin = *pool.Get();
    coin.SetParent(&shelf);
    pool.Release(coin);
    // Takes the shelf away only at the end of the frame. A coin still hanging on it would go too,
    // so the pool has to hand out one that outlasts the frame.
    World::Destroy(&shelf);
    const Ref<SceneObject> next = pool.Get();
    Frame::Run(0.01);
    EXPECT_TRUE(next);
}

int servicesAlive = 0;
// Being tickable, the service is also known to the container's tick, which must let go of it when
// its owner ends.
struct Service : ITickable {
    Service() { servicesAlive++; }
    ~Service() override { servicesAlive--; }
    void Tick() override {}
};
class Asker : public Component {
    Inject<Service> service{this};
};

TEST(End, TransientServicesEndWithWhoAskedForThem) {
    Container::Root().Bind<Service>().New<Service>().Transient();
    Container::Root().Start();
    for (int i = 0; i < 3; i++) {
        SceneObject& car = SceneObject::New("Car");
        car.AddComponent<Asker>();
        EXPECT_EQ(servicesAlive, 1);
        World::DestroyNow(&car);
        // The count is read after a frame, not directly after DestroyNow.
        Frame::Run(0.01);
        EXPECT_EQ(servicesAlive, 0);
    }
}

TEST(End, TimesThatAreNoNumbersAreNone) {
    bool ended = false;
    // The flag is passed as a parameter because a coroutine keeps its parameters, while captures
    // live in the lambda, which is gone after this statement.
    [](bool& ended) -> Task<> {
        // Comparisons with NaN are false, so a wait that asks whether its time has been reached
        // would never end.
        co_await Seconds(std::numeric_limits<double>::quiet_NaN());
        ended = true;
    }(ended)
                           .Forget();
    Frame::Run(0.01);
    EXPECT_TRUE(ended);
    // NaN added to the clock once would stay in it for good.
    Clock::SetTimeScale(std::numeric_limits<float>::quiet_NaN());
    Frame::Run(0.01);
    EXPECT_TRUE(std::isfinite(Clock::Time()));
}

class Garage : public Component {
public:
    AssetRef<Template> car;
    FIELDS(car)
};
REGISTER(Garage)

struct EndOfContent : ContentTest {};

TEST_F(EndOfContent, ATemplateCanStandInAComponentsField) {
    Write("Garage.json", R"({ "type": "Template", "components": [ { "type": "Garage",
        "car": { "type": "Template", "components": [ { "type": "Vandal" } ], "children": [ {} ] } } ] })");
    // Each garage carries the inner template in its field, and unused assets are released while
    // the copies are still alive.
    for (int i = 0; i < 20; i++) Copy(Assets::Load<Template>("Garage")->Root());
    Frame::Run(0.01);
    Assets::ReleaseUnused();
    World::Quit();
    // Any Vandal built for the inner template counts as well, so a template that outlives its
    // holders would show here.
    EXPECT_EQ(vandalsAlive, 0);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

}  // namespace
