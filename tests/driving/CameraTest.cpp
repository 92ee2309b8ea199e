/*
 * The camera rig is followed through its reactions to speed, offset, drift, throttle and screen
 * shape. A bare player stands in for the car: the tests set parameters or the offset, let Follow
 * step the frames, and compare the camera with its own configured values. Most checks wait some
 * seconds, because the camera eases towards its goal.
 */
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "driving/DrivingTest.h"
#include "driving/camera/CameraController.h"
#include "driving/path/CameraPathFollower.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/input/Input.h"
#include "platform/math/Angles.h"

namespace Hub = Managers::EventManager;

namespace {

struct CameraTest : DrivingTest {
    CameraTest() {
        // The player's context gets its path follower and model before the rig is copied and the
        // game starts.
        auto& player = Get<Mechanic::Car::ICarContext>("Player");
        player.PathFollower = &Make<Mechanic::Path::PathFollower>("Player");
        player.Car = &SceneObject::New("Model");
        car = player.PathFollower;
        SceneObject& rig = Copy(Assets::Load<Template>("driving/CameraRig")->Root());
        follower = rig.GetComponent<Mechanic::Path::CameraPathFollower>();
        camera = follower->cameraController;
        Input::SetScreen({1080, 2400});
        Hub::StartGame();
    }
    /// What the player's car does in a frame.
    void Follow(double seconds) {
        // Sixty frames a second, so 0.1 s makes 6. In each, the world plays first, then the camera
        // ticks, and the offset event comes last.
        for (int i = 0; i < seconds * 60; i++) {
            Play(1.0 / 60);
            camera->Tick();
            Hub::PlayerOffsetUpdated();
        }
    }
    float FieldOfView() { return camera->GetComponent<CameraView>()->fieldOfView; }
    float Pitch() { return DegreesOf(camera->Place().LocalRotation()).x; }

    Ref<Mechanic::Path::PathFollower> car;
    Ref<Mechanic::Path::CameraPathFollower> follower;
    Ref<Mechanic::Camera::CameraController> camera;
};

}  // namespace

TEST_F(CameraTest, SeesWiderWithSpeed) {
    const float fastest = Get<Interfaces::IGameSettingsProvider>().GetTopSpeedLimit();
    // The view widens quickly at first: half speed gives 1 - 0.5^3 = 0.875 of the range. Above the
    // limit it stays at the widest.
    for (const auto& [part, share] : {std::pair(0.0f, 0.0f), {0.5f, 0.875f}, {1, 1}, {1.3f, 1}}) {
        Set("Speed", fastest * part);
        Follow(5);
        EXPECT_NEAR(FieldOfView(), glm::mix(camera->tpsDefaultFov, camera->tpsMaxSpeedFov, share), 0.1f)
            << part;
    }
}

TEST_F(CameraTest, GoesToTheSideWithTheCarAndItsDrift) {
    car->SetOffsetRadius(3);
    Set("PlayerCurrentDriftAngle", 25.0f);
    Hub::AdjustCameraPosition();
    EXPECT_EQ(follower->GetOffsetRadius(), 0) << "only driving moves it to the side";
    Follow(0.1);
    // After 0.1 s the rig is still on its way; it settles at 2.5, short of the car's own offset of
    // 3.
    EXPECT_GT(follower->GetOffsetRadius(), 1);
    EXPECT_LT(follower->GetOffsetRadius(), 2.4f);
    Follow(3);
    EXPECT_NEAR(follower->GetOffsetRadius(), 2.5f, 0.01f);
}

TEST_F(CameraTest, LooksUpWhileTheThrottleIsHeld) {
    Set("CarThrottleInput", true);
    Follow(0.1);
    Set("CarThrottleInput", false);
    Follow(3);
    EXPECT_NEAR(Pitch(), camera->tpsPitch, 0.01f) << "after a tap";
    Set("CarThrottleInput", true);
    // Held for long enough, the throttle takes 2 degrees off the pitch, and a smaller pitch looks
    // higher.
    Follow(4.3);
    EXPECT_NEAR(Pitch(), camera->tpsPitch - 2, 0.01f);
    Set("CarThrottleInput", false);
    // Play is used instead of Follow, so the test itself does not tick the camera, and the pitch
    // must still return.
    Play(3);
    EXPECT_NEAR(Pitch(), camera->tpsPitch, 0.01f) << "also while the road rests behind a window";
}

TEST_F(CameraTest, KeepsTheCarAboveTheButtonsOfAShortScreen) {
    Input::SetScreen({1080, 1920});
    Follow(0.1);
    // At 1080 by 1920 the camera tilts further down, which moves the car up in the picture; 0.1 s
    // is enough for more than a degree.
    EXPECT_GT(Pitch(), camera->tpsPitch + 1);
}
