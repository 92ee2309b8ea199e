#include <algorithm>
#include <vector>

#include "core/hub/events/Dungeon.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tutorials.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/objects/Component.h"
#include "platform/time/Clock.h"
#include "platform/ui/CanvasGroup.h"

namespace Hub = Managers::EventManager;

namespace UI::Screens::IdleScreen {

/// Whoever drives sees the road: what he doesn't need there fades, and is back when he rests. It takes
/// presses all the time, and its clocks go on.
class StepBack final : public Component {
public:
    std::vector<Ref<SceneObject>> controls;
    std::vector<Ref<SceneObject>> besideCar;  // where the tuning panel needs their place they are gone
    FIELDS(controls, besideCar)

private:
    static constexpr float faded = 0.2f, fadeTime = 0.25f;

    void OnFrame() override {
        FollowDriver();
        const float step = Clock::Delta() * (1 - faded) / fadeTime;
        _alpha = std::clamp(_alpha + (_isBack ? -step : step), faded, 1.0f);
        for (const auto& control : controls) Show(control, _alpha, true);
        const bool isTuning = Hub::CurrentPanelType == PanelType::Tuning;
        for (const auto& control : besideCar) Show(control, isTuning ? 0 : _alpha, !isTuning);
    }

    /// A short pull or rest changes nothing. The autopilot drives on until somebody touches the screen, and
    /// rests while he tunes.
    void FollowDriver() {
        const bool isAutomatic =
            Hub::DoesAutopilotDrive(autoBot->Value()) && Hub::CurrentPanelType != PanelType::Tuning;
        const bool isDriving = isAutomatic ? Input::Presses().empty() : carThrottleInput->Value();
        _since = std::exchange(_isDriving, isDriving) == isDriving ? _since + Clock::Delta() : 0;
        const float patience = !isAutomatic ? 0.4f : isDriving ? 4.0f : 0.0f;
        if (_since >= patience) _isBack = isDriving;
        if (Hub::IsTutorialRunning) _isBack = false;
    }

    /// What the guide still hides has a group that takes no presses, and stays as it is.
    static void Show(SceneObject* control, float alpha, bool takesPresses) {
        if (!control) return;
        auto* group = control->GetComponent<CanvasGroup>();
        if (!group && alpha == 1) return;
        if (!group) group = &control->AddComponent<CanvasGroup>();
        if (!group->IsInteractable()) return;
        group->SetAlpha(alpha);
        group->SetBlocksRaycasts(takesPresses);
    }

    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    bool _isDriving = false;
    float _since = 0;  // seconds that he has driven or rested
    bool _isBack = false;
    float _alpha = 1;
};
REGISTER(StepBack)

}  // namespace UI::Screens::IdleScreen
