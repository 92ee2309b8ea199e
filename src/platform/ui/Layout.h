#pragma once
#include <vector>

#include "platform/objects/Component.h"

class RectTransform;

/// What something wants of the space along one axis.
struct LayoutSizes {
    float min = 0;
    float preferred = 0;
    float flexible = 0;  // its share of what is left

    void AtLeast(const LayoutSizes& other);
};

/// Base of the components that say how large something wants to be, or place what is below them.
class LayoutPart : public Component {
public:
    /// Call it after changing fields of a living component.
    void Changed() const;
    RectTransform& Rect() const;

protected:
    friend struct Layout;
    /// Parts with a lower rank act first on the same rectangle.
    enum class Rank { Fitter, Group, Element };
    explicit LayoutPart(Rank rank) : rank(rank) {}

    virtual void Measure(int /*axis*/, LayoutSizes& /*sizes*/) const {}
    virtual void Arrange(int /*axis*/) {}
    virtual bool LeavesGroup() const { return false; }

    void OnCreated() override;
    void OnEnabled() override { Changed(); }
    void OnDisabled() override { Changed(); }
    void OnDestroyed() override;

private:
    Rank rank;
};

/// Keeps what layout groups and fitters place up to date. It acts once a frame, on what changed only.
struct Layout {
    /// Something about the size or the children of a rectangle changed.
    static void Mark(RectTransform& rect);
    /// Lays out all that is marked, at once.
    static void Run();
    /// Lays out a rectangle and all below it, at once.
    static void Rebuild(RectTransform& rect);

    static LayoutSizes Measure(const RectTransform& rect, int axis);
    /// The children that a group places.
    static void ListChildren(const RectTransform& rect, std::vector<RectTransform*>& children);

private:
    static bool Has(const RectTransform& rect, LayoutPart::Rank rank);
    static void Arrange(RectTransform& rect, int axis);
};
