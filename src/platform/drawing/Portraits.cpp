/*
 * Draws models with a small software rasteriser and packs the results into an atlas that is filled
 * row by row. Find answers from its map or loads the model, paints it, has Drawing light and fill
 * its triangles, and lets Hang copy the pixels into the sheets and note the changed rows. All of
 * it lives in one Gallery, created on first use. When the atlas is full it is emptied, which ends
 * every reference handed out so far; the version then rises, and callers have to ask again.
 */
#include "platform/drawing/Portraits.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <unordered_map>
#include <vector>

#include "platform/assets/Assets.h"
#include "platform/drawing/AtlasRows.h"
#include "platform/drawing/ModelAsset.h"

namespace {
using Portraits::Portrait;

constexpr float longSide = 240;  // pixels
constexpr int fine = 2;          // pixels are averaged from so many in each direction
constexpr float slope = 0.3f;    // how far from above

glm::vec3 Linear(Colour colour) { return glm::pow(glm::vec3(colour.r, colour.g, colour.b), glm::vec3(2.2f)); }

/// From linear light to the screen's colours. The root's steps are fine where the eye is.
float ToScreen(float light) {
    // The table is indexed by the root of the light, 2048 steps to 1: light 0.25 has root 0.5 and
    // takes entry 1024. Light above 4 takes the last entry, and negative light counts as 0.
    constexpr int steps = 4096;
    constexpr float brightest = 2;
    static const std::vector<float> table = [] {
        std::vector<float> values(steps + 1);
        for (int i = 0; i <= steps; i++) {
            const float root = brightest * static_cast<float>(i) / steps;
            values[static_cast<size_t>(i)] = std::pow(root * root, 1 / 2.2f);
        }
        return values;
    }();
    const float step = std::sqrt(std::max(light, 0.0f)) * (steps / brightest) + 0.5f;
    return table[static_cast<size_t>(std::min<float>(step, steps))];
}

/// One model, in pixels of which some make one of the atlas.
class Drawing {
public:
    Drawing(const Mesh& mesh, std::span<const Material> materials) {
        const glm::vec3 extent = mesh.Max() - mesh.Min();
        // The extents are swapped on purpose: a mesh 2 wide in x and 4 long in z is seen mostly
        // along x, from about (4, 1.3, 2), and so shows its long side. The tiny addition keeps a
        // horizontal part even without any extent, or normalising here and in the next line would
        // divide by zero.
        toEye = glm::normalize(
            glm::vec3(extent.z, slope * glm::length(glm::vec2(extent.x, extent.z)), extent.x + 1e-3f));
        right = glm::normalize(glm::cross(toEye, {0, 1, 0}));
        up = glm::cross(right, toEye);
        toSun = glm::normalize(0.5f * toEye + up - 0.4f * right);

        std::vector<Paint> paints;
        for (const Material& material : materials) paints.emplace_back(material);
        // At least one is needed, since a slot beyond the end takes the last.
        if (paints.empty()) paints.emplace_back(Material());
        std::vector<Corner> corners;
        corners.reserve(mesh.Vertices().size());
        glm::vec2 least(1e9f), most(-1e9f);
        for (const Mesh::Vertex& vertex : mesh.Vertices()) {
            const glm::vec3 seen(glm::dot(vertex.position, right), glm::dot(vertex.position, up),
                                 glm::dot(vertex.position, toEye));
            corners.push_back(
                {seen, Light(vertex, paints[std::min<size_t>(vertex.slot, paints.size() - 1)])});
            least = glm::min(least, glm::vec2(seen));
            most = glm::max(most, glm::vec2(seen));
        }
        // Without vertices least exceeds most; the span is then zero, and so is the size.
        const glm::vec2 span = glm::max(most - least, glm::vec2(0));
        // The longer direction fills 240 pixels of the atlas, or 480 dots. A span of 4 by 1.5
        // gives a scale of 120 and a size of 240 by 90.
        const float scale = fine * longSide / std::max({span.x, span.y, 1e-3f});
        size = glm::ivec2(glm::ceil(span * scale / static_cast<float>(fine)));
        width = size.x * fine, height = size.y * fine;
        dots.resize(static_cast<size_t>(width * height));

        // Rows count downward, so y is flipped. The depth stays in the mesh's units, and more is
        // nearer.
        for (Corner& corner : corners)
            corner.at = {(corner.at.x - least.x) * scale, (most.y - corner.at.y) * scale, corner.at.z};
        const std::span<const uint32_t> indices = mesh.Indices();
        for (size_t i = 0; i + 2 < indices.size(); i += 3)
            Fill(corners[indices[i]], corners[indices[i + 1]], corners[indices[i + 2]]);
    }

