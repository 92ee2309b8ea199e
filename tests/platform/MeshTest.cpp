/*
 * Checks generated triangle meshes by geometry instead of by stored results. Shapes are tested for
 * closed surfaces, outward faces and the right size, first one by one, then mirrored and
 * transformed. Rays cast at a group of shapes show that dropping hidden triangles changes nothing
 * one can see from outside. A road bent into a circle shows that its pieces meet and its dashes
 * come out whole.
 */
#include "platform/drawing/Mesh.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/trigonometric.hpp>

namespace {
/// Every triangle faces along its normals, and the surface has no hole: seen from inside, all its area
/// cancels out.
void ExpectSound(const Mesh& mesh) {
    ASSERT_FALSE(mesh.Indices().empty());
    glm::vec3 area(0);
    for (size_t i = 0; i < mesh.Indices().size(); i += 3) {
        const Mesh::Vertex* corner[3];
        for (size_t n = 0; n < 3; n++) corner[n] = &mesh.Vertices()[mesh.Indices()[i + n]];
        // The cross product points to the side from which the corners run counterclockwise, and
        // its length is twice the area of the triangle.
        const glm::vec3 cross =
            glm::cross(corner[1]->position - corner[0]->position, corner[2]->position - corner[0]->position);
        // Over a closed surface these vectors add up to zero. A missing or flipped triangle leaves
        // a remainder.
        area += cross;
        // Positive when the winding agrees with the corner normals taken together, which also
        // suits round shapes, whose normals differ from corner to corner.
        const float facing = glm::dot(cross, corner[0]->normal + corner[1]->normal + corner[2]->normal);
        EXPECT_GT(facing, -1e-6f);  // slivers are nearly flat
    }
    EXPECT_LT(glm::length(area), 1e-3f);
    for (const Mesh::Vertex& vertex : mesh.Vertices()) EXPECT_NEAR(glm::length(vertex.normal), 1, 1e-4f);
}
}  // namespace

TEST(Mesh, ShapesAreClosedFaceOutwardAndFillTheirSize) {
    const Shape shapes[] = {
        {},
        {.bevel = 0.1f},
        {.top = {0.5f, 0.7f}, .lean = 0.1f, .bevel = 0.1f},
        {.kind = ShapeKind::Wedge},
        {.kind = ShapeKind::Cylinder},
        {.kind = ShapeKind::Cylinder, .bevel = 0.05f, .sides = 24},
        {.kind = ShapeKind::Cylinder, .top = {0, 0}},
        {.kind = ShapeKind::Sphere},
    };
    // Each shape is taken as a copy, so size and place can be set here without repeating them in
    // the table.
    for (Shape shape : shapes) {
        SCOPED_TRACE(static_cast<int>(shape.kind));
        shape.size = {2, 1, 4};
        shape.at = {10, 0, 0};
        const Mesh mesh{std::span(&shape, 1)};
        ExpectSound(mesh);
        // A width of 2 around x = 10 spans 9 to 11. Height and depth lie around 0 in the same way.
        EXPECT_LT(glm::distance(mesh.Min(), {9, -0.5f, -2}), 0.1f);
        EXPECT_LT(glm::distance(mesh.Max(), {11, 0.5f, 2}), 0.1f);
    }
}

TEST(Mesh, AFlatNoseWithRoundedEdgesHasNoHole) {
    const Shape nose{.size = {1.9f, 0.44f, 4}, .top = {0.9f, 0.65f}, .lean = -0.6f, .bevel = 0.11f};
    const Mesh mesh{std::span(&nose, 1)};
    // Sums the area vectors as ExpectSound does, but leaves out its checks of facing and normals.
    glm::vec3 area(0);
    for (size_t i = 0; i < mesh.Indices().size(); i += 3) {
        const auto at = [&](size_t corner) { return mesh.Vertices()[mesh.Indices()[i + corner]].position; };
        area += glm::cross(at(1) - at(0), at(2) - at(0));
    }
    EXPECT_LT(glm::length(area), 1e-3f);
}

namespace {
/// How far one sees from there before a triangle is in the way.
float SightAlong(const Mesh& mesh, glm::vec3 from, glm::vec3 way) {
    // Stays infinite if the ray hits nothing, and two infinities compare equal in the test below.
    float nearest = INFINITY;
    for (size_t i = 0; i < mesh.Indices().size(); i += 3) {
        const auto corner = [&](size_t n) { return mesh.Vertices()[mesh.Indices()[i + n]].position; };
        const glm::vec3 ab = corner(1) - corner(0), ac = corner(2) - corner(0), to = from - corner(0);
        // Solves from + distance * way = corner(0) + toB * ab + toC * ac by Cramer's rule, with
        // the determinant in area.
        const glm::vec3 across = glm::cross(way, ac), along = glm::cross(to, ab);
        const float area = glm::dot(ab, across);
        const float toB = glm::dot(to, across) / area, toC = glm::dot(way, along) / area;
        const float distance = glm::dot(ac, along) / area;
        // The point lies inside the triangle if both shares are at least 0 and their sum is at
        // most 1. A ray parallel to the triangle divides by zero, and the infinities or NaNs that
        // result fail these comparisons. Triangles behind the start have a negative distance. The
        // sign of area is not tested, so back faces block the view as well.
        if (toB >= 0 && toC >= 0 && toB + toC <= 1 && distance > 0) nearest = std::min(nearest, distance);
    }
    return nearest;
}
}  // namespace

