/*
 * Builds the quads of pictures, glows and ground shades that lie on or near surfaces. Each `Draw`
 * takes the axes of its object, works out four corners in the scene and hands them to `SoftQuads`
 * with colours and a look. What lies on a surface is lifted off it in steps of one small distance,
 * so that plate, icon and text stay in order. Icons and letters take their pictures from the font
 * atlas.
 */
#include "platform/drawing/Decal.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "platform/data/Registry.h"
#include "platform/drawing/Fonts.h"
#include "platform/drawing/SkyView.h"

REGISTER(Decal)
REGISTER(LightSpot)
REGISTER(GroundShade)

namespace {
constexpr float offSurface = 0.01f;  // metres

Colour Times(const Colour& a, const Colour& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

struct Corners {
    glm::vec3 places[4];
};
/// Around the middle, so far to each side.
Corners Around(glm::vec3 middle, glm::vec3 aside, glm::vec3 above) {
    // The order is lower left, upper left, upper right, lower right. `Write` and `GroundShade`
    // list their corners in the same order, so that pictures and colour gradients come out
    // upright.
    return {{middle - aside - above, middle - aside + above, middle + aside + above, middle + aside - above}};
}
}  // namespace

void Decal::Draw(SoftQuads& quads) {
    if (!texture) return;
    const Sprite& picture = texture->picture;
    const Transform& place = Place();
    // The viewer looks along the forward axis, so the way off the surface is backward.
    const glm::vec3 out = -place.Forward() * offSurface;
    const auto corners = [&](float share, float layer) {
        const glm::vec2 half = size * 0.5f * share;
        return Around(Middle() + out * layer, place.Right() * half.x, place.Up() * half.y);
    };
    if (picture.shape != Sprite::Shape::None) {
        const SoftLook look = picture.shape == Sprite::Shape::Circle ? SoftLook::Disc : SoftLook::Plate;
        quads.Add(corners(1, 1).places, Times(picture.lower, tint), Times(picture.upper, tint), look);
    }
    if (!picture.icon.empty()) {
        // On a plate the icon takes 60 % of the size and leaves a margin; alone it fills the whole
        // decal.
        const float share = picture.shape == Sprite::Shape::None ? 1 : 0.6f;
        quads.AddIcon(corners(share, 2).places, Times(picture.iconColour, tint),
                      Fonts::PlaceOfIcon(picture.icon));
        quads.LayOver();
    }
    if (!texture->text.empty()) Write(quads);
}

glm::vec3 Decal::Middle() const {
    const glm::vec2 shift = offset * size;
    return Place().Position() + Place().Right() * shift.x + Place().Up() * shift.y;
}

/// As large as it fits.
void Decal::Write(SoftQuads& quads) const {
    constexpr auto face = Typeface::Bold;
    constexpr float capital = 0.71f;  // how high, as a share of a letter's size
    const float width = Fonts::Measure(texture->text, face, 1).x;
    const float letterSize = std::min(0.74f * size.y / capital, 0.9f * size.x / width);
    const Transform& place = Place();
    const auto at = [&](float x, float y) {
        // Letters are placed in shares of the letter size, from the start of the baseline. Taking
        // off half the width and half a capital's height centres the line. It lies two steps off
        // the surface, like an icon, and so in front of the plate.
        return Middle() - place.Forward() * (2 * offSurface) +
               place.Right() * ((x - width / 2) * letterSize) + place.Up() * ((y - capital / 2) * letterSize);
    };
    for (const Fonts::Letter& letter : Fonts::Spell(texture->text, face)) {
        const auto& [from, to, picture] = letter;
        quads.AddIcon({at(from.x, from.y), at(from.x, to.y), at(to.x, to.y), at(to.x, from.y)},
                      Times(texture->textColour, tint), picture);
        quads.LayOver();
    }
}

void LightSpot::Draw(SoftQuads& quads) {
    const Transform& place = Place();
    if (isFlat) {
        const Corners corners = Around(place.Position() + place.Up() * (2 * offSurface),
                                       place.Right() * (size.x / 2), place.Forward() * (size.y / 2));
        quads.Add(corners.places, colour, colour, SoftLook::Glow);
    } else {
        quads.AddFacing(place.Position(), size.x, -1e9f, colour, SoftLook::Glow, 0);
    }
}

void GroundShade::Draw(SoftQuads& quads) {
    // With real shadows this one would darken the ground twice.
    if (SkyView::Current().shadows) return;
    const ModelView* view = model ? model.Get() : Object().GetComponentInChildren<ModelView>();
    const Mesh* mesh = view && view->IsRunning() ? view->GetMesh() : nullptr;
    if (!mesh) return;
    constexpr float reach = 0.35f, fade = 0.9f;  // metres: beyond the car, and until it is darkest
    constexpr Colour dark(0.08f, 0.09f, 0.11f, 0.65f);
    // The reach widens the box on both sides and at both ends; its height is not used.
    const glm::vec3 from = mesh->Min() - reach, to = mesh->Max() + reach;
    const glm::vec3 ground = Place().Position(), up = Place().Up();
    const auto at = [&](float x, float z) {
        const glm::vec3 point = view->Place().ToWorld({x, 0, z});
        // Takes the point's own height above the ground away and puts the small lift in its place.
        // So the shade turns with the model but stays flat on the ground when the model pitches or
        // bounces.
        return point + up * (2 * offSurface - glm::dot(point - ground, up));
    };
    const auto band = [&](float rear, float front, Colour lower, Colour upper) {
        quads.Add({at(from.x, rear), at(from.x, front), at(to.x, front), at(to.x, rear)}, lower, upper,
                  SoftLook::Band);
    };
    // Three strips from rear to front: fading in, dark, fading out. A mesh from -2 to 2 m gives
    // edges at -2.35, -1.45, 1.45 and 2.35. Neighbours have the same colour at their common edge,
    // so no seam shows.
    band(from.z, from.z + fade, dark.WithAlpha(0), dark);
    band(from.z + fade, to.z - fade, dark, dark);
    band(to.z - fade, to.z, dark, dark.WithAlpha(0));
}
