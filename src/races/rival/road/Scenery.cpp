#include "races/rival/road/Scenery.h"

#include <glm/gtc/matrix_transform.hpp>

#include "platform/data/Registry.h"
#include "platform/drawing/ModelView.h"
#include "platform/random/Random.h"

namespace RaceMechanics::Scripts::Roads {

REGISTER(SceneryRow)
REGISTER(SceneryStrip)

std::shared_ptr<const Mesh> SceneryPart::GetMesh() const {
    if (!mesh) {
        auto built = std::make_shared<Mesh>();
        Build(*built);
        mesh = std::move(built);
    }
    return mesh;
}

void SceneryRow::Build(Mesh& mesh) const {
    Random random(std::hash<std::string>()(model->Key()));
    for (float z = 0; z < length; z += spacing) {
        const float along = isWild ? random.Range(0.0f, spacing) : spacing / 2;
        const float turned = isWild ? random.Range(0.0f, 360.0f) : turn;
        const glm::vec3 at(random.Range(from, to), 0, begin + z + along);
        const glm::mat4 place =
            glm::rotate(glm::translate(glm::mat4(1), at), glm::radians(turned), {0, 1, 0});
        mesh.Add(model->GetMesh(), glm::scale(place, glm::vec3(random.Range(smallest, largest))));
    }
}

void SceneryStrip::Build(Mesh& mesh) const {
    constexpr float step = 2;  // metres: the shortest dash
    std::vector<RoadFrame> frames;
    for (float z = 0; z <= length; z += step) frames.push_back({.position = {0, 0, begin + z}});
    mesh.AddRoad(frames, bands, false);
}

/// Shows what lies along a piece of road: the first part by a model view of its own, if it has one.
class Scenery final : public Component {
public:
    std::vector<AssetRef<SceneryPart>> parts;
    FIELDS(parts)

private:
    void OnCreated() override {
        auto* view = GetComponent<ModelView>();
        for (const auto& part : parts) {
            if (!view) view = &SceneObject::New("Part", &Object()).AddComponent<ModelView>();
            view->materials = part->Materials();
            view->castsShadow = false;  // so many would coarsen those of the cars
            view->SetMesh(part->GetMesh());
            view = nullptr;
        }
    }
};
REGISTER(Scenery)

}  // namespace RaceMechanics::Scripts::Roads
