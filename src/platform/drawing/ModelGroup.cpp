/*
 * Hands its models to the picture as one joined mesh once two pictures in a row had the same ones,
 * and one by one before that or where they can't be joined. Models are collected anew for each
 * picture and compared with what was noted of the last ones; a difference drops the joined mesh.
 * The picture gets a pointer to the mesh and a view of the materials kept here, so both must stay
 * unchanged until it is drawn.
 */
#include "platform/drawing/ModelGroup.h"

#include <algorithm>
#include <array>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include "platform/data/Registry.h"

REGISTER(ModelGroup)

void ModelGroup::ShowIn(Picture& picture) {
    if (!IsSameAsBefore()) {
        isJoined = false;
        mesh = {};
    } else if (!std::exchange(isJoined, true)) {
        // isJoined means that joining was tried, not that it worked: a failed try leaves the mesh
        // empty and isn't repeated until something changes.
        Join();
    }
    if (mesh.Indices().empty()) {
        picture.models.insert(picture.models.end(), models.begin(), models.end());
    } else {
        Model whole = models[largest];
        whole.mesh = &mesh;
        whole.materials = materials;
        whole.castsShadow = std::ranges::any_of(models, &Model::castsShadow);
        picture.models.push_back(whole);
    }
    models.clear();
}

/// Notes what has changed.
bool ModelGroup::IsSameAsBefore() {
    bool isSame = members.size() == models.size();
    members.resize(models.size());
    for (size_t i = 0; i < models.size(); i++) {
        const Model& model = models[i];
        Member& member = members[i];
        if (member.mesh == model.mesh->Version() && member.transform == model.transform &&
            std::ranges::equal(member.materials, model.materials))
            continue;
        isSame = false;
        member.mesh = model.mesh->Version();
        member.transform = model.transform;
        member.materials.assign(model.materials.begin(), model.materials.end());
    }
    return isSame;
}

/// Around the largest of them: rust has its spots where the mesh says, so a car's body keeps them.
void ModelGroup::Join() {
    materials.clear();
    const auto isLikeFirst = [&](const Model& model) {
        return model.isScenery == models[0].isScenery && model.layer == models[0].layer &&
               !model.materials.empty();
    };
    if (models.size() < 2 || !std::ranges::all_of(models, isLikeFirst)) return;
    Mesh whole;
    const auto reach = [](const Model& model) { return glm::distance(model.mesh->Min(), model.mesh->Max()); };
    largest = std::ranges::max_element(models, {}, reach) - models.begin();
    // All corners go into the space of the largest model, whose transform the whole takes over in
    // ShowIn.
    const glm::mat4 toLargest = glm::inverse(models[largest].transform);
    for (const Model& model : models) {
        std::array<uint8_t, Mesh::maxSlots> slots;
        for (size_t slot = 0; slot < slots.size(); slot++) {
            const Material& material = model.materials[std::min(slot, model.materials.size() - 1)];
            const auto known = std::ranges::find(materials, material);
            // The index is taken before push_back, which may invalidate the iterator. For a new
            // material it equals the size so far, which is the place it is about to get.
            slots[slot] = static_cast<uint8_t>(known - materials.begin());
            if (known == materials.end()) materials.push_back(material);
        }
        whole.Add(*model.mesh, toLargest * model.transform, slots);
    }
    whole.Finish();
    if (materials.size() <= Mesh::maxSlots) mesh = std::move(whole);
}
