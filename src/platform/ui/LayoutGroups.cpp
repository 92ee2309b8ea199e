/*
 * Places active children in a line or in a grid of equal cells, one axis per call. Measure tells
 * the parent how much space the group wants, and Arrange hands out the space that it got, both
 * from the same list of children and the same sums. Children that the group does not control keep
 * their size and are only moved. Widths have to be arranged before heights, since a grid derives
 * its rows from its present width.
 */
#include "platform/ui/LayoutGroups.h"

#include <algorithm>
#include <cmath>

#include "platform/data/Registry.h"
#include "platform/ui/RectTransform.h"

REGISTER(HorizontalLayoutGroup)
REGISTER(VerticalLayoutGroup)
REGISTER(GridLayoutGroup)

const std::vector<RectTransform*>& LayoutGroup::Children() const {
    // Refills the same vector at each call, so a reference from an earlier call shows the new list
    // as well.
    Layout::ListChildren(Rect(), children);
    return children;
}

LayoutSizes LineLayoutGroup::MeasureChild(const RectTransform& child, int axis) const {
    LayoutSizes sizes;
    if (Controls(axis)) {
        sizes = Layout::Measure(child, axis);
    } else {
        // A child that is not controlled cannot shrink or grow, so its present size is both its
        // least and its preferred one.
        sizes.min = sizes.preferred = child.Size()[axis];
    }
    if (axis == 0 ? expandWidth : expandHeight) sizes.flexible = std::max(sizes.flexible, 1.0f);
    return sizes;
}

LayoutSizes LineLayoutGroup::Wanted(int axis) const {
    LayoutSizes total;
    const std::vector<RectTransform*>& all = Children();
    for (const RectTransform* child : all) {
        const LayoutSizes one = MeasureChild(*child, axis);
        // Across the line the largest child decides; along it the sizes add up.
        if (axis != line) {
            total.AtLeast(one);
            continue;
        }
        total.min += one.min;
        total.preferred += one.preferred;
        total.flexible += one.flexible;
    }
    float extra = Around(axis);
    // Three children with a spacing of 10 add 20. The check for an empty list matters because the
    // unsigned `size() - 1` would wrap round to a huge number.
    if (axis == line && !all.empty()) extra += spacing * static_cast<float>(all.size() - 1);
    total.min += extra;
    total.preferred += extra;
    return total;
}

void LineLayoutGroup::Measure(int axis, LayoutSizes& sizes) const { sizes.AtLeast(Wanted(axis)); }

void LineLayoutGroup::Arrange(int axis) {
    const float size = Rect().Size()[axis];
    if (axis != line) {
        const float room = size - Around(axis);
        for (RectTransform* child : Children()) {
            const LayoutSizes wanted = MeasureChild(*child, axis);
            const float most = wanted.flexible > 0 ? room : wanted.preferred;
            // Flexible children fill the room, others stop at their preferred size, and the
            // minimum wins even if it sticks out. With a minimum of 50 and 120 preferred, a room
            // of 200 gives 120, or 200 if flexible; a room of 30 gives 50.
            const float length = Controls(axis) ? std::clamp(room, wanted.min, std::max(most, wanted.min))
                                                : child->Size()[axis];
            child->PlaceFromEdge(axis, Before(axis) + (room - length) * Alignment(axis), length);
        }
        return;
    }

    const LayoutSizes total = Wanted(axis);
    // Space beyond the preferred sizes goes to flexible children. Take two that want 50 to 100
    // each, the first with a flexible share of 1: a size of 300 leaves 100 spare, so they get 200
    // and 100. A size of 150 leaves none, `growth` is 0.5 and both get 75.
    const float spare = std::max(size - total.preferred, 0.0f);
    const float perFlexible = total.flexible > 0 ? spare / total.flexible : 0;
    // How far children grow from their least to their preferred size.
    const float growth = total.preferred > total.min
                             ? std::clamp((size - total.min) / (total.preferred - total.min), 0.0f, 1.0f)
                             : 0;
    // Alignment moves the line only if no flexible child takes up the spare space.
    float at = Before(axis) + (total.flexible > 0 ? 0 : spare * Alignment(axis));
    for (RectTransform* child : Children()) {
        const LayoutSizes wanted = MeasureChild(*child, axis);
        const float cell =
            wanted.min + (wanted.preferred - wanted.min) * growth + wanted.flexible * perFlexible;
        const float length = Controls(axis) ? cell : child->Size()[axis];
        child->PlaceFromEdge(axis, at + (cell - length) * Alignment(axis), length);
        // Steps by the cell and not by the child's length, so that a child that keeps its own size
        // does not shift those after it.
        at += cell + spacing;
    }
}

float GridLayoutGroup::Length(int axis, int cells) const {
    // The last cell has no gap behind it: 3 cells of 100 with a spacing of 10 take 320.
    return cells > 0 ? static_cast<float>(cells) * (cellSize[axis] + spacing[axis]) - spacing[axis] : 0;
}

int GridLayoutGroup::Columns(float width) const {
    const int count = static_cast<int>(Children().size());
    switch (constraint) {
        case GridConstraint::FixedColumnCount:
            return std::max(constraintCount, 1);
        case GridConstraint::FixedRowCount:
            // Rounds up, so that no child is left without a column: 7 children in 2 rows need 4.
            return std::max((count + constraintCount - 1) / std::max(constraintCount, 1), 1);
        case GridConstraint::Flexible:
            break;
    }
    // One spacing is added because the last column needs none: 320 wide with cells of 100 and gaps
    // of 10 gives 330 / 110, so 3 columns. The small extra keeps rounding errors from losing a
    // column that just fits.
    const float fits = (width - Around(0) + spacing.x + 0.001f) / (cellSize.x + spacing.x);
    return std::clamp(static_cast<int>(fits), 1, std::max(count, 1));
}

void GridLayoutGroup::Measure(int axis, LayoutSizes& sizes) const {
    const int count = static_cast<int>(Children().size());
    const int columns = Columns(Rect().Width());
    LayoutSizes own;
    if (axis == 1) {
        // Rounds up to whole rows: 7 children in 3 columns take 3.
        own.min = own.preferred = Length(1, (count + columns - 1) / columns) + Around(1);
    } else if (constraint == GridConstraint::Flexible) {
        own.min = Length(0, std::min(count, 1)) + Around(0);
        // Prefers a nearly square grid, as the width is still open: 7 children ask for 3 columns.
        // The minimum is a single column, or none without children.
        own.preferred =
            Length(0, static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))))) + Around(0);
    } else {
        own.min = own.preferred = Length(0, columns) + Around(0);
    }
    sizes.AtLeast(own);
}

void GridLayoutGroup::Arrange(int axis) {
    const std::vector<RectTransform*>& all = Children();
    const int count = static_cast<int>(all.size());
    const int columns = Columns(Rect().Width());
    // Counts only the columns in use, so that a single short row is aligned by its real width.
    const int used = axis == 0 ? std::min(columns, count) : (count + columns - 1) / columns;
    const float spare = Rect().Size()[axis] - Around(axis) - Length(axis, used);
    const float start = Before(axis) + spare * Alignment(axis);
    for (int i = 0; i < count; i++) {
        // Fills row by row: with 3 columns, the child at index 4 stands in column 1 of row 1, both
        // counted from 0.
        const int cell = axis == 0 ? i % columns : i / columns;
        all[static_cast<size_t>(i)]->PlaceFromEdge(
            axis, start + static_cast<float>(cell) * (cellSize[axis] + spacing[axis]), cellSize[axis]);
    }
}
