/*
 * Opens and closes a screen and drives the controllers on the same object. Show activates the
 * object, starts the panel's appearance, then calls Initialize on the controllers and after that
 * Begin.
 */
#include "core/screens/UIScreen.h"

#include "core/screens/CanvasUtilities.h"
#include "core/screens/IInitializable.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/objects/MissingMembers.h"
#include "platform/objects/World.h"
#include "platform/tasks/Cancel.h"
#include "platform/ui/CanvasGroup.h"

namespace UI::Screens {

REGISTER(UIScreen)

void UIScreen::Show() {
    Object().SetActive(true);
    // Looked up only while no group is set, so one given through SetCanvasGroup before the show
    // wins.
    const SceneObject* panel = canvasGroup ? nullptr : Object().Find("Panel");
    if (panel) canvasGroup = panel->GetComponent<CanvasGroup>();
    if (canvasGroup) {
        Utilities::CanvasUtilities::SetPanelVisibility(*canvasGroup, true, _panelFadeTween, _panelScaleTween);
    }
    // All controllers are initialized before the first begins, so Begin can rely on the others.
    ReinitializeControllers();
    ForEachController(&Interfaces::IInitializable::Begin);
}

void UIScreen::Hide(bool shouldDestroy) {
    if (shouldDestroy) {
        World::Destroy(&Object());
    } else {
        Object().SetActive(false);
    }
}

void UIScreen::SetCanvasGroup(CanvasGroup* group) { canvasGroup = group; }

void UIScreen::ReinitializeControllers() { ForEachController(&Interfaces::IInitializable::Initialize); }

void UIScreen::ForEachController(void (Interfaces::IInitializable::*what)()) {
    if (_controllers.empty()) {
        // Gathered on first use and then kept; a controller added later isn't called.
        for (auto* controller : Object().GetComponents<Interfaces::IInitializable>())
            _controllers.emplace_back(controller);
    }
    for (const Ref<Interfaces::IInitializable>& controller : _controllers) {
        // Checked before each call, as an earlier controller may have closed the screen or
        // destroyed this one.
        if (!controller || !Object().IsActive()) continue;  // one may close it at once
        try {
            (controller.Get()->*what)();
        } catch (...) {  // the rest of the screen still works
            const auto& component = dynamic_cast<const Component&>(*controller);
            if (const auto reason = CaughtFailure())
                Log::Error("{}: {}", component.Describe(), WithMissingMembers(*reason, component));
        }
    }
}

}  // namespace UI::Screens
