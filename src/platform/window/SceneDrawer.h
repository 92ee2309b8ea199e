#pragma once
#include <filament/Engine.h>
#include <utils/Entity.h>

#include <memory>
#include <unordered_map>
#include <vector>

#include "platform/drawing/Picture.h"
#include "platform/window/FullScreen.h"
#include "platform/window/SoftDrawer.h"

/// Shows a `Picture` in a Filament view. Nothing has an identity from frame to frame: the n-th model takes
/// the n-th renderable, which is touched only where it differs from what it showed before.
///
/// Filament's z runs backward and ours forward, so everything is mirrored on its way in.
class SceneDrawer {
public:
    SceneDrawer(filament::Engine& engine, filament::View& view);
    ~SceneDrawer();

    void Show(Picture& picture, float aspect);

private:
    struct GpuMesh {
        filament::VertexBuffer* vertices;
        filament::IndexBuffer* indices;
        uint32_t indexCount;
        unsigned lastFrame;
    };
    struct Place {
        utils::Entity entity;
        filament::MaterialInstance* solid = nullptr;
        filament::MaterialInstance* glass = nullptr;
        uint64_t mesh = 0;
        std::vector<Material> materials;
        bool seeThrough = false;
        bool castsShadow = true;
        bool shown = false;
    };

    const GpuMesh& Upload(const Mesh& mesh);
    void ForgetUnusedMeshes();
    void ShowModel(Place& place, const Model& model);
    void Paint(Place& place, std::span<const Material> materials);
    void ShowEnvironment(const Environment& environment);
    void ShowCamera(const Camera& camera, float aspect);

    filament::Engine& engine;
    filament::View& view;
    filament::Scene* scene;
    FullScreen sky;
    SoftDrawer soft;
    filament::Material *solid, *glass;
    filament::IndirectLight* ambient = nullptr;
    utils::Entity sunEntity, cameraEntity;
    std::vector<Place> places;
    std::unordered_map<uint64_t, GpuMesh> meshes;
    Environment shown;
    glm::vec3 cameraPosition{0};
    unsigned frame = 0;
};
