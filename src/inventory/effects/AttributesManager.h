#pragma once
#include <map>
#include <vector>

#include "core/data/items/BaseInventoryItem.h"
#include "core/hub/AttributesTriggerManager.h"
#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"

class Random;
namespace Interfaces {
class IGameSettingsProvider;
class IMetaAttributesValueDataProvider;
}  // namespace Interfaces

namespace InventorySystem {

/// What the driver and his co-pilot wear helps while the player drives. Each attribute is a chance for its
/// kind of help; chances of one kind add up. Some help comes at once, other lasts for some seconds.
class AttributesManager final : public Component {
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override { ExpireAllAttributes(); }

    std::vector<StaticAttribute> GetOverallStaticAttributes() const;
    float GetOverallDynamicAttribute() const;

    StaticAttributeTriggerResponse TriggerAttribute(StaticAttributeType type,
                                                    StaticAttributeTriggerCondition condition);
    std::vector<StaticAttributeTriggerResponse> TriggerAttributes(StaticAttributeTriggerCondition condition);
    bool HelpsNow(StaticAttributeType type) const;
    StaticAttributeTriggerResponse Roll(StaticAttributeType type);
    /// The longest of the kind; 0 for one that helps at once.
    float GetDuration(StaticAttributeType type) const;

    void Start(const StaticAttribute& attribute);
    void Extend(StaticAttributeType type, float duration);
    void ForceTriggerAttribute(StaticAttributeType type);
    void ExpireAttribute(StaticAttributeType type);
    void ExpireAllAttributes();

    Inject<Interfaces::IMetaAttributesValueDataProvider> metaAttributesValueData{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Random> random{this};
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<GenericParameter<bool>> accelerationBoost{this, "AccelerationBoost"};
    Inject<GenericParameter<bool>> topSpeedBoost{this, "TopSpeedBoost"};
    Inject<GenericParameter<bool>> freezeStamina{this, "FreezeStamina"};
    Inject<GenericParameter<bool>> instantStamina{this, "InstantStamina"};
    Inject<GenericParameter<float>> drExtraProfit{this, "drExtraProfit"};  // for analytics

    struct ActiveEffect {
        StaticAttribute attribute;
        double end;  // in game time
    };
    std::vector<StaticAttribute> StaticAttributes;  // that hold now
    std::map<StaticAttributeType, ActiveEffect> _activeEffects;
    float _timer = 0;  // seconds of driving since the last roll
};

}  // namespace InventorySystem
