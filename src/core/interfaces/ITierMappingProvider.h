/*
 * Turns a tier of car parts, or a type of chest, into the colours and sprites that screens draw.
 * Sprites come back by reference, so there is no answer for a missing picture: an implementation
 * needs one for whatever value it is asked about.
 */
#pragma once

enum class ChestType;
struct Colour;
struct Sprite;
inline namespace Enums {
enum class CustomizationTierType;
}

/// How the tiers of car parts and the chests look wherever they are shown.
class ITierMappingProvider {
public:
    virtual ~ITierMappingProvider() = default;

    virtual Colour GetTierColor(CustomizationTierType tier) const = 0;
    virtual Colour GetChestColor(ChestType chest) const = 0;
    virtual const Sprite& GetTierBackground(CustomizationTierType tier) const = 0;
    virtual const Sprite& GetButtonSprite(ChestType chest) const = 0;
    virtual const Sprite& GetNameSprite(ChestType chest) const = 0;
    virtual const Sprite& GetStrokeOfferSprite(ChestType chest) const = 0;
    virtual const Sprite& GetStrokeOpenSprite(ChestType chest) const = 0;
    virtual const Sprite& GetOfferBackgroundSprite(ChestType chest) const = 0;
};
