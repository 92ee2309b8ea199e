#pragma once
#include <string>
#include <vector>

#include "driving/Forward.h"
#include "platform/motion/Curve.h"
#include "platform/motion/Tween.h"
#include "platform/sound/AudioSource.h"
#include "platform/sound/ReverbZone.h"

namespace Interfaces {
class IGearSettingsProvider;
}

ENUM(SoundRole, Player, Opponent, Custom)
ENUM(GasPedalValue, Simulated, NotSimulated)
ENUM(EngineShake, Off, Random, AllwaysOn)
ENUM(ShakeRateType, Fix, Random)
ENUM(ShakeLengthType, Fix, Random)

/// An engine that is heard as several loops at once, each recorded at another speed. How loud and how high
/// each plays follows the revolutions by curves that designers draw; under load and without, it is another
/// loop.
class RealisticEngineSound : public Component {
public:
    /// One band of revolutions. The curves go by the share of the highest ones.
    struct Layer {
        std::string band;  // for people
        AssetRef<SoundClip> onClip;
        AssetRef<SoundClip> offClip;  // without it, the other plays in its place
        Curve volCurve = Curve::Linear(0, 0, 1, 1);
        Curve pitchCurve = Curve::Linear(0, 0, 1, 1);
        FIELDS(band, onClip, offClip, volCurve, pitchCurve)
    };
    std::vector<Layer> layers;
    float masterVolume = 1;
    float pitchMultiplier = 1;
    bool idlePitchMultiplier = true;  // whether that goes for the first layer, too
    Curve onLoadVolumeByRPM = Curve::Linear(0, 0.6f, 0.6f, 1);
    Curve offLoadVolumeByRPM = Curve::Linear(0, 0.4f, 0.6f, 1);
    SoundRole soundRole = SoundRole::Player;  // whose engine it is: by that it plays through one of these
    AssetRef<MixerGroup> audioMixer, opponentAudioMixer, customAudioMixer;
    Rolloff audioRolloffMode = Rolloff::Logarithmic;
    float dopplerLevel = 1;

    AssetRef<SoundClip> maxRPMClip;  // the rev limiter
    Curve maxRPMVolCurve = Curve::Linear(0, 0, 1, 1);
    float revLimiterTweaker = 3;  // by which it turns the others down
    AssetRef<SoundClip> windNoiseClip;
    Curve volumeCurveWind = Curve::Linear(0, 0, 1, 1);  // by the share of the highest speed
    Curve pitchCurveWind = Curve::Linear(0, 1, 1, 1);
    float windMasterVolume = 1;
    float carMaxSpeed = 250;  // km/h
    // Without these, it is heard where the engine is, and through the same group.
    Ref<SceneObject> windPosition;
    AssetRef<MixerGroup> windMixer;
    float windMinDistance = 1, windMaxDistance = 300;

    bool isReversing = false;  // spare: no car drives backward yet
    bool enableReverseGear = true;
    AssetRef<SoundClip> reversingClip;
    Curve reversingVolCurve = Curve::Linear(0, 0, 1, 1);  // by the share of the highest speed
    Curve reversingPitchCurve = Curve::Linear(0, 1, 1, 1);
    bool enableReverseBeep = false;  // as trucks do
    AssetRef<SoundClip> reversingBeepClip;
    float reverseBeepMaster = 1;

    bool enableAggressivness = false;  // one more band, for a car that wants to be noticed
    Layer aggressivness;
    float aggressivnessMaster = 1;
    float revLimiterAggressTweaker = 2;

    bool enableValves = false;
    std::vector<AssetRef<SoundClip>> valveClips;  // one of them each time
    float allValvesVolume = 0.25f;
    Curve valvesRPMVolume = Curve::Linear(0, 0, 1, 1);
    float valveSpeed = 0.0015f;
    Ref<SceneObject> valvePosition;  // without it, they are where the engine is
    float valvesMinDistance = 1, valvesMaxDistance = 50;
    float valvesPitch = 1;

    // The foot on the pedal: the sound follows the revolutions a little later, and may shake after a press.
    GasPedalValue gasPedalValueSetting = GasPedalValue::NotSimulated;
    float gasPedalSimSpeed = 5.5f;
    EngineShake engineShakeSetting = EngineShake::Off;
    float randomChance = 0.5f;  // that it shakes
    ShakeRateType shakeRateSetting = ShakeRateType::Fix;
    float shakeRate = 50;  // radians a second
    ShakeLengthType shakeLengthSetting = ShakeLengthType::Fix;
    float shakeLength = 1;  // seconds
    float shakeVolumeChange = 0.35f;
    float shakeCarMinSpeed = 0;  // km/h
    float shakeCarMinRPM = 0;

