/*
 * Turns the car's revolutions, speed, throttle and gear into the volume and pitch of many loops
 * and of single valve clicks. In each frame of a started game, FollowRpm eases the revolutions,
 * ClipsValue makes them a share of the current limit, and PlayLayers reads the curves at that
 * share. Shifting and throttle events move the limit, so the share can jump while the revolutions
 * stay the same. Loudness combines the pause fade, the rise at the start and the player's setting,
 * and scales all that is played.
 */
#include "driving/effects/RealisticEngineSound.h"

#include <algorithm>
#include <cmath>

#include "core/hub/RaceEventManager.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Pause.h"
#include "core/interfaces/IGearSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/math/Normalize.h"
#include "platform/random/Random.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

REGISTER(RealisticEngineSound)

namespace {
constexpr float loudSpeed = 210;  // km/h, from which it gets no louder
constexpr float unheard = 0.01f;  // volume
constexpr float releasedLimit = 8400, topGearLimit = 7555, otherGearsLimit = 6000;  // rpm
Random chance(4);

// A random shake gets between half and all of the value: a length of 1 second becomes 0.5 to 1.
float UpTo(float most, bool isRandom) { return isRandom ? most * chance.Range(0.5f, 1.0f) : most; }
}  // namespace

void RealisticEngineSound::OnCreated() {
    maxRPMLimit = gearSettings->GetShiftUpRpm();
    useRPMLimit = maxRPMClip;
    // One entry for each layer, even if a clip is missing, because PlayLayers pairs the two lists
    // by index.
    for (const Layer& layer : layers) sources.push_back({AddLoop(layer.onClip), AddLoop(layer.offClip)});
    aggressivnessSources = {AddLoop(aggressivness.onClip), AddLoop(aggressivness.offClip)};
    maxRPM = AddLoop(maxRPMClip);
    windNoise = AddLoop(windNoiseClip, windPosition, windMinDistance, windMaxDistance);
    reversing = AddLoop(reversingClip);
    reversingBeep = AddLoop(reversingBeepClip);
    if (!valveClips.empty()) {
        valveShot = &AddSource(valvePosition, valvesMinDistance, valvesMaxDistance);
        valveShot->pitch = valvesPitch;
    }
    reverbZone = &AddComponent<ReverbZone>();
    reverbZone->minDistance = nearby;
    reverbZone->maxDistance = faraway;
    if (dynamicAudioMixer && !audioMixer) Log::Warning("{} has no mixer group to change", Object().name);
}

Ref<AudioSource> RealisticEngineSound::AddLoop(const AssetRef<SoundClip>& clip, SceneObject* place,
                                               float minDistance, float maxDistance) const {
    // Callers get null for a missing clip and must check before they play.
    if (!clip) return nullptr;
    AudioSource& source = AddSource(place, minDistance, maxDistance);
    source.clip = clip;
    source.loop = true;
    // Silent and not started: Play starts a loop once it is loud enough.
    source.volume = 0;
    return &source;
}

AudioSource& RealisticEngineSound::AddSource(SceneObject* place, float minDistance, float maxDistance) const {
    auto& source = (place ? *place : Object()).AddComponent<AudioSource>();
    source.spatialBlend = 1;
    source.minDistance = minDistance;
    source.maxDistance = maxDistance;
    source.rolloff = audioRolloffMode;
    source.dopplerLevel = dopplerLevel;
    return source;
}

const AssetRef<MixerGroup>& RealisticEngineSound::Mixer() const {
    if (soundRole == SoundRole::Opponent) return opponentAudioMixer;
    return soundRole == SoundRole::Custom ? customAudioMixer : audioMixer;
}

void RealisticEngineSound::OnEnabled() {
    _masterVolume = 0;
    // It may have been switched off while it faded, or pulled.
    _pausedVolume = 1;
    // An old tween would overwrite the load that is set next. With engineLoadOn false, a throttle
    // that is already held counts as a new press in FollowRpm.
    engineLoadTween.Kill();
    engineLoad = leastLoad;
    engineLoadOn = false;
    Listen(Hub::PauseGame, &RealisticEngineSound::PauseGame);
    Listen(Hub::CarSoundOff, &RealisticEngineSound::PauseGame);
    Listen(Hub::ResumeGame, &RealisticEngineSound::ResumeGame);
    Listen(RaceHub::RaceFinished, &RealisticEngineSound::PauseForRaceMechanics);
    Listen(RaceHub::TimeAgainstRaceFinished, &RealisticEngineSound::PauseForRaceMechanics);
    Listen(shifting->OnValueChanged, &RealisticEngineSound::OnShifting);
    Listen(carThrottleInput->OnValueChanged, &RealisticEngineSound::OnThrottle);
}

void RealisticEngineSound::OnDisabled() { _pauseVolumeTween.Kill(); }

void RealisticEngineSound::OnFrame() {
    if (!Hub::GameStarted) return;
    FollowRpm();
    PlayLayers(gasPedalValueSetting == GasPedalValue::Simulated ? SimulatePedal() : ClipsValue());
    PlayValves();
    reverbZone->surroundings = reverbZoneSetting;
    if (audioMixer) SetMixer();
    // Rises by frames, not by time: for a masterVolume of 1 it takes four steps of 0.3 and then
    // settles at 1.
    _masterVolume = _masterVolume < masterVolume ? _masterVolume + 0.3f : masterVolume;
}

