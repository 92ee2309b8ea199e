/*
 * Collects the see-through quads of a frame in one corner buffer and works out the order to paint
 * them in. SetCamera has to come first, because depth is measured from its eye along its forward
 * axis when a quad is added. Icons, facing quads and lines all end in Add, which notes a depth and
 * the index of the first corner. Triangles sorts only these notes; the corners stay put.
 */
#include "platform/drawing/SoftQuads.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/mat4x4.hpp>

void SoftQuads::Clear() {
    corners.clear();
    quads.clear();
}

void SoftQuads::SetCamera(const Camera& camera) {
    const glm::mat4 place = camera.Place();
    right = place[0], up = place[1], forward = place[2], eye = place[3];
}

void SoftQuads::Add(const glm::vec3 (&places)[4], Colour lower, Colour upper, SoftLook look, uint8_t seed) {
    // Taken halfway along the diagonal, as a distance along the view and not from the eye.
    float depth = glm::dot((places[0] + places[2]) * 0.5f - eye, forward);
    if (look == SoftLook::Band) depth += 1000;  // nothing is below what lies on the ground
    quads.push_back({depth, static_cast<uint32_t>(corners.size())});
    const auto kind = static_cast<uint8_t>(look);
    const unsigned below = lower.Packed(), above = upper.Packed();
    corners.push_back({places[0], below, -127, -127, kind, seed});
    corners.push_back({places[1], above, -127, 127, kind, seed});
    corners.push_back({places[2], above, 127, 127, kind, seed});
    corners.push_back({places[3], below, 127, -127, kind, seed});
}

void SoftQuads::AddIcon(const glm::vec3 (&places)[4], Colour colour, const Fonts::AtlasPlace& icon) {
    Add(places, colour, colour, SoftLook::Icon);
    Corner* corner = &corners[corners.size() - 4];
    // Follows the corner order of Add. Lower left takes share (0, 1), so `to` holds the lower edge
    // in the atlas. A place of 0.25 is stored as 16383.
    for (const glm::vec2 share : {glm::vec2(0, 1), glm::vec2(0, 0), glm::vec2(1, 0), glm::vec2(1, 1)}) {
        const glm::vec2 place = glm::mix(icon.from, icon.to, share) * 65535.0f;
        corner->u = static_cast<uint16_t>(place.x);
        corner->v = static_cast<uint16_t>(place.y);
        corner++;
    }
}

void SoftQuads::LayOver() {
    // A little nearer means painted later. It goes by the order of adding, so call it before
    // Triangles sorts the quads.
    if (quads.size() > 1) quads.back().depth = quads[quads.size() - 2].depth - 1e-4f;
}

void SoftQuads::AddFacing(glm::vec3 middle, float size, float floor, Colour colour, SoftLook look,
                          uint8_t seed) {
    if (glm::dot(middle - eye, forward) < 0) return;
    const glm::vec3 aside = right * (size / 2), above = up * (size / 2);
    glm::vec3 places[] = {middle - aside - above, middle - aside + above, middle + aside + above,
                          middle + aside - above};
    for (glm::vec3& place : places) place.y = std::max(place.y, floor);
    Add(places, colour, colour, look, seed);
}

void SoftQuads::AddLine(glm::vec3 from, glm::vec3 to, float width, Colour colour, SoftLook look) {
    // Square to both the line and the sight. It shrinks to 0 when the line has no length or points
    // at the eye, and the check below then avoids a division by 0.
    const glm::vec3 across = glm::cross(to - from, from - eye);
    const float length = glm::length(across);
    if (length < 1e-6f || glm::dot(from - eye, forward) < 0) return;
    const glm::vec3 aside = across * (width / 2 / length);
    Add({from - aside, to - aside, to + aside, from + aside}, colour, colour, look);
}

std::span<const uint32_t> SoftQuads::Triangles() {
    std::ranges::sort(quads, std::greater(), &Quad::depth);
    triangles.clear();
    // A quad whose first corner is 8 gives 8, 9, 10 and 8, 10, 11.
    for (const auto& [depth, first] : quads)
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
    return triangles;
}