    Surroundings reverbZoneSetting = Surroundings::None;
    // The player's group gets louder and clearer with the revolutions, and duller without load.
    bool dynamicAudioMixer = false;
    bool isInterior = false;   // heard from inside the car, where that changes nothing
    float eqMedBoost = 1;      // its volume at the highest ones
    float highFreqMin = 0.9f;  // how much of the treble is left at the lowest
    FIELDS(layers, masterVolume, pitchMultiplier, idlePitchMultiplier, onLoadVolumeByRPM, offLoadVolumeByRPM,
           soundRole, audioMixer, opponentAudioMixer, customAudioMixer, audioRolloffMode, dopplerLevel,
           maxRPMClip, maxRPMVolCurve, revLimiterTweaker, windNoiseClip, volumeCurveWind, pitchCurveWind,
           windMasterVolume, carMaxSpeed, windPosition, windMixer, windMinDistance, windMaxDistance,
           isReversing, enableReverseGear, reversingClip, reversingVolCurve, reversingPitchCurve,
           enableReverseBeep, reversingBeepClip, reverseBeepMaster, enableAggressivness, aggressivness,
           aggressivnessMaster, revLimiterAggressTweaker, enableValves, valveClips, allValvesVolume,
           valvesRPMVolume, valveSpeed, valvePosition, valvesMinDistance, valvesMaxDistance, valvesPitch,
           gasPedalValueSetting, gasPedalSimSpeed, engineShakeSetting, randomChance, shakeRateSetting,
           shakeRate, shakeLengthSetting, shakeLength, shakeVolumeChange, shakeCarMinSpeed, shakeCarMinRPM,
           reverbZoneSetting, dynamicAudioMixer, isInterior, eqMedBoost, highFreqMin)

    /// The share of the highest revolutions at which the engine turns now.
    float ClipsValue() const { return engineCurrentRPM / maxRPMLimit; }
    bool IsAtRevLimit() const { return maxRPM && useRPMLimit && maxRPMVolCurve.At(ClipsValue()) > 0.9f; }
    /// Of everything of this car, by the player's setting and pauses.
    float Loudness() const;
    /// The mixer group of its role.
    const AssetRef<MixerGroup>& Mixer() const;

    void PauseGame() { Fade(0); }
    void ResumeGame() { Fade(1); }
    void PauseForRaceMechanics();

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;
    void OnShifting(bool isShifting);
    void OnThrottle(bool held);
    void Fade(float volume);
    void FollowRpm();
    void BeginShake();
    float SimulatePedal();
    void PlayLayers(float n);
    void PlayValves();
    void SetMixer();
    /// Sets a loop's volume and pitch; what nobody would hear rests.
    void Play(const Ref<AudioSource>& source, float volume, float pitch) const;
    static constexpr float nearby = 13, faraway = 51;  // metres
    Ref<AudioSource> AddLoop(const AssetRef<SoundClip>& clip, SceneObject* place = nullptr,
                             float minDistance = nearby, float maxDistance = faraway) const;
    AudioSource& AddSource(SceneObject* place, float minDistance, float maxDistance) const;

    Inject<GenericParameter<float>> rpm{this, "Rpm"};
    Inject<GenericParameter<float>> rpmLerpSpeed{this, "RpmLerpSpeed"};
    Inject<GenericParameter<float>> speed{this, "Speed"};  // km/h
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> shifting{this, "Shifting"};
    Inject<GenericParameter<int>> gear{this, "Gear"};
    Inject<GenericParameter<float>> soundFx{this, "SoundFX"};  // from 0 to 100
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::IGearSettingsProvider> gearSettings{this};

    struct Sources {
        Ref<AudioSource> on, off;
    };
    std::vector<Sources> sources;  // of the layers
    Sources aggressivnessSources;
    Ref<AudioSource> maxRPM, windNoise, reversing, reversingBeep, valveShot;
    Ref<ReverbZone> reverbZone;

    float engineCurrentRPM = 1000;
    float maxRPMLimit = 8100;
    float backupRpmLimit = 7500;  // while the throttle is held
    bool useRPMLimit = true;
    static constexpr float leastLoad = 0.1f;
    float engineLoad = leastLoad;
    bool engineLoadOn = false;
    float onLoad = 1;          // how loud its revolutions make it under load
    float pedalValue = 0;      // what is heard of `ClipsValue` while the pedal is simulated
    float shakeTime = 0;       // seconds that are left
    float currentRate = 0;     // of this shake
    float untilNextValve = 0;  // seconds
    bool isMixerChanged = false;
    float _masterVolume = 0;  // rises in the first frames
    float _pausedVolume = 1;
    Tween engineLoadTween, _pauseVolumeTween;
};
