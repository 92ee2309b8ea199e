#pragma once
#include <optional>
#include <vector>

#include "platform/drawing/ModelView.h"
#include "platform/drawing/SceneryMesh.h"

namespace RaceMechanics::Scripts::Roads {

/// The road, or the land beside it, along a straight piece: its cross-section, and rows of what stands on it.
/// All pieces share its one mesh.
class Scenery : public Asset {
public:
    /// Copies of a model.
    struct Row {
        AssetRef<ModelAsset> model;
        float begin = 0, end = 1;            // shares of the length
        float spacing = 10;                  // metres
        float from = 0, to = 0;              // metres to the side,
        float fromHeight = 0, toHeight = 0;  // and how high the land is there
        float smallest = 1, largest = 1;
        float turn = 0;       // degrees
        bool isWild = false;  // it grows where and as it likes
        float shade = 0;      // metres around it that it darkens
        FIELDS(model, begin, end, spacing, from, to, fromHeight, toHeight, smallest, largest, turn, isWild,
               shade)
    };
    float begin = 0, length = 210;  // metres along the road
    std::vector<RoadBand> bands;
    std::vector<Material> materials;  // of the bands; the shade takes the first
    std::vector<Row> rows;
    FIELDS(begin, length, bands, materials, rows)

    void ShowBy(ModelView& view) const;

private:
    SceneryMesh Build() const;
    void Plant(const Row& row, SceneryMesh& whole) const;

    mutable std::optional<SceneryMesh> mesh;
};

}  // namespace RaceMechanics::Scripts::Roads
