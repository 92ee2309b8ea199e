/*
 * Checks the order in which listeners are called and what happens when they change the event,
 * throw or vanish while it is raised. Plain listeners write letters into a shared trace, so a
 * single string shows who heard what and when. Components subscribe through Listen, which ties a
 * subscription to their being switched on or alive, and the tests switch them off, on and away
 * between raises. Providers are raised like events but return an answer.
 */
#include "platform/events/Event.h"

#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>
#include <string>

#include "platform/log/Log.h"
#include "platform/objects/World.h"

namespace {

// The tests compare the whole string without clearing it first, so it has to be empty when one
// begins.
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

void HearB() { trace += 'b'; }

TEST(Event, OrderDoublesAndRemovalOfTheNewest) {
    Event<> event;
    // Raising an event without listeners does nothing, and neither does removing one that was
    // never added.
    event();
    Hearer a{'a'}, b{'b'};
    event.Remove(&a, &Hearer::Hear);
    event.Add(&a, &Hearer::Hear);
    event.Add(&b, &Hearer::Hear);
    event.Add(&a, &Hearer::Hear);
    event();
    EXPECT_EQ(trace, "aba");
    // Takes out the later of the two a's. Removing the earlier one would leave "ba".
    event.Remove(&a, &Hearer::Hear);
    trace.clear();
    event();
    EXPECT_EQ(trace, "ab");
}

TEST(Event, ARaiseWalksTheListAsItStoodWhenItBegan) {
    Event<> event;
    Hearer a{'a'}, late{'l'};
    bool first = true;
    a.then = [&] {
        // True for the outer call only. The nested raise calls this listener again, which then
        // just notes its letter.
        if (!std::exchange(first, false)) return;
        // The outer raise still calls HearB at its end, because it goes by the list it began with.
        // The nested one no longer does.
        event.Remove(HearB);
        for (int i = 0; i < 20; i++) event.Add(&late, &Hearer::Hear);  // makes the list move
        trace += '(';
        event();  // a nested raise sees the new list
        trace += ')';
        event.RemoveAll();
        event.Add(&a, &Hearer::Hear);
    };
    event.Add(&a, &Hearer::Hear);
    event.Add(HearB);
    event();
    // The outer a opens the bracket, the nested raise adds an a and twenty l's, and the b after
    // the bracket comes from the outer raise.
    EXPECT_EQ(trace, "a(a" + std::string(20, 'l') + ")b");
    trace.clear();
    event();
    EXPECT_EQ(trace, "a");
}

TEST(Event, AnEventMayEndDuringItsOwnRaise) {
    auto event = std::make_unique<Event<>>();
    // Destroys the event inside its own raise. HearB is still called, so the raise cannot depend
    // on the event object after this.
    Hearer a{'a', [&] { event.reset(); }};
    event->Add(&a, &Hearer::Hear);
    event->Add(HearB);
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
    // The log names the class of the listener that threw, as well as the message.
    EXPECT_EQ(log.Count("Hearer"), 1);
    EXPECT_EQ(log.Count("no money", LogLevel::Error), 1);
}

int Twice(int value) { return 2 * value; }

TEST(Provider, AnswersWithTheLastListenerOrAnEmptyValue) {
    Provider<int(int)> provider;
    EXPECT_EQ(provider(4), 0);
    // The first argument is the answer to fall back on, and the rest go to the listener. With
    // Twice added, the same call gives 8.
    EXPECT_EQ(provider.Or(1, 4), 1);
    EXPECT_EQ(Provider<float()>{1}(), 1);
    struct Owner {
        int Thrice(int value) { return 3 * value; }
    } owner;
    provider.Add(&owner, &Owner::Thrice);
    provider.Add(Twice);
    // Twice was added last and hides Thrice, which answers again once Twice is removed.
    EXPECT_EQ(provider.Or(1, 4), 8);
    provider.Remove(Twice);
    EXPECT_EQ(provider(4), 12);
}

Event<int> raised;

/// Subscribes at every moment of its life.
class Ear : public Component {
public:
    int atCreated = 0, atEnabled = 0, atStarted = 0;
    // Lasts as long as the component does, like the subscription from OnStarted. The one from
    // OnEnabled ends when the component is switched off, and is made afresh when it comes back on.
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
    // The raises of 1 and 10 can be told apart in a sum: 11 means both were heard, 10 only the one
    // while switched on. A doubled subscription would give 20 or 21.
    raised(1);  // only what was subscribed once for all is heard
    object.SetActive(true);
    raised(10);
    EXPECT_EQ(ear.atCreated, 11);
    EXPECT_EQ(ear.atEnabled, 10);
    EXPECT_EQ(ear.atStarted, 11);
    World::DestroyNow(&object);
    EXPECT_TRUE(raised.IsEmpty());
}

TEST(Event, WhoIsOffHearsNothingAndOnceOnHearsOnce) {
    class Sleeper : public Component {
    public:
        void Attend() {
            Listen(raised, [](int) { trace += "x"; });
        }

    private:
        void OnStarted() override {
            // OnEnabled now runs a second time, inside OnStarted. Its subscription must still
            // count as one made on enabling, or it would outlive the next switching off.
            SetEnabled(false);
            SetEnabled(true);  // so OnEnabled comes within OnStarted
        }
        void OnEnabled() override {
            Listen(raised, [](int) { trace += "o"; });
        }
    };
    auto& sleeper = SceneObject::New("Sleeper").AddComponent<Sleeper>();
    World::StartNew();
    raised(1);
    EXPECT_EQ(trace, "o");
    sleeper.SetEnabled(false);
    // Subscribing while switched off is remembered but stays silent. It is heard after switching
    // on, before the new one from OnEnabled, which gives "xo".
    sleeper.Attend();
    raised(1);
    EXPECT_EQ(trace, "o");
    sleeper.SetEnabled(true);
    raised(1);
    EXPECT_EQ(trace, "oxo");
    sleeper.SetEnabled(false);
    EXPECT_TRUE(raised.IsEmpty());
}

Event<int> pressed;
Provider<float()> factor;

/// Listens in all the other ways.
class Row : public Component {
public:
    std::string heard;
    std::weak_ptr<int> captured;

