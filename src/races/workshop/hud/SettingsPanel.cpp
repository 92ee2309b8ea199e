/*
 * Runs the pause of the race and the three stored switches. A click on a switch flips its stored
 * value and calls the matching Show method, which moves the knob and, for music and vibration,
 * hands the value to the manager. Open and Close announce a screen through the hub, and the same
 * event comes back to OnChangeScreen, which keeps _currentScreen for the next Close. The slowed
 * time and the silence are held in two optionals, which OnDisabled empties.
 */
#include "races/workshop/hud/SettingsPanel.h"

#include <DeveloperBuild.h>

#include "core/hub/RaceEventManager.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/ui/Button.h"
#include "platform/ui/RectTransform.h"
#include "races/rival/flow/RaceManager.h"
#include "races/rival/scene/HapticManager.h"
#include "races/rival/scene/SceneLoader.h"
#include "races/rival/sound/AudioManager.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

REGISTER(SettingsPanel)

namespace {
void PlaceKnob(RectTransform& knob, bool isOn) {
    constexpr float on = 81.2f;  // from the middle of its switch
    knob.SetAnchoredPosition({isOn ? on : -on, 0});
}
}  // namespace

void SettingsPanel::OnCreated() {
    Listen(pauseButton->onClick, &SettingsPanel::Open);
    Listen(closeButton->onClick, &SettingsPanel::Close);
    Listen(restartButton->onClick, &SettingsPanel::Restart);
    // Shows the stored value once, so that the knob is right before the first click. The click
    // handler copies both pointers because it runs long after OnCreated has returned.
    const auto toggles = [this](Button& button, Scriptables::Stored<bool> (*isEnabled)(),
                                void (SettingsPanel::*show)()) {
        (this->*show)();
        Listen(button.onClick, [this, isEnabled, show] {
            isEnabled() = !isEnabled();
            (this->*show)();
        });
    };
    toggles(*musicButton, IsMusicEnabled, &SettingsPanel::ShowMusic);
    toggles(*soundButton, IsSoundEnabled, &SettingsPanel::ShowSound);
    toggles(*vibrationButton, IsVibrationEnabled, &SettingsPanel::ShowVibration);
    if (DEVELOPER_BUILD && debugButton)
        Listen(debugButton->onClick, [this] {
            // The count isn't reset when the panel closes, so taps from separate visits add up.
            if (++_debugTaps >= 4) ::Managers::EventManager::OpenDebugConsole();
        });
}

void SettingsPanel::OnEnabled() {
    Listen(RaceHub::OnChangeScreen, &SettingsPanel::OnChangeScreen);
    // This listener returns a value, so whoever raises the event can read the switch without
    // knowing the panel.
    Listen(RaceHub::IsVibrationEnabled, []() -> bool { return IsVibrationEnabled(); });
    if (!IsSoundEnabled()) _silence.emplace();
}

void SettingsPanel::OnDisabled() {
    _pause.reset();
    _silence.reset();
}

void SettingsPanel::ShowMusic() {
    PlaceKnob(*musicToggleImage, IsMusicEnabled());
    if (const auto* audio = Audio::AudioManager::Instance()) audio->SetMusicActivity(IsMusicEnabled());
}
void SettingsPanel::ShowSound() { PlaceKnob(*soundToggleImage, IsSoundEnabled()); }
void SettingsPanel::ShowVibration() {
    PlaceKnob(*vibrationToggleImage, IsVibrationEnabled());
    if (auto* haptics = Managers::HapticManager::Instance()) haptics->isEnabled = IsVibrationEnabled();
}

void SettingsPanel::Open() {
    const auto* race = RaceManager::Instance();
    // PAUSE needs a started race. Before the start, or without a RaceManager, it is SETTINGS, and
    // Close later picks GAME or TUTORIAL to match.
    RaceHub::OnChangeScreen(race && race->RaceStarted ? UIScreenType::PAUSE : UIScreenType::SETTINGS);
    _pause.emplace(0);
    if (IsSoundEnabled()) _silence.emplace();
}

void SettingsPanel::Close() {
    if (_currentScreen == UIScreenType::SETTINGS) RaceHub::OnChangeScreen(UIScreenType::TUTORIAL);
    if (_currentScreen == UIScreenType::PAUSE) RaceHub::OnChangeScreen(UIScreenType::GAME);
    _pause.reset();
    // With sound off the silence stays. A player who turns sound off during the pause keeps the
    // silence that Open began, and one who turns it on loses it here.
    if (IsSoundEnabled()) _silence.reset();
}

void SettingsPanel::Restart() {
    SceneLoader::LoadRace();
    _pause.reset();
}

void SettingsPanel::OnChangeScreen(UIScreenType screen) {
    _currentScreen = screen;
    // On other screens the button keeps its last state.
    if (screen == UIScreenType::PAUSE || screen == UIScreenType::SETTINGS)
        restartButton->Object().SetActive(screen == UIScreenType::PAUSE);
}

}  // namespace RaceMechanics::Scripts::UI
