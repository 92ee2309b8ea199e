#include <gtest/gtest.h>

#include <stdexcept>

#include "platform/injection/Container.h"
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
    Inject<Road> road{this};
    int Limit() const override { return 120; }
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
    void OnCreated() override { wasFilled = limit && age; }
};

TEST(Injection, FillsCirclesIdsAndListsAndDrivesServices) {
    Container& container = Container::Root();
    int age = 30, size = 180;
    std::string ann = "Ann", ben = "Ben";
    container.Bind<Police, ISpeedLimit>().New<Police>().Eager();
    container.Bind<Road>().New<Road>();
    container.Bind<int>("Age").To(age);
    container.Bind<int>("Size").To(size);
    container.Bind<std::string>().To(ann);
    container.Bind<std::string>().By([&] { return &ben; });
    container.Start();
    container.Tick();

    auto& driver = SceneObject::New("driver").AddComponent<Driver>();
    EXPECT_TRUE(driver.wasFilled);
    EXPECT_EQ(driver.limit.Get(), container.Find<Police>());
    EXPECT_EQ(container.Find<Police>()->road->limit->Limit(), 120);
    EXPECT_EQ(*driver.age, 30);
    EXPECT_FALSE(driver.fuel);
    EXPECT_THROW(*driver.fuel, std::runtime_error);
    ASSERT_EQ(driver.names.Count(), 2u);
    EXPECT_EQ(driver.names[1], "Ben");
    container.End();
    EXPECT_EQ(trace, "initialize tick dispose ");
}

class Lost : public Component {
    Inject<int> age{this, "Age"};
};

TEST(Injection, SaysWhatIsMissingOrDoubledAndForWhom) {
    SceneObject& object = SceneObject::New("lost");
    const auto message = [&]() -> std::string {
        try {
            object.AddComponent<Lost>();
        } catch (const std::runtime_error& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_NE(message().find("Lost asks for int with id Age, which nothing binds"), std::string::npos);
    int age = 30;
    Container::Root().Bind<int>("Age").To(age);
    EXPECT_EQ(message(), "");
    Container::Root().Bind<int>("Age").To(age);
    EXPECT_NE(message().find("bound twice"), std::string::npos);
    EXPECT_EQ(object.Components().size(), 1u);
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
    ASSERT_EQ(map.limits.Count(), 3u);
    EXPECT_EQ(map.limits[0].limit, 50);
    EXPECT_EQ(map.limits[1].limit, 130);
    EXPECT_EQ(map.limits[2].limit, 50);
    EXPECT_NE(static_cast<Town*>(&map.limits[2]), static_cast<Town*>(map.sign.Get()));
}

}  // namespace
