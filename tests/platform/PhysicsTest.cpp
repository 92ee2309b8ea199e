/*
 * Drives the physics through small scenes and compares what handlers hear, where bodies end up and
 * what rays hit. Objects are placed or moved through their transforms, a frame then makes a
 * physics step, and Witness turns the callbacks into a text. Handlers are called while a frame
 * runs, so a move must be followed by one before its effect can be checked. PhysicsTest lines the
 * frames up with the steps and ends the world after each test. Crusher and Vandal destroy, throw
 * or rebuild while a step is under way.
 */
#include <gtest/gtest.h>

#include <glm/geometric.hpp>
#include <random>
#include <stdexcept>

#include "platform/app/Frame.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/physics/Collider.h"
#include "platform/physics/Physics.h"
#include "platform/physics/Rigidbody.h"

namespace {
constexpr double step = 0.02;
constexpr float fast = 300 / 3.6f;  // 300 km/h

/// Writes down what it hears, as "enter:Wall ".
class Witness : public Component, public TriggerHandler, public CollisionHandler {
public:
    std::string heard;
    std::vector<glm::vec3> points;
    // Empties the text as it hands it over, so each check sees only what came since the last. The
    // points stay until the next collision replaces them.
    std::string Taken() { return std::exchange(heard, ""); }

private:
    void OnTriggerEnter(Collider& other) override { heard += "enter:" + other.Name() + ' '; }
    void OnTriggerStay(Collider& other) override { heard += "stay:" + other.Name() + ' '; }
    void OnTriggerExit(Collider& other) override { heard += "exit:" + other.Name() + ' '; }
    void OnCollision(Collider& other, std::span<const glm::vec3> where) override {
        heard += "hit:" + other.Name() + ' ';
        points.assign(where.begin(), where.end());
    }
};

SceneObject& NewBox(std::string name, glm::vec3 position, glm::vec3 size, bool isTrigger = false) {
    SceneObject& object = SceneObject::New(std::move(name));
    object.transform.SetPosition(position);
    auto& box = object.AddComponent<BoxCollider>();
    box.size = size;
    box.isTrigger = isTrigger;
    return object;
}

/// A car as races have it: moved by its transform, with its collider on a child.
struct Car {
    SceneObject& object = SceneObject::New("Car");
    SceneObject& bumper = SceneObject::New("Bumper", &object);
    Witness& witness = bumper.AddComponent<Witness>();
    explicit Car(glm::vec3 position = {0, 0, 0}) {
        object.transform.SetPosition(position);
        object.AddComponent<Rigidbody>().isKinematic = true;
        bumper.AddComponent<BoxCollider>().size = {2, 1, 4};
        // Lets the physics take up the car where it stands, so that the first DriveTo is a move
        // from there.
        Frame::Run(step);
    }
    void DriveTo(glm::vec3 position) {
        object.transform.SetPosition(position);
        Frame::Run(step);
    }
};

struct PhysicsTest : testing::Test {
    // What is left over stays near 0.01 s, far from 0 and 0.02, where rounding could give a frame
    // no step or two.
    PhysicsTest() { Frame::Run(step / 2); }  // so that each further frame has just one step
    ~PhysicsTest() override { World::Quit(); }
};
}  // namespace

// The gate fills z 9 to 11 and the car reaches 2 m to both sides of its middle: at 9 it spans 7 to
// 11 and is in, at 14 it spans 12 to 16 and is out.
TEST_F(PhysicsTest, ATriggerTellsWhoIsInIt) {
    NewBox("Gate", {0, 0, 10}, {6, 2, 2}, true);
    SceneObject& thin = NewBox("Line", {0, 0, 20}, {6, 2, 0.1f}, true);
    auto& line = thin.AddComponent<Witness>();
    Car car;
    EXPECT_EQ(car.witness.Taken(), "");
    car.DriveTo({0, 0, 9});
    EXPECT_EQ(car.witness.Taken(), "enter:Gate ");
    Frame::Run(step);
    EXPECT_EQ(car.witness.Taken(), "stay:Gate ");
    car.DriveTo({0, 0, 14});
    EXPECT_EQ(car.witness.Taken(), "exit:Gate ");
    car.DriveTo({0, 0, 30});  // in one step through all of it
    // The car touches the line neither before nor after this step, so only a check of the whole
    // way between can find it.
    EXPECT_EQ(car.witness.Taken(), "enter:Line exit:Line ");
    EXPECT_EQ(line.Taken(), "enter:Bumper exit:Bumper ");
}

