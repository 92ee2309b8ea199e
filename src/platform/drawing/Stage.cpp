/*
 * Keeps a list of the enabled views of each kind and turns them into the picture of a frame. Views
 * enter and leave these lists as they are enabled and disabled, and the lists hold plain pointers
 * that own nothing. Fill picks the sky and the camera first, because the beam, the level of detail
 * and the soft quads all depend on where the camera is. Models go straight into the picture or
 * through their group, which shows them once all have been handed over.
 */
#include "platform/drawing/Stage.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "platform/data/Registry.h"
#include "platform/drawing/BeamView.h"
#include "platform/drawing/CameraView.h"
#include "platform/drawing/Fonts.h"
#include "platform/drawing/ModelGroup.h"
#include "platform/drawing/ModelView.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/RenderQuality.h"
#include "platform/drawing/SkyView.h"
#include "platform/drawing/SoftView.h"
#include "platform/input/Input.h"

REGISTER(ModelView)
REGISTER(CameraView)
REGISTER(SkyView)
REGISTER(BeamView)

namespace {
std::vector<ModelView*> models;
std::vector<ModelGroup*> groups;
std::vector<CameraView*> cameras;
std::vector<SkyView*> skies;
std::vector<BeamView*> beams;
std::vector<SoftView*> softs;
}  // namespace

void ModelView::OnEnabled() {
    models.push_back(this);
    // The search upwards is skipped while no group is enabled. A group that is enabled later
    // claims the views below it itself.
    group = groups.empty() ? nullptr : Object().GetComponentInParent<ModelGroup>();
}
void ModelView::OnDisabled() { std::erase(models, this); }
std::span<const Material> ModelView::Materials() const {
    if (!materials.empty() || !model) return materials;
    return model->materials;
}
Material& ModelView::OwnMaterial(size_t slot) {
    // Copies the model's materials on the first call, so that a change stays with this view. From
    // then on Materials answers with the copy. A slot beyond the end throws.
    if (materials.empty() && model) materials = model->materials;
    return materials.at(slot);
}
void ModelGroup::OnEnabled() {
    groups.push_back(this);
    for (ModelView* view : Object().GetComponentsInChildren<ModelView>(true)) view->group = this;
}
void ModelGroup::OnDisabled() {
    std::erase(groups, this);
    // Without this, Fill would go on handing models to a group that is no longer asked to show
    // them.
    for (ModelView* view : Object().GetComponentsInChildren<ModelView>(true)) view->group = nullptr;
}
void CameraView::OnEnabled() { cameras.push_back(this); }
void CameraView::OnDisabled() { std::erase(cameras, this); }
void SkyView::OnEnabled() { skies.push_back(this); }
void SkyView::OnDisabled() { std::erase(skies, this); }
const Environment& SkyView::Current() {
    static const Environment usual;
    // When the newest sky is disabled, the one enabled before it counts again.
    return skies.empty() ? usual : skies.back()->environment;
}
void BeamView::OnEnabled() { beams.push_back(this); }
void BeamView::OnDisabled() { std::erase(beams, this); }
void SoftView::OnEnabled() { softs.push_back(this); }
void SoftView::OnDisabled() { std::erase(softs, this); }

CameraView* CameraView::Current() {
    CameraView* best = nullptr;
    for (CameraView* camera : cameras) {
        // With equal priority the later one in the list wins, hence >= and not >.
        if (!camera->isOver && (!best || camera->priority >= best->priority)) best = camera;
    }
    return best;
}

Camera CameraView::AsCamera() const {
    constexpr float narrowest = 9.0f / 16;
    const glm::vec2 screen = Input::ScreenSize();
    // Keeps the width of the view from falling below that of a 9:16 screen, by opening the angle
    // on narrower ones. At 1080 x 2340 this is 1.22, so 60 degrees become about 70; at 1920 x 1080
    // it stays 1.
    const float more = std::max(narrowest * screen.y / screen.x, 1.0f);
    const float slope = std::tan(glm::radians(fieldOfView) / 2) * more;
    // No layers listed means all of them. The mask has 32 bits, so layer 33 shares bit 1 with
    // layer 1.
    uint32_t seen = layers.empty() ? UINT32_MAX : 0;
    for (const int layer : layers) seen |= 1u << (layer & 31);
    const Transform& place = Place();
    return {.position = place.Position(),
            .forward = place.Forward(),
            .up = place.Up(),
            .fieldOfView = glm::degrees(2 * std::atan(slope)),
            .orthographic = orthographic * more,
            .nearest = nearest,
            .farthest = farthest,
            .rush = rush,
            .car = car ? std::optional(car->transform.Position()) : std::nullopt,
            .layers = seen};
}

bool Stage::Fill(Picture& picture) {
    Fonts::MakeRoom();
    picture.Clear();
    // Set before the search for a camera, so the picture has its sky even when this returns false.
    picture.environment = SkyView::Current();
    if (!RenderQuality::Current().hasFog) picture.environment.fogDensity = 0;
    const CameraView* camera = CameraView::Current();
    if (!camera) return false;
    picture.camera = camera->AsCamera();
    // Puts the cameras laid over the picture in rising priority. The sort is stable, so equal ones
    // keep their order and Current still finds the same camera.
    if (!std::ranges::is_sorted(cameras, {}, &CameraView::priority))
        std::ranges::stable_sort(cameras, {}, &CameraView::priority);
    for (const CameraView* view : cameras) {
        if (view->isOver) picture.over.push_back(view->AsCamera());
    }
    const auto toCamera = [&](const BeamView* beam) {
        return glm::distance(beam->Place().Position(), picture.camera.position);
    };
    // A picture has room for one beam, so only the one nearest to the camera gets in.
    if (const auto nearest = std::ranges::min_element(beams, {}, toCamera); nearest != beams.end()) {
        const Transform& place = (*nearest)->Place();
        picture.beam = {place.Position(), place.Forward(), (*nearest)->strength};
    }
    const float detailDistance = std::min(RenderQuality::Current().detailDistance, camera->detailDistance);
    for (const ModelView* view : models) {
        const Mesh* mesh = view->GetMesh();
        if (!mesh) continue;
        const glm::mat4 place = view->Place().WorldMatrix();
        const glm::vec3 middle = place * glm::vec4((mesh->Min() + mesh->Max()) * 0.5f, 1);
        const float reach = glm::distance(mesh->Min(), mesh->Max()) / 2;
        // Half the diagonal of the mesh's box is taken off, so large things keep their detail for
        // longer. With a detail distance of 50 and a reach of 2, the far mesh starts beyond 52.
        const bool isFar = glm::distance(middle, picture.camera.position) - reach > detailDistance;
        const Model model{.mesh = isFar ? view->GetFarMesh() : mesh,
                          .materials = view->Materials(),
                          .transform = place,
                          .castsShadow = view->castsShadow && !view->isScenery,
                          .isScenery = view->isScenery,
                          .layer = view->Object().layer};
        view->group ? view->group->Add(model) : picture.models.push_back(model);
    }
    // Has to follow the loop above, which fills the groups.
    for (ModelGroup* group : groups) group->ShowIn(picture);
    // The soft views measure depth and turn their quads by this camera, so it is set before they
    // draw.
    picture.soft.SetCamera(picture.camera);
    for (SoftView* view : softs) view->Draw(picture.soft);
    ModelAsset::MakeNext();
    return true;
}
