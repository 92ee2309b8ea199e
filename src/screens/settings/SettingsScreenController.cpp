/*
 * Runs the settings screen, the hidden way to a debug panel, and a small label for the unit of
 * speeds. A button or slider handler does not redraw anything itself: it writes a shared parameter
 * and saves, and the parameter's change event then redraws the choice or the volume. Quality has
 * no such event here, so its setter redraws directly. OnEnabled connects all this, while
 * Initialize draws the current values once, since no change event tells of a value that was set
 * earlier. Hidden pictures pass their ids up to the screen, which compares them with the right
 * order.
 */
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IQualityTiers.h"
#include "core/save/SaveSystem.h"
#include "core/screens/IInitializable.h"
#include "platform/data/Registry.h"
#include "platform/device/Device.h"
#include "platform/math/Normalize.h"
#include "platform/math/Rounding.h"
#include "platform/text/Format.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/Slider.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace UI::Screens {

/// Volumes, vibration, units and quality. Each works at once and is kept.
class SettingsScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<QXButton> highButton, midButton, lowButton;
    Ref<QXButton> vibrationOn, vibrationOff, kmhOn, kmhOff;
    Ref<Slider> soundSlider, musicSlider;
    Ref<Label> soundText, musicText;
    Ref<QXButton> bugReportButton, closeButton;
    Ref<Label> versiontext;
    // Of the choice that is taken, and of the others.
    Sprite enabledSprite, disabledSprite;
    Colour enabledColor, disabledColor;
    /// The way into the debug console, which asks for a password. Hidden taps in this order show it.
    Ref<CanvasGroup> debugConsoleActivationPanel;
    // Holds ids of HiddenButton. The same id may stand in it more than once; an empty list can't
    // be matched, so the panel then stays hidden.
    std::vector<int> _correctOrder;
    FIELDS(highButton, midButton, lowButton, vibrationOn, vibrationOff, kmhOn, kmhOff, soundSlider,
           musicSlider, soundText, musicText, bugReportButton, closeButton, versiontext, enabledSprite,
           disabledSprite, enabledColor, disabledColor, debugConsoleActivationPanel, _correctOrder)

    void Initialize() override;
    void RegisterHiddenTap(int buttonId);

private:
    void OnCreated() override { ShowDebugConsolePanel(false); }
    void OnEnabled() override;

    void SetHigh() { SetQuality(2); }
    void SetMid() { SetQuality(1); }
    void SetLow() { SetQuality(0); }
    void SetQuality(int id);
    // The four that take a value run from the change events and from Initialize. They draw and
    // leave the parameters alone, so that drawing doesn't set off another change.
    void VibrationStatusChanged(const bool& isOn);
    void SpeedUnitChanged(const bool& isMph);
    void SoundValueChanged(const float& volume) { ShowVolume(volume, *soundSlider, *soundText); }
    void MusicValueChanged(const float& volume) { ShowVolume(volume, *musicSlider, *musicText); }
    void GraphicsStatusChanged();
    void VersionHandler();
    void BugReport() { PipwhistleAPI::ShowBugReportPanel(); }
    void Close() { Hub::ChangeScreen(Hub::RecentMainScreen); }

    void SoundValueHandler(float position) { Set(*soundFx, VolumeOf(position)); }
    void MusicValueHandler(float position) { Set(*music, VolumeOf(position)); }
    void VibrationOn() { Set(*vibration, true); }
    void VibrationOff() { Set(*vibration, false); }
    void UseKmh() { Set(*mph, false); }
    void UseMph() { Set(*mph, true); }

    template <class T>
    static void Set(GenericParameter<T>& setting, T value) {
        // Set before saving, so that the save finds the new value. The listeners of the parameter
        // do the drawing.
        setting.SetValue(value);
        SaveSystem::SaveCommonParameterAssets();
    }
    /// A whole number from 0 to 100.
    static float VolumeOf(float position) {
        // A position of 0.5 becomes 50; one of 0.379 becomes 37.9 first and then loses its
        // fraction.
        return static_cast<float>(ToInt(Normalize(position, 0, 1, 0, 100)));
    }
    static void ShowVolume(float volume, Slider& slider, Label& text);
    void Mark(QXButton& choice, bool isTaken) const;
    void ShowDebugConsolePanel(bool isShown) const;

    // The parameters are found by name. SpeedUnitIndicator asks for "Mph" as well, and so follows
    // the unit chosen here.
    Inject<GenericParameter<bool>> vibration{this, "Vibration"};
    Inject<GenericParameter<bool>> mph{this, "Mph"};
    Inject<GenericParameter<float>> soundFx{this, "SoundFX"};
    Inject<GenericParameter<float>> music{this, "Music"};
    Inject<Interfaces::IQualityTiers> qualityTiers{this};
    std::vector<int> _activeOrder;  // the hidden taps so far
};
REGISTER(SettingsScreenController)

/// One of the pictures that open the way into the debug console when they are tapped in the right order.
class HiddenButton final : public Component {
public:
    int id = 0;
    FIELDS(id)

private:
    void OnEnabled() override { Listen(Need<Button>().onClick, &HiddenButton::Tap); }
    // The parent is used without a check, so the picture has to sit somewhere below the settings
    // screen.
    void Tap() { Object().GetComponentInParent<SettingsScreenController>()->RegisterHiddenTap(id); }
};
REGISTER(HiddenButton)

