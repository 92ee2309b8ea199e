/*
 * Gathers models, roads and triangles into a near and a far mesh with a common list of materials,
 * then gives all three to a view. What is added goes into both meshes with the same slots, so one
 * list serves either.
 */
#include "platform/drawing/SceneryMesh.h"

#include <algorithm>

#include "platform/log/Log.h"

void SceneryMesh::Add(const ModelAsset& model, const glm::mat4& place) {
    // Looks for the model's materials as an unbroken run. With A, B, C there, B, C begins at slot
    // 1, while C, D isn't found and is appended whole from slot 3.
    const auto known = std::ranges::search(materials, model.materials).begin();
    const auto firstSlot = static_cast<int>(known - materials.begin());
    if (known == materials.end()) {
        materials.insert(known, model.materials.begin(), model.materials.end());
        if (materials.size() > Mesh::maxSlots)
            Log::Error("{}: too many materials stand together", model.Key());
    }
    near->Add(model.GetMesh(), place, firstSlot);
    far->Add(model.GetFarMesh(), place, firstSlot);
}

void SceneryMesh::AddRoad(std::span<const RoadFrame> frames, const std::vector<RoadBand>& bands, bool closed,
                          size_t from, size_t to) {
    near->AddRoad(frames, bands, closed, from, to);
    std::vector<RoadBand> even = bands;
    // Changes a copy, so the near road keeps its wear.
    for (RoadBand& band : even) band.worn = 0;
    far->AddRoad(frames, even, closed, from, to);
}

void SceneryMesh::AddTriangle(glm::vec3 a, glm::vec3 b, glm::vec3 c, int slot, bool inSun) {
    for (Mesh* mesh : {near.get(), far.get()}) mesh->AddTriangle(a, b, c, slot, inSun);
}

void SceneryMesh::ShowOnlyBy(ModelView& view) const {
    for (Mesh* mesh : {near.get(), far.get()}) mesh->FinishForLooks();
    ShowBy(view);
}

void SceneryMesh::ShowBy(ModelView& view) const {
    for (Mesh* mesh : {near.get(), far.get()}) mesh->Finish();
    view.materials = materials;
    view.isScenery = true;
    // The view shares these meshes instead of copying them, so later additions would change what
    // it shows.
    view.SetMesh(near, far);
}
