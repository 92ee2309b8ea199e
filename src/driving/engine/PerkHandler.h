/*
 * Declares the link between attribute events and the boost parameters, which are injected by name.
 */
#pragma once
#include "driving/Forward.h"
#include "platform/objects/Component.h"

namespace InventorySystem {
// Declaring the types is enough here: a scoped enum has int beneath it unless told otherwise, and
// the struct is passed by reference.
enum class StaticAttributeType;
struct StaticAttributeTriggerResponse;
}  // namespace InventorySystem

namespace Mechanic::PerkSystem {

/// Boosts the player's car while items of the driver help.
class PerkHandler : public Component {
public:
private:
    void OnEnabled() override;
    void OnAttributeTriggered(const InventorySystem::StaticAttributeTriggerResponse& response);
    void OnAttributeExpired(InventorySystem::StaticAttributeType type);
    void SetBoost(InventorySystem::StaticAttributeType type, bool on);

    Inject<GenericParameter<bool>> topSpeedBoost{this, "TopSpeedBoost"};
    Inject<GenericParameter<bool>> accelerationBoost{this, "AccelerationBoost"};
};

}  // namespace Mechanic::PerkSystem
