/*
 * Plays through garage visits by raising the hub's events and sending touches, and checks what
 * becomes of cars, stands, camera and tuning steps. The fixture has the game on the road before a
 * test's body runs; OpenGarage and CloseGarage then set the hub's flags and raise its events in a
 * fixed order. Play lets game time pass, so an expectation right after an event checks what
 * happened inside it, and one after Play checks what needed time. The hub, the container's
 * parameters and the level data are shared state, so tests set them before the step that has to
 * see them.
 */
#include <signal.h>
#include <sys/wait.h>

#include <algorithm>
#include <cmath>
#include <tuple>

#include "GameTest.h"
#include "LiveEvent.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Scenes.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Sounds.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Screens.h"
#include "driving/ICarContext.h"
#include "driving/traffic/NpcIdentifier.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "garage/tuning/TuningController.h"
#include "garage/world/GarageCarPoint.h"
#include "platform/device/Haptics.h"
#include "platform/drawing/CameraView.h"
#include "platform/drawing/ModelView.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/math/Angles.h"

namespace Hub = Managers::EventManager;

namespace {

/// The places where cars stand.
struct GarageWorldTest : GameTest {
    // GoogleTest builds a new fixture for each test, so the constructor alone puts every test on
    // the road.
    GarageWorldTest() {
        PlayToTheRoad();
        Play(0.1);
    }

    // Looked up on each call and not kept, because ABoughtStepOutlivesAKilledGame ends and starts
    // the game within one test.
    static Interfaces::ICarModificationProvider& Cars() {
        return *Container::Root().Find<Interfaces::ICarModificationProvider>();
    }
    // Follows the selection: after ChangeToNextCar it answers with the car now chosen, not the one
    // with which the visit began. Keep a reference only where the old car is meant.
    static const LevelData& Level() { return *Cars().GetCurrentLevelData(); }
    /// The second step: the first one takes the rust off.
    static TuningItem& PaintStep() { return Cars().GetSelectedCarTuningItems(Level())->TuningItemList[1]; }
    // Reads the player's context anew, as a change of car can put another object there. The object
    // may hang under the road's Holder or under a stand.
    static SceneObject& Car() { return *Container::Root().Find<Mechanic::Car::ICarContext>("Player")->Car; }

    // The leading colons call the free function of the same name; without them the method would
    // call itself without end.
    void EnterWeekend() {
        ::EnterWeekend();
        // OpenGarage picks its scene by WeekendEventLoaded, so the event needs its time before the
        // first visit.
        Play(3);
    }
    // The game is paused and the flag is up before the scene changes, so whatever starts with the
    // scene finds both. The closing 0.1 s lets callers look at the stands right away.
    void OpenGarage() {
        Hub::PauseGame();
        Hub::IsGarageOpened = true;
        Hub::ChangeSceneAdditive(Hub::WeekendEventLoaded ? SceneType::EventGarage : SceneType::Garage);
        Hub::OnGarageOpened();
        Play(0.1);
    }
    // Here the event comes first, so its handlers still see IsGarageOpened set. The pause isn't
    // taken back: a test that needs the road moving again has to call ResumeGame itself.
    void CloseGarage() {
        Hub::OnGarageClosed();
        Hub::IsGarageOpened = false;
        Hub::ChangeSceneAdditive(SceneType::Main);
        Play(0.1);
    }
};

/// What can be seen on the stands of an event's garage.
std::string OnStands() {
    // Goes by the order of the stands and puts a space after each name, so expected texts end in a
    // space. An empty stand leaves no trace: "EC_J002 EC_J003 " doesn't tell by itself which of
    // the three is free.
    std::string seen;
    for (const char* stand : {"Hall/Stand1", "Hall/Stand2", "Hall/Stand3"}) {
        // Names are cut at the bracket, so "EC_J001(Clone)" gives "EC_J001". A name without one,
        // like "Cover", stays whole, since find then returns npos. The stands must exist, so this
        // works in the event's garage only.
        for (const SceneObject* child : World::FindObject(stand)->Children())
            if (child->IsActive()) seen += child->name.substr(0, child->name.find('(')) + ' ';
    }
    return seen;
}

}  // namespace

