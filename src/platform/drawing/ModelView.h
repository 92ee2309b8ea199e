#pragma once
#include <memory>
#include <span>
#include <vector>

#include "platform/drawing/ModelAsset.h"
#include "platform/objects/Component.h"

class ModelGroup;

/// Shows a model where its object stands, while it runs.
class ModelView : public Component {
public:
    AssetRef<ModelAsset> model;
    std::vector<Material> materials;  ///< In place of the model's own.
    bool castsShadow = true;
    /// For land, roads and what stands beside them: it costs little, since its light is worked out at its
    /// corners only, and casts no shadow, since so much would coarsen those of the cars.
    bool isScenery = false;
    FIELDS(model, materials, castsShadow, isScenery)

    /// A mesh made in play, such as a road, in place of the model's, and perhaps a simpler one for who is far
    /// away.
    void SetMesh(std::shared_ptr<const Mesh> newMesh, std::shared_ptr<const Mesh> newFarMesh = {}) {
        mesh = std::move(newMesh);
        farMesh = newFarMesh ? std::move(newFarMesh) : mesh;
    }
    const Mesh* GetMesh() const { return mesh ? mesh.get() : model ? &model->GetMesh() : nullptr; }
    const Mesh* GetFarMesh() const { return mesh ? farMesh.get() : model ? &model->GetFarMesh() : nullptr; }

    std::span<const Material> Materials() const;
    /// One of them, for this view to change: `OwnMaterial(5).Set("_Emission", 1)`.
    Material& OwnMaterial(size_t slot);

private:
    friend class ModelGroup;
    friend class Stage;
    void OnEnabled() override;
    void OnDisabled() override;
    std::shared_ptr<const Mesh> mesh, farMesh;
    Ref<ModelGroup> group;  // that draws it with others
};
