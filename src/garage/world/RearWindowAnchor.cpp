#include <algorithm>
#include <array>
#include <cfloat>
#include <glm/geometric.hpp>

#include "platform/data/Registry.h"
#include "platform/drawing/ModelView.h"
#include "platform/objects/World.h"

/// Keeps its object on the lower edge of the rear window of a body of any shape, behind the driver's seat,
/// and as large as the window is high. Without a cabin, or where the window is too small or too flat to look
/// in, there is no such object.
class RearWindowAnchor final : public Component {
public:
    Ref<ModelView> body;
    int glass = 1;       // the material that all models have for it
    float aside = 0.3f;  // metres to the left
    FIELDS(body, glass, aside)

private:
    struct Pane {
        std::array<glm::vec3, 3> corners;
        glm::vec3 middle, out;
        float area;
    };

    void OnStarted() override {
        const std::vector<Pane> panes = Panes(*Ref(body->GetMesh()));
        if (panes.empty()) return World::Destroy(&Object());
        const auto cabin = std::ranges::minmax(panes, {}, [](const Pane& pane) { return pane.middle.z; });
        if (cabin.max.middle.z - cabin.min.middle.z < shortestCabin) return World::Destroy(&Object());

        // The largest that looks back, with those beside it in the same plane.
        const Pane& window = *std::ranges::max_element(
            panes, {}, [](const Pane& pane) { return pane.out.z < -steep ? pane.area : 0; });
        const glm::vec3 up = glm::normalize(glm::vec3(0, 1, 0) - window.out * window.out.y);
        glm::vec3 middle{0};
        float area = 0, lowest = FLT_MAX, highest = -FLT_MAX;
        for (const Pane& pane : panes) {
            if (glm::dot(pane.out, window.out) < 0.999f) continue;
            middle += pane.middle * pane.area;
            area += pane.area;
            for (const glm::vec3 corner : pane.corners) {
                lowest = std::min(lowest, glm::dot(corner, up));
                highest = std::max(highest, glm::dot(corner, up));
            }
        }
        if (window.out.z > -steep || area < smallest) return World::Destroy(&Object());
        middle /= area;
        Place().SetLocalPosition(middle + up * (lowest - glm::dot(middle, up)) - glm::vec3(aside, 0, 0));
        Place().SetLocalScale(std::min(highest - lowest, largest));
        const Transform& car = body->Place();
        Place().LookAt(Place().Position() - car.Rotation() * window.out, car.Up());
    }

    std::vector<Pane> Panes(const Mesh& mesh) const {
        std::vector<Pane> panes;
        const auto vertices = mesh.Vertices();
        const auto indices = mesh.Indices();
        for (size_t i = 0; i + 2 < indices.size(); i += 3) {
            if (vertices[indices[i]].slot != glass) continue;
            const glm::vec3 a = vertices[indices[i]].position, b = vertices[indices[i + 1]].position,
                            c = vertices[indices[i + 2]].position;
            const glm::vec3 out = glm::cross(b - a, c - a);
            const float size = glm::length(out);
            if (size > 0) panes.push_back({{a, b, c}, (a + b + c) / 3.0f, out / size, size / 2});
        }
        return panes;
    }

    static constexpr float shortestCabin = 0.8f;  // metres
    static constexpr float steep = 0.5f;
    static constexpr float smallest = 0.25f;  // square metres
    static constexpr float largest = 0.5f;
};
REGISTER(RearWindowAnchor)
