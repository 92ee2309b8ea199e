#pragma once
#include <cstdint>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "platform/data/Enum.h"
#include "platform/data/Fields.h"

/// A wedge is a ramp that rises forward. A cylinder stands upright; with a `top` of 0 it is a cone. A quad
/// lies flat and faces up.
ENUM(ShapeKind, Box, Wedge, Cylinder, Sphere, Quad)

/// One piece of a mesh. A toy car takes about twenty.
struct Shape {
    ShapeKind kind = ShapeKind::Box;
    glm::vec3 size{1};      ///< Width, height and length in metres.
    glm::vec3 at{0};        ///< Its middle.
    glm::vec3 turn{0};      ///< In degrees, as everywhere (`RotationFrom`).
    glm::vec2 top{1};       ///< Width and length of the top, as shares of the bottom's.
    float lean = 0;         ///< How far the top is moved forward, in metres.
    float bevel = 0;        ///< How much of the edges is rounded off, in metres.
    int sides = 20;         ///< Of round shapes.
    int slot = 0;           ///< Which of the model's materials it takes.
    bool mirrored = false;  ///< A second one stands on the other side of x = 0.
    std::string part;       ///< What it belongs to, when that can be looked for or taken off.
    FIELDS(kind, size, at, turn, top, lean, bevel, sides, slot, mirrored, part)

    /// For who is so far away that he sees no rounded edges.
    Shape Simple() const;
};

/// One strip of a road's cross-section, from left to right.
struct RoadBand {
    float from = 0, to = 0;              ///< Metres to the right of the middle line.
    float fromHeight = 0, toHeight = 0;  ///< Metres above it.
    int slot = 0;
    float dash = 0, gap = 0;  ///< Metres painted and left out, for lane lines. No gap is a solid band.
    int gapSlot = 0;
    float worn = 0;  ///< How much darker a lane is in the two tracks where wheels run.
    FIELDS(from, to, fromHeight, toHeight, slot, dash, gap, gapSlot, worn)
};

/// A sampled place of a road's middle line.
struct RoadFrame {
    glm::vec3 position{0};
    glm::vec3 forward{0, 0, 1};
    glm::vec3 up{0, 1, 0};
};

/// Triangles with a material slot for each vertex, so that a whole car is one draw call and is repainted by
/// changing a material. A triangle's corners run such that cross(b - a, c - a) points outward.
class Mesh {
public:
    static constexpr int maxSlots = 32;

    struct Vertex {
        glm::vec3 position;
        glm::vec3 normal;
        uint8_t slot;
        uint8_t shade = 255;  ///< How much of the sky it sees.
        uint8_t sun = 255;    ///< 0 where something that never moves keeps the sun away.
    };

    Mesh() = default;
    /// Where shapes meet, and near the ground, they shade each other.
    explicit Mesh(std::span<const Shape> shapes);

    void Add(const Shape& shape);
    /// Its materials begin at `firstSlot`.
    void Add(const Mesh& mesh, const glm::mat4& transform, int firstSlot = 0);
    /// Each of its materials becomes the one that `slots` names.
    void Add(const Mesh& mesh, const glm::mat4& transform, std::span<const uint8_t, maxSlots> slots);
    /// Drops the triangles that lie within one of its shapes, where nobody sees them.
    void DropHidden(std::span<const Shape> shapes);
    void AddTriangle(glm::vec3 a, glm::vec3 b, glm::vec3 c, int slot, bool inSun = true);
    /// A strip along sampled frames, or only from one of them to another. A closed one joins its last frame
    /// to its first.
    void AddRoad(std::span<const RoadFrame> frames, std::span<const RoadBand> bands, bool closed,
                 size_t from = 0, size_t to = SIZE_MAX);

    /// Gives back what it has reserved for more.
    void Finish();
    /// Nobody but the renderer will read it. It then lives on the graphics card alone, once that has it.
    void FinishForLooks();
    /// For the renderer, which has to keep its copy as long as it is told to: none, if it may ask again.
    std::weak_ptr<const void> MoveToCard() const;
    bool IsEmpty() const { return indices.empty() && !life; }

    std::span<const Vertex> Vertices() const { return vertices; }
    std::span<const uint32_t> Indices() const { return indices; }
    glm::vec3 Min() const { return min; }
    glm::vec3 Max() const { return max; }

    /// Changes with the content and is never used twice: the renderer keeps its copy under this number.
    uint64_t Version() const { return version; }

private:
    class Builder;
    class Solid;
    void Changed(size_t firstNewVertex);
    void DropHidden(const std::vector<Solid>& solids);
    void Shade(const std::vector<Solid>& solids);

    // Given away by `MoveToCard`.
    mutable std::vector<Vertex> vertices;
    mutable std::vector<uint32_t> indices;
    std::shared_ptr<const void> life;  // of what is there for looks only
    glm::vec3 min{0}, max{0};
    uint64_t version = 0;
};
