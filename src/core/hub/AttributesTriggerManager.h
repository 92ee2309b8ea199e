#pragma once
#include "core/vocabulary/Items.h"
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

namespace InventorySystem {

/// An attribute of the driver's items that has fired, or none.
struct StaticAttributeTriggerResponse {
    StaticAttributeType AttributeType{};
    float Duration = 0;  // seconds
};

PER_GAME_BEGIN

/// Where the car and the income give the driver's items a chance to help, and hear what they do.
class AttributesTriggerManager {
public:
    /// Asks whether an attribute fires now, on this occasion.
    inline static Provider<StaticAttributeTriggerResponse(StaticAttributeType,
                                                          StaticAttributeTriggerCondition)>
        TriggerAttribute;
    inline static Event<const StaticAttributeTriggerResponse&> OnAttributeTriggered;
    inline static Event<StaticAttributeType> OnAttributeExpired;
};

PER_GAME_END

}  // namespace InventorySystem
