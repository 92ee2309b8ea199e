/*
 * Turns shapes, road strips and single triangles into one indexed triangle list, and keeps its
 * bounds and version in step. Builder makes a shape around the origin, and the Add that takes a
 * mesh then copies it into place, mirrored and with other slots if need be. The constructor from
 * shapes adds them all, drops triangles buried in a Solid, and then darkens vertices by what
 * stands around them. Code that appends to a lasting mesh must end with Changed.
 */
#include "platform/drawing/Mesh.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_inverse.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/vector_relational.hpp>
#include <numeric>
#include <utility>

#include "platform/math/Angles.h"

namespace {
// Shared by all meshes, so that different contents never get the same number.
uint64_t lastVersion = 0;

glm::mat4 PlaceOf(const Shape& shape) {
    return glm::translate(glm::mat4(1), shape.at) * glm::mat4_cast(RotationFrom(shape.turn));
}
}  // namespace

Shape Shape::Simple() const {
    Shape simple = *this;
    simple.bevel = 0;
    // As many as keep it round, but for so little.
    constexpr float unseen = 0.015f;  // metres
    const float radius = std::max(size.x, size.z) / 2;
    // A side cuts inside its circle by radius * (1 - cos(half)); this solves for a cut of
    // `unseen`, with acos kept in range.
    const float half = std::acos(1 - std::min(unseen / radius, 1.0f));  // of a side's angle
    // Radius 0.3 gives acos(0.95), about 0.318, so 9 + 1 = 10 sides. Radius 0.5 gives 13, but
    // three fifths of the usual 20 cap it at 12.
    simple.sides = std::clamp(static_cast<int>(glm::pi<float>() / half) + 1, 4, std::max(sides * 3 / 5, 4));
    return simple;
}

/// Adds one shape around the origin. Rounded edges cost no vertices of their own: they span between the flat
/// faces' corners, whose normals blend across them.
class Mesh::Builder {
public:
    Builder(Mesh& mesh, const Shape& shape) : mesh(mesh), shape(shape), half(shape.size * 0.5f) {}

    void Build() {
        switch (shape.kind) {
            case ShapeKind::Box:
                return Box(shape.top, shape.lean);
            case ShapeKind::Wedge:
                // A box whose top has shrunk to a line; the lean of half its length puts that line
                // above the front edge.
                return Box({1, 0}, half.z);
            case ShapeKind::Cylinder:
                return Cylinder();
            case ShapeKind::Sphere:
                return Sphere();
            case ShapeKind::Quad:
                return Quad();
        }
    }

private:
    uint32_t Vertex(glm::vec3 position, glm::vec3 normal) {
        mesh.vertices.push_back({position, normal, static_cast<uint8_t>(shape.slot)});
        return static_cast<uint32_t>(mesh.vertices.size() - 1);
    }

    /// In whichever order makes it face outward; nothing if it has no area.
    void Triangle(uint32_t a, uint32_t b, uint32_t c) {
        const Mesh::Vertex &first = mesh.vertices[a], &second = mesh.vertices[b], &third = mesh.vertices[c];
        const glm::vec3 cross = glm::cross(second.position - first.position, third.position - first.position);
        // Nothing is left where a bevel is 0 or a ring shrinks to a tip. Solid normalises this
        // same product, so such triangles must not get in.
        if (glm::length(cross) < 1e-8f) return;
        // As no shape has a dent, a face must look away from any point inside; a negative product
        // means the corners run the wrong way.
        if (glm::dot(cross, first.position - middle) < 0) std::swap(b, c);
        mesh.indices.insert(mesh.indices.end(), {a, b, c});
    }

