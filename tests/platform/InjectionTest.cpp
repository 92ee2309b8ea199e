/*
 * Checks how the container fills the members of services and components, and what happens when it
 * can't. Bindings name a contract and where its object comes from: an existing variable, a
 * function, or a class to be created. Members of type Inject register with their owner through
 * this and are filled before the owner wakes. Services are created when asked for or, if eager, at
 * Start, and the container then initializes, ticks and disposes of them. Missing or doubled
 * bindings are reported in the log and keep the component that asked switched off.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"

namespace {

struct ISpeedLimit {
    virtual ~ISpeedLimit() = default;
    virtual int Limit() const = 0;
};

std::string trace;

/// Two services that need each other.
class Road;
class Police : public Injectable,
               public ISpeedLimit,
               public IInitializable,
               public ITickable,
               public IDisposable {
public:
    // Police needs Road, and Road needs the speed limit that Police itself is bound to. This works
    // because members are filled after construction, not passed to the constructor.
    Inject<Road> road{this};
    int Limit() const override { return 120; }
    // Notes "unfilled" if it is called before the road has been filled in.
    void Initialize() override { trace += road ? "initialize " : "unfilled "; }
    void Tick() override { trace += "tick "; }
    void Dispose() override { trace += "dispose "; }
};
class Road : public Injectable {
public:
    Inject<ISpeedLimit> limit{this};
};

class Driver : public Component {
public:
    Inject<ISpeedLimit> limit{this};
    Inject<int> age{this, "Age"};
    InjectOptional<double> fuel{this};
    InjectAll<std::string> names{this};
    bool wasFilled = false;
    // Records whether the members were there already at this moment, as later checks could not
    // tell.
    void OnCreated() override { wasFilled = limit && age; }
};

TEST(Injection, FillsCirclesIdsAndListsAndDrivesServices) {
    Container& container = Container::Root();
    int age = 30, size = 180;
    std::string ann = "Ann", ben = "Ben";
    // Nothing has asked for Police when the container starts, so without Eager it would not be
    // created in time to be initialized and ticked.
    container.Bind<Police, ISpeedLimit>().New<Police>().Eager();
    container.Bind<Road>().New<Road>();
    container.Bind<int>("Age").To(age);
    // Without the id this would be a second binding for int. The driver asks for "Age" and must
    // get 30, not 180.
    container.Bind<int>("Size").To(size);
    container.Bind<std::string>().To(ann);
    container.Bind<std::string>().By([&] { return &ben; });
    container.Start();
    container.Tick();

    auto& driver = SceneObject::New("driver").AddComponent<Driver>();
    EXPECT_TRUE(driver.wasFilled);
    // Both contracts lead to the same object, not to one Police each.
    EXPECT_EQ(driver.limit.Get(), container.Find<Police>());
    EXPECT_EQ(container.Find<Police>()->road->limit->Limit(), 120);
    EXPECT_EQ(*driver.age, 30);
    EXPECT_FALSE(driver.fuel);
    // An optional member may stay empty without an error, but using it then throws.
    EXPECT_THROW(*driver.fuel, std::runtime_error);
    ASSERT_EQ(driver.names.Count(), 2u);
    EXPECT_EQ(driver.names[1], "Ben");
    container.End();
    EXPECT_EQ(trace, "initialize tick dispose ");
}

class Lost : public Component {
public:
    Inject<int> age{this, "Age"};

private:
    void OnCreated() override { trace += "lost "; }
    void OnDestroyed() override { trace += "destroyed "; }
};
class Found : public Component {
    void OnCreated() override { trace += "found "; }
};

TEST(Injection, WhoLacksAContractStaysOffAndTheRestWakes) {
    const auto wake = [] {
        // Both components are attached while the object sleeps, so Wake has to deal with one that
        // lacks something next to one that doesn't.
        SceneObject& object = World::NewAsleep("Car", World::ActiveScene());
        object.Attach(*new Lost);
        object.Attach(*new Found);
        World::Wake({&object});
        object.GetComponent<Lost>()->SetEnabled(false);
        // Switching off and on again must not wake a component whose members were never filled.
        object.GetComponent<Lost>()->SetEnabled(true);
        World::DestroyNow(&object);
    };
    LogCapture log;
    wake();
    wake();
    // Lost was never created in this sense, so it doesn't get OnDestroyed either.
    EXPECT_EQ(trace, "found found ");
    // Two wakes, but one line: the same complaint is not repeated.
    EXPECT_EQ(log.Count("Lost asks for int with id Age, which nothing binds", LogLevel::Error), 1);
    int age = 30;
    double inYears = 30;
    // The id fits but the type doesn't, which gets a message of its own.
    Container::Root().Bind<double>("Age").To(inYears);
    wake();
    EXPECT_EQ(log.Count("Lost asks for int with id Age, but it is bound as double", LogLevel::Error), 1);
    trace.clear();
    Container::Root().Bind<int>("Age").To(age);
    wake();
    EXPECT_EQ(trace, "lost found destroyed ");
    // A second binding for the same type and id makes the choice unclear, and the component stays
    // off instead of getting either one.
    Container::Root().Bind<int>("Age").To(age);
    EXPECT_FALSE(SceneObject::New("Late").AddComponent<Lost>().IsRunning());
    EXPECT_EQ(log.Count("Age, which is bound twice", LogLevel::Error), 1);
    EXPECT_EQ(log.lines.size(), 3u);
}

struct Clerk : Injectable, IInitializable, ITickable {
    Inject<double> wage{this};
    void Initialize() override { trace += "initialize "; }
    void Tick() override { trace += "tick "; }
};
struct Broken {
    Broken() { throw std::runtime_error("no wheels"); }
};
class Shop : public Component {
public:
    Inject<Clerk> clerk{this};
    InjectOptional<Broken> car{this};
};

TEST(Injection, AServiceThatLacksSomethingDoesNotStopTheOthers) {
    Container& container = Container::Root();
    container.Bind<Clerk>().New<Clerk>().Eager();
    container.Bind<Broken>().New<Broken>().Eager();
    container.Bind<Police, ISpeedLimit>().New<Police>().Eager();
    container.Bind<Road>().New<Road>();
    LogCapture log;
    container.Start();
    container.Tick();
    // Both words come from Police. Clerk lacks its wage and would have added a second pair, and
    // Broken never came into being.
    EXPECT_EQ(trace, "initialize tick ");
    EXPECT_EQ(log.Count("Clerk asks for double, which nothing binds"), 1);
    EXPECT_EQ(log.Count("no wheels"), 1);
    const Shop& shop = SceneObject::New("Shop").AddComponent<Shop>();
    // A shop that depends on these two services doesn't run, and says so once.
    EXPECT_FALSE(shop.IsRunning());
    EXPECT_THROW(*shop.clerk->wage, std::runtime_error);
    EXPECT_EQ(log.Count("Shop asks for"), 1);
    container.End();
}

class Garage : public Component {};
class Keeper : public Component {
public:
    Inject<Garage> garage{this};
};

TEST(Injection, AComponentIsBoundForAsLongAsItLives) {
    Container& container = Container::Root();
    // The function searches the world when it is asked, so a later request can find another garage
    // than the first.
    container.Bind<Garage>().By([] { return World::Find<Garage>(); });
    Scene* scene = nullptr;
    const auto open = [&scene]() -> Garage& {
        scene = &World::AddScene("Garage");
        World::SetActiveScene(*scene);
        return SceneObject::New("Garage").AddComponent<Garage>();
    };
    const Garage& first = open();
    SceneObject& keepers = SceneObject::New("Keepers");
    // Lets the keepers outlive the scene that the first garage goes down with.
    World::KeepForever(keepers);
    const Keeper& early = keepers.AddComponent<Keeper>();
    EXPECT_EQ(early.garage, &first);
    World::RemoveScene(*scene);
    World::RemoveDestroyed();
    // The member notices that the garage has gone and reads as empty, where a plain pointer would
    // be left dangling.
    EXPECT_FALSE(early.garage);
    EXPECT_THROW(*early.garage, std::runtime_error);
    EXPECT_FALSE(container.Find<Garage>());
    const Garage& second = open();
    // The new keeper gets the garage that exists now. The binding itself was not renewed.
    EXPECT_EQ(keepers.AddComponent<Keeper>().garage, &second);
}

struct Strategy {};
class Rolls : public Injectable {
public:
    Inject<Strategy> first{this}, second{this};
};

TEST(Injection, TransientsAreNewForEveryMember) {
    Container container;
    container.Bind<Strategy>().New<Strategy>().Transient();
    container.Bind<Rolls>().New<Rolls>();
    // Asking is enough to have the class created and filled. Start is not needed for that.
    const Rolls& rolls = *container.Find<Rolls>();
    EXPECT_NE(rolls.first.Get(), rolls.second.Get());
}

struct ILimit {
    int limit = 0;
};
struct ISign {};
struct Town : ISign, ILimit {
    Town() { limit = 50; }
};
struct Motorway : ILimit {
    Motorway() { limit = 130; }
};
class Map : public Injectable {
public:
    InjectAll<ILimit> limits{this};
    Inject<ISign> sign{this};
};

TEST(Injection, SeveralClassesForAContractAndSeveralContractsForAClass) {
    Container container;
    container.BindMultipleToInterface<ILimit, Town, Motorway>();
    container.BindToMultipleInterfaces<Town, ISign, ILimit>();
    container.Bind<Map>().New<Map>();
    const Map& map = *container.Find<Map>();
    // Two limits come from the first binding call and one from the second, in that order: 50, 130
    // and 50.
    ASSERT_EQ(map.limits.Count(), 3u);
    EXPECT_EQ(map.limits[0].limit, 50);
    EXPECT_EQ(map.limits[1].limit, 130);
    EXPECT_EQ(map.limits[2].limit, 50);
    // Both pointers are turned back into Town before they are compared. BindToMultipleInterfaces
    // creates a separate Town for each contract, unlike a Bind that names several contracts at
    // once.
    EXPECT_NE(static_cast<Town*>(&map.limits[2]), static_cast<Town*>(map.sign.Get()));
}

TEST(Injection, AStandInGivesWayAndIsThenNeedless) {
    Container container;
    Town town;
    // Used as long as nothing else is bound. A later proper binding replaces it without counting
    // as bound twice.
    container.Bind<ILimit>().To(town).StandIn();
    EXPECT_EQ(container.Find<ILimit>()->limit, 50);
    EXPECT_TRUE(container.NeedlessStandIns().empty());
    container.Bind<ILimit>().New<Motorway>();
    EXPECT_EQ(container.Find<ILimit>()->limit, 130);
    EXPECT_EQ(container.NeedlessStandIns().size(), 1u);
}

}  // namespace
