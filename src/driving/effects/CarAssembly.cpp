#include "driving/effects/CarAssembly.h"

#include <algorithm>

#include "driving/effects/WheelRotator.h"
#include "platform/data/Registry.h"
#include "platform/math/Angles.h"

REGISTER(CarAssembly)

namespace {
/// What lies across the car, once on each side: a tyre, then its rim.
bool IsWheel(const Shape& shape) {
    return shape.kind == ShapeKind::Cylinder && shape.mirrored && shape.turn == glm::vec3(0, 0, 90);
}

/// A mesh for who is near, and a simpler one.
struct Meshes {
    std::shared_ptr<Mesh> near = std::make_shared<Mesh>(), far = std::make_shared<Mesh>();
    void Add(const Shape& shape) const {
        near->Add(shape);
        far->Add(shape.Simple());
    }
};

/// A plain rim looks the same however it turns.
void AddGaps(const Meshes& mesh, const Shape& rim, int slot) {
    constexpr int count = 5;
    const float across = rim.size.x;
    for (int i = 0; i < count; i++) {
        const float angle = 360.0f * static_cast<float>(i) / count;
        const glm::vec3 out = RotationFrom({angle, 0, 0}) * glm::vec3(0, 0.3f * across, 0);
        mesh.Add({.size = {rim.size.y + 0.012f, 0.24f * across, 0.2f * across},
                  .at = out,
                  .turn = {angle, 0, 0},
                  .top = {1, 1.5f},
                  .slot = slot});
    }
}
}  // namespace

void CarAssembly::OnCreated() {
    std::vector<Shape> front, rear;
    const Meshes bodyMesh;
    OrderedMap<std::string, Meshes> partMeshes;
    for (const Shape& shape : model->shapes) {
        if (IsWheel(shape)) {
            (shape.at.z > 0 ? front : rear).push_back(shape);
        } else if (parts.Contains(shape.part)) {
            partMeshes[shape.part].Add(shape);
        } else {
            bodyMesh.Add(shape);
        }
    }
    body->model = model;
    body->SetMesh(bodyMesh.near, bodyMesh.far);
    for (auto& [name, mesh] : partMeshes) {
        ModelView& view = *parts.Get(name);
        view.model = model;
        view.SetMesh(mesh.near, mesh.far);
    }
    BuildWheels(front, 0);
    BuildWheels(rear, 2);
    PlaceLights();
}

void CarAssembly::PlaceLights() const {
    constexpr int tailLight = 5;  // the material that all models have for it
    const auto light = std::ranges::find(model->shapes, tailLight, &Shape::slot);
    if (light == model->shapes.end()) return;
    glm::vec3 at = light->at;
    at.z -= light->size.z;
    if (tailLightRight) tailLightRight->transform.SetLocalPosition(at);
    at.x *= -1;
    if (tailLightLeft) tailLightLeft->transform.SetLocalPosition(at);
}

void CarAssembly::BuildWheels(const std::vector<Shape>& shapes, size_t first) const {
    if (shapes.empty() || wheels.size() < first + 2) return;
    const glm::vec3 middle = shapes[0].at;
    std::vector<Material> materials = model->materials;
    materials.push_back({.colour = gapColour});
    const Meshes mesh;
    for (Shape shape : shapes) {
        shape.at -= middle;
        shape.mirrored = false;
        mesh.Add(shape);
    }
    AddGaps(mesh, shapes.back(), static_cast<int>(materials.size()) - 1);

    for (const size_t side : {0, 1}) {
        SceneObject& place = *wheels[first + side];
        place.transform.SetLocalPosition({side ? middle.x : -middle.x, 0, middle.z});
        const Ref wheel(place.GetComponentInChildren<WheelRotator>(true));
        wheel->Place().SetLocalPosition({0, middle.y, 0});
        wheel->wheelSize = shapes[0].size.x;
        const Ref view(wheel->GetComponent<ModelView>());
        view->materials = materials;
        view->SetMesh(mesh.near, mesh.far);
    }
}
