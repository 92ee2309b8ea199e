/*
 * Keeps flame particles burning while an attribute of the configured type is active and the
 * throttle is held. Trigger and expiry events switch perkActive, throttle changes arrive through
 * OnThrottle, and these paths end in Burn. A car that isn't there on enabling is looked for a
 * little later by Initialize.
 */
#include "driving/effects/VFXAttributeHandler.h"

#include "core/hub/events/Pause.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

using InventorySystem::AttributesTriggerManager;

namespace Mechanic::VFX {

REGISTER(VFXAttributeHandler)

void VFXAttributeHandler::OnCreated() {
    // Also while the player drives the race car.
    Listen(AttributesTriggerManager::OnAttributeExpired, &VFXAttributeHandler::OnAttributeExpired);
}

void VFXAttributeHandler::OnEnabled() {
    CarEffect::OnEnabled();
    Listen(AttributesTriggerManager::OnAttributeTriggered, &VFXAttributeHandler::OnAttributeTriggered);
    Listen(Managers::EventManager::PauseGame, &VFXAttributeHandler::OnPause);
    if (!car) Initialize(Lifetime()).Forget();
}

/// A car that is put together late finds its parts by itself.
Task<> VFXAttributeHandler::Initialize(CancelToken token) {
    co_await Frames(3, token);
    co_await Seconds(0.1f, token);
    auto* provider = Object().GetComponentInParent<Car::ICarParameterProvider>(true);
    // The car may have been set during the waits, so it is checked again before the parent's
    // parameters are taken.
    if (!car && provider) InjectParameters(*provider);
}

void VFXAttributeHandler::Follow() {
    Listen(car->ThrottleInput->OnValueChanged, &VFXAttributeHandler::OnThrottle);
}

void VFXAttributeHandler::OnAttributeTriggered(
    const InventorySystem::StaticAttributeTriggerResponse& response) {
    if (!car || !car->IsPlayer() || response.AttributeType != AttributeType) return;
    perkActive = true;
    // A throttle that is already held sends no change, so its present value decides whether the
    // flames start right now.
    if (car->ThrottleInput->Value()) Burn(true);
}

void VFXAttributeHandler::OnAttributeExpired(InventorySystem::StaticAttributeType type) {
    if (type != AttributeType) return;
    perkActive = false;
    Burn(false);
}

void VFXAttributeHandler::Burn(bool on) const {
    for (const auto& flame : flameParticles) {
        // Empty slots in the list are skipped.
        if (flame) on ? flame->Play() : flame->Stop();
    }
}

}  // namespace Mechanic::VFX
