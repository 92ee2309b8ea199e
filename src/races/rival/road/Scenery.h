#pragma once
#include <memory>
#include <vector>

#include "platform/drawing/ModelAsset.h"
#include "platform/objects/Component.h"

namespace RaceMechanics::Scripts::Roads {

/// Something that stands or lies along a straight piece of road, as one mesh that all such pieces share.
class SceneryPart : public Asset {
public:
    float begin = 0, length = 210;  // metres along the road
    FIELDS(begin, length)

    std::shared_ptr<const Mesh> GetMesh() const;
    virtual const std::vector<Material>& Materials() const = 0;

private:
    virtual void Build(Mesh& mesh) const = 0;
    mutable std::shared_ptr<const Mesh> mesh;
};

/// Copies of a model.
class SceneryRow : public SceneryPart {
public:
    AssetRef<ModelAsset> model;
    float spacing = 10;
    float from = 0, to = 0;  // metres to the side
    float smallest = 1, largest = 1;
    float turn = 0;       // degrees
    bool isWild = false;  // it grows where and as it likes
    FIELDS_AFTER(SceneryPart, model, spacing, from, to, smallest, largest, turn, isWild)

    const std::vector<Material>& Materials() const override { return model->materials; }

private:
    void Build(Mesh& mesh) const override;
};

/// The road itself, or the land, by its cross-section.
class SceneryStrip : public SceneryPart {
public:
    std::vector<RoadBand> bands;
    std::vector<Material> materials;
    FIELDS_AFTER(SceneryPart, bands, materials)

    const std::vector<Material>& Materials() const override { return materials; }

private:
    void Build(Mesh& mesh) const override;
};

}  // namespace RaceMechanics::Scripts::Roads
