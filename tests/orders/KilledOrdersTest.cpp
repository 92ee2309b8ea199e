/*
 * Plays the step from the last car of one garage to the order of the next while the process is cut
 * off again and again. A life loads the save folder, copies what it finds into the shared
 * counters, then taps and drives until its frames run out. The test starts new lives until one has
 * loaded a second order, and then compares the counters of that life.
 */
#include "GameTest.h"
#include "Lives.h"
#include "Tuning.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Tutorials.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Tutorials.h"
#include "orders/ServedCustomers.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace {

// The test reads these after the life that wrote them has died, so they must lie in memory that
// outlives its process. They hold what the life found on loading, not what it did afterwards.
struct Seen {
    std::atomic<int> delivered, level, chests, ordered;
};

template <class T>
GenericParameter<T>& Parameter(const char* name) {
    return *Container::Root().Find<GenericParameter<T>>(name);
}

/// He has tuned the last car of the first garage.
void BeginWithLastCar() {
    for (const auto& lesson : EnumNamesOf(TutorialType{}).members)
        Hub::CompleteSpesificTutorial(static_cast<TutorialType>(lesson.value));
    for (const char* name : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
        Parameter<int>(name).SetValue(8);
    SaveSystem::SaveCommonParameterAssets();
    CompleteTuning();
}

/// Goes the way from there to the order of the next garage, as far as he comes: a little further each time.
void FollowTheOrders(const std::string& folder, unsigned number, Seen& seen) {
    Program game(Options{.seed = number, .date = DateTime(2026, 3, 2, 12), .data = folder});
    // Product and remainder come before the sum: life 1 gets 60 + 7919 % 230 = 159 frames and ends
    // 39 frames into the first pause. The range grows by 30 a life, so later lives can get
    // further.
    unsigned framesLeft = 60 + number * 7919 % (200 + 30 * number);
    const auto play = [&](int frames) {
        for (; frames > 0; frames--) {
            // SIGKILL can't be caught, so no destructor or exit handler gets the chance to save
            // anything.
            if (framesLeft-- == 0) raise(SIGKILL);
            game.Play(1.0 / 60);
        }
    };
    while (!Hub::GameStarted) game.Play(1.0 / 60);
    game.Play(0.5);
    if (number == 1) BeginWithLastCar();
    seen.delivered = ServedCustomers::Delivered();
    seen.ordered = ServedCustomers::Ordered();
    seen.level = Parameter<int>("CurrentLevelID").Value();
    seen.chests = InventorySystem::InventoryEventManager::GetQueuedChestCount();
    const glm::vec2 road = Input::ScreenSize() * 0.5f;
    for (;;) {
        for (const char* button :
             {"OrderMap/Panel/Accept", "Order/Panel/Skip", "Order/Panel/Play", "CarComplete/Panel/Start",
              "LevelRewards/Panel/Claim", "Delivery/Panel/Skip", "Delivery/Panel/Deliver",
              "Garage/Panel/UnlockGarage", "Idle/Panel/TuningButton/NextGarage"}) {
            const SceneObject* object = World::FindObject(button);
            if (object && Taps::Press(*object)) break;
        }
        Input::TouchChanged(1, TouchPhase::Began, road);
        play(120);
        Input::TouchChanged(1, TouchPhase::Ended, road);
        play(60);
    }
}

}  // namespace

TEST(KilledOrders, TheNextCustomerIsServedHoweverOftenTheGameEnds) {
    Lives<Seen> player;
    for (unsigned life = 0; life < 100 && player.seen->ordered < 2; life++)
        ASSERT_TRUE(player.Live(&FollowTheOrders));
    EXPECT_EQ(player.seen->delivered, 1);
    EXPECT_EQ(player.seen->level, 9);
    EXPECT_EQ(player.seen->chests, 3) << "as many as the last car gives";
    EXPECT_EQ(player.seen->ordered, 2);
}
