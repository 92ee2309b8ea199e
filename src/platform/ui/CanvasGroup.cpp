/*
 * Hooks a group into its object's rectangle, so that `Allow` can find it on the way up from a
 * widget, and has the widgets below show their state anew when `interactable` changes or a group
 * that has it off comes or goes.
 */
#include "platform/ui/CanvasGroup.h"

#include "platform/data/Registry.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Selectable.h"

REGISTER(CanvasGroup)

void CanvasGroup::OnCreated() { RectTransform::On(Object()).parts.group = this; }

void CanvasGroup::OnDestroyed() {
    if (RectTransform* rect = RectTransform::Of(Object())) rect->parts.group = nullptr;
}

void CanvasGroup::SetInteractable(bool value) {
    if (std::exchange(interactable, value) != value) TellWidgets();
}

void CanvasGroup::Show(bool isShown) {
    SetInteractable(isShown);  // before it is seen
    SetAlpha(isShown ? 1 : 0);
    SetBlocksRaycasts(isShown);
}

void CanvasGroup::OnEnabled() {
    if (!interactable) TellWidgets();
}

// `Allow` skips a group that is not running, so switching one off can free its widgets, too.
void CanvasGroup::OnDisabled() { OnEnabled(); }

void CanvasGroup::TellWidgets() const {
    const bool isHidden = alpha <= 0;  // then they change at once, lest they still fade when it shows
    for (Selectable* widget : Object().GetComponentsInChildren<Selectable>()) widget->ShowState(isHidden);
}

bool CanvasGroup::Allow(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const RectTransform* rect = RectTransform::Of(*above);
        const CanvasGroup* group = rect ? rect->parts.group : nullptr;
        // One closed group anywhere above is enough; an open one nearer to the object does not
        // outweigh it.
        if (group && group->IsRunning() && !group->interactable) return false;
    }
    return true;
}
