#pragma once
#include <vector>

#include "platform/drawing/ModelView.h"
#include "platform/motion/SplinePath.h"

/// Lays the land around a road: level with it where they meet, hills beyond, and whatever grows and stands
/// there.
class Landscape : public Component {
public:
    /// Copies of a model on both sides of the road.
    struct Row {
        AssetRef<ModelAsset> model;
        float spacing = 10;        // metres along the road
        float from = 15, to = 60;  // metres beside it
        float begin = 0, end = 1;  // the part of the road where it stands, in shares of a lap
        float smallest = 1, largest = 1;
        bool onRoad = false;  // stands straight on its edge, and looks along it
        FIELDS(model, spacing, from, to, begin, end, smallest, largest, onRoad)
    };
    Ref<SplinePath> path;
    float hills = 16;              // metres above and below the road
    std::vector<Material> fields;  // the land is a patchwork of them
    std::vector<Row> rows;
    FIELDS(path, hills, fields, rows)

private:
    void OnCreated() override;
    void Shape();
    void ShowLand();
    void Plant(const Row& row);
    void Show(const char* name, glm::vec3 at, std::shared_ptr<const Mesh> mesh,
              const std::vector<Material>& materials);

    struct Place {
        float height = 0;
        float distance = 0;  // to the road
    };
    Place At(float x, float z) const;

    // A grid of heights.
    std::vector<Place> places;
    glm::vec2 corner{0};
    int width = 0, depth = 0;
};