TEST_F(GarageWorldTest, TheGarageOfAnEventShowsAllItsCars) {
    const LogCapture log;
    auto& reached = *Container::Root().Find<GenericParameter<int>>("ReachedMaxEventLevelID");
    EnterWeekend();
    // Two cars are reached, so the third stand has to show the cover.
    reached.SetValue(2);
    const SceneObject& car = Car();
    // The second round finds what the first visit left behind, such as a car that wasn't taken off
    // its stand.
    for (int visit = 0; visit < 2; visit++) {
        OpenGarage();
        EXPECT_EQ(OnStands(), "EC_J001 EC_J002 Cover ");
        EXPECT_EQ(World::FindObject("Hall/Decor")->GetComponent<ModelView>()->model->Name(), "TokyoDecor");
        // The choice goes round: back from 1 leads to 3, though that car is still covered, and on
        // from 3 leads to 1.
        Hub::ChangeToPreviousCar();
        EXPECT_EQ(Level().LevelID, 3);
        EXPECT_EQ(
            std::ranges::count_if(Find("EventGarage/Panel/Cars/Content").Children(), &SceneObject::IsActive),
            3);
        Hub::ChangeToNextCar();
        EXPECT_EQ(Level().LevelID, 1);
        Play(1);
        // Compares addresses: the player's car has to be the very same object after the trip to 3
        // and back, not a new one of the same kind.
        EXPECT_EQ(&Car(), &car);
        CloseGarage();
        EXPECT_EQ(car.Parent()->name, "Holder");
        EXPECT_EQ(World::FindAll<TuningController>(true).size(), 1u);  // nobody else answers a step of tuning
    }

    // From car 1 the next is 2, and the one to unlock after it is 3, which stays covered until it
    // is revealed.
    OpenGarage();
    Hub::ChangeToNextCar();
    Hub::ChangeCarToUnlock();
    Play(0.5);
    EXPECT_EQ(Level().LevelID, 3);
    EXPECT_TRUE(Hub::GarageOpenedForUnlock);
    EXPECT_EQ(OnStands(), "EC_J001 EC_J002 Cover ");
    // The count goes up before the event. No time passes before the stands are read, so the cover
    // has to give way to the car within CurrentCarUnlocked itself.
    reached.SetValue(3);
    Hub::CurrentCarUnlocked();
    EXPECT_EQ(OnStands(), "EC_J001 EC_J002 EC_J003 ");

    // Takes the third car away again for the other way to unlock it. The visit is closed and
    // opened so that the stands are filled by the lower count.
    reached.SetValue(2);
    Hub::ChangeToNextCar();
    CloseGarage();
    OpenGarage();
    Hub::ChangeToPreviousCar();
    reached.SetValue(3);
    Hub::CreateNewPlayerCarToUnlock();
    Play(0.5);
    EXPECT_EQ(OnStands(), "EC_J002 EC_J003 ");  // the player's own waits for the road
    CloseGarage();
    EXPECT_EQ(Car().name, "EC_J003(Clone)");
    EXPECT_EQ(Car().Parent()->name, "Holder");
    EXPECT_EQ(log.Count("", LogLevel::Error), log.Count("EventGarage", LogLevel::Error));
}

TEST_F(GarageWorldTest, OnEachVisitTheRoadSleepsAndTheDeviceAnswers) {
    // Taken before the first visit, because in the garage the car hangs under a stand and its
    // parent would no longer be the road.
    const Ref<SceneObject> road = Car().Parent();
    for (int visit = 1; visit <= 3; visit++) {
        OpenGarage();
        EXPECT_FALSE(road->IsActive()) << visit;
        Hub::HapticPulse(QX::Haptic::HapticType::Light);
        // The count runs on over the visits: 1, 2, 3. A handler that stayed from the first visit
        // beside a new one would make it 3 on the second.
        EXPECT_EQ(Haptics::Count(Haptic::Light), visit);
        CloseGarage();
        EXPECT_TRUE(road->IsActive()) << visit;
    }
}

