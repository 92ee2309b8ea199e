#include "platform/navigation/NavigationMesh.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <Recast.h>

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/matrix.hpp>

#include "platform/data/Registry.h"
#include "platform/drawing/ModelView.h"
#include "platform/log/Log.h"

REGISTER(NavigationMesh)

namespace {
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
    glm::vec3 min{1e9f}, max{-1e9f};

    void Add(const Mesh& mesh, const glm::mat4& place) {
        const int first = static_cast<int>(corners.size());
        for (const Mesh::Vertex& vertex : mesh.Vertices()) {
            const glm::vec3 corner = place * glm::vec4(vertex.position, 1);
            corners.push_back(corner);
            min = glm::min(min, corner);
            max = glm::max(max, corner);
        }
        const bool isMirrored = glm::determinant(glm::mat3(place)) < 0;
        for (size_t i = 0; i + 2 < mesh.Indices().size(); i += 3) {
            for (const size_t corner : {0, isMirrored ? 2 : 1, isMirrored ? 1 : 2})
                indices.push_back(first + static_cast<int>(mesh.Indices()[i + corner]));
        }
    }
};

Triangles WhatIsShown(const SceneObject& object) {
    Triangles shown;
    for (const ModelView* view : object.GetComponentsInChildren<ModelView>()) {
        if (view->IsRunning() && view->GetMesh()) shown.Add(*view->GetMesh(), view->Place().WorldMatrix());
    }
    return shown;
}
}  // namespace

void NavigationMesh::OnEnabled() { running.push_back(this); }
void NavigationMesh::OnDisabled() { std::erase(running, this); }

void NavigationMesh::Bake() {
    query = nullptr;
    const Triangles shown = WhatIsShown(Object());
    const glm::vec3 size = shown.max - shown.min;
    if (shown.indices.empty() || !std::isfinite(size.x + size.y + size.z)) {
        Log::Error("{} finds no ground to walk on", Describe());
        return;
    }
    const float radius = std::max(agentRadius, 0.01f);
    const float cell = std::max(radius / 3, std::sqrt(size.x * size.z / mostCells));
    const float layer = std::max(cell / 2, size.y / 8000);  // Recast counts them in 13 bits
    const int height = std::max(3, static_cast<int>(std::ceil(agentHeight / layer)));
    const int climb = std::max(0, static_cast<int>(highestStep / layer));
    int width = 0, length = 0;
    rcCalcGridSize(&shown.min.x, &shown.max.x, cell, &width, &length);

    rcContext context(false);
    const Held<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
    const Held<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
    const Held<rcContourSet, rcFreeContourSet> outlines(rcAllocContourSet());
    const Held<rcPolyMesh, rcFreePolyMesh> floor(rcAllocPolyMesh());
    const Held<rcPolyMeshDetail, rcFreePolyMeshDetail> heights(rcAllocPolyMeshDetail());

    const int corners = static_cast<int>(shown.corners.size());
    const int triangles = static_cast<int>(shown.indices.size() / 3);
    std::vector<unsigned char> areas(static_cast<size_t>(triangles));
    rcMarkWalkableTriangles(&context, steepestSlope, &shown.corners[0].x, corners, shown.indices.data(),
                            triangles, areas.data());
    bool isMade =
        rcCreateHeightfield(&context, *solid, width, length, &shown.min.x, &shown.max.x, cell, layer) &&
        rcRasterizeTriangles(&context, &shown.corners[0].x, corners, shown.indices.data(), areas.data(),
                             triangles, *solid, climb);
    if (isMade) {
        rcFilterLowHangingWalkableObstacles(&context, climb, *solid);
        rcFilterLedgeSpans(&context, height, climb, *solid);
        rcFilterWalkableLowHeightSpans(&context, height, *solid);
    }
    isMade = isMade && rcBuildCompactHeightfield(&context, height, climb, *solid, *open) &&
             rcErodeWalkableArea(&context, static_cast<int>(std::ceil(radius / cell)), *open) &&
             rcBuildDistanceField(&context, *open) && rcBuildRegions(&context, *open, 0, 8, 20) &&
             rcBuildContours(&context, *open, 1.3f, static_cast<int>(12 / cell), *outlines) &&
             rcBuildPolyMesh(&context, *outlines, cornersOfPolygon, *floor) && floor->npolys > 0 &&
             rcBuildPolyMeshDetail(&context, *floor, *open, cell * 6, layer, *heights);
    if (!isMade) {
        Log::Error("{} finds no ground to walk on", Describe());
        return;
    }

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
    ground.walkableHeight = agentHeight;
    ground.walkableRadius = radius;
    ground.walkableClimb = highestStep;
    ground.cs = cell;
    ground.ch = layer;
    ground.buildBvTree = true;

    unsigned char* data = nullptr;
    int dataSize = 0;
    std::shared_ptr<dtNavMesh> mesh(dtAllocNavMesh(), dtFreeNavMesh);
    // Its query holds the mesh, so that who walks on it keeps both.
    const std::shared_ptr<dtNavMeshQuery> newQuery(dtAllocNavMeshQuery(),
                                                   [mesh](dtNavMeshQuery* old) { dtFreeNavMeshQuery(old); });
    if (!dtCreateNavMeshData(&ground, &data, &dataSize) ||
        dtStatusFailed(mesh->init(data, dataSize, DT_TILE_FREE_DATA)) ||
        dtStatusFailed(newQuery->init(mesh.get(), 2048))) {
        Log::Error("{} is too large to walk on", Describe());
        return;
    }
    query = newQuery;
}
