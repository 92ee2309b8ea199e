#include "driving/environment/Landscape.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "core/data/looks/EnvironmentSettingsSO.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"

REGISTER(Landscape)

namespace {
constexpr float cell = 10;      // metres from one height to the next
constexpr float margin = 260;   // of land around the road; fog hides what is farther
constexpr float shoulder = 16;  // metres beside the road where the land keeps below it
constexpr float valley = 100;   // metres beside the road where hills have their own height
constexpr int block = 16;       // cells of one mesh, so that only what is seen is drawn
constexpr float stretch = 100;  // metres of road along which all that stands is one mesh

/// From -1 to 1, gently.
float Hill(float x, float z) {
    return 0.55f * std::sin(x / 71 + 1.3f) * std::cos(z / 83) + 0.3f * std::sin(x / 37 - z / 49) +
           0.15f * std::cos(x / 23 + z / 19);
}
}  // namespace

Task<> Landscape::Grow() {
    const auto* light = environmentSettings->GetLightningSettings();
    const glm::vec3 sun = light ? light->environment.sunDirection : Environment().sunDirection;
    // An evening's shadows would reach over the next hill.
    shadowStep = glm::vec3(sun.x, 0, sun.z) / std::max(-sun.y, 0.7f * glm::length(glm::vec2(sun.x, sun.z)));
    co_await NextFrame();
    Shape();
    ShowLand();
    co_await NextFrame();
    for (float from = 0; from < path->spline.Length(); from += stretch)
        groves.push_back({path->spline.At(from + stretch / 2).position, SceneryMesh(fields)});
    for (size_t i = 0; i < rows.size(); i++) {
        constexpr size_t rowsOfFrame = 4;
        if (i % rowsOfFrame == rowsOfFrame - 1) co_await NextFrame();
        Plant(rows[i]);
    }
    for (Grove& grove : groves) grove.mesh.ShowOnlyBy(New("Grove", grove.middle));
    groves.clear();
}

void Landscape::Shape() {
    const std::vector<SplineFrame> frames = path->spline.Frames(cell);
    glm::vec3 min = frames[0].position, max = min;
    float middle = 0;  // height of the whole road
    for (const SplineFrame& frame : frames) {
        middle += frame.position.y / static_cast<float>(frames.size());
        min = glm::min(min, frame.position);
        max = glm::max(max, frame.position);
    }
    corner = glm::vec2(min.x, min.z) - margin;
    width = static_cast<int>((max.x - min.x + 2 * margin) / cell) + 1;
    depth = static_cast<int>((max.z - min.z + 2 * margin) / cell) + 1;
    places.assign(static_cast<size_t>(width) * depth, {0, margin});

    // The height of the road nearby: where two stretches are near, between them.
    std::vector<float> weights(places.size());
    const int reach = static_cast<int>(valley / cell);
    for (const SplineFrame& frame : frames) {
        const int column = static_cast<int>((frame.position.x - corner.x) / cell);
        const int line = static_cast<int>((frame.position.z - corner.y) / cell);
        for (int z = line - reach; z <= line + reach; z++) {
            for (int x = column - reach; x <= column + reach; x++) {
                const size_t i = static_cast<size_t>(z) * width + x;
                const glm::vec2 point = corner + cell * glm::vec2(x, z);
                const float distance = glm::distance(point, {frame.position.x, frame.position.z});
                const float weight = 1 / (1 + std::pow(distance, 4.0f));
                weights[i] += weight;
                places[i].height += weight * frame.position.y;
                places[i].distance = std::min(places[i].distance, distance);
            }
        }
    }
    for (size_t i = 0; i < places.size(); i++) {
        const glm::vec2 point = corner + cell * glm::vec2(i % width, i / width);
        const float road = weights[i] > 0 ? places[i].height / weights[i] : 0;
        const float share = glm::smoothstep(shoulder, valley, places[i].distance);
        places[i].height = glm::mix(road - 1.2f, middle + hills * (Hill(point.x, point.y) + 0.4f), share);
    }
}

Landscape::Place Landscape::At(float x, float z) const {
    const glm::vec2 at =
        glm::clamp((glm::vec2(x, z) - corner) / cell, {0, 0}, {width - 1.01f, depth - 1.01f});
    const glm::vec2 share = glm::fract(at);
    const Place* from = &places[static_cast<size_t>(at.y) * width + static_cast<size_t>(at.x)];
    const auto mixed = [&](float Place::*value) {
        return glm::mix(glm::mix(from[0].*value, from[1].*value, share.x),
                        glm::mix(from[width].*value, from[width + 1].*value, share.x), share.y);
    };
    return {mixed(&Place::height), mixed(&Place::distance)};
}

