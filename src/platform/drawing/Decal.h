#pragma once
#include <glm/vec2.hpp>

#include "platform/drawing/ModelView.h"
#include "platform/drawing/SoftView.h"
#include "platform/ui/Texture.h"

/// A picture that sticks to a surface: it lies on its object's right and up axes. It shows from in front, and
/// a little way off, so that the surface does not show through. Of two that overlap, each needs a
/// `DecalPreProcessor`.
class Decal : public SoftView {
public:
    AssetRef<Texture> texture;
    glm::vec2 size{0.5f};  ///< Metres.
    glm::vec2 offset{0};   ///< How far it is shifted to the right and up, in its own widths and heights.
    Colour tint;           ///< Multiplies the picture's own colours.
    FIELDS(texture, size, offset, tint)

private:
    void Draw(SoftQuads& quads) override;
    void Write(SoftQuads& quads) const;
    glm::vec3 Middle() const;
};

/// Light without a lamp of its own: a glow around a headlight, or, lying flat, its patch on the road.
class LightSpot : public SoftView {
public:
    glm::vec2 size{1};  ///< Metres.
    Colour colour;
    bool isFlat = false;  ///< On its object's right and forward axes; otherwise it turns to the camera.
    FIELDS(size, colour, isFlat)

private:
    void Draw(SoftQuads& quads) override;
};

/// The dark below a car where the sun casts no shadows, without which it would seem to hover. It lies on the
/// ground that its own object stands on.
class GroundShade : public SoftView {
public:
    Ref<ModelView> model;  ///< What it lies below. Unset, it is the first one on or below its object.
    FIELDS(model)

private:
    void Draw(SoftQuads& quads) override;
};