TEST_F(GarageWorldTest, ADragEndsWithTheVisit) {
    // Always the same finger, at a share of the screen's width, with one frame after each change
    // so that it is noticed.
    const auto touch = [this](TouchPhase phase, float x) {
        Input::TouchChanged(1, phase, Input::ScreenSize() * glm::vec2(x, 0.7f));
        Play(1.0 / 60);
    };
    OpenGarage();
    touch(TouchPhase::Began, 0.3f);
    // The finger is still down here, so its end arrives on the road, where the garage's camera
    // can't hear it.
    CloseGarage();
    touch(TouchPhase::Ended, 0.3f);
    touch(TouchPhase::Began, 0.8f);  // on the way back in
    touch(TouchPhase::Ended, 0.8f);
    OpenGarage();
    const glm::vec3 forward = CameraView::Current()->Place().Forward();
    Play(0.5);
    // Both directions have length 1, so 0.01 is about half a degree. A drag that lived on would
    // turn the camera further in half a second.
    EXPECT_LT(glm::distance(CameraView::Current()->Place().Forward(), forward), 0.01f);
}

TEST_F(GarageWorldTest, OthersCarsOfHisTypeDontChangeWhatThePlayerWears) {
    Container::Root().Find<GenericParameter<int>>("ReachedMaxEventLevelID")->SetValue(2);
    EnterWeekend();
    // The level data belongs to the provider, so the change holds for everyone who reads it until
    // the last line puts it back.
    auto& second = const_cast<LevelData&>(
        *Container::Root().Find<Interfaces::ICurrentLevelProvider>()->GetNextLevelData());
    // Gives the second car the type of the player's and another variant. Each exchange returns the
    // old value, and the pair keeps both for the end.
    const auto was = std::pair(std::exchange(second.CarType, Level().CarType),
                               std::exchange(second.CarVariantType, CarVariantType::Variant2));
    const CarCustomizationSO& items = *Cars().GetSelectedCarCustomization(Level().CarType);
    // Both cars now share one set of items, so only the level passed in can tell them apart.
    // Level() is asked on each call and follows the choice.
    const auto paint = [&] { return items.GetEquippedItem(Level(), CustomizationType::BodyPaint)->ID; };
    CustomizationItemBase& chosen = *items.GetItem(CustomizationType::BodyPaint, 4);
    // Paint 4 is unlocked by hand, as only what is equipped matters here, not how it was earned.
    chosen.IsUnlocked = true;
    Hub::ApplyCustomization(&chosen, false);
    OpenGarage();
    EXPECT_EQ(paint(), 4);
    Hub::ChangeToNextCar();
    // The second car has the same type but must not show the paint chosen for the first.
    EXPECT_NE(paint(), 4);
    Hub::ChangeToPreviousCar();
    EXPECT_EQ(paint(), 4);
    CloseGarage();
    std::tie(second.CarType, second.CarVariantType) = was;
}

TEST_F(GarageWorldTest, WhoUnlocksTheNextCarBeforeItIsThereSeesIt) {
    // The weekend comes second, after the usual garage was closed, so one run covers both kinds of
    // garage.
    for (const bool isWeekend : {false, true}) {
        if (isWeekend) EnterWeekend();
        OpenGarage();
        Hub::ChangeCarToUnlock();
        Container::Root()
            .Find<GenericParameter<int>>(isWeekend ? "ReachedMaxEventLevelID" : "ReachedMaxLevelID")
            ->SetValue(2);
        // No time has passed since ChangeCarToUnlock, so the reveal comes before the car does. It
        // has to be remembered, or the car would arrive hidden.
        Hub::CurrentCarUnlocked();
        Play(0.5);
        EXPECT_TRUE(Car().IsActive());
        // The event's garage has a stand for each car, so car 2 is on Stand2; the usual one has a
        // single stand.
        EXPECT_EQ(Car().Parent()->name, isWeekend ? "Stand2" : "Stand");
        EXPECT_FALSE(Hub::GarageOpenedForUnlock);
        CloseGarage();
    }
}

