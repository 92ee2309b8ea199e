/*
 * Maps tiers and chest types to colours and sprites that are set in an asset, and binds that asset
 * to the interface through which other code asks for them. The getters differ only in the map they
 * read: all go through one of two helpers, which decide what a missing key gives. Nothing is
 * changed by a lookup.
 */
#include "core/interfaces/ITierMappingProvider.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Customization.h"
#include "platform/assets/Asset.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/OrderedMap.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/ui/Sprite.h"

/// How tiers and chests look. What has no sprite of its own has that of key 0.
class TierMappingSO final : public Asset, public ITierMappingProvider {
public:
    OrderedMap<CustomizationTierType, Colour> tierColors;
    OrderedMap<CustomizationTierType, Sprite> tierSprites;
    OrderedMap<ChestType, Colour> chestColors;
    // One map for each place where a chest is drawn. Every one of them needs an entry for key 0,
    // since that is what a chest type without its own sprite falls back to.
    OrderedMap<ChestType, Sprite> chestButtonSprites, chestNameSprites, chestStrokeOfferSprites,
        chestStrokeOpenSprites, chestOfferBackgroundSprites;
    FIELDS(tierColors, tierSprites, chestColors, chestButtonSprites, chestNameSprites,
           chestStrokeOfferSprites, chestStrokeOpenSprites, chestOfferBackgroundSprites)

    Colour GetTierColor(CustomizationTierType tier) const override { return ColourOf(tierColors, tier); }
    Colour GetChestColor(ChestType chest) const override { return ColourOf(chestColors, chest); }
    const Sprite& GetTierBackground(CustomizationTierType tier) const override {
        return Of(tierSprites, tier);
    }
    const Sprite& GetButtonSprite(ChestType chest) const override { return Of(chestButtonSprites, chest); }
    const Sprite& GetNameSprite(ChestType chest) const override { return Of(chestNameSprites, chest); }
    const Sprite& GetStrokeOfferSprite(ChestType chest) const override {
        return Of(chestStrokeOfferSprites, chest);
    }
    const Sprite& GetStrokeOpenSprite(ChestType chest) const override {
        return Of(chestStrokeOpenSprites, chest);
    }
    const Sprite& GetOfferBackgroundSprite(ChestType chest) const override {
        return Of(chestOfferBackgroundSprites, chest);
    }

private:
    // A missing colour gives black, not the entry of key 0 as with sprites, so a black label or
    // chest can mean that its key is absent from the map.
    template <class Key>
    static Colour ColourOf(const OrderedMap<Key, Colour>& map, Key key) {
        const Colour* colour = map.Find(key);
        return colour ? *colour : Colour{0, 0, 0};
    }
    // Returns a reference into the map, not a copy, so it must not be kept beyond a change of the
    // map or the life of the asset.
    template <class Key>
    static const Sprite& Of(const OrderedMap<Key, Sprite>& map, Key key) {
        const Sprite* sprite = map.Find(key);
        // `Key{}` is the enum value 0, whatever name that has. The fallback is looked up only when
        // the key itself is not found.
        return sprite ? *sprite : map.Get(Key{});
    }
};
REGISTER(TierMappingSO)

INSTALLER(TierMappingInstaller) {
    // Users inject `ITierMappingProvider` and so need not know the asset class or its path.
    BindAsset<TierMappingSO, ITierMappingProvider>(container, "GameSettings/TierMapping");
}
