#pragma once
#include <string>
#include <vector>

#include "core/vocabulary/Cars.h"
#include "core/vocabulary/Races.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/Sprite.h"

namespace Race::Rival {

struct RivalClanMember {
    std::string memberName;
    Sprite memberSprite;  // its model also drives his car
    Colour carPaint;
    FIELDS(memberName, memberSprite, carPaint)
};

/// How the race screens show a clan of rivals, which races with the cars of one tier.
struct RivalClanSpriteMapping {
    CarTier carTier{};
    Sprite raceBtnBg, mainBg, rewardBg, gradient, clanIcon, lockIcon;
    std::string clanName, clanSlogan;
    Colour clanColor;
    std::vector<RivalClanMember> clanMembers;
    FIELDS(carTier, raceBtnBg, mainBg, rewardBg, gradient, clanIcon, lockIcon, clanName, clanSlogan,
           clanColor, clanMembers)
};

struct TierUISpriteMapping {
    Sprite tierStroke, tierLockedBadge, tierGradientSprite;
    FIELDS(tierStroke, tierLockedBadge, tierGradientSprite)
};

}  // namespace Race::Rival

namespace Scriptables {

/// How cars, rivals, bosses, car tiers and clans look on the race and garage screens. A sprite that is
/// missing is empty.
class CarSpriteHolderSO : public Asset {
public:
    OrderedMap<CarType, Sprite> carSprites;
    OrderedMap<CarType, std::string> carNames;  // as players call them
    OrderedMap<RivalType, Sprite> rivalSprites;
    OrderedMap<CarTier, Colour> carTierColors;
    OrderedMap<CarTier, Sprite> carTierBadgeSprites;
    OrderedMap<CarType, Sprite> carRivalSprites;  // of the player's models when a rival drives them
    OrderedMap<BossType, Sprite> bossSprites;
    OrderedMap<RivalClanType, Race::Rival::RivalClanSpriteMapping> rivalClanSpriteMappings;
    OrderedMap<CarTier, Race::Rival::TierUISpriteMapping> tierUISpriteMappings;
    FIELDS(carSprites, carNames, rivalSprites, carTierColors, carTierBadgeSprites, carRivalSprites,
           bossSprites, rivalClanSpriteMappings, tierUISpriteMappings)

    /// The first car's, when a car has none of its own; likewise for rivals.
    const Sprite& GetCarSprite(CarType type) const;
    const std::string& GetCarName(CarType type) const { return carNames.Get(type); }
    const Sprite& GetRivalSprite(RivalType type) const;
    const Sprite& GetBossSprite(BossType type) const { return bossSprites.Get(type); }
    const Colour& GetCarTierColor(CarTier tier) const { return carTierColors.Get(tier); }
    const Sprite& GetCarTierBadgeSprite(CarTier tier) const;
    RivalClanType GetRivalClanTypeByTier(CarTier tier) const;
    // None when there is none.
    const Race::Rival::RivalClanSpriteMapping* GetRivalClanSpriteMapping(RivalClanType clanType) const;
    const Race::Rival::TierUISpriteMapping* GetTierUIMapping(CarTier tier) const;

private:
    void Read(const Json& content, DataReader& reader) override;
};

}  // namespace Scriptables