void RealisticEngineSound::FollowRpm() {
    const float target = std::clamp(rpm->Value(), 1000.0f, 12000.0f);
    const float share =
        shifting->Value() ? 1 : std::clamp(Clock::Delta() * rpmLerpSpeed->Value(), 0.0f, 1.0f);
    // At 0.02 seconds and a lerp speed of 5 the share is 0.1, so 3000 moves to 3100 on its way to
    // 4000. The cap of 1 keeps a long frame from overshooting; during a shift it jumps straight to
    // the target.
    engineCurrentRPM += (target - engineCurrentRPM) * share;
    const bool held = carThrottleInput->Value();
    // Only a change may go on, or the tween would begin anew in every frame. Load then rises to 1
    // within one second, or falls to 0.1 within two.
    if (held == engineLoadOn) return;
    engineLoadOn = held;
    if (held) BeginShake();
    engineLoadTween.Kill();
    engineLoadTween =
        Tween::Value(this, &RealisticEngineSound::engineLoad, held ? 1 : leastLoad, held ? 1 : 2)
            .Ease(Ease::OutQuad);
}

void RealisticEngineSound::BeginShake() {
    const bool shakes =
        engineShakeSetting == EngineShake::AllwaysOn ||
        (engineShakeSetting == EngineShake::Random && chance.Range(0.0f, 1.0f) < randomChance);
    // The time set below is counted down in SimulatePedal, so a shake is heard only with the
    // simulated pedal.
    if (!shakes || speed->Value() < shakeCarMinSpeed || engineCurrentRPM < shakeCarMinRPM) return;
    shakeTime = UpTo(shakeLength, shakeLengthSetting == ShakeLengthType::Random);
    currentRate = UpTo(shakeRate, shakeRateSetting == ShakeRateType::Random);
}

float RealisticEngineSound::SimulatePedal() {
    constexpr float pitchShare = 0.1f;  // a tenth of the change in volume is shake enough for the pitch
    pedalValue += (ClipsValue() - pedalValue) * std::min(Clock::Delta() * gasPedalSimSpeed, 1.0f);
    shakeTime = std::max(shakeTime - Clock::Delta(), 0.0f);
    // Reaches 0 just as shakeTime does, so the shake ends without a jump. With the default
    // shakeVolumeChange of 0.35 the dip is at most 3.5 percent.
    const float swing = (1 - std::cos(currentRate * shakeTime)) / 2;
    return pedalValue * (1 - pitchShare * shakeVolumeChange * swing);
}

float RealisticEngineSound::Loudness() const {
    return _pausedVolume * _masterVolume * soundFx->Value() / 100;
}

void RealisticEngineSound::PlayLayers(float n) {
    const auto bySpeed = [&](float most) {
        return Normalize(speed->Value(), levelSettings->GetIdleSpeed(), loudSpeed, 0, most);
    };
    const float volume = Loudness() * (masterVolume + bySpeed(0.1f));
    // Never quite steady, or an even speed would become a hum.
    const auto time = static_cast<float>(std::fmod(Clock::Time(), 1000));
    // The two sines add up to 0.01 at most, so the pitch strays by no more than one percent. Time
    // is wrapped at 1000 seconds so that a float still holds its small steps.
    const float wander = 0.006f * std::sin(0.9f * time) + 0.004f * std::sin(2.3f * time + 1);
    const float pitch = (pitchMultiplier + bySpeed(-0.2f)) * (1 + wander);
    // It calms down slowly, not between two gears, and never roars because the throttle is let go.
    const float calms = shifting->Value() ? 0 : 0.5f, wakes = 4;  // a second
    // In a frame of 0.02 seconds it rises by 0.08 at most and falls by 0.01, or by nothing during
    // a shift. Without load it keeps its value, and engineLoad alone fades it out.
    if (engineLoadOn)
        onLoad = std::clamp(onLoadVolumeByRPM.At(n), onLoad - Clock::Delta() * calms,
                            onLoad + Clock::Delta() * wakes);
    const float offLoad = offLoadVolumeByRPM.At(n);

    float limiter = 0;
    if (maxRPM) {
        limiter = useRPMLimit ? volume * maxRPMVolCurve.At(n) * onLoad : 0;
        Play(maxRPM, limiter, pitch);
    }
    const auto play = [&](const Layer& layer, const Sources& its, float master, float tweaker) {
        const auto& [on, off] = its;
        const float band = volume * master * layer.volCurve.At(n);
        const auto ducked = [&](float loud) {
            // A limiter at least 95 percent as loud as this loop turns it down: at volume 1, a
            // loud of 0.8 is divided by the tweaker from a limiter of 0.76 on, and 3 makes it
            // about 0.27.
            return limiter > 0 && limiter >= 0.95f * volume * loud ? loud / tweaker : loud;
        };
        // Compared by address, so the aggressive band, which is not in the vector, never counts as
        // the first layer.
        const bool isSteady = !idlePitchMultiplier && &layer == layers.data();
        const float ownPitch = layer.pitchCurve.At(n) * (isSteady ? 1 + wander : pitch);
        // With both loops, engineLoad crossfades them: at 0.1 the first gets a tenth and the other
        // nine tenths. A single loop keeps the whole band and blends the two loudness curves
        // instead.
        if (on)
            Play(on,
                 band * (off ? engineLoad : 1) * ducked(off ? onLoad : glm::mix(offLoad, onLoad, engineLoad)),
                 ownPitch);
        if (off) Play(off, band * (1 - engineLoad) * ducked(offLoad), ownPitch);
    };
    for (size_t i = 0; i < layers.size(); i++) play(layers[i], sources[i], 1, revLimiterTweaker);
    // Switched off, it still runs with a volume of 0, so that Play pauses its loops.
    play(aggressivness, aggressivnessSources, enableAggressivness ? aggressivnessMaster : 0,
         revLimiterAggressTweaker);

    const auto playOther = [this](const Ref<AudioSource>& source, const AssetRef<SoundClip>& clip, float loud,
                                  float high) {
        // A clip can be exchanged while the game runs, but only where one was set at creation;
        // otherwise there is no source.
        if (!source) return;
        if (source->clip != clip) {  // it has another one now
            source->Stop();
            source->clip = clip;
        }
        Play(source, loud, high);
    };
    const float share = speed->Value() / carMaxSpeed;
    playOther(windNoise, windNoiseClip, Loudness() * windMasterVolume * volumeCurveWind.At(share),
              pitchCurveWind.At(share));
    playOther(reversing, reversingClip,
              isReversing && enableReverseGear ? volume * reversingVolCurve.At(share) : 0,
              reversingPitchCurve.At(share));
    playOther(reversingBeep, reversingBeepClip,
              isReversing && enableReverseBeep ? volume * reverseBeepMaster : 0, 1);
}

