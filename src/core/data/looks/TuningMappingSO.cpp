/*
 * Finds the icon for a tuning type, and logs an error before falling back when the map has no
 * entry for that type.
 */
#include "core/data/looks/TuningMappingSO.h"

#include "platform/data/Registry.h"
#include "platform/log/Log.h"

namespace Scriptables {

REGISTER(TuningMappingSO)

const Sprite& TuningMappingSO::GetTuningSprite(CustomizationType type) const {
    if (const Sprite* sprite = tuningSprites.Find(type)) return *sprite;
    Log::Error("CarSpriteHolderSO: No sprite found for car type {}", NameOf(type));
    return tuningSprites.Get(CustomizationType::None);
}

}  // namespace Scriptables
