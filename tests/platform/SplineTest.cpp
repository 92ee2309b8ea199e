/*
 * Tests curves through space and through values: distances along a Spline, the frames of position,
 * direction and roll found there, the way back from a place to its distance, and the followers
 * that a path carries. Shapes with known answers, such as circles and straight lines, give the
 * expected numbers, and fine steps along uneven roads check that nothing jumps. Curve and Gradient
 * are checked at, between and beyond their keys, and all three are read from JSON once.
 */
#include "platform/motion/Spline.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "platform/data/DataReader.h"
#include "platform/motion/Curve.h"
#include "platform/motion/Gradient.h"
#include "platform/motion/SplineFollower.h"
#include "platform/objects/World.h"

namespace {

void ExpectNear(glm::vec3 a, glm::vec3 b, float tolerance) {
    EXPECT_LT(glm::distance(a, b), tolerance)
        << a.x << ' ' << a.y << ' ' << a.z << " for " << b.x << ' ' << b.y << ' ' << b.z;
}

// Starts at +Z and turns towards +X: of 24 points, number 6 lies at (radius, 0, 0). The first
// point is not repeated at the end, as closing the spline joins them.
Spline Circle(float radius, int points) {
    Spline spline;
    spline.closed = true;
    for (int i = 0; i < points; i++) {
        const float angle =
            2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(points);
        spline.points.push_back({{radius * std::sin(angle), 0, radius * std::cos(angle)}});
    }
    return spline;
}

TEST(Spline, MeasuresACircleAndWrapsAround) {
    const Spline circle = Circle(50, 24);
    const double length = circle.Length();
    EXPECT_NEAR(length, 100 * std::numbers::pi, 0.05);
    // Clockwise seen from above: the centre lies to the right.
    const SplineFrame quarter = circle.At(length / 4);
    ExpectNear(quarter.position, {50, 0, 0}, 1e-3f);
    ExpectNear(quarter.forward, {0, 0, -1}, 1e-3f);
    ExpectNear(quarter.Right(), {-1, 0, 0}, 1e-3f);
    ExpectNear(quarter.Rotation() * glm::vec3(0, 0, 1), quarter.forward, 1e-5f);
    for (const double round : {-1.0, 1.0, 1000.0}) {
        ExpectNear(circle.At(round * length + 10).position, circle.At(10).position, 1e-4f);
    }
    ExpectNear(circle.At(length - 1e-4).position, circle.At(1e-4).position, 1e-3f);
    ExpectNear(circle.At(length - 1e-4).forward, circle.At(1e-4).forward, 1e-3f);
    // A length of about 314 needs 32 pieces of at most 10, hence 33 frames, the last of which lies
    // on the first.
    EXPECT_EQ(circle.Frames(10).size(), 33u);
    EXPECT_EQ(circle.Frames(10).front().position, circle.Frames(10).back().position);
}

TEST(Spline, RunsAtConstantSpeedThroughUnevenPoints) {
    for (const bool closed : {false, true}) {
        const Spline road(
            {{{0, 0, 0}}, {{0, 0, 5}}, {{3, 1, 7}, 20}, {{80, 4, 9}}, {{90, 0, -40}, -10}, {{20, 0, -20}}},
            closed);
        const double step = 0.05;
        SplineFrame last = road.At(0);
        for (double distance = step; distance < road.Length(); distance += step) {
            const SplineFrame frame = road.At(distance);
            // ASSERT ends the test at the first bad step instead of reporting thousands of them.
            ASSERT_NEAR(glm::distance(last.position, frame.position), step, 2e-4) << distance;
            ASSERT_GT(glm::dot(last.forward, frame.forward), 0.99f) << distance;
            ASSERT_GT(glm::dot(last.up, frame.up), 0.99f) << distance;
            ASSERT_NEAR(glm::dot(frame.up, frame.forward), 0, 1e-5) << distance;
            last = frame;
        }
        for (const Spline::Point& point : road.points) {
            const SplineFrame frame = road.At(road.Nearest(point.position));
            ExpectNear(frame.position, point.position, 2e-3f);
            // A positive roll lowers the right side: at 20 degrees, Right().y is -sin(20), about
            // -0.34.
            EXPECT_NEAR(glm::degrees(std::asin(-frame.Right().y)), point.roll, 0.5);
        }
        for (double distance = 0.3; distance < road.Length(); distance += 3.7) {
            EXPECT_NEAR(road.Nearest(road.At(distance).Beside(1)), distance, 5e-3);
        }
    }
    // The doubled last point adds no length. An open spline does not wrap: distances before 0 or
    // beyond 10 give its ends, and so do places that lie past them.
    const Spline open({{{0, 0, 0}}, {{0, 0, 10}}, {{0, 0, 10}}});
    EXPECT_NEAR(open.Length(), 10, 1e-6);
    EXPECT_EQ(open.At(-5).position, glm::vec3(0));
    ExpectNear(open.At(50).position, {0, 0, 10}, 1e-5f);
    EXPECT_NEAR(open.Nearest({3, 0, 40}), 10, 1e-4);
    EXPECT_NEAR(open.Nearest({3, 0, -40}), 0, 1e-4);
    EXPECT_EQ(Spline().Length(), 0);
    EXPECT_EQ(Spline({{{1, 2, 3}}}, true).At(7).position, glm::vec3(1, 2, 3));
}

TEST(Spline, BendsEvenlyAtThePointsOfARoad) {
    const Spline road(
        {{{0, 0, 0}}, {{0, 0, 150}}, {{0, 0, 300}}, {{60, 0, 380}}, {{150, 0, 330}}, {{150, 0, 0}}}, true);
    const auto turn = [&](double from) {  // degrees on a metre
        // Both directions have length 1, so for a small turn the distance between their tips is
        // nearly the angle in radians.
        return glm::degrees(glm::distance(road.At(from).forward, road.At(from + 1).forward));
    };
    for (const Spline::Point& point : road.points) {
        const double at = road.Nearest(point.position);
        EXPECT_NEAR(turn(at - 1), turn(at), 0.05) << at;
    }
}

TEST(Spline, TurnsAsMuchInEachFrame) {
    Spline circle = Circle(300, 24);
    // Coordinates of up to 900 leave floats coarser steps than near zero, which makes an even turn
    // harder to keep.
    for (Spline::Point& point : circle.points) point.position += glm::vec3(600, 20, 0);
    const double metres = 0.28;  // in a frame
    const auto turn = [&](double from) {
        const SplineFrame now = circle.At(from), next = circle.At(from + metres);
        // The sine grows in step with a small angle, whereas the cosine hardly moves near 1.
        // Turning right counts as positive, as this circle does.
        return glm::degrees(std::asin(glm::dot(next.forward, now.Right())));
    };
    const double even = 360 * metres / circle.Length();
    for (double distance = 0; distance < circle.Length(); distance += metres) {
        ASSERT_NEAR(turn(distance), even, 0.002) << distance;
    }
}

TEST(Spline, CarriesItsFollowers) {
    SceneObject& road = SceneObject::New("road");
    SceneObject& car = SceneObject::New("car");
    SplinePath& path = road.AddComponent<SplinePath>();
    path.spline = Circle(50, 24);
    road.transform.SetPosition({100, 5, 0});
    SplineFollower& follower = car.AddComponent<SplineFollower>();
    follower.path = &path;
    follower.offset = 2;
    // Three quarters back from 0 wraps round to one quarter, which is (50, 0, 0) on the circle.
    // The road adds (100, 5, 0) and the offset goes 2 to the right, here -X: 100 + 50 - 2 = 148.
    follower.Move(-path.spline.Length() * 3 / 4);
    ExpectNear(car.transform.Position(), {148, 5, 0}, 1e-3f);
    ExpectNear(car.transform.Forward(), {0, 0, -1}, 1e-3f);
    EXPECT_NEAR(follower.distance, path.spline.Length() / 4, 1e-6);
    EXPECT_NEAR(path.Nearest(car.transform.Position()), follower.distance, 1e-3);
    // At angle 0 the offset points up instead of right. A changed field moves the car once Follow
    // is called.
    follower.offsetAngle = 0;
    follower.Follow();
    ExpectNear(car.transform.Position(), {150, 7, 0}, 1e-3f);
}

struct RoadContent {
    Spline road;
    Curve grip;
    Gradient sky;
    FIELDS(road, grip, sky)
};

TEST(Spline, ComesFromContentLikeCurvesAndGradients) {
    RoadContent content;
    DataReader reader("road.json");
    reader.Read(Json::Parse(R"({
        "road": {"points": [{"position": [0, 0, 0]}, {"position": [0, 0, 9], "roll": 5}]},
        "grip": {"keys": [{"time": 0, "value": 2, "out": 1}, {"time": 2, "value": 4, "in": 1}]},
        "sky": {"keys": [{"time": 0, "colour": "#ff0000"}, {"time": 1, "colour": "#0000ff"}]}})"),
                content);
    EXPECT_EQ(reader.errors, std::vector<std::string>());
    EXPECT_NEAR(content.road.Length(), 9, 1e-6);
    // Both slopes are 1, the same as from (0, 2) to (2, 4), so the curve is a straight line.
    EXPECT_FLOAT_EQ(content.grip.At(1.5f), 3.5f);
    EXPECT_EQ(content.sky.At(0.5f), Colour(0.5f, 0, 0.5f));
}

