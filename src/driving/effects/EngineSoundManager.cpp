#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Sounds.h"
#include "platform/data/Registry.h"
#include "platform/sound/AudioListener.h"

namespace Hub = Managers::EventManager;

/// Chooses between the sound of the player's own car and that of the formula car.
class EngineSoundManager : public Component {
public:
    Ref<SceneObject> defaultEngineSound, f1EngineSound;
    FIELDS(defaultEngineSound, f1EngineSound)

private:
    void OnCreated() override { SwitchFormulaSound(false); }
    void OnEnabled() override {
        Listen(Hub::FormulaSoundStatusChange, &EngineSoundManager::SwitchFormulaSound);
    }
    void SwitchFormulaSound(bool status) {
        defaultEngineSound->SetActive(!status);
        f1EngineSound->SetActive(status);
    }
};

/// Tells others who hears the scene.
class AudioListenerHolder : public Component {
public:
    Ref<AudioListener> audioListener;
    FIELDS(audioListener)

private:
    void OnEnabled() override { Listen(Hub::GetAudioListener, &AudioListenerHolder::GetAudioListener); }
    AudioListener* GetAudioListener() { return audioListener; }
};

REGISTER(EngineSoundManager)
REGISTER(AudioListenerHolder)