glm::quat Landscape::LeaningAt(glm::vec3 at, glm::vec3 forward) const {
    const glm::vec3 along(0, At(at.x, at.z + cell).height - At(at.x, at.z - cell).height, 2 * cell);
    const glm::vec3 across(2 * cell, At(at.x + cell, at.z).height - At(at.x - cell, at.z).height, 0);
    const glm::vec3 up = glm::normalize(glm::cross(along, across));
    return glm::quatLookAtLH(glm::normalize(forward - up * glm::dot(forward, up)), up);
}

int Landscape::FieldAt(glm::vec3 at) const {
    const float patch =
        std::sin(at.x / 47 + 2 * std::sin(at.z / 90)) + std::sin(at.z / 39 + std::sin(at.x / 70));
    return static_cast<int>((patch + 2) / 4.01f * fields.size());
}

void Landscape::ShowLand() {
    const auto point = [&](int x, int z) {
        return glm::vec3(corner.x + cell * x, places[static_cast<size_t>(z) * width + x].height,
                         corner.y + cell * z);
    };
    for (int blockZ = 0; blockZ < depth - 1; blockZ += block) {
        for (int blockX = 0; blockX < width - 1; blockX += block) {
            auto mesh = std::make_shared<Mesh>();
            for (int z = blockZ; z < std::min(blockZ + block, depth - 1); z++) {
                for (int x = blockX; x < std::min(blockX + block, width - 1); x++) {
                    const glm::vec3 a = point(x, z), b = point(x + 1, z), c = point(x, z + 1),
                                    d = point(x + 1, z + 1);
                    mesh->AddTriangle(a, c, b, FieldAt(a));
                    mesh->AddTriangle(b, c, d, FieldAt(d));
                }
            }
            ModelView& view = New("Land", {});
            view.materials = fields;
            view.isScenery = true;
            mesh->FinishForLooks();
            view.SetMesh(std::move(mesh));
        }
    }
}

namespace {
/// The points of a mesh that lie outermost: enough for the outline of its shadow.
std::vector<glm::vec3> CornersOf(const Mesh& mesh) {
    std::vector<glm::vec3> corners;
    for (const float up : {-0.4f, 0.3f, 1.2f}) {
        for (int i = 0; i < 8; i++) {
            const float angle = glm::radians(45.0f * static_cast<float>(i));
            const glm::vec3 way(std::cos(angle), up, std::sin(angle));
            const auto outermost = std::ranges::max_element(
                mesh.Vertices(), {},
                [&](const Mesh::Vertex& vertex) { return glm::dot(vertex.position, way); });
            corners.push_back(outermost->position);
        }
    }
    return corners;
}

/// The outline around points, seen from above, against the clock.
std::vector<glm::vec2> Outline(std::vector<glm::vec2> points) {
    std::ranges::sort(points, [](glm::vec2 a, glm::vec2 b) { return a.x != b.x ? a.x < b.x : a.y < b.y; });
    std::vector<glm::vec2> outline;
    for (const bool back : {false, true}) {
        const size_t start = outline.size();
        for (const glm::vec2 point : points) {
            while (outline.size() >= start + 2) {
                const glm::vec2 last = outline.back(), side = last - outline[outline.size() - 2];
                const glm::vec2 next = point - last;
                if (side.x * next.y - side.y * next.x > 0) break;
                outline.pop_back();
            }
            outline.push_back(point);
        }
        outline.pop_back();
        if (!back) std::ranges::reverse(points);
    }
    return outline;
}
}  // namespace

void Landscape::AddShadow(Grove& grove, std::span<const glm::vec3> corners, const glm::mat4& stand) const {
    constexpr float overLand = 0.07f;  // metres
    std::vector<glm::vec2> points;
    glm::vec2 middle(0);
    for (const glm::vec3 corner : corners) {
        const glm::vec3 at = glm::vec3(stand * glm::vec4(corner, 1));
        const glm::vec3 thrown = at + shadowStep * std::max(at.y - stand[3].y, 0.0f);
        points.emplace_back(thrown.x, thrown.z);
        middle += points.back() / static_cast<float>(corners.size());
    }
    const auto onLand = [&](glm::vec2 at) {
        const glm::vec2 place = at + glm::vec2(grove.middle.x, grove.middle.z);
        return glm::vec3(at.x, At(place.x, place.y).height + overLand - grove.middle.y, at.y);
    };
    const std::vector<glm::vec2> outline = Outline(std::move(points));
    const glm::vec3 centre = onLand(middle);
    for (size_t i = 0; i < outline.size(); i++) {
        const glm::vec3 a = onLand(outline[i]), b = onLand(outline[(i + 1) % outline.size()]);
        grove.mesh.AddTriangle(centre, b, a, FieldAt(centre + grove.middle), false);
    }
}

