/*
 * Shows a hint at the start of a race unless a stored preference says that the player has steered
 * before, and hides it at the finish or once he drags far enough. The group's alpha doubles as the
 * state: the finger is watched only while it isn't 0.
 */
#include <cmath>

#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/CanvasGroup.h"
#include "races/rival/scene/InputManager.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts {

/// Tells that the thumb steers. Who has done it once knows it for good.
class SteeringHint final : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    FIELDS(canvasGroup)

private:
    static constexpr auto saveKey = "SteeringHintShown";

    void OnEnabled() override {
        Listen(RaceHub::RaceStarted, [this] { Show(!Preferences::GetInt(saveKey)); });
        Listen(RaceHub::RaceFinished, [this] { Show(false); });
    }
    void Show(bool isShown) { canvasGroup->SetAlpha(isShown ? 1 : 0); }
    void OnFrame() override {
        constexpr float steered = 0.1f;  // of the screen's shorter side
        const auto* finger = Managers::InputManager::Instance();
        // Either side counts: a drag of -0.12 is enough, one of 0.05 isn't.
        if (canvasGroup->Alpha() == 0 || !finger || std::abs(finger->Drag()) < steered) return;
        Preferences::Set(saveKey, 1);
        Show(false);
    }
};
REGISTER(SteeringHint)

}  // namespace RaceMechanics::Scripts
