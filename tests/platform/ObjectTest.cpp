/*
 * Checks the life of objects and components: the order of their callbacks, removal in the middle
 * of a callback, searches, and places relative to a parent. Diary components append each callback
 * to one shared trace, and Taken reads and empties it, so an expectation covers what happened
 * since the last call. Objects are either made asleep, fitted out and then woken together, or made
 * awake, in which case their first callbacks come as soon as a component is added.
 */
#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>
#include <string>

#include "platform/app/Frame.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"

namespace {

std::string trace;

/// Writes down its callbacks as "<object>.<callback> ".
class Diary : public Component {
public:
    // Lets a test act from inside a callback. By default it does nothing.
    std::function<void(std::string_view)> when = [](std::string_view) {};

private:
    void Note(std::string_view callback) {
        trace += Name() + '.' + std::string(callback) + ' ';
        // Comes last because the hook may throw or destroy this very component: the note is
        // already written, and nothing here is touched afterwards.
        when(callback);
    }
    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void OnStarted() override { Note("started"); }
    void OnFrame() override { Note("frame"); }
    void OnLateFrame() override { Note("late"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override { Note("destroyed"); }
};

std::string Taken() { return std::exchange(trace, ""); }

Diary& Write(SceneObject& object) {
    auto* diary = new Diary;
    object.Attach(*diary);
    return *diary;
}

TEST(Objects, ATreeWakesStepByStep) {
    SceneObject& car = World::NewAsleep("car", World::ActiveScene());
    SceneObject& wheel = World::NewAsleep("wheel", World::ActiveScene(), &car);
    SceneObject& spare = World::NewAsleep("spare", World::ActiveScene(), &car);
    Write(car);
    Write(wheel);
    Write(spare);
    // Switched off before waking, so Wake passes it over. Its created callback waits for the first
    // time it is switched on.
    spare.SetActive(false);
    EXPECT_EQ(Taken(), "");
    World::Wake({&car});
    // The whole tree is created before any of it is enabled, so a component can rely on its
    // neighbours when it is enabled.
    EXPECT_EQ(Taken(), "car.created wheel.created car.enabled wheel.enabled ");
    Frame::Run(0.01);
    // Each phase goes through all objects before the next one begins.
    EXPECT_EQ(Taken(), "car.started wheel.started car.frame wheel.frame car.late wheel.late ");
    spare.SetActive(true);
    EXPECT_EQ(Taken(), "spare.created spare.enabled ");
    car.SetActive(false);
    EXPECT_EQ(Taken(), "car.disabled wheel.disabled spare.disabled ");
    Frame::Run(0.01);
    EXPECT_EQ(Taken(), "");
    car.SetActive(true);
    Frame::Run(0.01);
    // Started comes once in a life: car and wheel had theirs, while spare was switched off again
    // before its first frame.
    EXPECT_EQ(
        Taken(),
        "car.enabled wheel.enabled spare.enabled spare.started car.frame wheel.frame spare.frame car.late "
        "wheel.late spare.late ");
    World::Destroy(&wheel);
    // Destroy leaves the object in place until the next frame, whereas DestroyNow below acts at
    // once.
    EXPECT_EQ(car.Children().size(), 2u);
    Frame::Run(0.01);
    EXPECT_EQ(car.Children().size(), 1u);
    Taken();
    World::DestroyNow(&car);
    EXPECT_EQ(Taken(), "car.disabled spare.disabled car.destroyed spare.destroyed ");
}

TEST(Objects, DeactivatingItselfSkipsTheNextCallback) {
    // Off during created means neither enabled nor disabled follows. Off during enabled brings
    // disabled at once, and started never comes.
    for (const auto& [callback, expected] :
         {std::pair("created", "a.created "), std::pair("enabled", "a.created a.enabled a.disabled ")}) {
        SceneObject& object = World::NewAsleep("a", World::ActiveScene());
        // The callback name is wrapped in a string_view so that the text is compared and not the
        // pointer.
        Write(object).when = [&object, callback = std::string_view(callback)](std::string_view now) {
            if (now == callback) object.SetActive(false);
        };
        World::Wake({&object});
        Frame::Run(0.01);
        EXPECT_EQ(Taken(), expected);
    }
}

TEST(Objects, ComponentsMayDestroyThemselvesAndOthersAnywhere) {
    for (const std::string_view moment : {"created", "enabled", "started", "frame", "late", "disabled"}) {
        SceneObject& first = World::NewAsleep("a", World::ActiveScene());
        SceneObject& second = World::NewAsleep("b", World::ActiveScene());
        Write(first).when = [&](std::string_view now) {
            if (now != moment) return;
            World::DestroyNow(&second);
            // Its own object goes last, and the hook does nothing after that.
            World::DestroyNow(&first);
        };
        Write(second);
        const Ref<SceneObject> reference = &second;
        World::Wake({&first, &second});
        Frame::Run(0.01);
        // Nothing else in this test disables the object, so this call sets off the hook, which
        // then destroys the same object while it is already being destroyed.
        if (moment == "disabled") World::DestroyNow(&first);
        EXPECT_FALSE(reference) << moment;
        Frame::Run(0.01);
        EXPECT_TRUE(World::ActiveScene().Roots().empty()) << moment;
        // The first object runs ahead of the second in every phase. Destroying it during "frame"
        // or earlier takes b away before its turn, while "late" and "disabled" come after b.frame.
        EXPECT_EQ(Taken().find("b.frame") != std::string::npos, moment == "late" || moment == "disabled")
            << moment;
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST(Objects, AnErrorEndsOneCallbackOnly) {
    SceneObject& car = SceneObject::New("car");
    SceneObject& truck = SceneObject::New("truck");
    car.AddComponent<Diary>().when = [](std::string_view now) {
        if (now == "frame") throw std::runtime_error("out of fuel");
    };
    truck.AddComponent<Diary>();
    // Drops the created and enabled notes that AddComponent caused on objects already awake.
    Taken();
    LogCapture log;
    Frame::Run(0.01);
    // The error costs the car that one callback: truck still has its frame, and car still has its
    // late frame.
    EXPECT_EQ(Taken(), "car.started truck.started car.frame truck.frame car.late truck.late ");
    EXPECT_EQ(log.Count("on car: OnFrame failed: out of fuel", LogLevel::Error), 1);
    const Ref<Diary> none;
    // Using an empty reference throws instead of reading through a null pointer.
    EXPECT_THROW(none->Name(), std::runtime_error);
}

TEST(Objects, FramesGoByTheOrderOfMaking) {
    SceneObject& first = SceneObject::New("1");
    SceneObject& second = SceneObject::New("2");
    first.AddComponent<Diary>();
    second.AddComponent<Diary>();
    first.SetActive(false);
    // The second object starts in this frame, so the next trace shows a start for the first alone.
    Frame::Run(0.01);
    first.SetActive(true);
    Taken();
    Frame::Run(0.01);
    // The first object keeps its place ahead of the second although it became active later.
    EXPECT_EQ(Taken(), "1.started 1.frame 2.frame 1.late 2.late ");
    // Off and on again between two frames loses none.
    second.SetActive(false);
    second.SetActive(true);
    Taken();
    Frame::Run(0.01);
    EXPECT_EQ(Taken(), "1.frame 2.frame 1.late 2.late ");
}

// Not derived from Component, so a search for it has to go by what the component's class also
// implements.
struct IHorn {
    virtual ~IHorn() = default;
    virtual int Loudness() const = 0;
};
class Horn : public Component, public IHorn {
public:
    int loudness = 3;
    int Loudness() const override { return loudness; }
};

TEST(Objects, SearchesFindClassesAndInterfaces) {
    SceneObject& car = SceneObject::New("car");
    SceneObject& front = SceneObject::New("front", &car);
    SceneObject& back = SceneObject::New("back", &car);
    front.AddComponent<Horn>().loudness = 1;
    back.AddComponent<Horn>().loudness = 2;
    // GetComponent looks at the object itself, not at its children.
    EXPECT_EQ(car.GetComponent<IHorn>(), nullptr);
    EXPECT_EQ(car.GetComponentsInChildren<IHorn>().size(), 2u);
    EXPECT_EQ(car.GetComponentInChildren<IHorn>()->Loudness(), 1);
    front.SetActive(false);
    // Inactive objects are passed over unless true is given, as in the next line.
    EXPECT_EQ(car.GetComponentInChildren<IHorn>()->Loudness(), 2);
    EXPECT_EQ(car.GetComponentInChildren<IHorn>(true)->Loudness(), 1);
    EXPECT_EQ(World::Find<Horn>()->Loudness(), 2);
    EXPECT_EQ(World::FindAll<IHorn>(true).size(), 2u);
    EXPECT_EQ(World::FindObject("car/back"), &back);
    car.AddComponent<Horn>().loudness = 9;
    // The search upwards begins at the object itself, so it finds the 2 on back before the 9 on
    // car.
    EXPECT_EQ(back.GetComponentInParent<Horn>()->Loudness(), 2);
    const Ref<IHorn> horn = back.GetComponent<IHorn>();
    World::Destroy(&back);
    // A reference held through the interface stays valid until the object is really gone, one
    // frame after Destroy.
    EXPECT_TRUE(horn);
    Frame::Run(0.01);
    EXPECT_FALSE(horn);
}

TEST(Objects, PlacesFollowTheParent) {
    SceneObject& car = SceneObject::New("car");
    SceneObject& seat = SceneObject::New("seat", &car);
    car.transform.SetPosition({10, 0, 0});
    car.transform.LookAt({20, 0, 0});
    seat.transform.SetLocalPosition({1, 0, 2});
    const auto near = [](glm::vec3 a, glm::vec3 b) { return glm::distance(a, b) < 1e-4f; };
    // The car faces along x, so the seat's 2 ahead turns 10 into 12, and its 1 to the side becomes
    // z = -1.
    EXPECT_TRUE(near(seat.transform.Position(), {12, 0, -1}));
    EXPECT_TRUE(near(seat.transform.Forward(), {1, 0, 0}));
    seat.SetParent(nullptr);
    // Changing the parent keeps the place in the world and works out new local values.
    EXPECT_TRUE(near(seat.transform.LocalPosition(), {12, 0, -1}));
    car.transform.SetLocalScale(2);
    seat.SetParent(&car);
    EXPECT_TRUE(near(seat.transform.Position(), {12, 0, -1}));
    seat.SetParent(nullptr, false);
    // With false the local values stay and are read against the new parent. Under a car scaled by
    // 2, the offset of 1 aside and 2 ahead had become 0.5 and 1.
    EXPECT_TRUE(near(seat.transform.Position(), {0.5f, 0, 1}));
    EXPECT_THROW(car.SetParent(&car), std::runtime_error);
}

TEST(Objects, QuitEndsEverything) {
    SceneObject& kept = SceneObject::New("kept");
    kept.AddComponent<Diary>();
    World::KeepForever(kept);
    Scene& scene = World::AddScene("Main", 2);
    World::SetActiveScene(scene);
    SceneObject::New("passing").AddComponent<Diary>();
    World::RemoveScene(scene);
    // Discards what adding the components and removing the scene wrote, so the trace below comes
    // from Quit alone.
    Taken();
    World::Quit();
    // The kept object outlives the removal of a scene, but not Quit.
    EXPECT_EQ(Taken(), "kept.disabled kept.destroyed ");
}

}  // namespace
