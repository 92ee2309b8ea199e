#include <algorithm>
#include <array>
#include <cmath>
#include <glm/common.hpp>

#include "garage/dressing/CarMarkers.h"
#include "platform/data/Registry.h"
#include "platform/drawing/ModelView.h"
#include "platform/math/Angles.h"

namespace {
/// None while the model names no such part.
const Shape* Find(const ModelView& body, const std::string& part) {
    const auto& shapes = body.model->shapes;
    const auto shape = std::ranges::find(shapes, part, &Shape::part);
    return shape == shapes.end() ? nullptr : &*shape;
}
}  // namespace

/// Keeps its object on top of a body of any shape, in the middle of its width, or where the model has a part
/// for it. Such a part can be a shape without size.
class BodyAnchor final : public Component {
public:
    Ref<ModelView> body;
    std::string part;
    float along = 0.5f;   // from the tail, 0, to the nose, 1
    float over = 0;       // it clears what stands so far behind it, too: a tailgate
    bool onRoof = false;  // wherever the body has it
    FIELDS(body, part, along, over, onRoof)

private:
    void OnStarted() override {
        if (const Shape* place = Find(*body, part)) {
            Place().SetLocalPosition(place->at);
            return Place().SetLocalRotation(RotationFrom(place->turn));
        }
        const Mesh* mesh = body->GetMesh();
        if (!mesh) return;
        const auto at = [mesh](float share) { return glm::mix(mesh->Min().z, mesh->Max().z, share); };
        if (onRoof) along = MiddleOfRoof(*mesh, at);
        const float height = std::max(HeightAt(*mesh, at(along)), HeightAt(*mesh, at(along - over)));
        Place().SetLocalPosition({0, height, at(along)});
    }

    /// Of what is about as high as the body gets.
    template <class At>
    static float MiddleOfRoof(const Mesh& mesh, At at) {
        constexpr int steps = 40;
        constexpr float slope = 0.1f;  // metres
        std::array<float, steps> heights;
        for (int i = 0; i < steps; i++) heights[i] = HeightAt(mesh, at((i + 0.5f) / steps));
        const auto isRoof = [least = std::ranges::max(heights) - slope](float height) {
            return height >= least;
        };
        const auto first = std::ranges::find_if(heights, isRoof),
                   end = std::find_if_not(first, heights.end(), isRoof);
        return (static_cast<float>(first - heights.begin()) + static_cast<float>(end - heights.begin())) /
               (2 * steps);
    }

    /// Of the highest triangle there.
    static float HeightAt(const Mesh& mesh, float z) {
        float height = 0;
        const auto vertices = mesh.Vertices();
        const auto indices = mesh.Indices();
        for (size_t i = 0; i + 2 < indices.size(); i += 3) {
            const glm::vec3 a = vertices[indices[i]].position, b = vertices[indices[i + 1]].position,
                            c = vertices[indices[i + 2]].position;
            // How far the point lies toward b and c, seen from above.
            const glm::vec2 ab{b.x - a.x, b.z - a.z}, ac{c.x - a.x, c.z - a.z}, point{-a.x, z - a.z};
            const float area = ab.x * ac.y - ab.y * ac.x;
            if (std::abs(area) < 1e-6f) continue;
            const float toB = (point.x * ac.y - point.y * ac.x) / area;
            const float toC = (ab.x * point.y - ab.y * point.x) / area;
            if (toB < 0 || toC < 0 || toB + toC > 1) continue;
            height = std::max(height, a.y + toB * (b.y - a.y) + toC * (c.y - a.y));
        }
        return height;
    }
};
REGISTER(BodyAnchor)

/// Keeps its object where the model of a body has a part, on the side that looks back.
class PartAnchor final : public Component {
public:
    Ref<ModelView> body;
    std::string part;
    FIELDS(body, part)

private:
    void OnEnabled() override {
        const Shape* shape = Find(*body, part);
        Object().SetActive(shape);
        if (!shape) return;
        const glm::quat turn = RotationFrom(shape->turn);
        Place().SetLocalPosition(shape->at - turn * glm::vec3(0, 0, shape->size.z / 2));
        Place().SetLocalRotation(turn);
    }
};
REGISTER(PartAnchor)

/// Keeps its object below the end of a body, as far from the middle as it is.
class TailAnchor final : public Component {
public:
    Ref<ModelView> body;
    FIELDS(body)

private:
    void OnStarted() override {
        constexpr float end = 0.3f;  // metres
        const Mesh* mesh = body->GetMesh();
        if (!mesh) return;
        float lowest = mesh->Max().y;
        for (const Mesh::Vertex& vertex : mesh->Vertices())
            if (vertex.position.z < mesh->Min().z + end) lowest = std::min(lowest, vertex.position.y);
        Place().SetLocalPosition({Place().LocalPosition().x, lowest, mesh->Min().z});
    }
};
REGISTER(TailAnchor)

/// Keeps its object on the outer side of a wheel, as large as the wheel: 1 is the height of the tyre. A wheel
/// point below it tells where the wheel was built.
class WheelAnchor final : public Component {
    void OnCreated() override {
        const SceneObject& wheel = *Object().Parent();
        const Mesh* mesh = wheel.Need<ModelView>().GetMesh();
        if (!mesh) return;
        const glm::vec3 at = wheel.Parent()->transform.LocalPosition();
        const bool isLeft = at.x < 0;
        Place().SetLocalPosition({isLeft ? mesh->Min().x : mesh->Max().x, 0, 0});
        Place().SetLocalRotation(RotationFrom({0, isLeft ? 180.0f : 0.0f, 0}));
        Place().SetLocalScale({1, 2 * mesh->Max().y, 2 * mesh->Max().y});
        if (auto* point = Object().GetComponentInChildren<WheelPoint>()) {
            point->IsFrontWheel = at.z > 0;
            point->Place().SetLocalPosition({at.x, 0, 0});
        }
    }
};
REGISTER(WheelAnchor)
