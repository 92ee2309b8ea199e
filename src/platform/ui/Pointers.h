#pragma once
class SceneObject;
class Selectable;

/// Brings presses, clicks, drags and the wheel to the widgets.
///
/// A tap belongs to what is in front at its point, or the nearest above that which hears clicks. It clicks
/// when the finger is lifted over the same widget, and only if that stayed active and interactable all the
/// while and nothing was dragged. A finger that stops a gliding list clicks nothing. Each finger presses for
/// itself. The second of two quick taps on one spot never reaches what the first one has brought there; what
/// is `readFirst` refuses the next ones, too.
class Pointers {
public:
    static bool IsPressed(const SceneObject& object);  // and the finger is still over it
    static bool IsHovered(const SceneObject& object);

    /// The widget that was used last, or none.
    static Selectable* Selected();
    static void Select(Selectable* widget);

    /// Once a frame.
    static void Handle();
};
