#include <gtest/gtest.h>

#include <glm/geometric.hpp>
#include <random>

#include "platform/app/Frame.h"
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
        Frame::Run(step);
    }
    void DriveTo(glm::vec3 position) {
        object.transform.SetPosition(position);
        Frame::Run(step);
    }
};

struct PhysicsTest : testing::Test {
    ~PhysicsTest() override { World::Quit(); }
};
}  // namespace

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
        const glm::vec3 start = -way * distance(random);
        ball.transform.JumpTo(start);
        body.velocity = {0, 0, 0};
        body.isKinematic = i % 2;
        Frame::Run(step);
        witness.Taken();
        if (body.isKinematic) {  // goes through, and tells
            for (int frame = 1; frame < 6; frame++) {
                ball.transform.SetPosition(start + way * fast * static_cast<float>(step * frame));
                Frame::Run(step);
            }
        } else {  // is held up
            body.velocity = way * fast;
            for (int frame = 1; frame < 6; frame++) Frame::Run(step);
            ASSERT_LT(ball.transform.Position().z, -0.3f) << i;
        }
        ASSERT_EQ(witness.Taken(), "hit:Wall ") << i;
        ASSERT_FALSE(witness.points.empty()) << i;
    }
}
