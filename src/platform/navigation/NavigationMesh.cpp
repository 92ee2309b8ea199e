/*
 * Turns the triangles of the models into a Detour mesh with Recast, in steps spread over frames.
 * Bake only sets up a Ground; OnFrame then takes one step at a time through Continue, which swaps
 * in the result when Step has no more to do. Query doesn't wait for frames if there is no result
 * yet, but runs the steps left in one go. All meshes share the memory of the last ground made, so
 * the same triangles and settings aren't worked through twice in a row.
 */
#include "platform/navigation/NavigationMesh.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <Recast.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <glm/common.hpp>
#include <glm/matrix.hpp>
#include <span>
#include <string_view>

#include "platform/data/Registry.h"
#include "platform/drawing/ModelView.h"
#include "platform/log/Log.h"

REGISTER(NavigationMesh)

namespace {
// The most that Detour takes in a polygon.
constexpr int cornersOfPolygon = 6;
/// Larger grounds are made of larger cells.
constexpr float mostCells = 2e6f;

/// What Recast and Detour allocate, with the function that frees it.
template <class T, void (*free)(T*)>
struct Freed {
    void operator()(T* object) const { free(object); }
};
template <class T, void (*free)(T*)>
using Held = std::unique_ptr<T, Freed<T, free>>;

struct Triangles {
    std::vector<glm::vec3> corners;
    std::vector<int> indices;
    // Inside out at first, so that the first corner replaces both.
    glm::vec3 min{1e9f}, max{-1e9f};

    void Add(const Mesh& mesh, const glm::mat4& place) {
        const int first = static_cast<int>(corners.size());
        for (const Mesh::Vertex& vertex : mesh.Vertices()) {
            const glm::vec3 corner = place * glm::vec4(vertex.position, 1);
            corners.push_back(corner);
            min = glm::min(min, corner);
            max = glm::max(max, corner);
        }
        // Mirroring turns a triangle's winding round, and with it the side its normal points to.
        // Recast judges slopes by that normal and would take a mirrored floor for a ceiling, so
        // two corners are swapped back.
        const bool isMirrored = glm::determinant(glm::mat3(place)) < 0;
        for (size_t i = 0; i + 2 < mesh.Indices().size(); i += 3) {
            for (const size_t corner : {0, isMirrored ? 2 : 1, isMirrored ? 1 : 2})
                indices.push_back(first + static_cast<int>(mesh.Indices()[i + corner]));
        }
    }
};

// Hashes the raw bytes, so T must have no padding.
template <class T>
uint64_t Sum(std::span<const T> values) {
    return std::hash<std::string_view>()({reinterpret_cast<const char*>(values.data()), values.size_bytes()});
}

/// The ground that was made last. Who enters a place again often finds it as it was.
struct Known {
    uint64_t madeFrom = 0;
    std::shared_ptr<dtNavMeshQuery> query;
};
// Holds on to the query, so a ground outlives its NavigationMesh until another one is made.
Known& Last() {
    static Known last;
    return last;
}

Triangles WhatIsShown(const SceneObject& object) {
    std::vector<ModelView*> views = object.GetComponentsInChildren<ModelView>();
    std::erase_if(views, [](const ModelView* view) { return !view->IsRunning() || !view->GetMesh(); });
    // Counted beforehand, so that the lists are allocated once.
    size_t corners = 0, indices = 0;
    for (const ModelView* view : views) {
        corners += view->GetMesh()->Vertices().size();
        indices += view->GetMesh()->Indices().size();
    }
    Triangles shown;
    shown.corners.reserve(corners);
    shown.indices.reserve(indices);
    for (const ModelView* view : views) shown.Add(*view->GetMesh(), view->Place().WorldMatrix());
    return shown;
}
}  // namespace

/// A ground in the making, step by step.
class NavigationMesh::Ground {
public:
    // Keeps a reference that later steps still read; the NavigationMesh owns its Ground and so
    // outlives it.
    explicit Ground(const NavigationMesh& settings) : settings(settings) {}

