#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

/// Something small that a button shows until the next press anywhere, or turn of the wheel. If that press is
/// on the same button, its click doesn't show it again.
///
///     Listen(infoButton->onClick, [this] { UntilPress::Show(*info, &SceneObject::SetActive); });
class UntilPress {
public:
    /// For a button's click. `show` gets true now, and false at the next press.
    template <class Object, IsMethod Method>
    static void Show(Object& object, Method show) {
        if (!Begin()) return;
        shown.Add(&object, show);
        shown(true);
    }
    static void ClickedAnywhere();  // from `UIAnyInputDetector`

private:
    /// Answers whether it shows.
    static bool Begin();
    PER_GAME inline static Event<bool> shown;
};
