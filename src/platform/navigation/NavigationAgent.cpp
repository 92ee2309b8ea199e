/*
 * Walks an object over a Detour ground. SetDestination plans a path into the corridor; OnFrame
 * steers to its next corner, changes the velocity no faster than the acceleration allows, and
 * moves. Both go through FindGround first, which compares the object's position with `stand` and
 * plans again if that or the ground has changed. So whatever moves the object here must bring
 * `stand` up to date.
 */
#include "platform/navigation/NavigationAgent.h"

#include <DetourNavMeshQuery.h>
#include <DetourPathCorridor.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/geometric.hpp>

#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/navigation/NavigationMesh.h"
#include "platform/time/Clock.h"

REGISTER(NavigationAgent)

namespace {
constexpr int longestPath = 256;  // in polygons of the ground
constexpr int mostCorners = 32;
constexpr float there = 0.01f;
/// How far from the ground a place may be, to each side.
constexpr glm::vec3 reach{2, 3, 2};
const dtQueryFilter everywhere;

glm::vec3 Flat(glm::vec3 way) { return {way.x, 0, way.z}; }
// Keeps the direction: (3, 0, 4) with a longest of 2.5 becomes (1.5, 0, 2).
glm::vec3 Shortened(glm::vec3 way, float longest) {
    const float length = glm::length(way);
    return length > longest ? way * (longest / length) : way;
}
}  // namespace

NavigationAgent::NavigationAgent() = default;
NavigationAgent::~NavigationAgent() = default;

void NavigationAgent::OnDisabled() {
    ClearPath();
    velocity = {0, 0, 0};
    query = nullptr;
}

/// Looks where it stands, if it was put elsewhere or the ground is another.
bool NavigationAgent::FindGround() {
    const auto isMine = [&](NavigationMesh* mesh) { return mesh->Query() == query; };
    const auto& grounds = NavigationMesh::running;
    const glm::vec3 position = Place().Position();
    // A finished bake gives its mesh another query, so it is noticed here just like a mesh that
    // was disabled.
    if (query && position == stand && std::any_of(grounds.begin(), grounds.end(), isMine)) return true;
    query = nullptr;
    for (NavigationMesh* mesh : grounds) {
        const auto& ground = mesh->Query();
        dtPolyRef polygon = 0;
        glm::vec3 nearest{0};
        if (ground) ground->findNearestPoly(&position.x, &reach.x, &everywhere, &polygon, &nearest.x);
        if (!polygon) continue;
        query = ground;
        stand = position;
        if (!corridor) {
            corridor = std::make_unique<dtPathCorridor>();
            corridor->init(longestPath);
        }
        // This leaves a corridor of one polygon, so a path under way has to be found again.
        // `hasPath` outlives a failed search for ground, and the walk goes on once there is some.
        corridor->reset(polygon, &nearest.x);
        if (hasPath) FindWay();
        return true;
    }
    return false;
}

/// From where it stands to its destination.
void NavigationAgent::FindWay() {
    dtPolyRef last = 0;
    glm::vec3 end{0};
    query->findNearestPoly(&destination.x, &reach.x, &everywhere, &last, &end.x);
    std::array<dtPolyRef, longestPath> polygons;
    int count = 0;
    if (last) {
        query->findPath(corridor->getFirstPoly(), last, corridor->getPos(), &end.x, &everywhere,
                        polygons.data(), &count, longestPath);
    }
    hasPath = count > 0;
    if (!hasPath) return;
    const dtPolyRef reached = polygons[static_cast<size_t>(count) - 1];
    // If the destination can't be reached, or the path has more than 256 polygons, it ends early.
    // Its end then moves to the nearest point of the last polygon.
    if (reached != last) {
        const glm::vec3 wanted = end;
        query->closestPointOnPoly(reached, &wanted.x, &end.x, nullptr);
    }
    corridor->setCorridor(&end.x, polygons.data(), count);
}

/// Finds the next corner of its path, and how long that still is.
void NavigationAgent::LookAhead() {
    remaining = 0;
    if (!hasPath) return;
    std::array<glm::vec3, mostCorners> corners;
    std::array<unsigned char, mostCorners> flags;
    std::array<dtPolyRef, mostCorners> polygons;
    const int count = corridor->findCorners(&corners[0].x, flags.data(), polygons.data(), mostCorners,
                                            query.get(), &everywhere);
    if (count == 0) return;  // it is there
    next = corners[0];
    glm::vec3 from = stand;
    for (size_t i = 0; i < static_cast<size_t>(count); i++) {
        remaining += glm::length(Flat(corners[i] - from));
        from = corners[i];
    }
    if (remaining < there) remaining = 0;
}

bool NavigationAgent::SetDestination(glm::vec3 newDestination) {
    destination = newDestination;
    // Cleared first, or FindGround might plan a way that is planned again right after it.
    hasPath = false;
    if (FindGround()) FindWay();
    LookAhead();
    return hasPath;
}

void NavigationAgent::ClearPath() {
    hasPath = false;
    remaining = 0;
    desired = {0, 0, 0};
}

void NavigationAgent::Move(glm::vec3 way) {
    if (!FindGround()) return;
    const glm::vec3 goal = stand + way;
    corridor->movePosition(&goal.x, query.get(), &everywhere);
    const float* position = corridor->getPos();
    Place().SetPosition({position[0], position[1], position[2]});
    // Read back rather than computed, since FindGround compares for exact equality.
    stand = Place().Position();
}

void NavigationAgent::OnFrame() {
    const float seconds = Clock::Delta();
    desired = {0, 0, 0};
    if (seconds <= 0 || (!hasPath && velocity == glm::vec3(0)) || !FindGround()) return;
    LookAhead();
    const float left = remaining - stoppingDistance;
    const glm::vec3 way = Flat(next - stand);
    if (remaining > 0 && left > 0 && !isStopped && way != glm::vec3(0)) {
        // The speed from which it can just brake in the distance left: with an acceleration of 8
        // and 0.25 metres left that is 2 metres a second.
        const float pace = autoBraking ? std::min(speed, std::sqrt(2 * acceleration * left)) : speed;
        desired = glm::normalize(way) * pace;
    }
    // When the difference is small enough for one frame it is taken whole, so a braking agent gets
    // to exactly 0 and the test below ends its walk.
    velocity += Shortened(desired - velocity, acceleration * seconds);
    if (velocity == glm::vec3(0)) return;
    // No further than the next corner, so that a long frame doesn't carry it past.
    Move(Shortened(velocity * seconds, remaining > 0 ? glm::length(way) : speed));
    Turn(turnSpeed * seconds);
    LookAhead();
}

void NavigationAgent::Turn(float degrees) {
    if (desired == glm::vec3(0)) return;
    const float now = DegreesOf(Place().Rotation()).y;
    // The shorter way round, from -180 to 180: from 350 to 10 degrees the difference of -340
    // becomes 20.
    const float way = std::remainder(glm::degrees(std::atan2(desired.x, desired.z)) - now, 360.0f);
    Place().SetRotation(RotationFrom({0, now + std::clamp(way, -degrees, degrees), 0}));
}
