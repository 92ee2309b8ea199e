/*
 * Fades a panel in or out as the race changes its screen. Show, Hide and the hub's event all end
 * in ToggleScreen, which switches touches at once and lets only the alpha follow.
 */
#include "races/rival/scene/UIScreen.h"

#include <algorithm>

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/ui/CanvasGroup.h"

namespace RaceMechanics::Scripts::UI {

REGISTER(UIScreen)

void UIScreen::OnCreated() { _canvasGroup = &Object().GetOrAddComponent<CanvasGroup>(); }

void UIScreen::OnEnabled() { Listen(Managers::EventManager::OnChangeScreen, &UIScreen::OnChangeScreen); }

void UIScreen::OnChangeScreen(UIScreenType newScreen) {
    if (std::ranges::count(screenTypes, newScreen)) {
        Show();
    } else if (!manuelHide) {
        Hide();
    }
}

void UIScreen::ToggleScreen(bool isSelected) {
    // The old fade must end first, or two of them would pull at the same alpha when screens change
    // quickly.
    KillTween();
    if (!_canvasGroup) return;
    _canvasGroup->SetInteractable(isSelected);
    _canvasGroup->SetBlocksRaycasts(isSelected && !overrideRaycast);
    _fadeAnimation =
        Tween::Value(_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, isSelected ? 1 : 0, speed)
            .Ease(Ease::InQuad)
            .Unscaled();  // the pause has a screen, too
}

}  // namespace RaceMechanics::Scripts::UI
