/*
 * Makes the mesh of a cloth draped over a car. LieOver loads the car's template and gives the mesh
 * of its assembly to Cloth, whose constructor fills a grid of heights in two steps: triangles lift
 * the points beneath them, then the heights spread outwards as slopes. MakeMesh turns the finished
 * grid into triangles. The grid is gone after that, and only the mesh stays with the ModelView.
 */
#include "garage/world/CarCover.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <utility>

#include "core/data/looks/PlayerCarKeysHolder.h"
#include "driving/effects/CarAssembly.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"

REGISTER(CarCover)

namespace {

/// Heights above a rectangle of the ground.
class Cloth {
public:
    explicit Cloth(const Mesh& car)
        : corner(car.Min().x - margin, car.Min().z - margin),
          columns(CountOf(car.Max().x - car.Min().x)),
          rows(CountOf(car.Max().z - car.Min().z)),
          heights(columns * rows) {
        const auto vertices = car.Vertices();
        const auto indices = car.Indices();
        for (size_t i = 0; i + 2 < indices.size(); i += 3)
            LieOn(vertices[indices[i]].position, vertices[indices[i + 1]].position,
                  vertices[indices[i + 2]].position);
        Fall();
    }

    std::shared_ptr<Mesh> MakeMesh() const {
        auto mesh = std::make_shared<Mesh>();
        for (size_t row = 0; row + 1 < rows; row++) {
            // The distance from the nearer end of the car, below zero in the margin. Row 8 gives 8
            // * 0.13 - 0.3 = 0.74, so it is a strap; row 9 gives 0.87 and is cloth again.
            const float fromEnd = cell * static_cast<float>(std::min(row, rows - 2 - row)) - margin;
            const int slot = fromEnd > 0.7f && fromEnd < 0.7f + cell ? 1 : 0;  // a strap
            for (size_t column = 0; column + 1 < columns; column++) {
                const glm::vec3 a = At(column, row), b = At(column, row + 1), c = At(column + 1, row + 1),
                                d = At(column + 1, row);
                // Heights start at zero, so a cell with no raised corner is bare ground, and the
                // cloth ends there.
                if (std::max({a.y, b.y, c.y, d.y}) <= 0) continue;
                mesh->AddTriangle(a, b, c, slot);
                mesh->AddTriangle(a, c, d, slot);
            }
        }
        return mesh;
    }

private:
    static constexpr float cell = 0.13f, margin = 0.3f;  // metres
    static constexpr float steepest = 5;                 // metres down for each to the side

    // One of the two extra points makes up for the fraction cut off, the other closes the last
    // cell. 4 m give 4.6 / 0.13 = 35, so 37 points, which span 4.68 m.
    static size_t CountOf(float length) { return static_cast<size_t>((length + 2 * margin) / cell) + 2; }
    float& Height(size_t column, size_t row) { return heights[row * columns + column]; }
    glm::vec3 At(size_t column, size_t row) const {
        return {corner.x + cell * static_cast<float>(column), heights[row * columns + column],
                corner.y + cell * static_cast<float>(row)};
    }

    /// Rises to a triangle of the car wherever it is below.
    void LieOn(glm::vec3 a, glm::vec3 b, glm::vec3 c) {
        const auto place = [this](glm::vec3 p) { return (glm::vec2(p.x, p.z) - corner) / cell; };
        const glm::vec2 from = place(a), ab = place(b) - from, ac = place(c) - from;
        const float area = ab.x * ac.y - ab.y * ac.x;
        // Upright triangles cover no ground seen from above, and the divisions below would fail on
        // them.
        if (std::abs(area) < 1e-6f) return;
        const glm::vec2 low = glm::ceil(from + glm::min(glm::vec2(0), glm::min(ab, ac)));
        const glm::vec2 high = from + glm::max(glm::vec2(0), glm::max(ab, ac));
        for (float z = low.y; z <= high.y; z++) {
            for (float x = low.x; x <= high.x; x++) {
                const glm::vec2 way = glm::vec2(x, z) - from;
                // The weights of b and c at this point. The sign of the area cancels out, so the
                // winding of the triangle doesn't matter.
                const float toB = (way.x * ac.y - way.y * ac.x) / area;
                const float toC = (ab.x * way.y - ab.y * way.x) / area;
                if (toB < 0 || toC < 0 || toB + toC > 1) continue;
                float& height = Height(static_cast<size_t>(x), static_cast<size_t>(z));
                height = std::max(height, a.y + toB * (b.y - a.y) + toC * (c.y - a.y) + 0.03f);
            }
        }
    }

    /// Hangs from what it lies on, no steeper than cloth does.
    void Fall() {
        const auto hang = [this](size_t column, size_t row, int side) {
            float& height = Height(column, row);
            // A neighbour may be at most 5 * 0.13 = 0.65 m lower: a point at 1.3 m gives the next
            // one at least 0.65 and the one after that 0. For side -1 the unsigned subtraction
            // wraps round to the next index.
            height = std::max({height, Height(column - side, row) - steepest * cell,
                               Height(column, row - side) - steepest * cell});
        };
        // Takes from the lower neighbours in rising order, so that one sweep carries a height
        // right across; the second sweep does the same from the other side. Each leaves out the
        // edge that has no such neighbour.
        for (size_t row = 1; row < rows; row++)
            for (size_t column = 1; column < columns; column++) hang(column, row, 1);
        for (size_t row = rows - 1; row-- > 0;)
            for (size_t column = columns - 1; column-- > 0;) hang(column, row, -1);
    }

    glm::vec2 corner;
    size_t columns, rows;
    std::vector<float> heights;
};

}  // namespace

void CarCover::LieOver(CarType car) {
    // The same car again costs nothing. The first call gets past this, as an empty optional equals
    // no car.
    if (std::exchange(_car, car) == car) return;
    const auto body = Assets::Load<Template>(Generated::PlayerCarKeysHolder::GetPlayerCarKeys(car).File());
    const auto* assembly = body ? body->Root().GetComponentInChildren<CarAssembly>(true) : nullptr;
    if (assembly) Need<ModelView>().SetMesh(Cloth(assembly->model->GetMesh()).MakeMesh());
}
