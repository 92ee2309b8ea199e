/*
 * Fills the sprite tables in two steps: first from the asset's own content, then from the weekend
 * events, whose entries replace those under the same key. The completeness checks come last, so
 * that they count what the events bring.
 */
#include "core/data/looks/UISpriteMappingSO.h"

#include "core/data/events/WeekendEvent.h"
#include "core/data/tables/ContentCheck.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"

namespace Scriptables {

REGISTER(UISpriteMappingSO)

const UISpriteMappingSO& UISpriteMappingSO::Instance() {
    // The static reference is set at the first call and kept, so later calls don't load again.
    static const AssetRef asset(Assets::Load<UISpriteMappingSO>("UISpriteMapping"));
    return *asset;
}

void UISpriteMappingSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    for (const WeekendEvent* event : WeekendEvent::All()) {
        rewardSpriteMapping[event->chestReward] = event->chestSprite;
        rewardSpriteMapping[event->passReward] = event->passSprite;
        uiEventBgMapping[event->event] = event->look;
        shopEventChestMappings[event->event] = event->shopLook;
    }
    const ContentCheck check(content, reader);
    check.Complete("rewardSpriteMapping", rewardSpriteMapping);
    check.Complete("uiEventBgMapping", uiEventBgMapping);
    check.Complete("spriteMappings", spriteMappings);
}

}  // namespace Scriptables
