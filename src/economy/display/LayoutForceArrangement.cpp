/*
 * Arranges the layout of its object when enabled or asked to, in the late phase and once more a
 * frame later.
 */
#include "economy/display/LayoutForceArrangement.h"

#include "core/screens/CanvasUtilities.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace LayoutUtils {

REGISTER(LayoutForceArrangement)  // spare

void LayoutForceArrangement::Arrange() const { Utilities::CanvasUtilities::LayoutArranger(this); }

Task<> LayoutForceArrangement::Rebuild() {
    co_await LatePhase();
    Arrange();
    co_await NextFrame();
    Arrange();
}

}  // namespace LayoutUtils
