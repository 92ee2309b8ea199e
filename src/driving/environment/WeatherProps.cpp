#include <cmath>

#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/util/Easings.h"
#include "platform/data/Registry.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/log/Log.h"
#include "platform/math/Normalize.h"

namespace {

/// Base of what falls or blows the harder, the faster the player's car is.
class SpeedProps : public Component {
protected:
    void OnEnabled() override { Listen(speed->OnValueChanged, &SpeedProps::OnSpeed); }
    /// From 0 at idle speed to 1.
    virtual void Follow(float share) = 0;
    float topSpeed = 210;  // km/h

private:
    void OnSpeed(float kmh) {
        Follow(
            Utilities::Easings::EaseOutSine(Normalize(kmh, levelSettings->GetIdleSpeed(), topSpeed, 0, 1)));
    }
    Inject<GenericParameter<float>> speed{this, "Speed"};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
};

}  // namespace

class RainProps : public SpeedProps {
public:
    Ref<ParticleSystem> _visualEffect;  // without it, the one on its object
    float rainMultiplier = 1;
    float minSpawnRate = 250, maxSpawnRate = 500;  // drops a second
    float minVelocity = -5, maxVelocity = -20;     // metres a second
    FIELDS(_visualEffect, rainMultiplier, minSpawnRate, maxSpawnRate, minVelocity, maxVelocity)

private:
    void OnEnabled() override {
        SpeedProps::OnEnabled();
        if (!_visualEffect) _visualEffect = GetComponent<ParticleSystem>();
        Follow(0);
    }
    void Follow(float share) override {
        _visualEffect->rate = std::lerp(minSpawnRate, maxSpawnRate, share) * rainMultiplier;
        _visualEffect->velocity.z = std::lerp(minVelocity, maxVelocity, share) * rainMultiplier;
    }
};

class SandProps : public SpeedProps {
public:
    Ref<ParticleSystem> _particleSystem;
    FIELDS(_particleSystem)
    SandProps() { topSpeed = 250; }

private:
    void OnStarted() override {
        if (!_particleSystem) Log::Error("{} has no particles to blow", Describe());
    }
    void Follow(float share) override {
        if (!_particleSystem) return;
        _particleSystem->rate = 30 + 60 * share;
        _particleSystem->colour.a = 0.22f + 0.28f * share;
    }
};

REGISTER(RainProps)
REGISTER(SandProps)
