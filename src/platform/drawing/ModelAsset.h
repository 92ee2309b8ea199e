#pragma once
#include <optional>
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

    /// Worked out for the first who looks.
    const Mesh& GetMesh() const;
    /// For who is so far away that he sees no rounded edges.
    const Mesh& GetFarMesh() const;

private:
    mutable std::optional<Mesh> mesh, farMesh;
};
