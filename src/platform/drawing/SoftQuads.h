#pragma once
#include <cstdint>
#include <glm/vec3.hpp>
#include <span>
#include <vector>

#include "platform/data/Enum.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Colour.h"
#include "platform/drawing/Fonts.h"

/// A puff is a lump of smoke or dust, a streak a falling drop, a band is soft at its sides only. Petals,
/// discs and plates have a clear edge, icons come from the atlas, and glow adds light to what is behind it.
ENUM(SoftLook, Puff, Streak, Band, Petal, Disc, Plate, Icon, Glow)

/// The soft, see-through things of a frame: smoke, rain, tyre marks, lights. Whatever there are, they are one
/// buffer and one draw call, painted from far to near.
class SoftQuads {
public:
    struct Corner {
        glm::vec3 position;
        uint32_t colour;  // as `Colour::Packed`
        int8_t x, y;      // within the quad, from -127 to 127
        uint8_t look;
        uint8_t seed;           // sets one puff apart from the next
        uint16_t u = 0, v = 0;  // in the atlas, from 0 to 65535
    };

    void Clear();
    /// Corners run around it: lower left, upper left, upper right, lower right.
    void Add(const glm::vec3 (&corners)[4], Colour lower, Colour upper, SoftLook look, uint8_t seed = 0);
    void AddIcon(const glm::vec3 (&corners)[4], Colour colour, const Fonts::AtlasPlace& icon);
    /// Keeps the newest above the one before it, from wherever they are seen.
    void LayOver();
    /// Turned to the camera. Its lower corners stay above the floor, so that no edge shows where it meets the
    /// ground.
    void AddFacing(glm::vec3 middle, float size, float floor, Colour colour, SoftLook look, uint8_t seed);
    /// A thin one from one point to another, turned to the camera along its length.
    void AddLine(glm::vec3 from, glm::vec3 to, float width, Colour colour, SoftLook look);

    /// From where they are seen. Set it before anything is added.
    void SetCamera(const Camera& camera);

    std::span<const Corner> Corners() const { return corners; }
    /// Two triangles for each, the farthest first.
    std::span<const uint32_t> Triangles();

private:
    struct Quad {
        float depth;
        uint32_t first;  // of its corners
    };
    glm::vec3 eye{0}, right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1};
    std::vector<Corner> corners;
    std::vector<Quad> quads;
    std::vector<uint32_t> triangles;
};