TEST_F(PhysicsTest, AJumpIsNoWay) {
    NewBox("Gate", {0, 0, 10}, {6, 2, 2}, true);
    NewBox("Wall", {0, 0, 20}, {6, 2, 0.1f});
    Car car({0, 0, 30});
    car.object.transform.JumpTo({0, 0, 0});
    Frame::Run(step);
    EXPECT_EQ(car.witness.Taken(), "");
    car.object.transform.JumpTo({0, 0, 10});
    Frame::Run(step);
    EXPECT_EQ(car.witness.Taken(), "enter:Gate ");
    car.object.transform.JumpTo({0, 0, 30});
    Frame::Run(step);
    EXPECT_EQ(car.witness.Taken(), "exit:Gate ");
    car.DriveTo({0, 0, 0});
    // The wall is passed first, but triggers are told before collisions.
    EXPECT_EQ(car.witness.Taken(), "enter:Gate exit:Gate hit:Wall ");
}

TEST_F(PhysicsTest, AFastBallNeverPassesAWall) {
    NewBox("Wall", {0, 0, 0}, {40, 40, 0.2f});
    SceneObject& ball = SceneObject::New("Ball");
    ball.AddComponent<SphereCollider>().radius = 0.5f;
    auto& body = ball.AddComponent<Rigidbody>();
    auto& witness = ball.AddComponent<Witness>();
    body.useGravity = false;

    std::mt19937 random(1);
    std::uniform_real_distribution<float> slant(-0.5f, 0.5f), distance(0.85f, 4);
    for (int i = 0; i < 10000; i++) {
        const glm::vec3 way = glm::normalize(glm::vec3(slant(random), slant(random), 1));
        // The z part of the way is at least 1 / sqrt(1.5), about 0.82, so even the nearest start
        // lies 0.69 m before the wall's middle, clear of the 0.6 m that radius and half thickness
        // take.
        const glm::vec3 start = -way * distance(random);
        ball.transform.JumpTo(start);
        body.velocity = {0, 0, 0};
        body.isKinematic = i % 2;
        Frame::Run(step);
        // Drops what the jump may have caused, so that the text checked below belongs to the
        // flight alone.
        witness.Taken();
        if (body.isKinematic) {  // goes through, and tells
            for (int frame = 1; frame < 6; frame++) {
                // Each step covers 300 / 3.6 * 0.02 = 1.67 m, many times the wall's 0.2 m. Five of
                // them make 8.3 m, past the wall from even the farthest start at 4 m.
                ball.transform.SetPosition(start + way * fast * static_cast<float>(step * frame));
                Frame::Run(step);
            }
        } else {  // is held up
            body.velocity = way * fast;
            for (int frame = 1; frame < 6; frame++) Frame::Run(step);
            // Resting against the wall puts the ball's middle at z -0.6; the limit leaves room for
            // sinking in a little, but not for reaching the other side.
            ASSERT_LT(ball.transform.Position().z, -0.3f) << i;
        }
        ASSERT_EQ(witness.Taken(), "hit:Wall ") << i;
        ASSERT_FALSE(witness.points.empty()) << i;
    }
}

