/*
 * Builds a model's near and far meshes on first use and keeps them, so later changes to the shapes
 * do not show.
 */
#include "platform/drawing/ModelAsset.h"

#include "platform/data/Registry.h"

REGISTER(ModelAsset)

const Mesh& ModelAsset::GetMesh() const {
    if (!mesh) mesh.emplace(shapes);
    return *mesh;
}

void ModelAsset::MakeNext() {
    // Pops entries that already have their mesh, and stops after building one.
    for (bool isMade = true; isMade && !waiting.empty(); waiting.pop_back()) {
        isMade = waiting.back()->mesh.has_value();
        waiting.back()->GetMesh();
    }
}

const Mesh& ModelAsset::GetFarMesh() const {
    if (!farMesh) {
        std::vector<Shape> simple = shapes;
        for (Shape& shape : simple) shape = shape.Simple();
        farMesh.emplace(simple);
    }
    return *farMesh;
}
