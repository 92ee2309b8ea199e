#include "platform/drawing/Portraits.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <unordered_map>
#include <vector>

#include "platform/assets/Assets.h"
#include "platform/drawing/ModelAsset.h"

namespace {
using Portraits::Portrait;

constexpr float longSide = 240;  // pixels
constexpr int fine = 2;          // pixels are averaged from so many in each direction
constexpr float slope = 0.3f;    // how far from above

glm::vec3 Linear(Colour colour) { return glm::pow(glm::vec3(colour.r, colour.g, colour.b), glm::vec3(2.2f)); }

/// One model, in pixels of which some make one of the atlas.
class Drawing {
public:
    Drawing(const Mesh& mesh, std::vector<Material> materials) : materials(std::move(materials)) {
        const glm::vec3 extent = mesh.Max() - mesh.Min();
        toEye = glm::normalize(
            glm::vec3(extent.z, slope * glm::length(glm::vec2(extent.x, extent.z)), extent.x + 1e-3f));
        right = glm::normalize(glm::cross(toEye, {0, 1, 0}));
        up = glm::cross(right, toEye);
        toSun = glm::normalize(0.5f * toEye + up - 0.4f * right);

        glm::vec2 least(1e9f), most(-1e9f);
        for (const Mesh::Vertex& vertex : mesh.Vertices()) {
            least = glm::min(least, glm::vec2(Seen(vertex.position)));
            most = glm::max(most, glm::vec2(Seen(vertex.position)));
        }
        const glm::vec2 span = glm::max(most - least, glm::vec2(0));
        const float scale = fine * longSide / std::max({span.x, span.y, 1e-3f});
        size = glm::ivec2(glm::ceil(span * scale / static_cast<float>(fine)));
        width = size.x * fine, height = size.y * fine;
        dots.resize(static_cast<size_t>(width * height));

        const auto corner = [&](uint32_t index) {
            const Mesh::Vertex& vertex = mesh.Vertices()[index];
            const glm::vec3 seen = Seen(vertex.position);
            return Corner{{(seen.x - least.x) * scale, (most.y - seen.y) * scale, seen.z}, Light(vertex)};
        };
        const std::span<const uint32_t> indices = mesh.Indices();
        for (size_t i = 0; i + 2 < indices.size(); i += 3)
            Fill(corner(indices[i]), corner(indices[i + 1]), corner(indices[i + 2]));
    }

    /// The colour of a pixel of the atlas.
    uint32_t At(int x, int y) const {
        glm::vec4 sum(0);
        for (int i = 0; i < fine * fine; i++) {
            const Dot& dot = dots[static_cast<size_t>((y * fine + i / fine) * width + x * fine + i % fine)];
            if (dot.depth > none) sum += glm::vec4(glm::pow(dot.light, glm::vec3(1 / 2.2f)), 1);
        }
        sum /= fine * fine;
        return Colour(sum.r, sum.g, sum.b, sum.a).Packed();
    }

    glm::ivec2 size{0};

private:
    static constexpr float none = -1e9f;
    struct Corner {
        glm::vec3 at;  // pixels from the upper left, and how near
        glm::vec3 light;
    };
    struct Dot {
        glm::vec3 light{0};
        float depth = none;
    };

    glm::vec3 Seen(glm::vec3 point) const {
        return {glm::dot(point, right), glm::dot(point, up), glm::dot(point, toEye)};
    }

    /// Much as materials/model.mat.in has it, under a plain sky.
    glm::vec3 Light(const Mesh::Vertex& vertex) const {
        const Material material =
            materials.empty() ? Material() : materials[std::min<size_t>(vertex.slot, materials.size() - 1)];
        const glm::vec3 colour = Linear(material.colour), normal = vertex.normal;
        const float sky = static_cast<float>(vertex.shade) / 255;
        const float sun = std::max(glm::dot(normal, toSun), 0.0f);
        const float shine =
            (0.25f + 0.75f * glm::smoothstep(-0.1f, 0.3f, glm::reflect(-toEye, normal).y)) * sky;
        const glm::vec3 plain = colour * ((0.4f + 0.15f * normal.y) * sky + 0.75f * sun);
        return glm::mix(plain, colour * shine, material.metal) +
               glm::vec3(0.06f * (1 - material.roughness) * shine) +
               Linear(material.glowColour.value_or(material.colour)) * material.glow;
    }

