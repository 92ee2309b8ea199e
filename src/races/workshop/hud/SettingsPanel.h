#pragma once
#include <optional>

#include "core/util/Singleton.h"
#include "races/rival/scene/Pause.h"
#include "races/workshop/data/WorkshopAsset.h"

class Button;
class RectTransform;

namespace RaceMechanics::Scripts {

enum class UIScreenType;

namespace UI {

/// The pause of the workshop's race, with switches for music, sound and vibration that this device remembers.
class SettingsPanel : public Extensions::Singleton<SettingsPanel> {
public:
    Ref<Button> pauseButton, closeButton, restartButton;
    Ref<Button> musicButton, soundButton, vibrationButton;
    Ref<RectTransform> musicToggleImage, soundToggleImage, vibrationToggleImage;  // their knobs
    Ref<Button> debugButton;  // opens the console, from the fourth tap on
    FIELDS(pauseButton, closeButton, restartButton, musicButton, soundButton, vibrationButton,
           musicToggleImage, soundToggleImage, vibrationToggleImage, debugButton)

    static Scriptables::Stored<bool> IsMusicEnabled() { return {"IsMusicEnabled", true}; }
    static Scriptables::Stored<bool> IsSoundEnabled() { return {"IsSoundEnabled", true}; }
    static Scriptables::Stored<bool> IsVibrationEnabled() { return {"IsVibrationEnabled", true}; }

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnChangeScreen(UIScreenType screen);

    void Open();
    void Close();
    void Restart();
    void ShowMusic();
    void ShowSound();
    void ShowVibration();

    UIScreenType _currentScreen{};
    int _debugTaps = 0;
    std::optional<SlowTime> _pause;
    std::optional<Silence> _silence;
};

}  // namespace UI
}  // namespace RaceMechanics::Scripts
