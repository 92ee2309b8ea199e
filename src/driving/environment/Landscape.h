#pragma once
#include <span>
#include <vector>

#include "platform/drawing/ModelView.h"
#include "platform/drawing/SceneryMesh.h"
#include "platform/motion/SplinePath.h"
#include "platform/tasks/Task.h"

namespace Scriptables {
class EnvironmentSettingsSO;
}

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
        bool leans = false;   // as the land does: for what is wide and flat
        float free = 0;       // metres around it where nothing else stands that comes later
        float roof = 0;       // metres of the road that it covers and shades; what comes later keeps clear
        FIELDS(model, spacing, from, to, begin, end, smallest, largest, onRoad, leans, free, roof)
    };
    Ref<SplinePath> path;
    float hills = 16;              // metres above and below the road
    std::vector<Material> fields;  // the land is a patchwork of them
    std::vector<Row> rows;
    FIELDS(path, hills, fields, rows)

private:
    Inject<Scriptables::EnvironmentSettingsSO> environmentSettings{this};
    void OnCreated() override { Grow().Forget(); }
    /// Over some frames, while the road is still covered, so that the cover moves.
    Task<> Grow();
    void Shape();
    void ShowLand();
    void Plant(const Row& row);
    /// What stands along a stretch of the road, and its shadows on the land.
    struct Grove {
        glm::vec3 middle{0};
        SceneryMesh mesh;
    };
    /// Lays the shadow of something that stands there on the land.
    void AddShadow(Grove& grove, std::span<const glm::vec3> corners, const glm::mat4& stand) const;
    /// Darkens the road below a bridge.
    void ShadeRoad(float distance, float length);
    int FieldAt(glm::vec3 at) const;
    ModelView& New(const char* name, glm::vec3 at);

    struct Place {
        float height = 0;
        float distance = 0;  // to the road
    };
    Place At(float x, float z) const;
    /// Turned to that side, and as steep as the land is there.
    glm::quat LeaningAt(glm::vec3 at, glm::vec3 forward) const;

    std::vector<Grove> groves;  // while they are planted

    struct Yard {
        glm::vec3 middle{0};
        float radius = 0;
    };
    std::vector<Yard> yards;
    /// Unless the place lies in another's.
    bool TakeYard(glm::vec3 at, float radius);
    glm::vec3 shadowStep{0};  // how far a shadow moves for each metre of height

    // A grid of heights.
    std::vector<Place> places;
    glm::vec2 corner{0};
    int width = 0, depth = 0;
};
