#include "platform/drawing/ModelAsset.h"

#include "platform/data/Registry.h"

REGISTER(ModelAsset)

const Mesh& ModelAsset::GetMesh() const {
    if (!mesh) mesh.emplace(shapes);
    return *mesh;
}