    void Fill(const Corner& a, const Corner& b, const Corner& c) {
        const auto cross = [](glm::vec2 u, glm::vec2 v) { return u.x * v.y - u.y * v.x; };
        const glm::vec2 from = a.at, ab = glm::vec2(b.at) - from, ac = glm::vec2(c.at) - from;
        const float area = cross(ab, ac);
        if (std::abs(area) < 1e-6f) return;
        const glm::vec2 low = glm::max(glm::min(from, glm::min(from + ab, from + ac)), glm::vec2(0));
        const glm::vec2 high =
            glm::min(glm::max(from, glm::max(from + ab, from + ac)), glm::vec2(width, height));
        for (int y = static_cast<int>(low.y); static_cast<float>(y) < high.y; y++) {
            for (int x = static_cast<int>(low.x); static_cast<float>(x) < high.x; x++) {
                const glm::vec2 way = glm::vec2(x, y) + 0.5f - from;
                const float toB = cross(way, ac) / area, toC = cross(ab, way) / area;
                if (toB < 0 || toC < 0 || toB + toC > 1) continue;
                const float depth = a.at.z + toB * (b.at.z - a.at.z) + toC * (c.at.z - a.at.z);
                Dot& dot = dots[static_cast<size_t>(y * width + x)];
                if (depth <= dot.depth) continue;
                dot = {a.light + toB * (b.light - a.light) + toC * (c.light - a.light), depth};
            }
        }
    }

    const std::vector<Material> materials;
    glm::vec3 toEye, right, up, toSun;
    int width = 0, height = 0;
    std::vector<Dot> dots;
};

/// Portraits hang in rows. When there is no more room, it starts over.
struct Gallery {
    static constexpr int gap = 8;  // keeps them apart in smaller copies, too

    const Portrait& Find(const std::string& key) {
        if (const auto found = portraits.find(key); found != portraits.end()) return found->second;
        const size_t colours = std::min(key.find('#'), key.size()), end = std::min(key.find('~'), colours);
        const auto model = Assets::Load<ModelAsset>(key.substr(0, end));
        if (!model) return portraits[key] = Portrait();
        const std::vector<Material> materials = Painted(model->materials, key.substr(colours));
        const Mesh mesh = end < colours ? OneSide(*model) : model->GetMesh();
        return portraits[key] = Hang(Drawing(mesh, materials));
    }

    static Mesh OneSide(const ModelAsset& model) {
        std::vector<Shape> shapes = model.shapes;
        for (Shape& shape : shapes) shape.mirrored = false;
        return Mesh(shapes);
    }

    /// With the colours of a text such as "#C4161C#FFFFFF".
    static std::vector<Material> Painted(std::vector<Material> materials, std::string_view colours) {
        for (Material& material : materials) {
            if (colours.empty()) break;
            const std::string_view colour = colours.substr(0, colours.find('#', 1));
            if (const auto own = Colour::Parse(colour)) material.colour = *own;
            colours.remove_prefix(colour.size());
        }
        return materials;
    }

    Portrait Hang(const Drawing& drawing) {
        const glm::ivec2 size = drawing.size;
        if (x + size.x > Portraits::atlasWidth) x = 0, y += rowHeight + gap, rowHeight = 0;
        if (y + size.y > Portraits::atlasHeight) {
            portraits.clear();
            std::ranges::fill(pixels, 0);
            x = y = rowHeight = 0;
        }
        for (int row = 0; row < size.y; row++)
            for (int column = 0; column < size.x; column++)
                pixels[static_cast<size_t>((y + row) * Portraits::atlasWidth + x + column)] =
                    drawing.At(column, row);
        const glm::vec2 all(Portraits::atlasWidth, Portraits::atlasHeight), from(x, y);
        x += size.x + gap;
        rowHeight = std::max(rowHeight, size.y);
        version++;
        return {from / all, (from + glm::vec2(size)) / all, size};
    }

    std::unordered_map<std::string, Portrait> portraits;
    std::vector<uint32_t> pixels = std::vector<uint32_t>(Portraits::atlasWidth * Portraits::atlasHeight);
    int x = 0, y = 0, rowHeight = 0;
    unsigned version = 1;
};

Gallery& All() {
    static Gallery gallery;
    return gallery;
}
}  // namespace

const Portrait& Portraits::Of(const std::string& model) { return All().Find(model); }
std::span<const uint32_t> Portraits::Atlas() { return All().pixels; }
unsigned Portraits::AtlasVersion() { return All().version; }