TEST_F(GarageWorldTest, EachWayToUnlockACarHasItsOrder) {
    // Static because the handlers are plain function pivots made with +[], which can't capture
    // anything and reach only statics.
    static std::string heard;
    const auto note = [](const char* what) {
        // Looks for the cover at the moment of the event, so the text tells not only the order but
        // also which steps happen out of the player's sight.
        const bool covered = World::FindObject("Room/Cover");
        heard += std::string(what) + (covered ? " (covered) " : " ");
    };
    static const auto& noted = note;
    Hub::ResetPreviews.Add(+[] { noted("reset"); });
    Hub::LoadParameterAssets.Add(+[] { noted("load"); });
    Hub::PreviousCarDestroying.Add(+[] { noted("destroy"); });
    Hub::CurrentCarUnlocked.Add(+[] { noted("reveal"); });
    Hub::ChangeScreen.Add(+[](ScreenType) { noted(Hub::GarageOpenedForUnlock ? "show to unlock" : "show"); });
    auto& customers = *Container::Root().Find<Interfaces::ICustomerGarageDataProvider>();
    // Reset and load come while the old car is still in view; only its removal and the screen are
    // behind the cover.
    const std::string staged = "reset load destroy (covered) show to unlock (covered) ";
    // Holds the event by reference, so its address can be compared below. The order of the ways
    // counts: the first leaves the cover up, so the second begins "reset (covered)"; the second
    // takes it away, so the third begins without it.
    const struct {
        Event<>& unlock;
        std::string order;
        bool isHidden;
    } ways[] = {
        {Hub::ChangeCarToUnlock, staged, true},
        {Hub::CreateNewPlayerCarToUnlock, "reset (covered) load (covered) destroy (covered) reveal ", false},
        {Hub::CustomerGarageChangeCarToUnlock, staged, true}};
    OpenGarage();
    const LogCapture log;
    for (const auto& [unlock, order, isHidden] : ways) {
        if (&unlock == &Hub::CustomerGarageChangeCarToUnlock) customers.JoinCustomerGarage();
        // The first way leaves the flag up, and it decides between "show" and "show to unlock", so
        // each way starts with it down.
        Hub::GarageOpenedForUnlock = false;
        // Opening the garage and joining the customer's can raise the same events; they don't
        // belong to the order.
        heard.clear();
        unlock();
        Play(0.5);
        EXPECT_EQ(heard, order);
        EXPECT_EQ(Car().Parent()->name, "Stand");
        EXPECT_EQ(Car().IsActive(), !isHidden);
    }
    // The third way ended with a hidden car under the cover, and the reveal has to undo both at
    // once.
    Hub::CurrentCarUnlocked();
    EXPECT_TRUE(Car().IsActive());
    EXPECT_FALSE(World::FindObject("Room/Cover"));
    EXPECT_EQ(log.Count("", LogLevel::Error), log.Count("CustomerGarage", LogLevel::Error));
}

TEST_F(GarageWorldTest, ACarThatCannotBeBuiltLeavesTheGarageUsable) {
    Container::Root().Find<GenericParameter<int>>("ReachedMaxLevelID")->SetValue(3);
    OpenGarage();
    auto& broken = const_cast<LevelData&>(
        *Container::Root().Find<Interfaces::ICurrentLevelProvider>()->GetNextLevelData());
    // A type without a car behind it. The exchange keeps the real one, which has to be back before
    // the car is asked for again.
    const CarType type = std::exchange(broken.CarType, CarType(999));
    {
        const LogCapture log;
        Hub::ChangeToNextCar();
        Play(0.5);
        EXPECT_GT(log.Count("The car can't be shown"), 0);
    }
    broken.CarType = type;
    // The choice has moved on to car 2 although it couldn't be shown, so the next step leads to 3.
    EXPECT_EQ(Level().LevelID, 2);
    Hub::ChangeToNextCar();
    // If this one counted too, the choice would not stay at 3.
    Hub::ChangeToNextCar();  // one after the other: this one comes too early
    Play(0.5);
    EXPECT_EQ(Level().LevelID, 3);
    EXPECT_EQ(Car().Parent()->name, "Stand");
    CloseGarage();
    EXPECT_EQ(Car().Parent()->name, "Holder");
}