    /// Answers whether there is more to do.
    bool Step() {
        switch (step++) {
            case 0:
                return Begin();
            case 1:
                // Stays at this step while triangles are left. With 12,000 of them it adds 5,000,
                // 5,000 and 2,000, and a fourth call with none goes on to the next step.
                if (firstTriangle < areas.size()) step--;
                return AddTriangles();
            case 2:
                return FindOpenPlaces();
            case 3:
                // Takes the agent's radius off all edges, in cells and rounded up. After that an
                // agent can be treated as a point.
                return rcErodeWalkableArea(&context, static_cast<int>(std::ceil(radius / cell)), *open) ||
                       Fail("finds no ground to walk on");
            case 4:
                return rcBuildDistanceField(&context, *open) || Fail("finds no ground to walk on");
            case 5:
                // In cells: separate regions below 8 are dropped, and those below 20 are merged
                // with a neighbour where possible. It needs the distance field from the step
                // before.
                return rcBuildRegions(&context, *open, 0, 8, 20) || Fail("finds no ground to walk on");
            default:
                return Finish();
        }
    }
    std::shared_ptr<dtNavMeshQuery> query;  // none, after an error, if there is nothing to walk on

private:
    bool Begin();
    bool AddTriangles();
    bool FindOpenPlaces();
    bool Finish();
    // Answers false, so that `|| Fail(...)` also ends the steps; `query` is still empty then.
    bool Fail(const char* what) const {
        Log::Error("{} {}", settings.Describe(), what);
        return false;
    }

    const NavigationMesh& settings;
    Triangles shown;
    uint64_t madeFrom = 0;
    int step = 0;
    float radius = 0, cell = 0, layer = 0;
    int height = 0, climb = 0;
    rcContext context{false};
    std::vector<unsigned char> areas;  // of the triangles
    size_t firstTriangle = 0;          // that isn't in yet
    const Held<rcHeightfield, rcFreeHeightField> solid{rcAllocHeightfield()};
    const Held<rcCompactHeightfield, rcFreeCompactHeightfield> open{rcAllocCompactHeightfield()};
};

bool NavigationMesh::Ground::Begin() {
    shown = WhatIsShown(settings.Object());
    const glm::vec3 size = shown.max - shown.min;
    if (shown.indices.empty() || !std::isfinite(size.x + size.y + size.z))
        return Fail("finds no ground to walk on");
    // The settings count too, since another walker gets another ground from the same triangles.
    const float walker[] = {settings.agentRadius, settings.agentHeight, settings.highestStep,
                            settings.steepestSlope};
    madeFrom = Sum<glm::vec3>(shown.corners) + 3 * Sum<int>(shown.indices) + 5 * Sum<float>(walker);
    if (madeFrom == Last().madeFrom) {
        query = Last().query;
        return false;
    }
    // Never 0, because the cell size comes from it and is divided by.
    radius = std::max(settings.agentRadius, 0.01f);
    // A third of the radius, unless that makes too many cells: a radius of 0.4 gives 0.133, but a
    // ground of 400 by 400 metres needs 0.283.
    cell = std::max(radius / 3, std::sqrt(size.x * size.z / mostCells));
    layer = std::max(cell / 2, size.y / 8000);  // Recast counts them in 13 bits
    // Headroom is rounded up and steps are rounded down, so neither allows more than was asked
    // for. With layers of 0.067 a step of 0.3 is 4.5 layers and counts as 4. Recast wants at least
    // 3 and 0.
    height = std::max(3, static_cast<int>(std::ceil(settings.agentHeight / layer)));
    climb = std::max(0, static_cast<int>(settings.highestStep / layer));
    int width = 0, length = 0;
    rcCalcGridSize(&shown.min.x, &shown.max.x, cell, &width, &length);

    // Filled with 0, which is not walkable; the call below marks only those that are flat enough.
    // The steep ones still go in, as obstacles.
    areas.resize(shown.indices.size() / 3);
    rcMarkWalkableTriangles(&context, settings.steepestSlope, &shown.corners[0].x,
                            static_cast<int>(shown.corners.size()), shown.indices.data(),
                            static_cast<int>(areas.size()), areas.data());
    return rcCreateHeightfield(&context, *solid, width, length, &shown.min.x, &shown.max.x, cell, layer) ||
           Fail("finds no ground to walk on");
}

bool NavigationMesh::Ground::AddTriangles() {
    constexpr size_t most = 5'000;
    const size_t count = std::min(areas.size() - firstTriangle, most);
    const bool isIn =
        rcRasterizeTriangles(&context, &shown.corners[0].x, static_cast<int>(shown.corners.size()),
                             shown.indices.data() + 3 * firstTriangle, areas.data() + firstTriangle,
                             static_cast<int>(count), *solid, climb);
    firstTriangle += count;
    return isIn || Fail("finds no ground to walk on");
}