    /// The colour of a pixel of the atlas.
    uint32_t At(int x, int y) const {
        glm::vec4 sum(0);
        // Averages four dots after their change to screen colours. Empty ones add neither colour
        // nor opacity, so two white dots of four give 0.5 in all four channels: the colour is
        // multiplied by the opacity without a further step.
        for (int i = 0; i < fine * fine; i++) {
            const Dot& dot = dots[static_cast<size_t>((y * fine + i / fine) * width + x * fine + i % fine)];
            if (dot.depth > none)
                sum += glm::vec4(ToScreen(dot.light.r), ToScreen(dot.light.g), ToScreen(dot.light.b), 1);
        }
        sum /= fine * fine;
        return Colour(sum.r, sum.g, sum.b, sum.a).Packed();
    }

    glm::ivec2 size{0};

private:
    static constexpr float none = -1e9f;
    struct Paint {
        explicit Paint(const Material& material)
            : colour(Linear(material.colour)),
              glow(Linear(material.glowColour.value_or(material.colour)) * material.glow),
              metal(material.metal),
              gloss(1 - material.roughness) {}
        glm::vec3 colour, glow;
        float metal, gloss;
    };
    struct Corner {
        glm::vec3 at;  // pixels from the upper left, and how near
        glm::vec3 light;
    };
    struct Dot {
        glm::vec3 light{0};
        float depth = none;
    };

    /// Much as materials/model.mat.in has it, under a plain sky.
    glm::vec3 Light(const Mesh::Vertex& vertex, const Paint& paint) const {
        // Worked out at the corners only; Fill blends the results across each triangle.
        const glm::vec3 normal = vertex.normal;
        const float sky = static_cast<float>(vertex.shade) / 255;
        const float sun = std::max(glm::dot(normal, toSun), 0.0f);
        const float shine =
            (0.25f + 0.75f * glm::smoothstep(-0.1f, 0.3f, glm::reflect(-toEye, normal).y)) * sky;
        const glm::vec3 plain = paint.colour * ((0.4f + 0.15f * normal.y) * sky + 0.75f * sun);
        return glm::mix(plain, paint.colour * shine, paint.metal) + glm::vec3(0.06f * paint.gloss * shine) +
               paint.glow;
    }

    // Goes through the rows of a triangle, finds the stretch that lies inside, and writes the dots
    // that are nearer than what is there. Dividing by the signed area makes the shares positive
    // inside for either winding, so back faces are drawn too and depth alone decides.
    void Fill(const Corner& a, const Corner& b, const Corner& c) {
        const auto cross = [](glm::vec2 u, glm::vec2 v) { return u.x * v.y - u.y * v.x; };
        const glm::vec2 from = a.at, ab = glm::vec2(b.at) - from, ac = glm::vec2(c.at) - from;
        const float area = cross(ab, ac);
        // Seen edge-on it covers next to nothing, and its area is a divisor below.
        if (std::abs(area) < 1e-6f) return;
        // The shares of b and c in a pixel change evenly along a row.
        const glm::vec2 step(ac.y / area, -ab.y / area);
        const float top = std::max(std::min({a.at.y, b.at.y, c.at.y}), 0.0f);
        const float bottom = std::min<float>(std::max({a.at.y, b.at.y, c.at.y}), height);
        const float left = std::max(std::min({a.at.x, b.at.x, c.at.x}), 0.0f);
        const float right = std::min<float>(std::max({a.at.x, b.at.x, c.at.x}), width);
        for (int y = static_cast<int>(top); static_cast<float>(y) < bottom; y++) {
            const glm::vec2 way = glm::vec2(left, y) + glm::vec2(0, 0.5f) - from;
            const glm::vec2 first(cross(way, ac) / area, cross(ab, way) / area);
            // Where the row is between all three edges.
            float begin = 0, end = right - left;
            const auto keep = [&](float share, float change) {
                // Narrows the stretch to where share + change * t is not negative. A share of -0.5
                // that changes by 0.1 a dot moves begin to 5. One that doesn't change and is
                // negative rules out the whole row, as end falls below begin.
                if (change > 0) {
                    begin = std::max(begin, -share / change);
                } else if (change < 0) {
                    end = std::min(end, -share / change);
                } else if (share < 0) {
                    end = -1;
                }
            };
            keep(first.x, step.x);
            keep(first.y, step.y);
            keep(1 - first.x - first.y, -step.x - step.y);
            if (begin > end) continue;
            Dot* row = &dots[static_cast<size_t>(y) * static_cast<size_t>(width)];
            // A dot counts by its centre, and last is exclusive. If the stretch begins at 3.2, dot
            // 3 with its centre at 3.5 is the first; if at 3.6, dot 4 is.
            const int last = std::min(static_cast<int>(std::ceil(left + end - 0.5f)), width);
            for (int x = static_cast<int>(std::ceil(left + begin - 0.5f)); x < last; x++) {
                const glm::vec2 share = first + (static_cast<float>(x) + 0.5f - left) * step;
                const float depth = a.at.z + share.x * (b.at.z - a.at.z) + share.y * (c.at.z - a.at.z);
                // At equal depth the first one drawn stays.
                if (depth <= row[x].depth) continue;
                row[x] = {a.light + share.x * (b.light - a.light) + share.y * (c.light - a.light), depth};
            }
        }
    }

