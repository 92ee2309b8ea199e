/*
 * Appends a model to the joined mesh, with its slots shifted to where its materials begin in the
 * shared list.
 */
#include "platform/drawing/JoinedModels.h"

#include <algorithm>

#include "platform/log/Log.h"

void JoinedModels::Add(const ModelAsset& model, const glm::mat4& place) {
    // Looks for the whole run of materials, so equal models share slots.
    const auto known = std::ranges::search(materials, model.materials).begin();
    const auto firstSlot = static_cast<int>(known - materials.begin());
    if (known == materials.end()) {
        materials.insert(known, model.materials.begin(), model.materials.end());
        if (materials.size() > Mesh::maxSlots)
            Log::Error("{}: too many materials stand together", model.Key());
    }
    mesh->Add(model.GetMesh(), place, firstSlot);
}
