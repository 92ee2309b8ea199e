#pragma once
#include <string>

#include "platform/motion/Tween.h"

class CanvasGroup;
class Component;
class SceneObject;

namespace Utilities {

/// What screens do with their panels.
class CanvasUtilities {
public:
    /// Lays out an element and all below it at once. It may be missing, and need not have a rectangle.
    static void LayoutArranger(const SceneObject* element);
    static void LayoutArranger(const Component* element);
    /// Puts an element into the plane of its parent.
    static void ResetAnchorZ(SceneObject& element);  // spare

    /// Fades a panel in or out while it grows or shrinks. The two tweens are the caller's: the next call ends
    /// them where they are. Answers the fade, for what is to follow:
    /// `SetPanelVisibility(panel, false, fade, scale).OnComplete(this, &Popup::Closed)`.
    static Tween SetPanelVisibility(CanvasGroup& panel, bool visible, Tween& fade, Tween& scale,
                                    float duration = 0.1f, float startScaleFactor = 0.9f);
    static Tween DOFade(CanvasGroup& target, float endValue, float duration);

    /// From 1 to 3999; other numbers as the player writes them.
    static std::string ToRoman(int number);  // spare
};

}  // namespace Utilities