void SettingsScreenController::OnEnabled() {
    using Self = SettingsScreenController;
    // The km/h pair is one switch with two buttons: kmhOff doesn't just turn something off, it
    // chooses miles. A new button needs a row here and a handler without arguments.
    const std::pair<Ref<QXButton>, void (Self::*)()> actions[] = {
        {highButton, &Self::SetHigh},
        {midButton, &Self::SetMid},
        {lowButton, &Self::SetLow},
        {vibrationOn, &Self::VibrationOn},
        {vibrationOff, &Self::VibrationOff},
        {kmhOn, &Self::UseKmh},
        {kmhOff, &Self::UseMph},
        {closeButton, &Self::Close},
        {bugReportButton, &Self::BugReport},
    };
    for (const auto& [button, action] : actions) Listen(button->onClick, action);
    Listen(soundSlider->onValueChanged, &Self::SoundValueHandler);
    Listen(musicSlider->onValueChanged, &Self::MusicValueHandler);
    Listen(vibration->OnValueChanged, &Self::VibrationStatusChanged);
    Listen(mph->OnValueChanged, &Self::SpeedUnitChanged);
    Listen(soundFx->OnValueChanged, &Self::SoundValueChanged);
    Listen(music->OnValueChanged, &Self::MusicValueChanged);
}

void SettingsScreenController::Initialize() {
    VersionHandler();
    // The band comes from the quality tiers and not from a parameter, so it is asked for and not
    // passed in.
    GraphicsStatusChanged();
    VibrationStatusChanged(vibration->Value());
    SpeedUnitChanged(mph->Value());
    SoundValueChanged(soundFx->Value());
    MusicValueChanged(music->Value());
}

void SettingsScreenController::SetQuality(int id) {
    qualityTiers->Choose(id);
    // Draws what the tiers report after the choice, not the id that was asked for, so the mark
    // shows the band that really holds.
    GraphicsStatusChanged();
    SaveSystem::SaveCommonParameterAssets();
}

void SettingsScreenController::GraphicsStatusChanged() {
    const std::string band = qualityTiers->GetCurrentAllowedBand();
    // With a band of another name the marks stay as they were, instead of all three being shown as
    // not taken.
    if (band != "low" && band != "mid" && band != "high") return;
    Mark(*lowButton, band == "low");
    Mark(*midButton, band == "mid");
    Mark(*highButton, band == "high");
}

void SettingsScreenController::VibrationStatusChanged(const bool& isOn) {
    Mark(*vibrationOn, isOn);
    Mark(*vibrationOff, !isOn);
}

void SettingsScreenController::SpeedUnitChanged(const bool& isMph) {
    Mark(*kmhOn, !isMph);
    Mark(*kmhOff, isMph);
}

/// The slider only follows here: told of it, it would write back a volume rounded down.
void SettingsScreenController::ShowVolume(float volume, Slider& slider, Label& text) {
    text.SetText(Text::Format("{0}%", volume));
    // The way back from VolumeOf: a volume of 37 puts the slider at 0.37. The false keeps the
    // slider from telling its listeners.
    slider.SetValue(Normalize(volume, 0, 100, 0, 1), false);
}

void SettingsScreenController::Mark(QXButton& choice, bool isTaken) const {
    choice.Need<Image>().SetSprite(isTaken ? enabledSprite : disabledSprite);
    // The picture is required, the label is not: a button without one just changes its sprite.
    if (auto* label = choice.Object().GetComponentInChildren<Label>())
        label->SetColour(isTaken ? enabledColor : disabledColor);
}

void SettingsScreenController::VersionHandler() {
    std::string text = Device::This().application.version;
    const std::string experiment = PipwhistleAPI::TryGetExperimentSemantic();
    // An experiment called "b" adds "_b" to the version; without one the version stands alone.
    if (!experiment.empty()) text += "_" + experiment;
    versiontext->SetText(text);
}

void SettingsScreenController::RegisterHiddenTap(int buttonId) {
    _activeOrder.push_back(buttonId);
    const size_t taps = _activeOrder.size();
    // The length is compared first, because std::equal reads as many ids from _correctOrder as
    // there are taps and would run past its end.
    const bool fits = taps <= _correctOrder.size() &&
                      std::equal(_activeOrder.begin(), _activeOrder.end(), _correctOrder.begin());
    // A right beginning that isn't complete yet is kept for the next tap. With the order 1, 2, 3
    // the taps 1, 2 end here.
    if (fits && taps < _correctOrder.size()) return;
    if (fits) ShowDebugConsolePanel(true);
    // Reached after a full match and after a wrong tap alike. The wrong tap is dropped too and
    // doesn't count as a new beginning: with the order 1, 2, 3 the taps 1, 1, 2, 3 show nothing,
    // and the player has to start again from 1.
    _activeOrder.clear();
}

void SettingsScreenController::ShowDebugConsolePanel(bool isShown) const {
    if (!debugConsoleActivationPanel) return;
    debugConsoleActivationPanel->Show(isShown);
}

/// The unit of speeds, beside a number.
class SpeedUnitIndicator final : public Component {
public:
    Ref<Label> speedUnitText;
    FIELDS(speedUnitText)

private:
    void OnEnabled() override {
        Listen(mph->OnValueUpdated, &SpeedUnitIndicator::Show);
        // The event tells of later updates, so the label is filled once by hand when it appears.
        Show();
    }
    void Show() {
        if (speedUnitText) speedUnitText->SetText(mph->Value() ? "Mph" : "Km/h");
    }
    Inject<GenericParameter<bool>> mph{this, "Mph"};
};
REGISTER(SpeedUnitIndicator)

}  // namespace UI::Screens
