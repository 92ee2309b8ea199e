#pragma once
#include "core/vocabulary/Customization.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/Sprite.h"

namespace Scriptables {

/// The icons of tuning.
class TuningMappingSO : public Asset {
public:
    OrderedMap<CustomizationType, Sprite> tuningSprites;
    FIELDS(tuningSprites)

    /// That of `None` stands in for a missing one.
    const Sprite& GetTuningSprite(CustomizationType type) const;
};

}  // namespace Scriptables
