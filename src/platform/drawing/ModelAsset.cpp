#include "platform/drawing/ModelAsset.h"

#include "platform/data/Registry.h"

REGISTER(ModelAsset)

const Mesh& ModelAsset::GetMesh() const {
    if (!mesh) mesh.emplace(shapes);
    return *mesh;
}

const Mesh& ModelAsset::GetFarMesh() const {
    if (!farMesh) {
        std::vector<Shape> simple = shapes;
        for (Shape& shape : simple) shape = shape.Simple();
        farMesh.emplace(simple);
    }
    return *farMesh;
}
