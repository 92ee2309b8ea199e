/*
 * Shows one attribute by name, with a bar that runs from full to empty over the response's
 * duration. The empty bar removes nothing by itself: the display stays until AttributeExpired is
 * called.
 */
#include "inventory/effects/DurationAttributeDisplay.h"

#include "inventory/items/ItemLooks.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace InventorySystem {

REGISTER(DurationAttributeDisplay)  // spare

void DurationAttributeDisplay::SetAttribute(const StaticAttributeTriggerResponse& response) {
    attributeNameText->SetText(UIUtils::GetStaticAttributeDisplayText(response.AttributeType));
    AttributeUpdated(response);
}

void DurationAttributeDisplay::AttributeUpdated(const StaticAttributeTriggerResponse& response) {
    CurrentAttribute = response;
    // Ended before the new one starts, so that two countdowns don't move the same bar.
    _countdown.Kill();
    _countdown = Tween::Value(fillBar, &Image::SetFillAmount, 1, 0, response.Duration).Ease(Ease::Linear);
}

void DurationAttributeDisplay::AttributeExpired() { World::Destroy(&Object()); }

}  // namespace InventorySystem