TEST(Mesh, LeavesOutOnlyWhatNobodySees) {
    const Shape shapes[] = {
        {.size = {2, 1, 4}, .top = {0.8f, 0.6f}, .lean = -0.3f, .bevel = 0.2f},
        {.size = {1.6f, 0.8f, 2}, .at = {0, 0.6f, 0}, .turn = {10, 0, 0}, .bevel = 0.1f},
        {.kind = ShapeKind::Cylinder,
         .size = {1, 0.3f, 1},
         .at = {0.9f, -0.4f, 1},
         .turn = {0, 0, 90},
         .mirrored = true},
        {.kind = ShapeKind::Sphere, .size = {0.6f, 0.9f, 0.6f}, .at = {0.2f, 0.9f, -0.8f}},
        {.kind = ShapeKind::Wedge, .at = {0, 0.2f, 1.5f}},
        {.kind = ShapeKind::Quad, .size = {1, 0, 3}, .at = {0, 0.3f, 0}},
    };
    // Adding shapes one at a time keeps the triangles buried in other shapes. The constructor
    // below gets them all together and can leave those out.
    Mesh whole;
    for (const Shape& shape : shapes) whole.Add(shape);
    const Mesh seen{shapes};
    // At least a tenth has to go, or the comparison of views would prove little.
    EXPECT_LT(seen.Indices().size(), 0.9 * static_cast<double>(whole.Indices().size()));
    for (int i = 0; i < 2000; i++) {
        // The eye circles by 2.4 radians a step while its height falls from 9 to about -9, so it
        // looks from above, from the sides and from below, always from outside the shapes.
        const float turn = 2.4f * static_cast<float>(i), up = 1 - static_cast<float>(i) / 1000;
        const glm::vec3 from = 9.0f * glm::vec3(std::cos(turn), up, std::sin(turn));
        const glm::vec3 to(std::sin(3.1f * turn), 0.6f * std::sin(5.3f * turn), 2 * std::sin(7.7f * turn));
        const glm::vec3 way = glm::normalize(to - from);
        // Exact equality is meant: a triangle kept in both meshes gives the same distance, and one
        // wrongly left out lets the ray go farther.
        EXPECT_EQ(SightAlong(seen, from, way), SightAlong(whole, from, way)) << i;
    }
}

TEST(Mesh, MirroredAndTurnedPiecesKeepFacingOutward) {
    const Shape wheel{.kind = ShapeKind::Cylinder,
                      .size = {0.6f, 0.2f, 0.6f},
                      .at = {0.8f, 0.3f, 1},
                      .turn = {0, 0, 90},
                      .slot = 2,
                      .mirrored = true};
    Mesh car{std::span(&wheel, 1)};
    ExpectSound(car);
    // Turned by 90 degrees, the cylinder's height of 0.2 lies along x, so it reaches from 0.7 to
    // 0.9, and its mirrored twin reaches to -0.9.
    EXPECT_NEAR(car.Min().x, -0.9f, 1e-4f);
    EXPECT_NEAR(car.Max().x, 0.9f, 1e-4f);

    const uint64_t before = car.Version();
    // The mesh is its own source here, so Add has to cope with reading what it is extending. The
    // negative z scale turns the winding around, which must be made good for the faces to point
    // outward again.
    car.Add(car, glm::scale(glm::mat4(1), {2, 3, -1}));
    ExpectSound(car);
    EXPECT_NE(car.Version(), before);
    // The wheel reaches to z = 1 + 0.3, which the scale of -1 carries to -1.3.
    EXPECT_NEAR(car.Min().z, -1.3f, 1e-2f);
    EXPECT_EQ(car.Vertices().back().slot, 2u);
}

TEST(Mesh, ClosedRoadHasNoGapAndWholeDashes) {
    std::vector<RoadFrame> circle;
    // 200 steps of 1.8 degrees make one full turn. Each frame holds a point on the circle and the
    // direction of travel there, and the first is not repeated at the end.
    for (int i = 0; i < 200; i++) {
        const float angle = glm::radians(static_cast<float>(i) * 1.8f);
        circle.push_back(
            {{100 * std::sin(angle), 0, 100 * std::cos(angle)}, {std::cos(angle), 0, -std::sin(angle)}});
    }
    const RoadBand bands[] = {{.from = -4, .to = 0},
                              {.from = 0, .to = 4, .slot = 1, .dash = 4, .gap = 6, .gapSlot = 2}};
    Mesh road;
    road.AddRoad(circle, bands, true);

    // Each quad starts where the one before it ended, the first where the last one did.
    const auto vertices = road.Vertices();
    ASSERT_EQ(vertices.size(), 2 * 200 * 4u);
    int painted = 0, starts = 0;
    for (size_t quad = 0; quad < 400; quad++) {
        // Quads lie band after band, 200 in each. The index before wraps within its band: quad 5
        // gives 4, quad 0 gives 199 and quad 200 gives 399.
        const size_t before = quad / 200 * 200 + (quad + 199) % 200;
        // Corners 0 and 1 are the starting edge of a quad, 2 and 3 its ending edge.
        EXPECT_EQ(vertices[quad * 4].position, vertices[before * 4 + 2].position);
        EXPECT_EQ(vertices[quad * 4 + 1].position, vertices[before * 4 + 3].position);
        EXPECT_GT(vertices[quad * 4].normal.y, 0.99f);
        painted += vertices[quad * 4].slot == 1;
        // A dash starts where a painted quad follows one of the gap.
        starts += vertices[quad * 4].slot == 1 && vertices[before * 4].slot == 2;
    }
    // 62.8 dashes would leave a broken one at the seam, so the pattern is stretched to a whole
    // number.
    EXPECT_EQ(starts, 63);  // 628 m around, one dash every 10 m
    // 4 of every 10 m are painted, which makes about 80 of the 200 quads.
    EXPECT_NEAR(painted, 200 * 0.4f, 4);
    EXPECT_NEAR(road.Max().x, 104, 0.1f);
}
