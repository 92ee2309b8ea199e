#include <glm/geometric.hpp>

#include "SeasonedPlayer.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/OpenScreens.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "hall/walking/DriverController.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"

namespace Hub = Managers::EventManager;

namespace {

struct HallTest : SeasonedPlayerTest {
    void EnterWith(int cars) {
        Container::Root().Find<GenericParameter<int>>("ReachedMaxLevelID")->SetValue(cars);
        Press("Idle/Panel/GarageButton");
        Press("Garage/Panel/Hall");
        for (int i = 0; i < 50 && Hub::RecentMainScreen != ScreenType::Hall; i++) Play(0.1);
        ASSERT_EQ(Hub::RecentMainScreen, ScreenType::Hall);
        Play(0.5);
    }
    static Transform& Driver() { return World::Find<DriverController>()->Place(); }
    static ArcadeGarageCarPoint& Stand(int car) {
        for (ArcadeGarageCarPoint* stand : World::FindAll<ArcadeGarageCarPoint>())
            if (stand->LevelID == car) return *stand;
        throw std::runtime_error("no such stand");
    }
    static int Level() {
        return Container::Root().Find<Interfaces::ICurrentLevelProvider>()->GetCurrentLevelID();
    }
    /// From the middle of the lower half, as a share of the screen's width.
    void Push(glm::vec2 way, double seconds) {
        const glm::vec2 screen = Input::ScreenSize(), thumb = screen * glm::vec2(0.5f, 0.2f);
        Input::TouchChanged(1, TouchPhase::Began, thumb);
        Play(0.05);
        Input::TouchChanged(1, TouchPhase::Moved, thumb + way * screen.x);
        Play(seconds);
        Input::TouchChanged(1, TouchPhase::Ended, thumb + way * screen.x);
        Play(0.05);
    }
};

}  // namespace

TEST_F(HallTest, APlayerWalksToAnotherCarAndDrivesOffInIt) {
    EnterWith(3);
    EXPECT_LT(glm::distance(Driver().Position(), Stand(1).Place().Position()), 4);
    const glm::vec3 start = Driver().Position();
    Push({0, 0.2f}, 1);
    EXPECT_NEAR(Driver().Position().z - start.z, 4, 0.6);  // he runs at once
    const glm::vec3 stop = Driver().Position();
    Play(0.3);
    EXPECT_EQ(Driver().Position(), stop);

    Hub::OnCarSelectButtonClicked(&Stand(3));
    Play(0.5);
    EXPECT_EQ(TextOf("HallCar/Panel/Card/Name"), "CAR 3");
    EXPECT_EQ(Level(), 3);
    Press("HallCar/Panel/Back");
    EXPECT_EQ(Level(), 1);
    Hub::OnCarSelectButtonClicked(&Stand(2));
    Press("HallCar/Panel/Drive");
    for (int i = 0; i < 100 && !Hub::GameStarted; i++) Play(0.1);
    Play(1);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    EXPECT_EQ(Level(), 2);
    Press("Idle/Panel/GarageButton");  // the usual one is back
    EXPECT_EQ(TextOf("Garage/Panel/Card/Name"), "CAR 2");
}