TEST_F(GarageWorldTest, ADragTurnsTheCameraWithinItsLimits) {
    OpenGarage();
    Play(1);
    const Transform& turn = Find("GarageCamera/Turn").transform;
    auto& stand = *Find("Room/Stand").GetComponent<GarageCarPoint>();
    // x is the tilt up and down, y the turn around the car, both in degrees and read from the live
    // transform.
    const auto angles = [&] { return DegreesOf(turn.Rotation()); };
    const glm::vec2 screen = Input::ScreenSize();
    // The way is a share of the screen: {0.3f, 0} goes from the middle to 80% of the width.
    const auto drag = [&](glm::vec2 by) {
        const glm::vec2 from = screen * glm::vec2(0.5f, 0.6f);
        Taps::Drag(from, from + screen * by, 12);
    };
    const float before = angles().y;
    drag({0.3f, 0});
    const float released = angles().y;
    // Three stages: the drag itself turns more than 5 degrees, the swing after release more than 1
    // in 0.2 s, and after 5 s it has to be at rest.
    EXPECT_GT(std::abs(released - before), 5);
    Play(0.2);
    const float coasting = angles().y;
    EXPECT_GT(std::abs(coasting - released), 1);
    Play(5);
    const float stopped = angles().y;
    Play(1);
    EXPECT_NEAR(angles().y, stopped, 0.01);

    for (float way : {-0.4f, 0.4f}) {  // all the way down and up
        // Five drags of 0.4 go further than the range allows, so the tilt ends exactly at a limit:
        // 38 one way, 12 the other.
        for (int i = 0; i < 5; i++) drag({0, way});
        Play(2);
        EXPECT_NEAR(angles().x, way < 0 ? 38 : 12, 0.01);
    }
    // New limits of 20 degrees to each side, set while the garage is open. With a rest at 30 the
    // camera has to end between 9 and 16 or between 44 and 51: close to the limit and at most a
    // degree past it.
    stand.MinY = stopped - 20;
    stand.MaxY = stopped + 20;
    for (float way : {-0.4f, 0.4f}) {
        for (int i = 0; i < 5; i++) drag({way, 0});
        Play(2);
        EXPECT_LT(std::abs(angles().y - stopped), 21);
        EXPECT_GT(std::abs(angles().y - stopped), 14);
    }

    // A second finger ends the drag; lifting it doesn't take it up again.
    const float rest = angles().y;
    Input::TouchChanged(1, TouchPhase::Began, screen * 0.5f);
    Input::TouchChanged(2, TouchPhase::Began, screen * 0.6f);
    Play(0.1);
    Input::TouchChanged(2, TouchPhase::Ended, screen * 0.6f);
    // Finger 1 travels 40% of the screen while alone again, which would turn the camera clearly if
    // the drag went on.
    Input::TouchChanged(1, TouchPhase::Moved, screen * 0.9f);
    Play(1);
    EXPECT_NEAR(angles().y, rest, 0.01);
    // Finger 1 never got its end, so it is lifted here.
    Input::ReleaseAll();
}