TEST(Curve, GoesThroughItsKeys) {
    EXPECT_EQ(Curve().At(3), 0);
    const Curve smooth = Curve::Smooth(1, 10, 3, 20);
    // Smooth is level at both ends: a quarter of the way, 3 * 0.25^2 - 2 * 0.25^3 = 0.15625 of the
    // rise of 10 is done. Outside the keys the end values hold.
    const std::pair<float, float> expected[] = {{0, 10}, {1, 10}, {1.5f, 11.5625f},
                                                {2, 15}, {3, 20}, {9, 20}};
    for (const auto& [time, value] : expected) EXPECT_FLOAT_EQ(smooth.At(time), value) << time;
    EXPECT_FLOAT_EQ(Curve::Linear(1, 10, 3, 20).At(1.5f), 12.5f);
    Curve jump;
    // Two keys at one time make a jump, and at that very time the later one counts.
    jump.keys = {{0, 1}, {1, 1}, {1, 5}, {2, 5}};
    EXPECT_FLOAT_EQ(jump.At(0.999f), 1);
    EXPECT_FLOAT_EQ(jump.At(1), 5);
}

TEST(Gradient, MixesItsColours) {
    Gradient gradient;
    EXPECT_EQ(gradient.At(0.5f), Colour());
    gradient.keys = {{0, {1, 0, 0}}, {0.5f, {0, 1, 0}}, {1, {0, 0, 1, 0}}};
    EXPECT_EQ(gradient.At(-1), Colour(1, 0, 0));
    EXPECT_EQ(gradient.At(0.25f), Colour(0.5f, 0.5f, 0));
    // Alpha is mixed like the colours: halfway from 1, the default, to 0.
    EXPECT_EQ(gradient.At(0.75f), Colour(0, 0.5f, 0.5f, 0.5f));
    EXPECT_EQ(gradient.At(2), Colour(0, 0, 1, 0));
}

}  // namespace
