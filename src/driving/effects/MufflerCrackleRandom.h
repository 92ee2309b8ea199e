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
    AssetRef<MixerGroup> audioMixer;           // without it, that of the engine
    float minDistance = 2, maxDistance = 250;  // metres
    bool playDuringShifting = true;
    bool playWithRevLimiter = true;
    float startDelay = 0.5f;  // seconds
    bool isDelayRandom = false;
    float minDelayValue = 0.25f, maxDelayValue = 1;  // seconds, when it is
    float playTime = 2;                              // seconds until the next one
    bool randomlyNotPlaying = false;                 // one in four
    FIELDS(crackleClip, crackleVolCurve, masterVolume, pitchMultiplier, audioMixer, minDistance, maxDistance,
           playDuringShifting, playWithRevLimiter, startDelay, isDelayRandom, minDelayValue, maxDelayValue,
           playTime, randomlyNotPlaying)

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnThrottle(bool held);
    void OnShifting(bool shifting);
    Task<> Crackle(CancelToken token);
    void PlayOne();
    float Volume() const;

    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> shifting{this, "Shifting"};
    Ref<RealisticEngineSound> res;
    Ref<AudioSource> crackleSound;
    bool wasHeld = false;  // since the last one
    bool isGoingToPlay = false;
};
