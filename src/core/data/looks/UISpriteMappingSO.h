#pragma once
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Rewards.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/Sprite.h"

namespace Scriptables {

/// How the screens of a live event look.
struct UIEventBgMapping {
    Sprite bgSpriteAsset, challengeItemBg, footerLineSprite, eventPassCardSprite;
    FIELDS(bgSpriteAsset, challengeItemBg, footerLineSprite, eventPassCardSprite)
};

/// How the shop shows the chest of a live event.
struct UIEventShopChestMapping {
    Sprite shopBgSprite, shoppPassBgSprite;
    Colour shopHeaderColor;
    FIELDS(shopBgSprite, shoppPassBgSprite, shopHeaderColor)
};

/// Sprites that screens ask for by reward, event, rank or kind. What is missing is empty, or white. Those of
/// weekend events come from their own records.
class UISpriteMappingSO : public Asset {
public:
    OrderedMap<RewardType, Sprite> rewardSpriteMapping;
    OrderedMap<EventTypes, UIEventBgMapping> uiEventBgMapping;
    OrderedMap<int, Sprite> uiEventLeaderboardCupImages;
    OrderedMap<UISpriteType, Sprite> spriteMappings;
    OrderedMap<ProgressType, Sprite> challengeEventIconMaps;
    OrderedMap<EventTypes, UIEventShopChestMapping> shopEventChestMappings;
    FIELDS(rewardSpriteMapping, uiEventBgMapping, uiEventLeaderboardCupImages, spriteMappings,
           challengeEventIconMaps, shopEventChestMappings)

    /// For everybody, without injection.
    static const UISpriteMappingSO& Instance();

    const Sprite& GetSpriteByRewardType(RewardType type) const { return rewardSpriteMapping.Get(type); }
    const Sprite& GetSprite(UISpriteType type) const { return spriteMappings.Get(type); }
    const Sprite& GetEventBgSprite(EventTypes event) const {
        return uiEventBgMapping.Get(event).bgSpriteAsset;
    }
    const Sprite& GetEventPassItemSprite(EventTypes event) const {
        return uiEventBgMapping.Get(event).challengeItemBg;
    }
    const Sprite& GetEventTicketCardSprite(EventTypes event) const {  // spare
        return uiEventBgMapping.Get(event).eventPassCardSprite;
    }
    const Sprite& GetFooterLineSprite(EventTypes event) const {  // spare
        return uiEventBgMapping.Get(event).footerLineSprite;
    }
    const Sprite& GetLeaderboardCupImageByRank(int rank) const {
        return uiEventLeaderboardCupImages.Get(rank);
    }
    const Sprite& GetChallengeIconSprite(ProgressType type) const { return challengeEventIconMaps.Get(type); }
    const Sprite& GetShopChestBgSprite(EventTypes event) const {  // spare
        return shopEventChestMappings.Get(event).shopBgSprite;
    }
    const Sprite& GetShopChestPassBgSprite(EventTypes event) const {  // spare
        return shopEventChestMappings.Get(event).shoppPassBgSprite;
    }
    const Colour& GetShopChestBgColor(EventTypes event) const {  // spare
        return shopEventChestMappings.Get(event).shopHeaderColor;
    }

private:
    void Read(const Json& content, DataReader& reader) override;
};

}  // namespace Scriptables
