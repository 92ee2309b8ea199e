#pragma once
#include <memory>
#include <vector>

#include "platform/drawing/ModelAsset.h"

/// Many models in one mesh, so that all of them are one draw call.
struct JoinedModels {
    std::shared_ptr<Mesh> mesh = std::make_shared<Mesh>();
    std::vector<Material> materials;  ///< By the mesh's slots, at most `Mesh::maxSlots`.

    void Add(const ModelAsset& model, const glm::mat4& place);
};
