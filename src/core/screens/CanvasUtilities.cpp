/*
 * Helpers for laying out, fading and scaling panels, and for writing Roman numerals. Showing and
 * hiding share one path, which ends the caller's running tweens before it starts new ones.
 */
#include "core/screens/CanvasUtilities.h"

#include "platform/text/NumberFormat.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Layout.h"
#include "platform/ui/RectTransform.h"

namespace Utilities {

void CanvasUtilities::LayoutArranger(const SceneObject* element) {
    RectTransform* rect = element ? RectTransform::Of(*element) : nullptr;
    if (rect) Layout::Rebuild(*rect);
}
void CanvasUtilities::LayoutArranger(const Component* element) {
    if (element) LayoutArranger(&element->Object());
}

void CanvasUtilities::ResetAnchorZ(SceneObject& element) {
    glm::vec3 position = element.transform.LocalPosition();
    position.z = 0;
    if (RectTransform::Of(element)) element.transform.SetLocalPosition(position);
}

Tween CanvasUtilities::SetPanelVisibility(CanvasGroup& panel, bool visible, Tween& fade, Tween& scale,
                                          float duration, float startScaleFactor) {
    // Left running, the old tweens would go on setting the same alpha and scale as the new ones.
    // The fade starts from the present alpha, but the scale jumps to its start: by default 0.9 to
    // 1 for showing, 1 to 0.9 for hiding.
    fade.Kill();
    scale.Kill();
    panel.Place().SetLocalScale(visible ? startScaleFactor : 1);
    fade = DOFade(panel, visible ? 1 : 0, duration);
    scale = Tween::Scale(panel, visible ? 1 : startScaleFactor, duration);
    // Set at once, not after the fade, so a panel on its way out takes no more taps.
    panel.SetInteractable(visible);
    panel.SetBlocksRaycasts(visible);
    return fade;
}

Tween CanvasUtilities::DOFade(CanvasGroup& target, float endValue, float duration) {
    return Tween::Value(&target, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, endValue, duration);
}

std::string CanvasUtilities::ToRoman(int number) {
    if (number < 1 || number > 3999) return ToLocalText(number);
    constexpr struct {
        int value;
        const char* letters;
    } steps[] = {{1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
                 {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};
    std::string roman;
    // Takes the largest step that still fits, which is why the pairs such as CM stand between the
    // single letters. 1994 gives M, CM, XC and IV: MCMXCIV.
    for (const auto& [value, letters] : steps) {
        for (; number >= value; number -= value) roman += letters;
    }
    return roman;
}

}  // namespace Utilities
