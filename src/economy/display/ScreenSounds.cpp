#include "core/hub/SoundManager.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Presentation.h"
#include "platform/data/Registry.h"
#include "platform/ui/Button.h"

using Managers::SoundManager;

/// Lets the button on its object sound, also while the game is muted.
class ButtonSound final : public Component {
public:
    SoundType soundType{};
    FIELDS(soundType)

private:
    void OnStarted() override {
        if (auto* button = GetComponent<Button>()) Listen(button->onClick, &ButtonSound::ButtonClick);
    }
    void ButtonClick() { SoundManager::PlayUISound(soundType); }
};

/// Sounds each time its screen opens.
class ScreenOpenSound final : public Component, public Interfaces::IInitializable {
public:
    SoundType soundType = SoundType::None;
    FIELDS(soundType)

    void Begin() override {
        if (soundType != SoundType::None) SoundManager::PlaySound(soundType);
    }
};

REGISTER(ButtonSound)  // spare
REGISTER(ScreenOpenSound)
