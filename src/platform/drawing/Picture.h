#pragma once
#include <glm/mat4x4.hpp>
#include <span>
#include <vector>

#include "platform/drawing/Camera.h"
#include "platform/drawing/Environment.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Mesh.h"
#include "platform/drawing/SoftQuads.h"

/// One thing to draw in one frame. Mesh and materials belong to others and must outlive the frame's drawing.
struct Model {
    const Mesh* mesh = nullptr;
    std::span<const Material> materials;  ///< By the mesh's slots; a slot beyond the end takes the last.
    glm::mat4 transform{1};
    bool castsShadow = true;
    bool isScenery = false;
    int layer = 0;
};

/// Headlights.
struct Beam {
    glm::vec3 from{0};
    glm::vec3 forward{0, 0, 1};
    float strength = 0;
};

/// All that one frame shows of the scene. Filled anew for each frame; `Clear` keeps the memory.
struct Picture {
    Camera camera;
    std::vector<Camera> over;  ///< Draw what they see over it, one after another.
    Environment environment;
    Beam beam;
    std::vector<Model> models;
    SoftQuads soft;

    void Clear() {
        over.clear();
        beam = {};
        models.clear();
        soft.Clear();
    }
};
