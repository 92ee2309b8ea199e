#pragma once
#include <vector>

#include "platform/drawing/ModelView.h"

/// A stretch of road, or many models that stand together, as one draw call. From far away it is simpler.
class SceneryMesh {
public:
    /// Roads and single triangles take these.
    explicit SceneryMesh(std::vector<Material> materials) : materials(std::move(materials)) {}

    void Add(const ModelAsset& model, const glm::mat4& place);
    /// See `Mesh`.
    void AddRoad(std::span<const RoadFrame> frames, const std::vector<RoadBand>& bands, bool closed,
                 size_t from = 0, size_t to = SIZE_MAX);
    void AddTriangle(glm::vec3 a, glm::vec3 b, glm::vec3 c, int slot, bool inSun);

    void ShowBy(ModelView& view) const;
    /// The same for what nobody touches.
    void ShowOnlyBy(ModelView& view) const;

private:
    std::vector<Material> materials;  // by the meshes' slots
    std::shared_ptr<Mesh> near = std::make_shared<Mesh>(), far = std::make_shared<Mesh>();
};
