#pragma once
#include <filament/Engine.h>
#include <filament/LightManager.h>
#include <filament/Viewport.h>
#include <utils/Entity.h>

#include <memory>
#include <unordered_map>
#include <vector>

#include "platform/drawing/Picture.h"
#include "platform/window/FullScreen.h"
#include "platform/window/SoftDrawer.h"

struct ShaderVariant;

/// Shows a `Picture` in a Filament view. Nothing has an identity from frame to frame: the n-th model takes
/// the n-th renderable, which is touched only where it differs from what it showed before.
///
/// Filament's z runs backward and ours forward, so everything is mirrored on its way in.
class SceneDrawer {
public:
    SceneDrawer(filament::Engine& engine, AtlasTexture& glyphs);
    ~SceneDrawer();

    void Show(Picture& picture, float aspect);
    /// Sends some of what the picture needs to the graphics card, before anybody sees it. Answers whether
    /// there was anything.
    bool SendAhead(const Picture& picture);
    /// Draws something with it into a corner of the target.
    void WarmUp(const ShaderVariant& variant, filament::Renderer& renderer);
    void SetTarget(filament::RenderTarget* target, const filament::Viewport& size);
    void Render(filament::Renderer& renderer);

private:
    enum Look { Solid, Glass, Scenery };  // a material each
    static constexpr int looks = 3;
    struct GpuMesh {
        filament::VertexBuffer* vertices;
        filament::IndexBuffer* indices;
        uint32_t indexCount;
        unsigned lastFrame;
        std::weak_ptr<const void> keeper;  // while it lives, this is the only copy
    };
    struct Place {
        utils::Entity entity;
        filament::MaterialInstance* values[looks] = {};  // of each look that it has had
        int look = -1;
        uint64_t mesh = 0;
        std::vector<Material> materials;
        bool isScenery = false;
        bool castsShadow = true;
        uint8_t seenBy = 1;  // a bit for each camera
        bool shown = false;
    };

    const GpuMesh& Upload(const Mesh& mesh);
    void ForgetUnusedMeshes();
    void ShowModel(Place& place, const Model& model);
    /// Lets those cameras see it that see its layer.
    void ShowTo(Place& place, const Picture& picture, int layer);
    void Paint(Place& place, const Model& model);
    void Destroy(Place& place);
    void ShowBeam(const Beam& beam);
    void ShowEnvironment(const Environment& environment);
    void FollowQuality();
    /// What a camera sees: the first is the scene, the others are drawn over it.
    struct Sight {
        filament::View* view;
        utils::Entity camera;
    };
    void AddSight();
    void ShowCamera(const Sight& sight, const Camera& camera, float aspect);

    filament::Engine& engine;
    filament::Scene* scene;
    FullScreen sky;
    SoftDrawer soft;
    filament::Material* materials[looks];
    filament::IndirectLight* ambient = nullptr;
    utils::Entity sunEntity;
    filament::LightManager::ShadowOptions shadows;
    std::vector<Sight> sights;
    size_t sightCount = 1;  // in this picture
    filament::RenderTarget* target = nullptr;
    filament::Viewport targetSize;
    std::vector<Place> places;
    std::unordered_map<uint64_t, GpuMesh> meshes;
    Environment shown;
    bool shownSoftly = false;  // its shadows
    glm::vec3 cameraPosition{0};
    unsigned frame = 0;
};
