/*
 * Checks that a service lookup widens from the locator's own services to the scene's and then to
 * the global ones, and throws when none has the type. The second test lets an object's components
 * fill the global locator as it wakes. The global locator is shared by the whole process, so both
 * tests destroy the object that carries it.
 */
#include "publishing/gamekit/ServiceLocator.h"

#include <gtest/gtest.h>

#include "platform/log/Log.h"
#include "platform/objects/World.h"

using namespace QuillmereGDK;

namespace {
struct Fuel {
    int litres;
};
struct Tyres {
    int count;
};
struct Radio {
    int station = 7;
};
const SingleInjection<Radio> radio;

struct Pit : ServiceContainer {
    Tyres tyres{4};
    void InstallIn(ServiceLocator& global) override { global.Set(tyres); }
};
}  // namespace

TEST(ServiceLocatorTest, LooksFromTheNearestOutward) {
    SceneObject& garage = SceneObject::New("Garage");
    SceneObject& car = SceneObject::New("Car", &garage);
    SceneObject& shop = SceneObject::New("Shop");
    Fuel own{1}, scene{2}, global{3};
    Tyres tyres{4};
    ServiceLocator& atCar = car.AddComponent<ServiceLocator>();
    shop.AddComponent<ServiceLocatorSceneBootstrapper>().Container().Set(scene);
    ServiceLocator::Global().Set(global);
    ServiceLocator::Global().Set(tyres);

    EXPECT_EQ(&ServiceLocator::For(atCar), &atCar);
    // Shop is no parent of the car, so 2 shows that the scene's services are found from an
    // unrelated object.
    EXPECT_EQ(atCar.Get<Fuel>().litres, 2);
    atCar.Set(own);
    EXPECT_EQ(atCar.Get<Fuel>().litres, 1);
    EXPECT_EQ(atCar.Get<Tyres>().count, 4);
    EXPECT_THROW(atCar.Get<int>(), std::invalid_argument);
    EXPECT_THROW(atCar.Override(tyres), std::invalid_argument);

    LogCapture log;
    // A second Fuel is refused with an error and the first stays, so the lookup below still gives
    // 1, not 3.
    atCar.Set(global);
    atCar.ConfigureAsGlobal(true);
    EXPECT_EQ(log.Count("already exists", LogLevel::Error), 1);
    EXPECT_EQ(log.Count("Another ServiceLocator", LogLevel::Error), 1);
    EXPECT_EQ(atCar.Get<Fuel>().litres, 1);

    World::DestroyNow(&ServiceLocator::Global().Object());
    EXPECT_THROW(atCar.Get<Tyres>(), std::invalid_argument);
}

TEST(ServiceLocatorTest, TheGlobalOneBeginsWithWhatContentAndClassesBring) {
    // Created asleep so that both components are attached before waking, when they fill the global
    // locator.
    SceneObject& object = World::NewAsleep("Services", World::ActiveScene());
    auto& injecter = *new AutoInjecter;
    injecter.containers.emplace_back(std::make_shared<Pit>());
    object.Attach(injecter);
    object.Attach(*new ServiceLocatorGlobalBootstrapper);
    World::Wake({&object});
    EXPECT_EQ(&ServiceLocator::Global().Object(), &object);
    EXPECT_EQ(ServiceLocator::Global().Get<Tyres>().count, 4);
    EXPECT_EQ(ServiceLocator::Global().Get<Radio>().station, 7);

    World::DestroyNow(&object);
    // The radio does not depend on the destroyed object: the global locator asked for afterwards
    // has it again.
    EXPECT_EQ(ServiceLocator::Global().Get<Radio>().station, 7);
}
