/*
 * Tests how the driver walks in the hall, and the cameras, guide arrow, interaction place and tap
 * handler around him, in a small world without the rest of the game. The fixture builds the floor,
 * camera and driver, and each test adds the component it is about. Time moves only when a test
 * runs frames, so results are exact enough to compare positions and speeds. Arrivals and taps are
 * both counted through the static Count, which writes to the arrivals of the current fixture.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <glm/geometric.hpp>

#include "core/hub/events/Hall.h"
#include "hall/buttons/TapOnlyButtonHandler.h"
#include "hall/cameras/SecurityCameraFollow.h"
#include "hall/cameras/TopDownCameraFollow.h"
#include "hall/walking/CharacterControllers.h"
#include "hall/walking/DriverController.h"
#include "hall/walking/GuideArrowController.h"
#include "hall/walking/PlayerInteractionTrigger.h"
#include "platform/app/Frame.h"
#include "platform/drawing/ModelView.h"
#include "platform/math/Angles.h"
#include "platform/navigation/NavigationAgent.h"
#include "platform/navigation/NavigationMesh.h"
#include "platform/objects/World.h"
#include "platform/physics/Rigidbody.h"

namespace {

/// A floor of 60 by 60 m, and a driver in its middle whose camera looks down along x.
struct WalkingTest : testing::Test {
    SceneObject& camera = SceneObject::New("Camera");
    SceneObject& driver = SceneObject::New("Driver");
    JoystickCharacterController* walker = nullptr;
    int arrivals = 0;

    WalkingTest() {
        auto floor = std::make_shared<ModelAsset>();
        // The slab is 0.2 m thick with its centre at -0.1, so its upper side lies at height 0,
        // where the driver stands.
        floor->shapes = {{.size = {60, 0.2f, 60}, .at = {0, -0.1f, 0}}};
        SceneObject& hall = SceneObject::New("Hall");
        hall.AddComponent<ModelView>().model = floor;
        hall.AddComponent<NavigationMesh>();
        camera.transform.SetRotation(RotationFrom({60, 90, 0}));
        driver.AddComponent<NavigationAgent>().acceleration = 20;
        driver.AddComponent<DriverController>();
        walker = &driver.AddComponent<JoystickCharacterController>();
        walker->cam = &camera;
        Managers::EventManager::JoystickInputState.Add([] { return true; });
        walker->OnMovementComplete.Add(Count);
        // Count has no access to the fixture, so the pointer must be set before a frame can report
        // an arrival.
        counted = &arrivals;
        Frame::Run(0.01);
    }
    ~WalkingTest() override { World::Quit(); }
    inline static int* counted = nullptr;
    static void Count() { ++*counted; }

    glm::vec3 At() const { return driver.transform.Position(); }
    static void Run(double seconds) {
        // Time is rounded up to whole frames: Run(0.01) would run one, and Run(1.0 / 60) runs
        // exactly one.
        for (double time = 0; time < seconds; time += 1.0 / 60) Frame::Run(1.0 / 60);
    }
};

/// Counts what a trigger tells its owner.
struct Stand : Component, IInteractable, ITriggerEnter, ITriggerExit, IUnlockable, IInfoMessageDisplayer {
    std::string heard;
    bool canUnlock = true;
    void InteractionAction(InteractionType) override { heard += "act "; }
    void OnEnter(InteractionType) override { heard += "enter "; }
    void OnExit(InteractionType) override { heard += "exit "; }
    bool CanUnlock() override { return canUnlock; }
    void SetMessageActivity(bool isActive) override { heard += isActive ? "message " : "quiet "; }
};

}  // namespace

TEST_F(WalkingTest, HeSetsOutAtAWalkAndRunsWhenItIsFar) {
    // Over 3 m he never exceeds 2 m/s, while 12 m are enough to bring him to 4 m/s.
    for (const auto& [metres, fastest] : {std::pair(3.f, 2.f), std::pair(12.f, 4.f)}) {
        const glm::vec3 goal = At() + glm::vec3(0, 0, metres);
        // The loop below ends at the first arrival, so the one from the shorter way must be
        // forgotten.
        arrivals = 0;
        walker->MoveToPosition(goal);
        float speed = 0;
        for (int frame = 0; frame < 600 && !arrivals; frame++) {
            Run(1.0 / 60);
            const float now = glm::length(driver.GetComponent<NavigationAgent>()->velocity);
            // For the first 28 frames, nearly half a second, he has to keep to walking speed even
            // when the goal is far.
            if (frame < 28) EXPECT_LE(now, 2.01f);
            speed = std::max(speed, now);
        }
        EXPECT_NEAR(speed, fastest, 0.05f);
        EXPECT_EQ(arrivals, 1);
        // He stops about half a metre short, so 3 m make a way of about 2.5 m.
        EXPECT_NEAR(glm::distance(At(), goal), 0.5f, 0.1f);
        EXPECT_GT(driver.transform.Forward().z, 0.99f);
        const glm::vec3 stop = At();
        // Once there he must neither drift nor report the same arrival again.
        Run(1);
        EXPECT_EQ(At(), stop);
        EXPECT_EQ(arrivals, 1);
    }
}

TEST_F(WalkingTest, ANewWishReplacesTheOldOne) {
    walker->MoveToPosition({0, 0, 10});
    Run(1);
    walker->MoveToPosition({0, 0, -2});
    Run(6);
    // Only the second goal reports; the one given up after a second never does.
    EXPECT_EQ(arrivals, 1);
    EXPECT_LT(At().z, 0);

    walker->MoveToPosition({0, 0, 10});
    Run(0.6);
    const glm::vec3 before = At();
    walker->HandleJoystickMoved({0, 0.05f});  // a thumb that rests
    Run(0.2);
    // A push of 0.05 is too small to count as steering, so the walk goes on.
    EXPECT_GT(At().z, before.z);
    walker->HandleJoystickMoved({0, 1});
    const glm::vec3 stop = At();
    Run(3);
    // One full push ends the walk for good, and without further reports from the thumb he stays
    // where he is.
    EXPECT_EQ(At(), stop);
    EXPECT_EQ(arrivals, 1) << "the thumb took over: he has arrived nowhere";
}

TEST_F(WalkingTest, ForwardForTheThumbIsForwardForTheCamera) {
    // The joystick has to report before every frame, as a single report does not keep him going.
    // Half a second at 4 m/s makes the 2 m expected below, along x because the camera is turned by
    // 90 degrees.
    for (int frame = 0; frame < 30; frame++) {
        Managers::EventManager::OnJoystickMoved({0, 1});
        Frame::Run(1.0 / 60);
    }
    EXPECT_NEAR(At().x, 2, 0.1);
    EXPECT_NEAR(At().z, 0, 0.01);
    EXPECT_GT(driver.transform.Forward().x, 0.95f);
}

// The driver jumps into the place, stays for a given time and jumps out, and the words heard must
// match exactly. With a duration of 2, a stay of 3 seconds acts once and the remaining second adds
// nothing, while 1.5 seconds end without an act. A duration of 0 acts at once without an enter. A
// place with a cost that cannot be unlocked shows its message instead of acting.
TEST_F(WalkingTest, APlaceActsOnceForEachStay) {
    driver.AddComponent<Rigidbody>().isKinematic = true;
    driver.AddComponent<SphereCollider>();
    driver.AddComponent<SphereCollider>();  // the second makes no second stay
    SceneObject& place = SceneObject::New("Place");
    place.transform.SetPosition({5, 0, 0});
    auto& stand = place.AddComponent<Stand>();
    auto& trigger = place.AddComponent<PlayerInteractionTrigger>();
    place.AddComponent<SphereCollider>().isTrigger = true;

    const struct {
        float duration;
        bool withCost, canUnlock;
        double stay;
        const char* heard;
    } cases[] = {
        {2, false, true, 3, "enter act exit "},
        {2, false, true, 1.5, "enter exit "},
        {0, false, true, 1, "act exit "},
        {2, true, false, 3, "message quiet exit "},
        {2, true, true, 3, "quiet enter act quiet exit "},
    };
    for (const auto& [duration, withCost, canUnlock, stay, heard] : cases) {
        stand.heard.clear();
        stand.canUnlock = canUnlock;
        trigger.interactionDuration = duration;
        trigger.interactionWithCost = withCost;
        driver.transform.JumpTo({5, 0, 0});
        Run(stay);
        driver.transform.JumpTo({0, 0, 0});
        // Gives the exit time to be heard before the next case clears the string and changes the
        // trigger.
        Run(0.5);
        EXPECT_EQ(stand.heard, heard) << duration << " " << stay;
    }
}

TEST_F(WalkingTest, TheCameraAboveFollowsWithinItsBounds) {
    auto& follow = camera.AddComponent<TopDownCameraFollow>();
    follow.target = &driver;
    follow.maxX = 3;
    driver.transform.JumpTo({5, 0, 5});
    Run(3);
    // The camera settles 10 m above and 10 m behind in z, so 5 becomes -5; its x would be 5 but is
    // held at maxX, 3.
    EXPECT_LT(glm::distance(camera.transform.Position(), {3, 10, -5}), 0.01f);
    EXPECT_LT(glm::distance(DegreesOf(camera.transform.Rotation()), {60, 0, 0}), 0.1f);

    follow.lockRotationY = true;
    camera.transform.SetRotation(RotationFrom({20, 40, 0}));
    Run(3);
    // The tilt still returns from 20 to 60, but the locked turn keeps its 40 instead of going to 0
    // as before.
    EXPECT_LT(glm::distance(DegreesOf(camera.transform.Rotation()), {60, 40, 0}), 0.1f);
}

TEST_F(WalkingTest, TheCameraOnTheWallTurnsAsFarAsItsMountLetsIt) {
    camera.transform.SetPosition({0, 0, -10});
    camera.transform.SetRotation(RotationFrom({0, 350, 0}));
    auto& follow = camera.AddComponent<SecurityCameraFollow>();
    follow.target = &driver;
    // The mount looks along 350, which is -10, and allows 45 degrees to either side: a driver at
    // 90 is followed to 35, one at -90 to -55. The last place is right at the camera and gives no
    // direction, so it keeps the -55 it had.
    for (const auto& [x, z, yaw] : {std::tuple(10.f, -10.f, 35.f), std::tuple(0.f, 0.f, 0.f),
                                    std::tuple(-10.f, -10.f, -55.f), std::tuple(0.f, -10.f, -55.f)}) {
        driver.transform.JumpTo({x, 0, z});
        Run(3);
        EXPECT_NEAR(DegreesOf(camera.transform.Rotation()).y, yaw, 0.1f) << x << " " << z;
    }
}

TEST_F(WalkingTest, TheArrowPointsUntilHeIsThere) {
    SceneObject& arrow = SceneObject::New("Arrow");
    SceneObject& model = SceneObject::New("Model", &arrow);
    SceneObject& target = SceneObject::New("Target");
    auto& guide = arrow.AddComponent<GuideArrowController>();
    guide.source = &driver;
    guide.arrowModel = &model;
    guide.PointTo(&target);
    target.transform.SetPosition({3, 7, 0});
    Run(2);
    EXPECT_TRUE(model.IsActive());
    // The target's height is left out. Counting the 7 m would tilt the arrow and leave its x near
    // 0.39.
    EXPECT_GT(arrow.transform.Forward().x, 0.99f);
    driver.transform.JumpTo({1.5f, 0, 0});
    Run(0.1);
    // At 1.5 m from the target he counts as there and the arrow hides; at 3 m it still showed.
    EXPECT_FALSE(model.IsActive());
    // Takes him away from the target again, so that nearness is not what hides the arrow in the
    // last check.
    driver.transform.JumpTo({0, 0, 0});
    Run(0.1);
    guide.PointTo(nullptr);
    Run(0.1);
    EXPECT_FALSE(model.IsActive());
}

TEST_F(WalkingTest, APanelHearsOneShortTap) {
    SceneObject& panel = SceneObject::New("Panel");
    panel.AddComponent<Image>();
    auto& handler = panel.AddComponent<TapOnlyButtonHandler>();
    handler.OnTap.Add(Count);
    const auto press = [&](double seconds) {
        handler.OnPointerDown({});
        Run(seconds);
        handler.OnPointerClick({});
        // Hands back the taps of this press and clears the count, so each press is judged alone.
        return std::exchange(arrivals, 0);
    };
    // Too long for a tap, and it does not use up the one tap that the handler still has to give.
    EXPECT_EQ(press(0.25), 0) << "he steers";
    EXPECT_EQ(press(0.15), 1);
    EXPECT_EQ(press(0.15), 0) << "until somebody asks again";
    // Giving its tap shut the handler, and this opens it for one more.
    handler.SetInteractable(true);
    EXPECT_EQ(press(0.15), 1);
}