TEST_F(GarageWorldTest, TheBodyGivesWayUnderAHeavyPart) {
    OpenGarage();
    const Transform& body = Car().Find("Body")->transform;
    const float height = body.LocalPosition().y;
    const auto tilt = [&] { return DegreesOf(body.LocalRotation()).x; };
    // Only its kind is set. It is passed by address and outlives the loop, so it may still be
    // looked at while the body swings.
    CustomizationItemBase part;
    // Degrees after 0.1 s: a hood tips the body one way, a spoiler the other, a wheel not at all.
    const struct {
        CustomizationType kind;
        float tilt;
    } parts[] = {{CustomizationType::Hood, 0.35f},
                 {CustomizationType::Spoiler, -0.35f},
                 {CustomizationType::Wheel, 0}};
    for (const auto& [kind, expected] : parts) {
        part.CustomizationType = kind;
        Hub::OnCustomizationApplied(&part);
        Play(0.1);
        EXPECT_NEAR(tilt(), expected, 0.1) << NameOf(kind);
        // Mid-swing, the pose of the moment must not be taken for the rest position, or the body
        // would stay tilted or sunk for good.
        Hub::OnCustomizationApplied(&part);  // once more, before it is over
        Play(1);
        EXPECT_NEAR(tilt(), 0, 0.001);
        EXPECT_NEAR(body.LocalPosition().y, height, 1e-5);
    }
}

TEST_F(GarageWorldTest, InTheGarageNobodyDrives) {
    const auto isDriven = [] { return Car().Find("Body/Driver/Figure")->IsActive(); };
    const auto wheel = [] { return Car().Find("Wheels/FrontLeft/Wheel")->transform.LocalRotation(); };
    for (int visit = 0; visit < 2; visit++) {
        const auto rolling = wheel();
        Play(0.1);
        EXPECT_NE(wheel(), rolling);
        EXPECT_TRUE(isDriven());
        OpenGarage();
        // GLM's quaternion takes w first, so this is no rotation at all: the wheel is put straight
        // and doesn't just stop.
        EXPECT_EQ(wheel(), glm::quat(1, 0, 0, 0));
        EXPECT_FALSE(isDriven());
        CloseGarage();
        // CloseGarage leaves the pause on, and the next round expects rolling wheels again.
        Hub::ResumeGame();
    }
    OpenGarage();
    // Asks for the car that is already shown; the one that then stands there must have no driver
    // either.
    Hub::ChangeCarTo(&Level());
    Play(0.5);
    EXPECT_FALSE(isDriven());
    CloseGarage();
    EXPECT_TRUE(isDriven());
}

TEST_F(GarageWorldTest, WhoGoesToTheGarageWhileTheCameraMovesMissesNothing) {
    static int completed = 0;
    Hub::TuningActionCompleted.Add(+[] { completed++; });
    Hub::ApplyTuning(&PaintStep());
    Play(0.1);
    EXPECT_EQ(CameraView::Current()->Object().Parent()->name, "TuningCamera");
    EXPECT_EQ(completed, 0);
    OpenGarage();
    EXPECT_EQ(CameraView::Current()->Object().GetScene().name, "Garage");
    // Exactly one: 0 would mean the completion was lost with the camera's move, 2 that it came
    // again with the garage.
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(Hub::ApplyingTuning);
    EXPECT_TRUE(Hub::IsTuningCameraResetted);
    const CarCustomizationSO& items = *Cars().GetSelectedCarCustomization(Level().CarType);
    EXPECT_EQ(items.GetEquippedItem(Level(), CustomizationType::BodyPaint)->ID, 3);
}

TEST_F(GarageWorldTest, WhoDrivesOnAtOnceSeesTheNewPartForASecond) {
    Hub::ApplyTuning(&PaintStep());
    Hub::OnPanelChanged(PanelType::Upgrade);
    // At most 300 frames, 5 s, so a step that never ends fails below and doesn't hang the run.
    for (int frame = 0; Hub::ApplyingTuning && frame < 300; frame++) Play(1.0 / 60);
    // Measured from the car, since the car drives on and the camera's own position would change
    // anyway.
    const glm::vec3 way = CameraView::Current()->Place().Position() - Car().transform.Position();
    Play(1);
    EXPECT_LT(glm::distance(CameraView::Current()->Place().Position() - Car().transform.Position(), way), 1);
    EXPECT_FALSE(Hub::IsTuningCameraResetted);
    Play(3.5);
    EXPECT_TRUE(Hub::IsTuningCameraResetted);
}

