#include "platform/drawing/ModelAsset.h"

#include <algorithm>

#include "platform/data/Registry.h"

REGISTER(ModelAsset)

const Mesh& ModelAsset::GetMesh() const {
    if (!mesh) mesh.emplace(shapes);
    return *mesh;
}

const Mesh& ModelAsset::GetFarMesh() const {
    if (!farMesh) {
        std::vector<Shape> simple = shapes;
        for (Shape& shape : simple) {
            shape.bevel = 0;
            shape.sides = std::max(shape.sides * 3 / 5, 4);
        }
        farMesh.emplace(simple);
    }
    return *farMesh;
}
