#include "platform/ui/Fitters.h"

#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/ui/LayoutElement.h"
#include "platform/ui/RectTransform.h"

REGISTER(LayoutElement)
REGISTER(ContentSizeFitter)
REGISTER(AspectRatioFitter)

void LayoutElement::Measure(int axis, LayoutSizes& sizes) const {
    if (min[axis] >= 0) sizes.min = min[axis];
    if (preferred[axis] >= 0) sizes.preferred = preferred[axis];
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

void AspectRatioFitter::Arrange(int axis) {
    RectTransform& rect = Rect();
    const glm::vec2 size = rect.Size();
    switch (mode) {
        case AspectMode::None:
            break;
        case AspectMode::WidthControlsHeight:
            if (axis == 1) rect.SetSize({size.x, size.x / ratio});
            break;
        case AspectMode::HeightControlsWidth:
            if (axis == 0) rect.SetSize({size.y * ratio, size.y});
            break;
        case AspectMode::FitInParent:
        case AspectMode::EnvelopeParent: {
            const RectTransform* parent = rect.ParentRect();
            if (axis == 0 || !parent) break;
            const glm::vec2 room = parent->Size();
            const bool isWidthFull = (room.x / ratio <= room.y) == (mode == AspectMode::FitInParent);
            rect.SetAnchors({0, 0}, {1, 1});
            rect.SetAnchoredPosition({0, 0});
            rect.SetSize(isWidthFull ? glm::vec2(room.x, room.x / ratio) : glm::vec2(room.y * ratio, room.y));
        }
    }
}
