/*
 * Answers what a thing, a tier, a tab or a chest looks like from one shared asset, loaded at the
 * first question. Reading that asset also derives pictures: a thing's from its model where content
 * gives none, a chest's from its reward. The free functions are thin lookups on it, and pass on to
 * the upgrade data for percentages and to the attribute settings for names and sprites.
 */
#include "inventory/items/ItemLooks.h"

#include "core/data/events/WeekendEvent.h"
#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/rewards/RewardKind.h"
#include "core/data/tables/ContentCheck.h"
#include "core/hub/InventoryEventManager.h"
#include "inventory/figure/ItemObjectContainer.h"
#include "inventory/items/ItemUpgradeData.h"
#include "inventory/items/StaticAttributeSettings.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"

namespace InventorySystem {

REGISTER(ItemVisualHolder)

const ItemVisualHolder& ItemVisualHolder::Instance() {
    // Loaded once, at the first call, and held to the end of the program, so that later calls
    // share it.
    static const AssetRef asset(Assets::Load<ItemVisualHolder>("inventory/Looks"));
    return *asset;
}

void ItemVisualHolder::Read(const Json& content, DataReader& reader) {
    // Has to come first: it fills the maps that the checks and both loops below work on.
    Asset::Read(content, reader);
    const ContentCheck check(content, reader);
    check.Complete("TierVisuals", TierVisuals);
    check.Complete("TabVisuals", TabVisuals);
    check.Complete("ChestVisuals", ChestVisuals);
    // A thing's picture is that of its model, unless content says otherwise.
    if (const ItemObjectContainer* wardrobe = ItemObjectContainer::Instance())
        for (const auto& [key, look] : wardrobe->Items)
            if (const auto kind = ItemKind::Named(key); kind && look.Model && !ItemSprites.Contains(*kind))
                ItemSprites[*kind] = look.Icon();
    // Everywhere a chest looks like the reward that gives it.
    for (auto& [chest, visual] : ChestVisuals)
        visual.ChestSprite =
            Scriptables::UISpriteMappingSO::Instance().GetSpriteByRewardType(RewardKind::Of(chest).type);
}

const Sprite& ItemVisualHolder::GetSpriteDetails(const ItemKind& kind) {
    const Sprite* own = Instance().ItemSprites.Find(kind);
    return own ? *own : UIUtils::GetTabIcon(kind.tab);
}

const TierVisualData& ItemTierUtils::GetBGSprites(ItemTierType tier) {
    return ItemVisualHolder::Instance().TierVisuals.Get(tier);
}
Colour ItemTierUtils::GetColorForTier(ItemTierType tier) { return GetBGSprites(tier).Color; }

float ItemTierUtils::GetDynamicAttributeValue(const BaseInventoryInstanceItem& item,
                                              const BaseInventoryItem& base) {
    // The hub may have no upgrade data; the answer is then 0 percent.
    const ItemUpgradeData* upgrades = InventoryEventManager::GetItemUpgradeData();
    return upgrades ? upgrades->GetDynamicAttributeForTier(item, base) : 0;
}
float ItemTierUtils::GetBaseDynamicAttributeValue(ItemTierType tier) {
    const ItemUpgradeData* upgrades = InventoryEventManager::GetItemUpgradeData();
    return upgrades ? upgrades->GetBaseValueForTier(tier) : 0;
}

std::string ItemTierUtils::GetAttributesText(const std::vector<StaticAttribute>& attributes) {
    OrderedMap<StaticAttributeType, float> sums;
    // Adds up by kind, so 3 and 5 percent of one kind become a single line of +8%. Each line ends
    // with a line break, the last one too, and an empty list gives an empty text.
    for (const StaticAttribute& attribute : attributes) sums[attribute.Type] += attribute.Percentage;
    std::string text;
    for (const auto& [type, percentage] : sums)
        text += Text::FormatLocal("+{0}% {1}\n", percentage, UIUtils::GetStaticAttributeDisplayText(type));
    return text;
}

const Sprite& UIUtils::GetTabIcon(ItemType tab) { return ItemVisualHolder::Instance().TabVisuals.Get(tab); }
const ChestVisual& UIUtils::GetChestVisual(ChestType chest) {
    return ItemVisualHolder::Instance().ChestVisuals.Get(chest);
}

ItemTierType UIUtils::GetChestTierTypeByItemTierType(ChestType chest) {
    // Asked first, because an event's chest would otherwise be judged by its number. The cast
    // below needs the chests up to LEGEND to have the same numbers as their tiers; whatever lies
    // above counts as common.
    if (ConvertChestTypeToEventType(chest) != EventTypes::None) return ItemTierType::MYTHIC;
    return chest <= ChestType::LEGEND ? static_cast<ItemTierType>(chest) : ItemTierType::COMMON;
}

EventTypes UIUtils::ConvertChestTypeToEventType(ChestType chest) {
    // Looks for the weekend event whose chest field matches; no match gives None, which the tier
    // lookup above relies on.
    const WeekendEvent* event = WeekendEvent::Find(&WeekendEvent::chest, chest);
    return event ? event->event : EventTypes::None;
}

const std::string& UIUtils::GetStaticAttributeDisplayText(StaticAttributeType type) {
    return StaticAttributeSettings::Instance().GetDisplayText(type);
}
const Sprite& UIUtils::GetStaticAttributeFeedbackSprite(StaticAttributeType type) {
    return StaticAttributeSettings::Instance().GetSprite(type);
}

}  // namespace InventorySystem
