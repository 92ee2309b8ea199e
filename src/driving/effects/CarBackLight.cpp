/*
 * Lights the glowing material and the flare together when the car rolls on without throttle. Speed
 * changes drive it through `OnSpeed`, while the garage and disabling put it out through
 * `Extinguish`; `Shine` keeps `isOn` in step with both.
 */
#include "driving/effects/CarBackLight.h"

#include "core/hub/events/Garages.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/drawing/ModelView.h"
#include "platform/log/Log.h"

namespace Mechanic::VFX {

REGISTER(CarBackLight)

void CarBackLight::OnEnabled() {
    CarEffect::OnEnabled();
    Listen(Managers::EventManager::OnGarageOpened, &CarBackLight::Extinguish);
}

void CarBackLight::OnStarted() {
    // Done before the early returns, so the flare is right even on an object without a model or a
    // fitting material.
    rearFlare->SetActive(isOn);
    auto* view = GetComponent<ModelView>();
    if (!view) return;
    hasMaterial = materialIndex >= 0 && static_cast<size_t>(materialIndex) < view->Materials().size();
    if (!hasMaterial) {
        return Log::Error("Material index {} is out of range for the MeshRenderer.", materialIndex);
    }
    view->OwnMaterial(materialIndex).Set("_Emission_Color", Colour(166 / 255.0f, 0, 0));
    Shine(isOn);
}

void CarBackLight::Follow() { Listen(car->Speed->OnValueChanged, &CarBackLight::OnSpeed); }

void CarBackLight::OnSpeed(float kmh) {
    // With an idle speed of 60, the light needs at least 61 and a released throttle. The throttle
    // is read only when the speed changes.
    const bool coasts = kmh >= levelSettings->GetIdleSpeed() + 1 && !car->ThrottleInput->Value();
    if (coasts != isOn) Shine(coasts);
}

void CarBackLight::Extinguish() {
    if (isOn && rearFlare) Shine(false);
}

void CarBackLight::Shine(bool on) {
    isOn = on;
    if (hasMaterial) Need<ModelView>().OwnMaterial(materialIndex).Set("_Emission", on ? 1.0f : 0.0f);
    rearFlare->SetActive(on);
}

}  // namespace Mechanic::VFX