    void Rectangle(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    // Makes three vertices per corner, one for each face that meets there, then spans faces, edges
    // and corner tips between them. Without a bevel the three coincide, and the edges and tips
    // drop out in Triangle.
    void Box(glm::vec2 top, float lean) {
        // corner[x][y][z][axis]: the corner's vertex on the face that looks along the axis.
        uint32_t corner[2][2][2][3];
        const float bevel = glm::min(shape.bevel, glm::min(half.x, glm::min(half.y, half.z)));
        auto deformed = [&](glm::vec3 p) {
            const float up = half.y > 0 ? (p.y + half.y) / (2 * half.y) : 0;
            return glm::vec3(p.x * glm::mix(1.0f, top.x, up), p.y,
                             p.z * glm::mix(1.0f, top.y, up) + lean * up);
        };
        middle = deformed(glm::vec3(0));
        for (int axis = 0; axis < 3; axis++) {
            const int u = (axis + 1) % 3, v = (axis + 2) % 3;
            for (int side = 0; side < 2; side++) {
                glm::vec3 place[2][2];
                for (int i = 0; i < 4; i++) {
                    glm::vec3 p;
                    p[axis] = side ? half[axis] : -half[axis];
                    p[u] = (i & 1 ? 1 : -1) * (half[u] - bevel);
                    p[v] = (i & 2 ? 1 : -1) * (half[v] - bevel);
                    place[i & 1][i >> 1] = deformed(p);
                }
                // Crossed diagonals still give a normal when one edge has shrunk to a point. Since
                // u and v follow the axis in turn, it looks along the positive axis, and the lower
                // side flips it.
                const glm::vec3 cross =
                    glm::cross(place[1][1] - place[0][0], place[0][1] - place[1][0]) * (side ? 1.0f : -1.0f);
                glm::vec3 normal(0);
                normal[axis] = side ? 1 : -1;
                if (glm::length(cross) > 1e-8f) normal = glm::normalize(cross);
                for (int i = 0; i < 4; i++) {
                    int at[3];
                    at[axis] = side, at[u] = i & 1, at[v] = i >> 1;
                    corner[at[0]][at[1]][at[2]][axis] = Vertex(place[i & 1][i >> 1], normal);
                }
            }
        }
        auto at = [&](int axis, int a, int b, int c, int face) {
            int place[3];
            place[axis] = a, place[(axis + 1) % 3] = b, place[(axis + 2) % 3] = c;
            return corner[place[0]][place[1]][place[2]][face];
        };
        for (int axis = 0; axis < 3; axis++) {
            const int u = (axis + 1) % 3, v = (axis + 2) % 3;
            for (int side = 0; side < 2; side++)
                Rectangle(at(axis, side, 0, 0, axis), at(axis, side, 1, 0, axis), at(axis, side, 1, 1, axis),
                          at(axis, side, 0, 1, axis));
            for (int i = 0; i < 4; i++) {  // the rounded edges along this axis
                const int b = i & 1, c = i >> 1;
                Rectangle(at(axis, 0, b, c, u), at(axis, 1, b, c, u), at(axis, 1, b, c, v),
                          at(axis, 0, b, c, v));
            }
        }
        for (int i = 0; i < 8; i++) {
            const uint32_t(&c)[3] = corner[i & 1][i >> 1 & 1][i >> 2];
            Triangle(c[0], c[1], c[2]);
        }
    }

    // Measured in half sizes: radius 1 is the rim, heights -1 and 1 are the bottom and the top.
    // Turned scales it to metres.
    struct RingPoint {
        float radius, height;
        glm::vec2 normal;  // outward, up
    };

    /// Turns an outline, from the bottom up, about the y axis.
    void Turned(std::span<const RingPoint> outline) {
        const auto first = static_cast<uint32_t>(mesh.vertices.size());
        const auto count = static_cast<uint32_t>(outline.size());
        const auto sides = static_cast<uint32_t>(glm::max(shape.sides, 3));
        // One column more than there are sides: the last lies on the first, and the modulo gives
        // both the very same angle, so rounding opens no gap.
        for (uint32_t side = 0; side <= sides; side++) {
            const float angle =
                glm::two_pi<float>() * static_cast<float>(side % sides) / static_cast<float>(sides);
            const glm::vec3 out(std::cos(angle), 0, std::sin(angle));
            for (const RingPoint& point : outline) {
                const glm::vec3 round = out * point.radius + glm::vec3(0, point.height, 0);
                // An oval needs its normals squeezed the other way.
                const glm::vec3 normal = (out * point.normal.x + glm::vec3(0, point.normal.y, 0)) / half;
                Vertex(round * half, glm::normalize(normal));
            }
        }
        for (uint32_t side = 0; side < sides; side++)
            for (uint32_t i = 0; i + 1 < count; i++) {
                const uint32_t a = first + side * count + i;
                Rectangle(a, a + 1, a + 1 + count, a + count);
            }
    }

    void Cylinder() {
        const float radius = glm::min(half.x, half.z);
        // The bevel as shares of the radius and of half the height: 0.05 on a size of (1, 0.4, 1)
        // gives 0.1 and 0.25.
        const float r = glm::min(shape.bevel / radius, 1.0f), h = glm::min(shape.bevel / half.y, 1.0f);
        const float top = shape.top.x;
        // The wall comes in by 1 - top over a height of 2, and this stands square to it.
        const glm::vec2 side = glm::normalize(glm::vec2(1, (1 - top) / 2));
        const RingPoint outline[] = {{0, -1, {0, -1}},   {1 - r, -1, {0, -1}},       {1, -1 + h, side},
                                     {top, 1 - h, side}, {top * (1 - r), 1, {0, 1}}, {0, 1, {0, 1}}};
        Turned(outline);
    }

    void Sphere() {
        std::vector<RingPoint> outline;
        const int rings = glm::max(shape.sides / 2, 2);
        for (int i = 0; i <= rings; i++) {
            const float angle = glm::pi<float>() * (static_cast<float>(i) / static_cast<float>(rings) - 0.5f);
            // In floats the cosine at the poles is not quite 0, and would leave a tiny hole.
            const float radius = i == 0 || i == rings ? 0 : std::cos(angle);
            outline.push_back({radius, std::sin(angle), {std::cos(angle), std::sin(angle)}});
        }
        Turned(outline);
    }

    void Quad() {
        const glm::vec3 up(0, 1, 0);
        // The middle lies in the quad's own plane, so the test in Triangle gives 0 and swaps
        // nothing: the corners must already be listed in the order that faces up.
        const uint32_t a = Vertex({-half.x, 0, -half.z}, up), b = Vertex({-half.x, 0, half.z}, up);
        const uint32_t c = Vertex({half.x, 0, half.z}, up), d = Vertex({half.x, 0, -half.z}, up);
        Rectangle(a, b, c, d);
    }

    Mesh& mesh;
    const Shape& shape;
    const glm::vec3 half;
    // A point within the shape, for Triangle to tell outside from inside. Box moves it, since a
    // strong lean can leave the origin outside.
    glm::vec3 middle{0};
};

/// The room that a shape fills: what lies behind all its faces, since none has a dent.
class Mesh::Solid {
public:
    explicit Solid(const Mesh& shape) : min(shape.min), max(shape.max) {
        const auto corner = [&](size_t i) { return shape.vertices[shape.indices[i]].position; };
        for (size_t i = 0; i < shape.indices.size(); i += 3) {
            const glm::vec3 out =
                glm::normalize(glm::cross(corner(i + 1) - corner(i), corner(i + 2) - corner(i)));
            const glm::vec4 face(out, glm::dot(out, corner(i)));
            // The two halves of a flat rectangle follow each other, so the last plane is the one
            // to compare. A repeat costs time but changes no answer.
            if (faces.empty() || glm::distance(faces.back(), face) > 1e-4f) faces.push_back(face);
        }
    }
    static std::vector<Solid> Of(std::span<const Shape> shapes) {
        std::vector<Solid> solids;
        for (Shape shape : shapes) {
            // A shape and its mirror image may have a gap between them, so each becomes a solid of
            // its own. Clearing the flag keeps Add from making both at once.
            const bool isMirrored = std::exchange(shape.mirrored, false);
            Mesh solid, other;
            solid.Add(shape);
            solids.emplace_back(solid);
            if (!isMirrored) continue;
            other.Add(solid, glm::scale(glm::mat4(1), {-1, 1, 1}));
            solids.emplace_back(other);
        }
        return solids;
    }

