/*
 * Builds the mesh of a straight piece of land or road and shows it on a view. Build lays the bands
 * along evenly spaced frames, then Plant adds the models of each row and their shade to the same
 * mesh. SceneryView picks one scenery by its place along the road and has it shown.
 */
#include "races/rival/road/Scenery.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include "platform/data/Registry.h"
#include "platform/random/Random.h"

namespace RaceMechanics::Scripts::Roads {

REGISTER(Scenery)

void Scenery::ShowBy(ModelView& view) const {
    // Built at the first showing and then kept, so later changes to the fields don't appear.
    if (!mesh) mesh = Build();
    mesh->ShowBy(view);
}

SceneryMesh Scenery::Build() const {
    constexpr float step = 2;  // metres: the shortest dash
    std::vector<RoadFrame> frames;
    // The end counts too: a length of 210 gives 106 frames, the last one at 210.
    for (float z = 0; z <= length; z += step) frames.push_back({.position = {0, 0, begin + z}});
    SceneryMesh built(materials);
    if (!bands.empty()) built.AddRoad(frames, bands, false);
    for (const Row& row : rows) Plant(row, built);
    return built;
}

void Scenery::Plant(const Row& row, SceneryMesh& whole) const {
    constexpr int corners = 9;
    constexpr float overLand = 0.04f;  // metres
    // The seed comes from the model's key, so a row is planted the same way however often it is
    // built in one run.
    Random random(std::hash<std::string>()(row.model->Key()));
    // The spacing must be above 0, or this never ends. A tame row over the whole 210 metres, with
    // a spacing of 10, gets 21 copies, at 5, 15 and so on up to 205.
    for (float z = row.begin * length; z < row.end * length; z += row.spacing) {
        const float along = row.isWild ? random.Range(0.0f, row.spacing) : row.spacing / 2;
        const float turn = glm::radians(row.isWild ? random.Range(0.0f, 360.0f) : row.turn);
        const float aside = random.Value(), size = random.Range(row.smallest, row.largest);
        // One share serves both side and height, so a copy stands on the slope: halfway from 10 to
        // 20 metres, with land rising from 0 to 2, it is at 15 and 1 high.
        const glm::vec3 at(glm::mix(row.from, row.to, aside), glm::mix(row.fromHeight, row.toHeight, aside),
                           begin + z + along);
        const glm::mat4 place = glm::rotate(glm::translate(glm::mat4(1), at), turn, {0, 1, 0});
        whole.Add(*row.model, glm::scale(place, glm::vec3(size)));
        if (row.shade <= 0) continue;
        const auto edge = [&](int corner) {
            const float angle = 2 * glm::pi<float>() * static_cast<float>(corner) / corners;
            return at + glm::vec3(std::cos(angle) * row.shade * size, overLand,
                                  std::sin(angle) * row.shade * size);
        };
        // Nine triangles of 40 degrees make the disc of shade. The last one asks for corner 9,
        // which falls on corner 0 and closes it.
        for (int corner = 0; corner < corners; corner++)
            whole.AddTriangle(at + glm::vec3(0, overLand, 0), edge(corner + 1), edge(corner), 0, false);
    }
}

/// Shows one of them, another from one piece of road to the next.
class SceneryView final : public Component {
public:
    std::vector<AssetRef<Scenery>> sceneries;
    FIELDS(sceneries)

private:
    void OnCreated() override {
        if (sceneries.empty()) return;
        // Whole lengths of 210 metres from the origin are counted: at z 420 that is 2, which among
        // three sceneries means the last.
        const auto piece = static_cast<size_t>(std::abs(Place().Position().z) / 210);
        sceneries.at(piece % sceneries.size())->ShowBy(Object().GetOrAddComponent<ModelView>());
    }
};
REGISTER(SceneryView)

}  // namespace RaceMechanics::Scripts::Roads
