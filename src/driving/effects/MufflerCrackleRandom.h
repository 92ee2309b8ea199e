#pragma once
#include "driving/effects/RealisticEngineSound.h"
#include "platform/tasks/Task.h"

/// Lets the exhaust crackle now and then after the throttle was let go. It stands below its engine sound.
class MufflerCrackleRandom : public Component {
public:
    std::vector<AssetRef<SoundClip>> crackleClip;       // one of them each time
    Curve crackleVolCurve = Curve::Linear(0, 0, 1, 1);  // by the engine's revolutions
    float masterVolume = 1;
    float pitchMultiplier = 1;
    bool playDuringShifting = true;
    float minDelayValue = 0.25f, maxDelayValue = 1;  // seconds
    float playTime = 2;                              // seconds until the next one
    bool randomlyNotPlaying = false;                 // one in four
    FIELDS(crackleClip, crackleVolCurve, masterVolume, pitchMultiplier, playDuringShifting, minDelayValue,
           maxDelayValue, playTime, randomlyNotPlaying)

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnThrottle(bool held);
    void OnShifting(bool shifting);
    Task<> Crackle(CancelToken token);
    float Volume() const;

    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> shifting{this, "Shifting"};
    Ref<RealisticEngineSound> res;
    Ref<AudioSource> crackleSound;
    bool wasHeld = false;  // since the last one
    bool isGoingToPlay = false;
};