TEST_F(PhysicsTest, CarsMeetWhereverTheyComeFrom) {
    const glm::vec3 start{0, 0, -5};
    Car one(start), other({0, 0, 5});
    one.object.transform.SetPosition({0, 0, 5});  // past each other in one step
    // The first car has been moved without a frame of its own, so both moves fall into the step
    // that this call runs.
    other.DriveTo(start);
    EXPECT_EQ(one.witness.Taken(), "hit:Bumper ");
    EXPECT_EQ(other.witness.Taken(), "hit:Bumper ");
    for (const glm::vec3 point : one.witness.points) EXPECT_NEAR(point.z, 5 + 2, 0.1);  // on its nose
    // The cars ended 10 m apart, so this overlap is a new touch; the next drive keeps it and tells
    // nothing more.
    one.DriveTo({0, 0, -4});                                                            // and stays in it
    EXPECT_EQ(one.witness.Taken(), "hit:Bumper ");
    one.DriveTo({0, 0, -3});
    EXPECT_EQ(one.witness.Taken(), "");
}

TEST_F(PhysicsTest, EachEnterHasItsExit) {
    SceneObject& gate = NewBox("Gate", {0, 0, 0}, {6, 2, 2}, true);
    auto& inGate = gate.AddComponent<Witness>();
    Car car;
    EXPECT_EQ(inGate.Taken(), "enter:Bumper ");
    car.object.SetActive(false);
    Frame::Run(step);
    EXPECT_EQ(inGate.Taken(), "exit:Bumper ");
    car.object.SetActive(true);
    Frame::Run(step);
    EXPECT_EQ(inGate.Taken(), "enter:Bumper ");
    gate.transform.SetPosition({0, 0, 50});  // stands still, so it is put there
    Frame::Run(step);
    EXPECT_EQ(inGate.Taken(), "exit:Bumper ");
    gate.transform.SetPosition({0, 0, 0});
    Frame::Run(step);
    World::Destroy(&car.object);
    Frame::RunFor(3 * step, step);
    // The destroyed car is still there for one more step, hence the single stay. Whoever counts
    // enters against exits has to allow for the missing exit.
    EXPECT_EQ(inGate.Taken(), "enter:Bumper stay:Bumper ");  // what is destroyed goes without a word
}

TEST_F(PhysicsTest, BodiesFallRestAndArePushed) {
    SceneObject& road = NewBox("Road", {0, -0.5f, 0}, {100, 1, 100});
    SceneObject& car = NewBox("Traffic", {0, 2.5f, 0}, {2, 1, 4});
    auto& body = car.AddComponent<Rigidbody>();
    auto& witness = car.AddComponent<Witness>();
    body.mass = 1000;
    body.isKinematic = true;
    Frame::RunFor(1, step);
    EXPECT_EQ(car.transform.Position().y, 2.5f);
    body.isKinematic = false;
    Frame::RunFor(0.4, step);
    // Free fall for 0.4 s makes 9.81 * 0.16 / 2 = 0.78 m. The road's top is at 0, so the box, 1 m
    // high, later rests at 0.5.
    EXPECT_NEAR(car.transform.Position().y, 2.5 - 9.81 * 0.16 / 2, 0.1);
    Frame::RunFor(4, step);
    EXPECT_NEAR(car.transform.Position().y, 0.5, 0.05);
    EXPECT_EQ(witness.Taken(), "hit:Road ");

    body.velocity = {0, 0, 10};  // it slept
    Frame::Run(step);
    EXPECT_NEAR(car.transform.Position().z, 0.2, 0.02);
    body.velocity = {0, 0, 0};
    Frame::RunFor(4, step);
    Car racer({0, 0.5f, -8});
    // The racer's nose goes from z -6 to about -1.05 and the other car's tail starts near -1.8, so
    // that car has to give way by some 0.75 m.
    for (int i = 0; i < 100; i++) racer.DriveTo({0, 0.5f, -8 + 0.05f * i});
    EXPECT_GT(car.transform.Position().z, 0.5);  // shoved on
    racer.object.SetActive(false);
    Frame::RunFor(4, step);
    // The body has had time to come to rest again, and must still fall when what carries it goes
    // away.
    road.SetActive(false);
    Frame::RunFor(1, step);
    EXPECT_LT(car.transform.Position().y, -3);
    car.transform.JumpTo({0, 5, 0});
    body.velocity = {0, 0, 0};
    body.useGravity = false;
    // 5000 / 1000 gives 5 m/s forward. The point is 1 m to the right of the middle, so the same
    // push also turns the body about y, by a negative amount.
    body.Push({0, 0, 5000}, glm::vec3(1, 5, -2));  // on its right, from behind
    Frame::Run(step);
    EXPECT_NEAR(body.velocity.z, 5, 0.01);
    EXPECT_LT(body.angularVelocity.y, -0.1f);  // turns left
    EXPECT_NEAR(car.transform.Position().y, 5, 0.01);
}

