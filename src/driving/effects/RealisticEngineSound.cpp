#include "driving/effects/RealisticEngineSound.h"

#include <algorithm>
#include <cmath>

#include "core/hub/RaceEventManager.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Pause.h"
#include "core/interfaces/IGearSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/util/GameUtilities.h"
#include "platform/data/Registry.h"
#include "platform/time/Clock.h"

namespace EventManager = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

REGISTER(RealisticEngineSound)

namespace {
constexpr float loudSpeed = 210;  // km/h, from which it gets no louder
constexpr float unheard = 0.01f;  // volume
constexpr float releasedLimit = 8400, topGearLimit = 7555, otherGearsLimit = 6000;  // rpm
}  // namespace

void RealisticEngineSound::OnCreated() {
    maxRPMLimit = gearSettings->GetShiftUpRpm();
    useRPMLimit = maxRPMClip;
    for (const Layer& layer : layers) sources.push_back({AddSource(layer.onClip), AddSource(layer.offClip)});
    maxRPM = AddSource(maxRPMClip);
    windNoise = AddSource(windNoiseClip);
}

Ref<AudioSource> RealisticEngineSound::AddSource(const AssetRef<SoundClip>& clip) {
    if (!clip) return nullptr;
    auto& source = AddComponent<AudioSource>();
    source.clip = clip;
    source.group = audioMixer;
    source.loop = true;
    source.volume = 0;
    source.spatialBlend = 1;
    source.minDistance = 13;
    source.maxDistance = 51;
    return &source;
}

void RealisticEngineSound::OnEnabled() {
    _masterVolume = 0;
    Listen(EventManager::PauseGame, &RealisticEngineSound::PauseGame);
    Listen(EventManager::CarSoundOff, &RealisticEngineSound::PauseGame);
    Listen(EventManager::ResumeGame, &RealisticEngineSound::ResumeGame);
    Listen(RaceHub::RaceFinished, &RealisticEngineSound::PauseForRaceMechanics);
    Listen(RaceHub::TimeAgainstRaceFinished, &RealisticEngineSound::PauseForRaceMechanics);
    Listen(shifting->OnValueChanged, &RealisticEngineSound::OnShifting);
    Listen(carThrottleInput->OnValueChanged, &RealisticEngineSound::OnThrottle);
}

void RealisticEngineSound::OnDisabled() { _pauseVolumeTween.Kill(); }

void RealisticEngineSound::OnFrame() {
    if (!EventManager::GameStarted) return;
    FollowRpm();
    PlayLayers();
    _masterVolume = _masterVolume < masterVolume ? _masterVolume + 0.3f : masterVolume;
}

void RealisticEngineSound::FollowRpm() {
    const float target = std::clamp(rpm->Value(), 1000.0f, 12000.0f);
    const float share =
        shifting->Value() ? 1 : std::clamp(Clock::Delta() * rpmLerpSpeed->Value(), 0.0f, 1.0f);
    engineCurrentRPM += (target - engineCurrentRPM) * share;
    const bool held = carThrottleInput->Value();
    if (held == engineLoadOn) return;
    engineLoadOn = held;
    engineLoadTween.Kill();
    engineLoadTween = Tween::Value(this, &RealisticEngineSound::engineLoad, held ? 1 : 0.1f, held ? 1 : 2)
                          .Ease(Ease::OutQuad);
}

float RealisticEngineSound::Loudness() const {
    return _pausedVolume * _masterVolume * soundFx->Value() / 100;
}

void RealisticEngineSound::PlayLayers() {
    const auto bySpeed = [&](float most) {
        return Utilities::GameUtilities::Normalize(speed->Value(), levelSettings->GetIdleSpeed(), loudSpeed,
                                                   0, most);
    };
    const float n = ClipsValue();
    const float volume = Loudness() * (masterVolume + bySpeed(0.1f));
    // Never quite steady, or an even speed would become a hum.
    const auto time = static_cast<float>(std::fmod(Clock::Time(), 1000));
    const float wander = 0.006f * std::sin(0.9f * time) + 0.004f * std::sin(2.3f * time + 1);
    const float pitch = (pitchMultiplier + bySpeed(-0.2f)) * (1 + wander);
    const float onLoad = onLoadVolumeByRPM.At(n), offLoad = offLoadVolumeByRPM.At(n);

    float limiter = 0;
    if (maxRPM) {
        limiter = useRPMLimit ? volume * maxRPMVolCurve.At(n) * onLoad : 0;
        Play(maxRPM, limiter, pitch);
    }
    for (size_t i = 0; i < layers.size(); i++) {
        const Layer& layer = layers[i];
        const auto& [on, off] = sources[i];
        const float band = volume * layer.volCurve.At(n);
        const auto ducked = [&](float loud) {
            return limiter > 0 && limiter >= 0.95f * volume * loud ? loud / revLimiterTweaker : loud;
        };
        const float ownPitch = layer.pitchCurve.At(n) * pitch;
        if (on)
            Play(on,
                 band * (off ? engineLoad : 1) * ducked(off ? onLoad : glm::mix(offLoad, onLoad, engineLoad)),
                 ownPitch);
        if (off) Play(off, band * (1 - engineLoad) * ducked(offLoad), ownPitch);
    }
    if (windNoise) {
        const float share = speed->Value() / carMaxSpeed;
        Play(windNoise, Loudness() * windMasterVolume * volumeCurveWind.At(share), pitchCurveWind.At(share));
    }
}

void RealisticEngineSound::Play(const Ref<AudioSource>& source, float volume, float pitch) {
    source->volume = volume;
    source->pitch = pitch;
    if (volume < unheard) {
        source->Pause();
    } else if (!source->IsPlaying()) {
        source->Time() > 0 ? source->Resume() : source->Play();
    }
}

void RealisticEngineSound::OnShifting(bool isShifting) {
    if (isShifting || !carThrottleInput->Value()) return;
    useRPMLimit = false;
    backupRpmLimit = maxRPMLimit =
        gear->Value() < levelSettings->GetCarGearCount() ? otherGearsLimit : topGearLimit;
}

void RealisticEngineSound::OnThrottle(bool held) { maxRPMLimit = held ? backupRpmLimit : releasedLimit; }

void RealisticEngineSound::Fade(float volume) {
    _pauseVolumeTween.Kill();
    _pauseVolumeTween =
        Tween::Value(this, &RealisticEngineSound::_pausedVolume, volume, 1).Ease(Ease::OutQuad).Unscaled();
}

void RealisticEngineSound::PauseForRaceMechanics() {
    engineLoadOn = false;
    PauseGame();
}