bool NavigationMesh::Ground::FindOpenPlaces() {
    // This one comes first, since it would otherwise undo what the filter for ledges has found.
    rcFilterLowHangingWalkableObstacles(&context, climb, *solid);
    rcFilterLedgeSpans(&context, height, climb, *solid);
    rcFilterWalkableLowHeightSpans(&context, height, *solid);
    return rcBuildCompactHeightfield(&context, height, climb, *solid, *open) ||
           Fail("finds no ground to walk on");
}

bool NavigationMesh::Ground::Finish() {
    const Held<rcContourSet, rcFreeContourSet> outlines(rcAllocContourSet());
    const Held<rcPolyMesh, rcFreePolyMesh> floor(rcAllocPolyMesh());
    const Held<rcPolyMeshDetail, rcFreePolyMeshDetail> heights(rcAllocPolyMeshDetail());
    // Outlines may stray 1.3 cells from the real edge, and their edges are split at 12 metres,
    // which is about 90 cells of 0.133.
    if (!rcBuildContours(&context, *open, 1.3f, static_cast<int>(12 / cell), *outlines) ||
        !rcBuildPolyMesh(&context, *outlines, cornersOfPolygon, *floor) || floor->npolys == 0 ||
        !rcBuildPolyMeshDetail(&context, *floor, *open, cell * 6, layer, *heights))
        return Fail("finds no ground to walk on");

    // Recast leaves the flags at 0, and Detour's default filter, with which agents search, passes
    // over polygons without any.
    std::fill_n(floor->flags, floor->npolys, static_cast<unsigned short>(1));
    dtNavMeshCreateParams ground{};
    ground.verts = floor->verts;
    ground.vertCount = floor->nverts;
    ground.polys = floor->polys;
    ground.polyFlags = floor->flags;
    ground.polyAreas = floor->areas;
    ground.polyCount = floor->npolys;
    ground.nvp = floor->nvp;
    ground.detailMeshes = heights->meshes;
    ground.detailVerts = heights->verts;
    ground.detailVertsCount = heights->nverts;
    ground.detailTris = heights->tris;
    ground.detailTriCount = heights->ntris;
    std::copy_n(floor->bmin, 3, ground.bmin);
    std::copy_n(floor->bmax, 3, ground.bmax);
    // These three are in metres again, not in layers or cells.
    ground.walkableHeight = settings.agentHeight;
    ground.walkableRadius = radius;
    ground.walkableClimb = settings.highestStep;
    ground.cs = cell;
    ground.ch = layer;
    ground.buildBvTree = true;

    unsigned char* data = nullptr;
    int dataSize = 0;
    std::shared_ptr<dtNavMesh> mesh(dtAllocNavMesh(), dtFreeNavMesh);
    // Its query holds the mesh, so that who walks on it keeps both.
    const std::shared_ptr<dtNavMeshQuery> newQuery(dtAllocNavMeshQuery(),
                                                   [mesh](dtNavMeshQuery* old) { dtFreeNavMeshQuery(old); });
    // With DT_TILE_FREE_DATA the mesh takes over `data` and frees it with itself.
    if (!dtCreateNavMeshData(&ground, &data, &dataSize) ||
        dtStatusFailed(mesh->init(data, dataSize, DT_TILE_FREE_DATA)) ||
        dtStatusFailed(newQuery->init(mesh.get(), 2048)))
        return Fail("is too large to walk on");
    query = newQuery;
    // Only a ground that succeeded is remembered.
    Last() = {madeFrom, query};
    return false;
}

// Defined here, where Ground is complete, as the unique_ptr to it requires.
NavigationMesh::NavigationMesh() = default;
NavigationMesh::~NavigationMesh() = default;

void NavigationMesh::OnEnabled() { running.push_back(this); }
void NavigationMesh::OnDisabled() { std::erase(running, this); }
void NavigationMesh::OnFrame() {
    if (next) Continue();
}

// Drops a ground that is still in the making. The models are read at the first step, not yet here.
void NavigationMesh::Bake() { next = std::make_unique<Ground>(*this); }

void NavigationMesh::Continue() {
    if (next->Step()) return;
    // Also when it is null: the optional then holds a null pointer, which means that there is
    // nothing to walk on, and Query doesn't try again.
    query = next->query;
    next = nullptr;
}

const std::shared_ptr<dtNavMeshQuery>& NavigationMesh::Query() {
    // An earlier ground is returned even while a new one is made. The reference shows whatever is
    // current, so who wants to keep a ground copies the pointer.
    if (!query && !next) Bake();
    while (!query) Continue();
    return *query;
}
