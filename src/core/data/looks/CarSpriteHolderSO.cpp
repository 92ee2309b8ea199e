/*
 * Looks up the pictures and names of cars, rivals, tiers and clans in maps that are filled from
 * content. Reading checks the maps first, so that gaps are reported then rather than on a screen.
 * The lookups differ in what they do about a gap: cars and rivals fall back to a fixed entry, a
 * tier badge comes back as the map's answer for a missing key, and mappings come back as null. To
 * show the clan of a tier, callers first turn the tier into a clan and then fetch that clan's
 * mapping.
 */
#include "core/data/looks/CarSpriteHolderSO.h"

#include "core/data/tables/ContentCheck.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

using namespace Race::Rival;

namespace Scriptables {

REGISTER(CarSpriteHolderSO)

void CarSpriteHolderSO::Read(const Json& content, DataReader& reader) {
    // Has to come first, as the checks below look at the maps that it fills.
    Asset::Read(content, reader);
    const ContentCheck check(content, reader);
    check.Complete("carNames", carNames);
    check.Complete("carSprites", carSprites);
    // Unlike the maps around it, this one may have gaps, since GetRivalSprite falls back to this
    // one entry.
    check.That(rivalSprites.Contains(RivalType::OPP_001), "rivalSprites",
               "OPP_001 stands in for rivals without a sprite");
    check.Complete("carTierBadgeSprites", carTierBadgeSprites);
    check.Complete("tierUISpriteMappings", tierUISpriteMappings);
    check.Complete("rivalClanSpriteMappings", rivalClanSpriteMappings);
    for (const auto& [clan, mapping] : rivalClanSpriteMappings) {
        check.That(!mapping.clanMembers.empty(), "rivalClanSpriteMappings", "a clan without members");
    }
}

const Sprite& CarSpriteHolderSO::GetCarSprite(CarType type) const {
    if (const Sprite* sprite = carSprites.Find(type)) return *sprite;
    Log::Error("CarSpriteHolderSO: No sprite found for car type {}", NameOf(type));
    return carSprites.Get(CarType::L001);
}

const Sprite& CarSpriteHolderSO::GetRivalSprite(RivalType type) const {
    const Sprite* sprite = rivalSprites.Find(type);
    return sprite ? *sprite : rivalSprites.Get(RivalType::OPP_001);
}

const Sprite& CarSpriteHolderSO::GetCarTierBadgeSprite(CarTier tier) const {
    const Sprite* sprite = carTierBadgeSprites.Find(tier);
    // Only reports the gap; the lookup below goes ahead regardless.
    if (!sprite) Log::Error("CarSpriteHolderSO: No badge sprite found for car tier {}", NameOf(tier));
    return carTierBadgeSprites.Get(tier);
}

RivalClanType CarSpriteHolderSO::GetRivalClanTypeByTier(CarTier tier) const {
    // Clans are keyed by their own type, so the tier has to be searched for. If two clans name the
    // same tier, the earlier one in the map wins.
    for (const auto& [clan, mapping] : rivalClanSpriteMappings) {
        if (mapping.carTier == tier) return clan;
    }
    return RivalClanType::None;
}

const RivalClanSpriteMapping* CarSpriteHolderSO::GetRivalClanSpriteMapping(RivalClanType clanType) const {
    const RivalClanSpriteMapping* mapping = rivalClanSpriteMappings.Find(clanType);
    // Callers must test for null. That includes passing on the None that GetRivalClanTypeByTier
    // gives for a tier without a clan, unless the map has an entry for None.
    if (!mapping) {
        Log::Error("CarSpriteHolderSO: No sprite mapping found for clan type {}", NameOf(clanType));
    }
    return mapping;
}

const TierUISpriteMapping* CarSpriteHolderSO::GetTierUIMapping(CarTier tier) const {
    const TierUISpriteMapping* mapping = tierUISpriteMappings.Find(tier);
    if (!mapping) Log::Error("CarSpriteHolderSO: No badge sprite found for car tier {}", NameOf(tier));
    return mapping;
}

}  // namespace Scriptables