    /// Whether it may hold anything that is no farther from a point.
    bool IsNear(glm::vec3 point, float distance) const {
        return glm::all(glm::greaterThan(point, min - distance)) &&
               glm::all(glm::lessThan(point, max + distance));
    }
    bool Holds(glm::vec3 point) const {
        constexpr float skin = 0.001f;  // metres; what lies on a face shows
        // The negative distance shrinks the box. That also rules out a shape of size 0, whose
        // empty list of faces would pass the second test.
        return IsNear(point, -skin) && std::ranges::all_of(faces, [&](glm::vec4 face) {
                   return glm::dot(glm::vec3(face), point) < face.w - skin;
               });
    }

private:
    glm::vec3 min, max;
    std::vector<glm::vec4> faces;  // where each looks, and how far that way it is
};

Mesh::Mesh(std::span<const Shape> shapes) {
    for (const Shape& shape : shapes) Add(shape);
    const std::vector<Solid> solids = Solid::Of(shapes);
    DropHidden(solids);
    Finish();
    Shade(solids);
}

void Mesh::DropHidden(std::span<const Shape> shapes) { DropHidden(Solid::Of(shapes)); }
void Mesh::DropHidden(const std::vector<Solid>& solids) {
    std::vector<uint32_t> seen;
    for (size_t i = 0; i < indices.size(); i += 3) {
        const std::span corners(&indices[i], 3);
        // All three corners must lie in the same solid: having no dent, it then holds the whole
        // triangle. With corners in different ones, the middle might show.
        const bool isHidden = std::ranges::any_of(solids, [&](const Solid& solid) {
            return std::ranges::all_of(
                corners, [&](uint32_t corner) { return solid.Holds(vertices[corner].position); });
        });
        if (!isHidden) seen.insert(seen.end(), corners.begin(), corners.end());
    }
    // Only indices go. The vertices stay, so the other indices and the bounds still hold.
    indices = std::move(seen);
    version = ++lastVersion;
}

/// Looks from each vertex a little way in many directions, and counts where something is in the way.
void Mesh::Shade(const std::vector<Solid>& solids) {
    constexpr int directions = 16;
    constexpr float darkest = 0.35f;
    static const std::array<glm::vec3, directions> ways = [] {
        std::array<glm::vec3, directions> spread;
        for (int i = 0; i < directions; i++) {
            const float turn = 2.4f * static_cast<float>(i);  // spreads them evenly over the sphere
            const float up = 1 - (2 * static_cast<float>(i) + 1) / directions, flat = std::sqrt(1 - up * up);
            spread[static_cast<size_t>(i)] = {flat * std::cos(turn), up, flat * std::sin(turn)};
        }
        return spread;
    }();
    const float reach = 0.1f * glm::length(max - min);
    constexpr float shortShare = 0.4f;  // of the reach, in every other direction
    std::vector<const Solid*> within[2];
    for (Vertex& vertex : vertices) {
        for (auto& solidsWithin : within) solidsWithin.clear();
        for (const Solid& solid : solids) {
            if (!solid.IsNear(vertex.position, reach)) continue;
            within[0].push_back(&solid);
            if (solid.IsNear(vertex.position, reach * shortShare)) within[1].push_back(&solid);
        }
        int met = 0;
        for (size_t i = 0; i < directions; i++) {
            const auto& near = within[i % 2];
            // Leans the way toward the normal. As 1.05 is more than 1, it points off the surface
            // and the sum is never zero, even for a way straight into it.
            const glm::vec3 way = glm::normalize(ways[i] + vertex.normal * 1.05f);
            const glm::vec3 at = vertex.position + way * (reach * (i % 2 ? shortShare : 1.0f));
            met +=
                at.y < 0 || std::ranges::any_of(near, [&](const Solid* solid) { return solid->Holds(at); });
        }
        const float open = 1 - static_cast<float>(met) / directions;
        // With 8 of 16 blocked, open is 0.5, mixed to 0.675 and stored as 172. With all blocked it
        // is 89, never black.
        vertex.shade = static_cast<uint8_t>(255 * glm::mix(darkest, 1.0f, open));
    }
}

void Mesh::Add(const Shape& shape) {
    if (shape.size == glm::vec3(0)) return;  // it only says where a part goes
    Mesh piece;
    Builder(piece, shape).Build();
    const glm::mat4 place = PlaceOf(shape);
    Add(piece, place);
    // The flip acts after the placing, so a part at x = 0.7 gets its twin at -0.7.
    if (shape.mirrored) Add(piece, glm::scale(glm::mat4(1), {-1, 1, 1}) * place);
}

void Mesh::Add(const Mesh& mesh, const glm::mat4& transform, int firstSlot) {
    std::array<uint8_t, maxSlots> slots;
    std::iota(slots.begin(), slots.end(), static_cast<uint8_t>(firstSlot));
    Add(mesh, transform, slots);
}

void Mesh::Add(const Mesh& mesh, const glm::mat4& transform, std::span<const uint8_t, maxSlots> slots) {
    const size_t first = vertices.size();
    // Under uneven scaling the plain matrix would tilt normals off their faces. The transform
    // needs an inverse, so no axis may be scaled to 0.
    const glm::mat3 turn = glm::inverseTranspose(glm::mat3(transform));
    const bool mirrors = glm::determinant(glm::mat3(transform)) < 0;
    // Counted beforehand, since a mesh may be added to itself.
    for (size_t i = 0, count = mesh.vertices.size(); i < count; i++) {
        // A copy, since `push_back` may move the vertices a reference would point to.
        Vertex vertex = mesh.vertices[i];
        vertex.position = glm::vec3(transform * glm::vec4(vertex.position, 1));
        vertex.normal = glm::normalize(turn * vertex.normal);
        vertex.slot = slots[std::min<size_t>(vertex.slot, maxSlots - 1)];
        vertices.push_back(vertex);
    }
    // A mirror turns triangles inside out, so corners 0, 1, 2 are then taken as 0, 2, 1.
    for (size_t i = 0, count = mesh.indices.size(); i < count; i += 3)
        for (size_t corner : {0, mirrors ? 2 : 1, mirrors ? 1 : 2})
            indices.push_back(static_cast<uint32_t>(first + mesh.indices[i + corner]));
    Changed(first);
}

void Mesh::AddTriangle(glm::vec3 a, glm::vec3 b, glm::vec3 c, int slot, bool inSun) {
    const auto first = static_cast<uint32_t>(vertices.size());
    const glm::vec3 normal = glm::normalize(glm::cross(b - a, c - a));
    for (const glm::vec3 corner : {a, b, c})
        vertices.push_back({.position = corner,
                            .normal = normal,
                            .slot = static_cast<uint8_t>(slot),
                            .sun = static_cast<uint8_t>(inSun ? 255 : 0)});
    indices.insert(indices.end(), {first, first + 1, first + 2});
    Changed(first);
}

namespace {
/// A line along a band, by its share of the width.
struct RoadEdge {
    float share;
    float wear;
};
constexpr RoadEdge evenBand[] = {{0, 0}, {1, 0}};
constexpr RoadEdge wornLane[] = {{0, 0},     {0.16f, 0}, {0.29f, 1}, {0.42f, 0},
                                 {0.58f, 0}, {0.71f, 1}, {0.84f, 0}, {1, 0}};
}  // namespace

void Mesh::AddRoad(std::span<const RoadFrame> frames, std::span<const RoadBand> bands, bool closed,
                   size_t from, size_t to) {
    if (frames.size() < 2) return;
    const size_t first = vertices.size();
    const size_t pieces = closed ? frames.size() : frames.size() - 1;
    auto next = [&](size_t i) { return (i + 1) % frames.size(); };
    auto length = [&](size_t i) { return glm::distance(frames[i].position, frames[next(i)].position); };
    float whole = 0;
    for (size_t i = 0; i < pieces; i++) whole += length(i);

    for (const RoadBand& band : bands) {
        const auto edges = band.worn > 0 ? std::span<const RoadEdge>(wornLane) : evenBand;
        // A whole number of dashes fits, so that a closed road shows no seam.
        const float period =
            whole / glm::max(1.0f, std::round(whole / glm::max(band.dash + band.gap, 0.01f)));
        // For 100 m of road with a dash of 3 and a gap of 9, 8.33 periods round to 8 of 12.5 m
        // each, a quarter of it painted. Without a gap the share is 1, so the gap's slot is never
        // taken.
        const float painted = band.gap > 0 ? band.dash / (band.dash + band.gap) : 1;
        float distance = 0;
        for (size_t i = 0; i < pieces; i++) {
            const float step = length(i);
            const float phase = (distance + step / 2) / period;
            // The middle of a piece decides for all of it, so dashes begin and end at frames.
            const int slot = phase - std::floor(phase) < painted ? band.slot : band.gapSlot;
            distance += step;
            // Skipped only after the distance has grown: a road made in several parts keeps one
            // run of dashes.
            if (i < from || i >= to) continue;
            // Pieces share no vertices, as the slot sits in the vertex and may change from piece
            // to piece.
            const auto a = static_cast<uint32_t>(vertices.size());
            for (size_t at : {i, next(i)}) {
                const RoadFrame& frame = frames[at];
                const glm::vec3 right = glm::normalize(glm::cross(frame.up, frame.forward));
                // Made square to the road again, so `frame.up` need only be roughly right, but not
                // parallel to `forward`.
                const glm::vec3 up = glm::normalize(glm::cross(frame.forward, right));
                const glm::vec3 across =
                    right * (band.to - band.from) + up * (band.toHeight - band.fromHeight);
                // A level band looks up, one that only climbs from left to right looks left, and
                // one that only falls looks right.
                const glm::vec3 normal = glm::normalize(glm::cross(frame.forward, across));
                for (const RoadEdge& edge : edges) {
                    const float side = glm::mix(band.from, band.to, edge.share);
                    const float height = glm::mix(band.fromHeight, band.toHeight, edge.share);
                    const auto light = static_cast<uint8_t>(255 * (1 - edge.wear * band.worn));
                    vertices.push_back({frame.position + right * side + up * height, normal,
                                        static_cast<uint8_t>(slot), light, light});
                }
            }
            const auto count = static_cast<uint32_t>(edges.size());
            // `near` and `far` are one line at this frame and the next; the order winds triangles
            // toward their normal.
            for (uint32_t near = a, far = a + count; near + 1 < a + count; near++, far++)
                indices.insert(indices.end(), {near, far, near + 1, near + 1, far, far + 1});
        }
    }
    Changed(first);
}

void Mesh::Finish() {
    vertices.shrink_to_fit();
    indices.shrink_to_fit();
}

void Mesh::FinishForLooks() {
    Finish();
    // The value is never read; what counts is whether someone still owns it. An empty mesh gets
    // none, so that IsEmpty stays true.
    if (!indices.empty()) life = std::make_shared<char>();
}

std::weak_ptr<const void> Mesh::MoveToCard() const {
    // Vertices and indices must have been read before this call. Bounds and version stay, and
    // `life` keeps IsEmpty false. Without it the answer has already expired.
    if (life) vertices = {}, indices = {};
    return life;
}

void Mesh::Changed(size_t firstNewVertex) {
    // The bounds start at the origin, which need not be in the mesh, so the first vertex replaces
    // them.
    if (firstNewVertex == 0 && !vertices.empty()) min = max = vertices[0].position;
    for (size_t i = firstNewVertex; i < vertices.size(); i++) {
        min = glm::min(min, vertices[i].position);
        max = glm::max(max, vertices[i].position);
    }
    version = ++lastVersion;
}