TEST_F(GarageWorldTest, TheCameraGlidesBackBehindACarThatDrifts) {
    Hub::ApplyTuning(&PaintStep());
    Hub::OnPanelChanged(PanelType::Upgrade);
    Play(1);
    Input::TouchChanged(1, TouchPhase::Began, Input::ScreenSize() * glm::vec2(0.5f, 0.3f));
    glm::vec3 last = CameraView::Current()->Place().Forward();
    for (int frame = 0; frame < 400; frame++) {
        Play(1.0 / 60);
        const glm::vec3 forward = CameraView::Current()->Place().Forward();
        // The exchange hands over the last direction and keeps the new one. 0.06 is about 3.4
        // degrees in a frame, so a cut from one camera to the other fails at the frame where it
        // happens.
        ASSERT_LT(glm::distance(forward, std::exchange(last, forward)), 0.06f) << frame;
    }
    EXPECT_TRUE(Hub::IsTuningCameraResetted);
}

TEST_F(GarageWorldTest, TrafficMakesRoomForTheCameraOfANewPart) {
    auto& truck = SceneObject::New("Truck");
    truck.AddComponent<Mechanic::Traffic::NpcIdentifier>();
    auto& view = truck.AddComponent<ModelView>();
    Hub::ApplyTuning(&PaintStep());
    Play(1);
    const glm::vec3 car = Car().transform.Position();
    // 60% of the way from the car to the camera, so it blocks the view. One frame has to be enough
    // to hide it, and one more to bring it back.
    truck.transform.SetPosition(glm::mix(car, CameraView::Current()->Place().Position(), 0.6f));
    Play(1.0 / 60);
    EXPECT_FALSE(view.IsEnabled());
    truck.transform.SetPosition(car + glm::vec3(0, 0, 40));
    Play(1.0 / 60);
    EXPECT_TRUE(view.IsEnabled());
}

TEST_F(GarageWorldTest, TheCarStaysInViewWhileTheCameraGoesAroundIt) {
    auto& steps = Cars().GetSelectedCarTuningItems(Level())->TuningItemList;
    const auto hood =
        std::ranges::find(steps, CustomizationType::Hood, &TuningItem::Type);  // shown from the front
    // Stops here if there is no such step, because the iterator is dereferenced next.
    ASSERT_NE(hood, steps.end());
    Hub::ApplyTuning(&*hood);
    for (int frame = 0; frame < 90; frame++) {
        Play(1.0 / 60);
        const Transform& camera = CameraView::Current()->Place();
        const glm::vec3 toCar = glm::normalize(Car().transform.Position() - camera.Position());
        // A dot product of 0.6 is an angle of about 53 degrees between the camera's direction and
        // the car.
        ASSERT_GT(glm::dot(camera.Forward(), toCar), 0.6f) << frame;
    }
}

TEST_F(GarageWorldTest, AStepGivesAllItsItemsInOrder) {
    // Each item adds its number, each notification a "!", each finished step its ID between
    // spaces. Static for the handlers, which can't capture.
    static std::string heard;
    Hub::CustomizationAppliedQuest.Add(
        +[](CustomizationItemBase* item) { heard += std::to_string(item->ID); });
    Hub::GarageButtonNotificationChanged.Add(+[] { heard += "!"; });
    Hub::OnTuningApplied.Add(+[](TuningItem* step) { heard += " " + std::to_string(step->ID) + " "; });
    TuningItem& paint = PaintStep();
    // The next element of the same list, so the steps have to lie side by side in memory, with one
    // after the paint.
    TuningItem& rims = *(&paint + 1);
    paint.ItemIDsToUnlock = {4, 2};
    rims.ItemIDsToUnlock = {3};
    for (const bool skips : {true, false}) {
        heard.clear();
        Hub::SkipTuningAnimation = skips;
        Hub::ApplyTuning(&paint);
        EXPECT_EQ(Hub::ApplyingTuning, !skips);
        Hub::ApplyTuning(&rims);  // doesn't wait for the camera
        // Without the animation each step ends before the next begins. With it the items still
        // come at once, but paint's " 1 " waits for the camera, so the rims' " 2 " overtakes it.
        EXPECT_EQ(heard, skips ? "4!2! 1 3! 2 " : "4!2!3! 2 ");
        Play(3);
        EXPECT_EQ(heard, skips ? "4!2! 1 3! 2 " : "4!2!3! 2  1 ");
        EXPECT_FALSE(Hub::ApplyingTuning);
        const CarCustomizationSO& items = *Cars().GetSelectedCarCustomization(Level().CarType);
        // Of {4, 2} the last one is worn, while 4 is unlocked all the same.
        EXPECT_EQ(items.GetEquippedItem(Level(), CustomizationType::BodyPaint)->ID, 2);
        EXPECT_TRUE(items.GetItem(CustomizationType::BodyPaint, 4)->IsUnlocked);
    }
}

