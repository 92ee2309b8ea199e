#include "platform/events/Event.h"

#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>
#include <string>

#include "platform/log/Log.h"
#include "platform/objects/World.h"

namespace {

std::string trace;

/// Notes its letter when the event is raised, and then does what it is told.
struct Hearer {
    char letter;
    std::function<void()> then = [] {};
    void Hear() {
        trace += letter;
        then();
    }
};

TEST(Event, OrderDoublesAndRemovalOfTheNewest) {
    Event<> event;
    event();
    Hearer a{'a'}, b{'b'};
    event.Remove(&a, &Hearer::Hear);
    event.Add(&a, &Hearer::Hear);
    event.Add(&b, &Hearer::Hear);
    event.Add(&a, &Hearer::Hear);
    event();
    EXPECT_EQ(trace, "aba");
    event.Remove(&a, &Hearer::Hear);
    trace.clear();
    event();
    EXPECT_EQ(trace, "ab");
}

TEST(Event, ARaiseWalksTheListAsItStoodWhenItBegan) {
    Event<> event;
    Hearer a{'a'}, b{'b'}, late{'l'};
    bool first = true;
    a.then = [&] {
        if (!std::exchange(first, false)) return;
        event.Remove(&b, &Hearer::Hear);
        for (int i = 0; i < 20; i++) event.Add(&late, &Hearer::Hear);  // makes the list move
        trace += '(';
        event();  // a nested raise sees the new list
        trace += ')';
        event.RemoveAll();
        event.Add(&a, &Hearer::Hear);
    };
    event.Add(&a, &Hearer::Hear);
    event.Add(&b, &Hearer::Hear);
    event();
    EXPECT_EQ(trace, "a(a" + std::string(20, 'l') + ")b");
    trace.clear();
    event();
    EXPECT_EQ(trace, "a");
}

TEST(Event, AnEventMayEndDuringItsOwnRaise) {
    auto event = std::make_unique<Event<>>();
    Hearer a{'a', [&] { event.reset(); }}, b{'b'};
    event->Add(&a, &Hearer::Hear);
    event->Add(&b, &Hearer::Hear);
    (*event)();
    EXPECT_EQ(trace, "ab");
}

TEST(Event, AnErrorEndsOneListenerOnly) {
    Event<> event;
    Hearer a{'a', [] { throw std::runtime_error("no money"); }}, b{'b'};
    event.Add(&a, &Hearer::Hear);
    event.Add(&b, &Hearer::Hear);
    LogCapture log;
    event();
    EXPECT_EQ(trace, "ab");
    EXPECT_EQ(log.Count("Hearer"), 1);
    EXPECT_EQ(log.Count("no money", LogLevel::Error), 1);
}

int Twice(int value) { return 2 * value; }

TEST(Provider, AnswersWithTheLastListenerOrAnEmptyValue) {
    Provider<int(int)> provider;
    EXPECT_EQ(provider(4), 0);
    EXPECT_EQ(provider.Or(1, 4), 1);
    EXPECT_EQ(Provider<float()>{1}(), 1);
    struct Owner {
        int Thrice(int value) { return 3 * value; }
    } owner;
    provider.Add(&owner, &Owner::Thrice);
    provider.Add(Twice);
    EXPECT_EQ(provider.Or(1, 4), 8);
    provider.Remove(Twice);
    EXPECT_EQ(provider(4), 12);
}

Event<int> raised;

/// Subscribes at every moment of its life.
class Ear : public Component {
public:
    int atCreated = 0, atEnabled = 0, atStarted = 0;
    void OnCreated() override { Listen(raised, &Ear::HearCreated); }
    void OnEnabled() override { Listen(raised, &Ear::HearEnabled); }
    void OnStarted() override { Listen(raised, &Ear::HearStarted); }
    void HearCreated(int by) { atCreated += by; }
    void HearEnabled(int by) { atEnabled += by; }
    void HearStarted(int by) { atStarted += by; }
};

TEST(Event, ComponentsForgetNothing) {
    SceneObject& object = SceneObject::New("Ear");
    auto& ear = object.AddComponent<Ear>();
    World::StartNew();
    object.SetActive(false);
    raised(1);  // only what was subscribed once for all is heard
    object.SetActive(true);
    raised(10);
    EXPECT_EQ(ear.atCreated, 11);
    EXPECT_EQ(ear.atEnabled, 10);
    EXPECT_EQ(ear.atStarted, 11);
    World::DestroyNow(&object);
    EXPECT_TRUE(raised.IsEmpty());
}

TEST(Event, AListenerDestroyedDuringTheRaiseIsPassedOver) {
    SceneObject& first = SceneObject::New("First");
    SceneObject& second = SceneObject::New("Second");
    static SceneObject* victim;
    victim = &second;
    class Killer : public Component {
        void OnEnabled() override { Listen(raised, &Killer::Hear); }
        void Hear(int) { World::DestroyNow(victim); }
    };
    class Victim : public Component {
        void OnEnabled() override { Listen(raised, &Victim::Hear); }
        void Hear(int) { trace += "heard"; }
    };
    first.AddComponent<Killer>();
    second.AddComponent<Victim>();
    raised(1);
    EXPECT_EQ(trace, "");
}

}  // namespace
