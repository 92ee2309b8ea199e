/*
 * Turns attribute events into two shared boost parameters. A trigger switches the matching
 * parameter on and an expiry switches it off, both by way of SetBoost.
 */
#include "driving/engine/PerkHandler.h"

#include "core/hub/AttributesTriggerManager.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"

using namespace InventorySystem;

namespace Mechanic::PerkSystem {

REGISTER(PerkHandler)

void PerkHandler::OnEnabled() {
    Listen(AttributesTriggerManager::OnAttributeTriggered, &PerkHandler::OnAttributeTriggered);
    Listen(AttributesTriggerManager::OnAttributeExpired, &PerkHandler::OnAttributeExpired);
}

void PerkHandler::OnAttributeTriggered(const StaticAttributeTriggerResponse& response) {
    SetBoost(response.AttributeType, true);
}

void PerkHandler::OnAttributeExpired(StaticAttributeType type) { SetBoost(type, false); }

void PerkHandler::SetBoost(StaticAttributeType type, bool on) {
    // Other attribute types match neither check and change nothing, so the handlers can pass on
    // whatever type they receive.
    if (type == StaticAttributeType::TopSpeedBoost) topSpeedBoost->SetValue(on);
    if (type == StaticAttributeType::AccelerationBoost) accelerationBoost->SetValue(on);
}

}  // namespace Mechanic::PerkSystem