TEST_F(PhysicsTest, RaysHitTheNearestOfTheirLayers) {
    // The direction is 2 long, so a distance that equals z shows that the result counts units of
    // space, not multiples of the direction.
    const auto seen = [](uint32_t layers = UINT32_MAX, float distance = 100) -> std::string {
        const auto hit = Physics::CastRay({0, 0, 0}, {0, 0, 2}, distance, layers);
        if (hit) EXPECT_NEAR(hit->distance, hit->point.z, 1e-3);
        return hit ? hit->collider->Name() : "nothing";
    };
    EXPECT_EQ(seen(), "nothing");
    NewBox("Gate", {0, 0, 10}, {1, 1, 1}, true);
    NewBox("Wall", {0, 0, 30}, {1, 1, 1}).layer = 7;
    NewBox("Car", {0, 0, 20}, {1, 1, 1}).AddComponent<Rigidbody>().useGravity = false;
    Frame::Run(step);
    // The gate is nearer, but rays pass through triggers.
    EXPECT_EQ(seen(), "Car");
    EXPECT_EQ(seen(1u << 7), "Wall");
    EXPECT_EQ(seen(1u << 3), "nothing");
    // The car's near face is at 19.5, just out of reach.
    EXPECT_EQ(seen(UINT32_MAX, 19), "nothing");
    EXPECT_FALSE(Physics::CastRay({0, 0, 0}, {0, 0, 0}, 10));
    EXPECT_FALSE(Physics::CastRay({0, 0, 0}, {0, 0, NAN}, 10));
}

TEST_F(PhysicsTest, ShapesFollowScaleAndModel) {
    auto model = std::make_shared<ModelAsset>();
    model->shapes = {{.kind = ShapeKind::Wedge, .size = {2, 2, 2}, .at = {0, 1, 0}}};  // rises forward
    SceneObject& ramp = SceneObject::New("Ramp");
    ramp.AddComponent<MeshCollider>().model = model;
    SceneObject& post = SceneObject::New("Post");
    post.transform.SetPosition({10, 0, 0});
    post.AddComponent<CapsuleCollider>().center = {0, 1, 0};
    const auto heightAt = [](float x, float z) {
        const auto hit = Physics::CastRay({x, 50, z}, {0, -1, 0}, 100);
        return hit ? hit->point.y : -1;
    };
    Frame::Run(step);
    // The wedge rises from 0 at z -1 to 2 at z 1, so at 0.5 it is 1.5 high. After scaling by 3 in
    // height and 2 in depth, z 1 is the old 0.5, and 1.5 * 3 = 4.5.
    EXPECT_NEAR(heightAt(0, 0.5f), 1.5, 0.02);
    EXPECT_NEAR(heightAt(10, 0), 2, 0.02);
    ramp.transform.SetLocalScale({2, 3, 2});
    post.transform.SetLocalScale(2);
    Frame::Run(step);
    EXPECT_NEAR(heightAt(0, 1), 4.5, 0.02);
    EXPECT_NEAR(heightAt(10, 0), 4, 0.02);
    ramp.AddComponent<Rigidbody>().isKinematic = true;  // its hull now
    Frame::Run(step);
    EXPECT_NEAR(heightAt(0, 1), 4.5, 0.1);
}

/// Destroys whom it meets, and fails afterwards.
class Crusher : public Component, public TriggerHandler {
    void OnTriggerEnter(Collider& other) override {
        // The collider that the step is dealing with is gone before the handler returns, and the
        // exception comes on top: the step has to survive both.
        World::DestroyNow(&other.Object());
        throw std::runtime_error("ouch");
    }
};