    void Show(const std::string& name) {
        // Drops everything this component listens to on the event, including Refresh, Buy and the
        // lambdas of an earlier Show.
        Unlisten(pressed);
        const auto price = std::make_shared<int>(5);
        // The lambda below holds the other reference to this number, so the weak pointer tells
        // when that lambda has been destroyed.
        captured = price;
        for (int i = 0; i < 2; i++) Listen(pressed, [this, i] { heard += std::to_string(i); });
        Listen(pressed, [this, name, price](int by) { heard += name + std::to_string(by * *price); });
    }

private:
    void OnEnabled() override {
        // The handlers need not match the event exactly: Refresh takes no argument, Buy returns
        // something nobody reads, and Factor gives an int for a float.
        Listen(pressed, &Row::Refresh);
        Listen(pressed, &Row::Buy);
        Listen(factor, &Row::Factor);
    }
    void Refresh() { heard += 'r'; }
    bool Buy(int) const { return true; }
    int Factor() const { return 3; }
};

TEST(Event, LambdasAndHandlersThatIgnoreTheArguments) {
    SceneObject& object = SceneObject::New("Row");
    auto& row = object.AddComponent<Row>();
    pressed(7);
    EXPECT_EQ(row.heard, "r");
    EXPECT_EQ(factor(), 3);
    for (const char* name : {"Oil", "A name that needs memory of its own "}) row.Show(name);
    row.heard.clear();
    pressed(7);
    // The first Show has left nothing behind. The two lambdas add 0 and 1, and the third adds the
    // name and 7 * 5.
    EXPECT_EQ(row.heard, "01A name that needs memory of its own 35");
    EXPECT_FALSE(row.captured.expired());
    object.SetActive(false);
    // Switching off destroys the lambdas themselves, not just their calls, so what they captured
    // is freed.
    EXPECT_TRUE(row.captured.expired());
    EXPECT_TRUE(pressed.IsEmpty());
}

TEST(Event, ALambdaMayEndItselfWhileItRuns) {
    class Once : public Component {
        void OnEnabled() override {
            Listen(pressed, [this, name = std::string("A name that needs memory of its own")](int) {
                // Ends this subscription while its lambda runs. The name read on the next line is
                // part of that lambda, which therefore has to live until the call returns.
                SetEnabled(false);
                trace += name;
            });
        }
    };
    SceneObject::New("Once").AddComponent<Once>();
    pressed(1);
    pressed(1);
    EXPECT_EQ(trace, "A name that needs memory of its own");
}

TEST(Event, AListenerDestroyedDuringTheRaiseIsPassedOver) {
    SceneObject& first = SceneObject::New("First");
    SceneObject& second = SceneObject::New("Second");
    // Static because a local class cannot use the ordinary local variables around it.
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
    // A listener removed during a raise is still called, as HearB is above. A destroyed component
    // is not.
    EXPECT_EQ(trace, "");
}

}  // namespace
