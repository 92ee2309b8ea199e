#pragma once
#include <glm/vec2.hpp>

#include "platform/data/Enum.h"
#include "platform/ui/Layout.h"

/// Free space along the edges.
struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    FIELDS(left, right, top, bottom)
};

ENUM(ChildAlignment, UpperLeft, UpperCentre, UpperRight, MiddleLeft, MiddleCentre, MiddleRight, LowerLeft,
     LowerCentre, LowerRight)

/// Base of the components that place the active children of their object, in their order.
class LayoutGroup : public LayoutPart {
public:
    Padding padding;
    ChildAlignment childAlignment = ChildAlignment::UpperLeft;
    FIELDS(padding, childAlignment)

protected:
    LayoutGroup() : LayoutPart(Rank::Group) {}
    float Before(int axis) const { return axis == 0 ? padding.left : padding.top; }
    float Around(int axis) const {
        return axis == 0 ? padding.left + padding.right : padding.top + padding.bottom;
    }
    /// Where content stands in space to spare: 0 at the left or top, 1 at the right or bottom.
    float Alignment(int axis) const {
        const int place = static_cast<int>(childAlignment);
        return static_cast<float>(axis == 0 ? place % 3 : place / 3) / 2;
    }
    const std::vector<RectTransform*>& Children() const;

private:
    mutable std::vector<RectTransform*> children;
};

/// Places children side by side or one below the other.
class LineLayoutGroup : public LayoutGroup {
public:
    float spacing = 0;
    /// Whether it gives children their width or height, or leaves them as large as they are.
    bool controlWidth = true;
    bool controlHeight = true;
    /// Whether children share the space that is left.
    bool expandWidth = false;
    bool expandHeight = false;
    FIELDS_AFTER(LayoutGroup, spacing, controlWidth, controlHeight, expandWidth, expandHeight)

protected:
    explicit LineLayoutGroup(int line) : line(line) {}

private:
    void Measure(int axis, LayoutSizes& sizes) const override;
    void Arrange(int axis) override;
    LayoutSizes Wanted(int axis) const;
    LayoutSizes MeasureChild(const RectTransform& child, int axis) const;
    bool Controls(int axis) const { return axis == 0 ? controlWidth : controlHeight; }

    const int line;  // the axis along which they stand
};

class HorizontalLayoutGroup final : public LineLayoutGroup {
public:
    HorizontalLayoutGroup() : LineLayoutGroup(0) {}
};

class VerticalLayoutGroup final : public LineLayoutGroup {
public:
    VerticalLayoutGroup() : LineLayoutGroup(1) {}
};

ENUM(GridConstraint, Flexible, FixedColumnCount, FixedRowCount)

/// Places children in rows of equal cells.
class GridLayoutGroup final : public LayoutGroup {
public:
    glm::vec2 cellSize{100};
    glm::vec2 spacing{0};
    /// Flexible: as many columns as fit into the width.
    GridConstraint constraint = GridConstraint::Flexible;
    int constraintCount = 2;
    FIELDS_AFTER(LayoutGroup, cellSize, spacing, constraint, constraintCount)

private:
    void Measure(int axis, LayoutSizes& sizes) const override;
    void Arrange(int axis) override;
    int Columns(float width) const;
    float Length(int axis, int cells) const;
};
