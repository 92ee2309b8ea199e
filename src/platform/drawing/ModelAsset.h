#pragma once
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Mesh.h"

/// The look of a thing, made of shapes: `{ "type": "ModelAsset", "shapes": [ ... ], "materials": [ ... ] }`.
class ModelAsset : public Asset {
public:
    std::vector<Shape> shapes;
    std::vector<Material> materials;  ///< By the shapes' slots.
    FIELDS(shapes, materials)

    const Mesh& GetMesh() const { return mesh; }

private:
    void Read(const Json& content, DataReader& reader) override;
    Mesh mesh;
};
