#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/sound/AudioSource.h"

namespace RaceMechanics::Scripts::Audio {

/// Keeps a sound of the place as loud as the player likes his sounds.
class AmbientSound final : public Component {
public:
    float volume = 1;
    FIELDS(volume)

private:
    void OnEnabled() override {
        Listen(soundFx->OnValueChanged, &AmbientSound::Apply);
        Apply(soundFx->Value());
    }
    void Apply(float loudness) { Need<AudioSource>().volume = volume * loudness / 100; }

    Inject<GenericParameter<float>> soundFx{this, "SoundFX"};
};
REGISTER(AmbientSound)

}  // namespace RaceMechanics::Scripts::Audio
