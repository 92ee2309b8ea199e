#pragma once
#include "driving/Forward.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

class AudioSource;

namespace Mechanic::VFX {

/// The sound of tyres that slide.
class SkidMarkSound : public Component {
public:
    Ref<AudioSource> skidMarkSource;
    float maxVolume = 0.275f;
    FIELDS(skidMarkSource, maxVolume)

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void PlaySkidMarkSound(bool active);
    void SetPaused(bool paused);
    void OnDriftAngle(float degrees);
    void OnGarageOpened();
    void OnGarageClosed() { garageOpen = false; }
    void SetVolume(float volume);

    Inject<GenericParameter<float>> playerCurrentDriftAngle{this, "PlayerCurrentDriftAngle"};
    Inject<GenericParameter<float>> soundFx{this, "SoundFX"};  // from 0 to 100
    float currentVolume = 0;
    Tween volumeTween;
    bool isActive = false;
    bool isSliding = false;  // as the car says, also while the game is paused
    bool isPaused = false;
    bool garageOpen = false;
};

}  // namespace Mechanic::VFX