void RealisticEngineSound::PlayValves() {
    untilNextValve -= Clock::Delta();
    if (!enableValves || !valveShot || untilNextValve > 0) return;
    // At 3000 rpm and the default speed this is 0.1 / 4.5 + 0.001, about 0.023 seconds. It is set,
    // not added, so a long frame brings one click and no burst.
    untilNextValve = 0.1f / (engineCurrentRPM * valveSpeed) + 0.001f;
    valveShot->group = Mixer();
    valveShot->PlayOnce(chance.Pick(valveClips),
                        Loudness() * allValvesVolume * valvesRPMVolume.At(ClipsValue()));
}

void RealisticEngineSound::SetMixer() {
    constexpr float dullest = 10000, clearest = 20000;  // Hz
    const bool changes = dynamicAudioMixer && soundRole == SoundRole::Player && !isInterior;
    if (!changes && !isMixerChanged) return;  // it is as content wants it
    // When the changes end, this runs once more to put back volume 1 and cutoff 0, and then leaves
    // the group alone.
    isMixerChanged = changes;
    const float share = std::min(ClipsValue(), 1.0f);
    audioMixer->volume = changes ? glm::mix(1.0f, eqMedBoost, share) : 1;
    // With the default highFreqMin it goes from 9000 Hz at a share of 0 to 20000 at full share and
    // load; at full share but a load of 0.1 it is 10100.
    audioMixer->cutoff = changes ? glm::mix(dullest * highFreqMin, clearest, share * engineLoad) : 0;
}

void RealisticEngineSound::Play(const Ref<AudioSource>& source, float volume, float pitch) const {
    // Set on every call, so a new role or group is heard at once.
    source->group = source == windNoise && windMixer ? windMixer : Mixer();
    source->volume = volume;
    source->pitch = pitch;
    if (volume < unheard) {
        source->Pause();
    } else if (!source->IsPlaying()) {
        // A paused loop goes on from where it was; one that has not begun starts from the top.
        source->Time() > 0 ? source->Resume() : source->Play();
    }
}

void RealisticEngineSound::OnShifting(bool isShifting) {
    if (isShifting || !carThrottleInput->Value()) return;
    useRPMLimit = false;
    // Both are set, because OnThrottle brings the backup back at the next press. At 6000 rpm the
    // share is 1 in the lower gears, but about 0.79 in the top one.
    backupRpmLimit = maxRPMLimit =
        gear->Value() < levelSettings->GetCarGearCount() ? otherGearsLimit : topGearLimit;
}

// The higher limit lowers the share on release: 6000 rpm is 0.8 of the default 7500, but about
// 0.71 of 8400.
void RealisticEngineSound::OnThrottle(bool held) { maxRPMLimit = held ? backupRpmLimit : releasedLimit; }

void RealisticEngineSound::Fade(float volume) {
    // Two fades at once would both write _pausedVolume.
    _pauseVolumeTween.Kill();
    _pauseVolumeTween =
        Tween::Value(this, &RealisticEngineSound::_pausedVolume, volume, 1).Ease(Ease::OutQuad).Unscaled();
}

void RealisticEngineSound::PauseForRaceMechanics() {
    engineLoadOn = false;
    PauseGame();
}