    glm::vec3 toEye, right, up, toSun;
    int width = 0, height = 0;
    std::vector<Dot> dots;
};

/// Portraits hang in rows. When there is no more room, it starts over.
struct Gallery {
    static constexpr int gap = 8;  // keeps them apart in smaller copies, too

    const Portrait& Find(const std::string& key) {
        if (const auto found = portraits.find(key); found != portraits.end()) return found->second;
        // Nothing is stored for this key, and the higher version makes callers ask again.
        // Portraits that are already there cost none of the allowance.
        if (allowed == 0) {
            static const Portrait later;
            version++;
            return later;
        }
        allowed--;
        // A missing sign counts as the end of the key. In "cars/L001#C4161C" both numbers are 9,
        // so the model is "cars/L001"; in "driver/gloves/Mittens~" end lies one before colours,
        // which asks for one side.
        const size_t colours = std::min(key.find('#'), key.size()), end = std::min(key.find('~'), colours);
        const auto model = Assets::Load<ModelAsset>(key.substr(0, end));
        // The empty portrait is kept, so a model that failed to load isn't tried again until the
        // atlas is emptied.
        if (!model) return portraits[key] = Portrait();
        const std::vector<Material> materials = Painted(model->materials, key.substr(colours));
        const Mesh mesh = end < colours ? OneSide(*model) : model->GetMesh();
        // The right side is evaluated first, so the entry is made after Hang has possibly cleared
        // the map.
        return portraits[key] = Hang(Drawing(mesh, materials));
    }

    static Mesh OneSide(const ModelAsset& model) {
        std::vector<Shape> shapes = model.shapes;
        // Changes the copy; the asset keeps its pair.
        for (Shape& shape : shapes) shape.mirrored = false;
        return Mesh(shapes);
    }

    /// With the colours of a text such as "#C4161C#FFFFFF".
    static std::vector<Material> Painted(std::vector<Material> materials, std::string_view colours) {
        for (Material& material : materials) {
            if (colours.empty()) break;
            // Searching from 1 skips the colour's own sign: "#C4161C#FFFFFF" gives "#C4161C" and
            // leaves "#FFFFFF". A colour that can't be parsed still uses up its material, which
            // keeps its own.
            const std::string_view colour = colours.substr(0, colours.find('#', 1));
            if (const auto own = Colour::Parse(colour)) material.colour = *own;
            colours.remove_prefix(colour.size());
        }
        return materials;
    }

    Portrait Hang(const Drawing& drawing) {
        const glm::ivec2 size = drawing.size;
        // Portraits of 240 by 90 begin 248 apart. The ninth would begin at 1984 and end beyond
        // 2048, so it opens a new row at y = 98.
        if (x + size.x > Portraits::atlasWidth) x = 0, y += rowHeight + gap, rowHeight = 0;
        if (y + size.y + gap > Portraits::atlasHeight) {
            // Everything goes at once, since single places aren't given back. References from Find
            // end here, and the version tells their holders.
            portraits.clear();
            sheets.clear();
            x = y = rowHeight = 0;
            version++;
        }
        while (RowsInUse() < y + size.y + gap) sheets.emplace_back(Portraits::atlasWidth * rowsOfSheet);
        for (int row = 0; row < size.y; row++)
            for (int column = 0; column < size.x; column++)
                Row(y + row)[x + column] = drawing.At(column, row);
        const glm::vec2 all(Portraits::atlasWidth, Portraits::atlasHeight), from(x, y);
        x += size.x + gap;
        rowHeight = std::max(rowHeight, size.y);
        // The gap below is included, as its rows may be in use for the first time.
        changed.Add(y, y + size.y + gap);
        return {from / all, (from + glm::vec2(size)) / all, size};
    }

    static constexpr int rowsOfSheet = 128;
    // Row 300 is row 44 of sheet 2. The row must be below RowsInUse.
    uint32_t* Row(int row) {
        return &sheets[static_cast<size_t>(row / rowsOfSheet)]
                      [static_cast<size_t>(row % rowsOfSheet * Portraits::atlasWidth)];
    }
    int RowsInUse() const { return static_cast<int>(sheets.size()) * rowsOfSheet; }

    std::unordered_map<std::string, Portrait> portraits;
    std::vector<std::vector<uint32_t>> sheets;  // of pixels, so that none moves when there are more
    AtlasRows changed;
    int x = 0, y = 0, rowHeight = 0;
    int allowed = INT_MAX;
    unsigned version = 0;
};

Gallery& All() {
    static Gallery gallery;
    return gallery;
}
}  // namespace

const Portrait& Portraits::Of(const std::string& model) { return All().Find(model); }
const uint32_t* Portraits::AtlasRow(int row) { return All().Row(row); }
int Portraits::RowsInUse() { return All().RowsInUse(); }
AtlasRows& Portraits::ChangedRows() { return All().changed; }
// Sets what is left rather than adding to it.
void Portraits::Allow(int count) { All().allowed = count; }
unsigned Portraits::Version() { return All().version; }