TEST_F(PhysicsTest, HandlersMayDestroyAndFail) {
    NewBox("Press", {0, 0, 0}, {6, 2, 2}, true).AddComponent<Crusher>();
    const Ref<SceneObject> car = &NewBox("Car", {0, 0, 0}, {1, 1, 1});
    car->AddComponent<Rigidbody>();
    Frame::Run(step);
    EXPECT_EQ(car.Get(), nullptr);
    EXPECT_EQ(Log::ErrorCount(), 1);
    Frame::RunFor(1);
    EXPECT_EQ(Log::ErrorCount(), 1);
}

TEST_F(PhysicsTest, TransformsSayWhatMovedAndWhatJumped) {
    SceneObject& car = SceneObject::New("Car");
    const Transform& wheel = SceneObject::New("Wheel", &car).transform;
    uint32_t version = wheel.Version();
    for (int i = 1; i < 10; i++) {  // though nobody reads where it is
        car.transform.SetPosition({0, 0, i});
        // The version must change with each move of the parent, even if the child's place was not
        // worked out in between; a change noted only once until the next read would miss the later
        // moves.
        EXPECT_NE(std::exchange(version, wheel.Version()), wheel.Version());
    }
    EXPECT_EQ(wheel.Version(), version);
    const uint32_t jumps = wheel.Jumps();
    car.transform.JumpTo({0, 0, 0});
    EXPECT_EQ(wheel.Jumps(), jumps + 1);
}

/// Does anything to anybody whenever something is touched.
class Vandal : public Component, public TriggerHandler, public CollisionHandler {
public:
    // Shared by all vandals and by the test that places them, so the one seed steers the whole
    // run.
    inline static std::mt19937 random{1};
    static void Act() {
        // There has to be at least one root, or the remainders below would divide by zero.
        const std::vector<SceneObject*> all = World::ActiveScene().Roots();
        SceneObject& one = *all[random() % all.size()];
        SceneObject& other = *all[random() % all.size()];
        auto* body = one.GetComponent<Rigidbody>();
        auto* collider = one.GetComponent<Collider>();
        switch (random() % 10) {
            case 0:
                return one.SetActive(!one.IsActiveSelf());
            case 1:
                return World::Destroy(&one);
            case 2:
                if (body) return World::DestroyNow(body);
                one.AddComponent<Rigidbody>();
                return;
            case 3:
                // Both are roots, so neither can be below the other, and only an object as its own
                // parent has to be ruled out.
                if (&one != &other) one.SetParent(&other);
                return;
            case 4:
                return one.transform.SetLocalScale(0.5f + random() % 3);
            case 5:
                if (collider) collider->isTrigger = !collider->isTrigger;
                return;
            case 6:
                if (body) body->isKinematic = !body->isKinematic;
                return;
            case 7:
                if (body) body->Push({0, 500, 900}, other.transform.Position());
                return;
            case 8:
                if (collider) World::DestroyNow(collider);
                return;
            default:
                return one.transform.SetPosition({random() % 5, random() % 5, random() % 9});
        }
    }

private:
    void OnTriggerEnter(Collider&) override { Act(); }
    void OnTriggerExit(Collider&) override { Act(); }
    void OnCollision(Collider&, std::span<const glm::vec3>) override { Act(); }
};

TEST_F(PhysicsTest, BearsWhateverHandlersDo) {
    for (int frame = 0; frame < 3000; frame++) {
        // Objects that are destroyed or hung below others leave the roots, so the scene is filled
        // up to 12 again.
        while (World::ActiveScene().Roots().size() < 12) {
            const auto at = [] { return static_cast<float>(Vandal::random() % 9); };
            SceneObject& object = NewBox("Thing", {at(), at(), at()}, {2, 2, 2});
            object.AddComponent<Vandal>();
            object.AddComponent<Rigidbody>();
        }
        Vandal::Act();
        Frame::Run(step);
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
}
