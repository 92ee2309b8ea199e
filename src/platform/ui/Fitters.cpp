/*
 * Lets an element override the sizes measured for its rectangle, and lets a fitter resize its own
 * rectangle to the measured minimum or preferred size, one axis at a time.
 */
#include "platform/ui/Fitters.h"

#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/ui/LayoutElement.h"
#include "platform/ui/RectTransform.h"

REGISTER(LayoutElement)
REGISTER(ContentSizeFitter)

void LayoutElement::Measure(int axis, LayoutSizes& sizes) const {
    // A negative value leaves what `sizes` already holds.
    if (min[axis] >= 0) sizes.min = min[axis];
    if (preferred[axis] >= 0) sizes.preferred = preferred[axis];
    // A minimum of 24 lifts a preferred 10 to 24.
    sizes.preferred = std::max(sizes.preferred, sizes.min);
    if (flexible[axis] >= 0) sizes.flexible = flexible[axis];
}

void ContentSizeFitter::Arrange(int axis) {
    const FitMode mode = axis == 0 ? horizontal : vertical;
    if (mode == FitMode::Unconstrained) return;
    const LayoutSizes sizes = Layout::Measure(Rect(), axis);
    glm::vec2 size = Rect().Size();
    size[axis] = mode == FitMode::MinSize ? sizes.min : sizes.preferred;
    Rect().SetSize(size);
}
