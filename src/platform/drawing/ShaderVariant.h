#pragma once
#include <functional>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/data/Enum.h"

/// What the renderer draws with. Soft are smoke, rain and lights, the last three are models.
ENUM(ShaderMaterial, Sky, Soft, Solid, Glass, Scenery)

/// A material as a scene shows it. The graphics card compiles each when it is first drawn, and the picture
/// stands still meanwhile.
struct ShaderVariant {
    ShaderMaterial material{};
    bool hasShadows = true;  ///< As the scene's environment has them.
    FIELDS(material, hasShadows)

    /// Lets the card compile it now, unless that is busy or the scene is in view: then it answers no.
    /// Without a window there is none.
    inline static std::function<bool(const ShaderVariant&)> warmUp;
};

/// What a scene shows: `{ "type": "ShaderVariantCollection", "variants": [{ "material": "Glass" }] }`.
class ShaderVariantCollection : public Asset {
public:
    std::vector<ShaderVariant> variants;
    FIELDS(variants)
};
