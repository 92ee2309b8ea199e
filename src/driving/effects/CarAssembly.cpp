/*
 * Sorts the shapes of the model into front wheels, rear wheels, parts that come off and the rest,
 * and gives each group a near and a far mesh. Body and parts get theirs at once. A wheel pair is
 * built once around its own centre, set down on the left and the right, and kept in `wheelViews`,
 * from which `ShowOwnRims` picks the whole wheel or the bare tyre.
 */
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

std::shared_ptr<const Mesh> MeshOf(const std::vector<Shape>& shapes) {
    auto mesh = std::make_shared<Mesh>();
    for (const Shape& shape : shapes) mesh->Add(shape);
    mesh->DropHidden(shapes);
    return mesh;
}

/// A plain rim looks the same however it turns.
void AddGaps(std::vector<Shape>& shapes, const Shape& rim, int slot) {
    // The five gaps stand at 0, 72, 144, 216 and 288 degrees around the origin, so the wheel has
    // to be centred there first. On a rim 0.6 across, each lies 0.18 from the middle. They are
    // 0.012 wider than the rim, so they show on both faces.
    constexpr int count = 5;
    const float across = rim.size.x;
    for (int i = 0; i < count; i++) {
        const float angle = 360.0f * static_cast<float>(i) / count;
        const glm::vec3 out = RotationFrom({angle, 0, 0}) * glm::vec3(0, 0.3f * across, 0);
        shapes.push_back({.size = {rim.size.y + 0.012f, 0.24f * across, 0.2f * across},
                          .at = out,
                          .turn = {angle, 0, 0},
                          .top = {1, 1.5f},
                          .slot = slot});
    }
}
}  // namespace

// `near` is made from the full shapes before the loop overwrites them with their simple forms for
// `far`.
CarAssembly::Look::Look(std::vector<Shape> shapes) : near(MeshOf(shapes)) {
    for (Shape& shape : shapes) shape = shape.Simple();
    far = MeshOf(shapes);
}

void CarAssembly::OnCreated() {
    std::vector<Shape> front, rear, rest;
    OrderedMap<std::string, std::vector<Shape>> shapesOfParts;
    for (const Shape& shape : model->shapes) {
        // This test comes first: a wheel goes to its axle even if its part is listed in `parts`.
        if (IsWheel(shape)) {
            (shape.at.z > 0 ? front : rear).push_back(shape);
        } else if (parts.Contains(shape.part)) {
            shapesOfParts[shape.part].push_back(shape);
        } else {
            rest.push_back(shape);
        }
    }
    body->model = model;
    Look(rest).ShowOn(*body);
    for (const auto& [name, shapes] : shapesOfParts) {
        ModelView& view = *parts.Get(name);
        view.model = model;
        Look(shapes).ShowOn(view);
    }
    // The second argument is the first index in `wheels`: 0 and 1 are the front pair, 2 and 3 the
    // rear pair.
    BuildWheels(front, 0);
    BuildWheels(rear, 2);
    // `BuildWheels` only stores the looks; without this call the wheels would have no mesh yet.
    ShowOwnRims(true);
    PlaceLights();
}

void CarAssembly::PlaceLights() const {
    constexpr int tailLight = 5;  // the material that all models have for it
    const auto light = std::ranges::find(model->shapes, tailLight, &Shape::slot);
    if (light == model->shapes.end()) return;
    glm::vec3 at = light->at;
    // The front is at positive z, so this moves the light backwards: a shape at -2 that is 0.1
    // deep gives -2.1.
    at.z -= light->size.z;
    if (tailLightRight) tailLightRight->transform.SetLocalPosition(at);
    at.x *= -1;
    if (tailLightLeft) tailLightLeft->transform.SetLocalPosition(at);
}

void CarAssembly::BuildWheels(std::vector<Shape> shapes, size_t first) {
    if (shapes.empty() || wheels.size() < first + 2) return;
    // Relies on the order of the model, which the sorting keeps: the tyre is first and the rim
    // last.
    const glm::vec3 middle = shapes[0].at;
    std::vector<Material> materials = model->materials;
    materials.push_back({.colour = gapColour});
    for (Shape& shape : shapes) {
        // Centred on the tyre, the mesh turns about its own axle. It is no longer mirrored, as
        // each side gets its own object.
        shape.at -= middle;
        shape.mirrored = false;
    }
    // A copy, since `AddGaps` appends to the same vector and could leave a reference into it
    // dangling.
    const Shape rim = shapes.back();
    const Look tyre({shapes[0]});
    // The gap colour was added last, so with six materials in the model its slot is 6.
    AddGaps(shapes, rim, static_cast<int>(materials.size()) - 1);
    const Look whole(shapes);

    for (const size_t side : {0, 1}) {
        SceneObject& place = *wheels[first + side];
        // The place stays on the ground; the height of the axle goes to the turning part inside
        // it.
        place.transform.SetLocalPosition({side ? middle.x : -middle.x, 0, middle.z});
        const Ref wheel(place.GetComponentInChildren<WheelRotator>(true));
        wheel->Place().SetLocalPosition({0, middle.y, 0});
        wheel->wheelSize = shapes[0].size.x;
        const Ref view(wheel->GetComponent<ModelView>());
        view->materials = materials;
        wheelViews.push_back({view, whole, tyre});
    }
}

void CarAssembly::ShowOwnRims(bool areSeen) const {
    for (const auto& [view, whole, tyre] : wheelViews) (areSeen ? whole : tyre).ShowOn(*view);
}
