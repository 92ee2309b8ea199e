/*
 * Fades a canvas group in or out over 0.3 seconds, or settles it at once, ending any earlier fade
 * first.
 */
#include "chests/opening/ChestPanelBase.h"

#include "core/screens/CanvasUtilities.h"

namespace ChestSystem {

void ChestPanelBase::Fade(bool isShown, bool instant) {
    const auto settle = [this, isShown] { canvasGroup->Show(isShown); };
    fadeTween.Kill();
    if (instant) return settle();
    fadeTween = Utilities::CanvasUtilities::DOFade(*canvasGroup, isShown ? 1 : 0, 0.3f);
    fadeTween.Ease(Ease::Linear).OnComplete(this, settle);
}

}  // namespace ChestSystem