/// The game is killed for real, in a process of its own.
TEST_F(GarageWorldTest, ABoughtStepOutlivesAKilledGame) {
    // The game ends before the fork, so parent and child don't both hold a running one.
    End();
    const pid_t process = fork();
    if (process == 0) {
        Start();
        PlayToTheRoad();
        Play(0.1);
        Hub::ApplyTuning(&PaintStep());
        Play(1.0 / 60);
        // SIGKILL can't be caught and nothing is tidied up, so only what was saved by this frame
        // survives.
        if (Hub::ApplyingTuning) kill(getpid(), SIGKILL);  // the camera is still on its way
        // Reached only if the step was over too soon. _exit skips the test framework's own ending
        // in the child, and the parent sees a normal exit, which fails WIFSIGNALED.
        _exit(1);
    }
    int end = 0;
    // The child has to be dead before the parent starts the game on what it left.
    waitpid(process, &end, 0);
    EXPECT_TRUE(WIFSIGNALED(end));
    Start();
    PlayToTheRoad();
    EXPECT_TRUE(Cars().IsTuningCompleted(1));
    const CarCustomizationSO& items = *Cars().GetSelectedCarCustomization(Level().CarType);
    EXPECT_TRUE(items.GetItem(CustomizationType::BodyPaint, 3)->IsUnlocked);
    EXPECT_EQ(items.GetEquippedItem(Level(), CustomizationType::BodyPaint)->ID, 3);
}

TEST_F(GarageWorldTest, WhoDrivesOffBeforeTheCarIsThereGetsItOnTheRoad) {
    Container::Root().Find<GenericParameter<int>>("ReachedMaxLevelID")->SetValue(2);
    auto& place = *Container::Root().Find<Interfaces::ICurrentLevelProvider>();
    for (const bool returns : {true, false}) {  // to the car with which he came
        // Marks the car with which he came. The first round ends in car 1 again, so both rounds
        // start from it.
        place.SetLastPlayedLevelData(place.GetCurrentLevelData());
        OpenGarage();
        // OpenGarage doesn't bring up the screen, and the Drive button is on it.
        Hub::ChangeScreen(ScreenType::Garage);
        Hub::ChangeCarTo(returns ? place.GetNextLevelData() : &Level());
        Play(0.5);
        Hub::ChangeCarTo(returns ? place.GetPreviousLevelData() : place.GetNextLevelData());
        // Pressed right after the change, before the car had its half second to appear.
        EXPECT_TRUE(Taps::Press("Garage/Panel/Drive"));
        for (int i = 0; i < 10; i++) {
            Play(0.1);
            // Looks ten times in a second: as long as the garage's screen is up, the transition
            // has to cover it.
            const bool isCovered = Hub::IsScreenActive(ScreenType::Transition);
            EXPECT_TRUE(isCovered || !Hub::IsScreenActive(ScreenType::Garage));
        }
        Play(4);
        EXPECT_TRUE(Hub::GameStarted);
        EXPECT_TRUE(Hub::IsScreenActive(ScreenType::Idle));
        EXPECT_EQ(Car().name, returns ? "PC_L001(Clone)" : "PC_L002(Clone)");
        EXPECT_EQ(Car().Parent()->name, "Holder");
    }
}
