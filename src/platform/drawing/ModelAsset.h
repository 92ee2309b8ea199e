#pragma once
#include <optional>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Mesh.h"

/// The look of a thing, made of shapes: `{ "type": "ModelAsset", "shapes": [ ... ], "materials": [ ... ] }`.
class ModelAsset : public Asset {
public:
    ModelAsset() { waiting.push_back(this); }
    ~ModelAsset() override { std::erase(waiting, this); }

    std::vector<Shape> shapes;
    std::vector<Material> materials;  ///< By the shapes' slots.
    FIELDS(shapes, materials)

    /// Worked out for the first who looks.
    const Mesh& GetMesh() const;
    /// For who is so far away that he sees no rounded edges.
    const Mesh& GetFarMesh() const;

    /// Works out one mesh that nobody has needed yet, so that a place with many new ones opens without a
    /// freeze.
    static void MakeNext();

private:
    inline static std::vector<const ModelAsset*> waiting;  // for their mesh
    mutable std::optional<Mesh> mesh, farMesh;
};