void Landscape::ShadeRoad(float distance, float length) {
    constexpr float height = 6.6f, edge = 8, overRoad = 0.03f;  // metres
    const SplineFrame below = path->spline.At(distance);
    std::vector<RoadFrame> frames;
    const float middle = distance + height * glm::dot(shadowStep, below.forward);
    for (const float share : {-0.5f, -0.25f, 0.0f, 0.25f, 0.5f}) {
        const SplineFrame frame = path->spline.At(middle + share * length);
        frames.push_back({frame.position - below.position, frame.forward, frame.up});
    }
    const RoadBand band{.from = -edge, .to = edge, .fromHeight = overRoad, .toHeight = overRoad};
    auto mesh = std::make_shared<Mesh>();
    mesh->AddRoad(frames, std::span(&band, 1), false);
    ModelView& view = New("Shade", below.position);
    view.materials = {{.colour = {0.04f, 0.06f, 0.1f, 0.5f}, .roughness = 1}};
    view.castsShadow = false;
    view.SetMesh(std::move(mesh));
}

void Landscape::Plant(const Row& row) {
    if (row.model->GetMesh().Vertices().empty()) return;
    Random random(std::hash<std::string>()(row.model->Key()));
    const std::vector<glm::vec3> corners = CornersOf(row.model->GetMesh());
    const auto length = static_cast<float>(path->spline.Length());
    const int count = static_cast<int>(length / std::max(1.0f, row.spacing));
    const auto end = static_cast<int>(std::ceil(row.end * count));
    for (int i = static_cast<int>(std::ceil(row.begin * count)); i < end; i++) {
        const float distance = length * static_cast<float>(i) / static_cast<float>(count);
        const SplineFrame frame = path->spline.At(distance);
        if (row.onRoad && !TakeYard(frame.position, row.free)) continue;
        if (row.roof > 0) {
            constexpr float reach = 35;  // metres beside the road, where its ramps end
            ShadeRoad(distance, row.roof);
            for (float beside = -reach; beside <= reach; beside += std::max(1.0f, row.roof))
                yards.push_back({frame.Beside(beside), row.roof});
        }
        const float last = static_cast<float>(groves.size() - 1);
        Grove& grove = groves[static_cast<size_t>(std::clamp(distance / stretch, 0.0f, last))];
        for (const float side : {-1.0f, 1.0f}) {
            glm::vec3 at = frame.Beside(side * random.Range(row.from, row.to));
            glm::quat turn = frame.Rotation() * glm::angleAxis(side < 0 ? 3.1416f : 0, glm::vec3(0, 1, 0));
            if (!row.onRoad) {
                at += frame.forward * random.Range(0.0f, row.spacing);
                const Place place = At(at.x, at.z);
                if (place.distance < row.from - cell) continue;  // another stretch of the road is near
                at.y = place.height;
                turn = glm::angleAxis(random.Range(0.0f, 6.28f), glm::vec3(0, 1, 0));
                if (row.leans) turn = LeaningAt(at, turn * glm::vec3(0, 0, 1));
            }
            const glm::mat4 stand = glm::translate(glm::mat4(1), at - grove.middle) * glm::mat4_cast(turn);
            const glm::mat4 sized = glm::scale(stand, glm::vec3(random.Range(row.smallest, row.largest)));
            if (!row.onRoad && !TakeYard(at, row.free)) continue;
            grove.mesh.Add(*row.model, sized);
            if (!row.onRoad) AddShadow(grove, corners, sized);
        }
    }
}

bool Landscape::TakeYard(glm::vec3 at, float radius) {
    const auto holds = [at](const Yard& yard) { return glm::distance(yard.middle, at) < yard.radius; };
    if (std::ranges::any_of(yards, holds)) return false;
    if (radius > 0) yards.push_back({at, radius});
    return true;
}

ModelView& Landscape::New(const char* name, glm::vec3 at) {
    SceneObject& object = SceneObject::New(name, &Object());
    object.transform.SetLocalPosition(at);
    return object.AddComponent<ModelView>();
}
