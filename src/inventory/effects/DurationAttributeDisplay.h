#pragma once
#include "core/hub/AttributesTriggerManager.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

class Image;
class Label;

namespace InventorySystem {

/// Says what helps now, with a bar that drains until it ends.
class DurationAttributeDisplay final : public Component {
public:
    Ref<Image> fillBar;
    Ref<Label> attributeNameText;
    FIELDS(fillBar, attributeNameText)

    StaticAttributeTriggerResponse CurrentAttribute;

    void SetAttribute(const StaticAttributeTriggerResponse& response);
    /// It lasts so long from now on.
    void AttributeUpdated(const StaticAttributeTriggerResponse& response);
    /// This goes with it.
    void AttributeExpired();

private:
    Tween _countdown;
};

}  // namespace InventorySystem
