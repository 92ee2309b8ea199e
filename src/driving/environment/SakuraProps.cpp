#include "driving/environment/SakuraProps.h"

#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/drawing/ParticleSystem.h"

REGISTER(SakuraProps)

void SakuraProps::OnStarted() {
    auto* particles = GetComponent<ParticleSystem>();
    if (particles && gameSettings->RaceMechanicsWithoutStamina() && raceActive->Value()) particles->Play();
}

void SakuraProps::OnTriggerEnter(Collider& place) {
    auto* particles = GetComponent<ParticleSystem>();
    if (!particles) return;
    if (place.Object().tag == _fxOnTag) particles->Play();
    if (place.Object().tag == _fxOffTag) particles->Stop();
}
