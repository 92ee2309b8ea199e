/*
 * Declares a car effect whose flames need two things at once: an active attribute of the
 * configured type and a held throttle. perkActive remembers the first, so OnThrottle can light the
 * flames again at a later press.
 */
#pragma once
#include <vector>

#include "core/hub/AttributesTriggerManager.h"
#include "driving/effects/CarEffect.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/tasks/Task.h"

namespace Mechanic::VFX {

/// Flames from the car while one of the driver's items helps it along.
class VFXAttributeHandler : public CarEffect {
public:
    std::vector<Ref<ParticleSystem>> flameParticles;
    InventorySystem::StaticAttributeType AttributeType{};
    FIELDS(flameParticles, AttributeType)

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { Burn(false); }
    void Follow() override;
    Task<> Initialize(CancelToken token);
    void OnAttributeTriggered(const InventorySystem::StaticAttributeTriggerResponse& response);
    void OnAttributeExpired(InventorySystem::StaticAttributeType type);
    void OnThrottle(bool held) { Burn(held && perkActive); }
    void OnPause() { Burn(false); }
    void Burn(bool on) const;

    // Pausing and disabling stop the flames but leave this set; expiry clears it.
    bool perkActive = false;
};

}  // namespace Mechanic::VFX
