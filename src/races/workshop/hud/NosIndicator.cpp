/*
 * Shows the nitrous level, pulses while it is full and slows the game once to explain it.
 * `UpdateNosProgressImage` drives this with each new value. The slow time lasts as long as
 * `_tutorial` holds a value; another screen, the finish or disabling empties it.
 */
#include "races/workshop/hud/NosIndicator.h"

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/motion/Sequence.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

REGISTER(NosIndicator)

void NosIndicator::OnEnabled() {
    Listen(RaceHub::OnChangeScreen, [this](UIScreenType screen) {
        if (screen != UIScreenType::NOSTUTORIAL) _tutorial.reset();
    });
    for (auto* end : {&RaceHub::PlayerReachedFinishline, &RaceHub::RaceFinished})
        Listen(*end, [this] { _tutorial.reset(); });
}

bool NosIndicator::IsNosTutorialShowed() { return Preferences::GetInt("IsNosTutorialShowed") != 0; }

void NosIndicator::CompleteTutorial() {
    Preferences::Set("IsNosTutorialShowed", 1);
    // The listener in `OnEnabled` hears this change of screen and ends the slow time.
    RaceHub::OnChangeScreen(UIScreenType::GAME);
}

void NosIndicator::UpdateNosProgressImage(float currentValue, float maxValue) {
    constexpr float tells = 0.5f, slow = 0.1f;
    // A maximum of 0 counts as empty instead of dividing by it.
    const float fill = maxValue > 0 ? currentValue / maxValue : 0;
    nosProgressImage->SetFillAmount(fill);
    Beat(fill >= 1);
    // `_tutorial` is tested too, because the stored mark is set on completion and not when the
    // tutorial begins.
    if (showNosTutorial || _tutorial || fill < tells || IsNosTutorialShowed()) return;
    RaceHub::OnChangeScreen(UIScreenType::NOSTUTORIAL);
    _tutorial.emplace(slow);
}

void NosIndicator::Beat(bool beats) {
    // Called on each update, so a beat that already runs isn't restarted.
    if (beats == _beat.IsRunning()) return;
    if (!beats) {
        _beat.Kill();
        // The beat can be stopped in mid-swing, at 1.07 for example, so the scale is put back.
        animateTarget->transform.SetLocalScale(1);
        return infoText->SetText("NOS");
    }
    _beat = Sequence()
                .Append(Tween::Scale(animateTarget, 1.1f, 0.2f))
                .Append(Tween::Scale(animateTarget, 1, 0.15f))
                .BackAndForth();
}

}  // namespace RaceMechanics::Scripts::UI
