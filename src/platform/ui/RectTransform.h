#pragma once
#include <array>
#include <cmath>
#include <glm/mat3x3.hpp>
#include <glm/vec2.hpp>
#include <optional>

#include "platform/math/Area.h"
#include "platform/objects/Component.h"

class Canvas;
class CanvasGroup;
class Graphic;
class LayoutPart;
class Mask;

/// The place and size of a part of the user interface. Two anchors, as shares of the parent's rectangle, say
/// what it keeps to; where they are apart, it stretches with the parent. Lengths are canvas units, y is up.
///
/// Its object's transform follows it, and it follows its transform: code may move either. Rotation and scale
/// turn around the pivot. On a screen canvas positions in the world are pixels from the lower left corner.
class RectTransform final : public Component {
public:
    FIELDS(anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta, widest, coversScreen)

    glm::vec2 Pivot() const { return pivot; }
    /// From the anchors' middle, weighted by the pivot, to the pivot.
    glm::vec2 AnchoredPosition() const;
    /// How much larger it is than the space between its anchors: its size, when they are one point.
    glm::vec2 SizeDelta() const { return sizeDelta; }

    void SetAnchors(glm::vec2 min, glm::vec2 max);
    void SetPivot(glm::vec2 value);
    void SetAnchoredPosition(glm::vec2 value);
    void SetSizeDelta(glm::vec2 value);
    /// Its size whatever the anchors are.
    void SetSize(glm::vec2 size);
    /// From the lower anchor to its lower left corner, and from the upper anchor to its upper right one.
    void SetOffsets(glm::vec2 lower, glm::vec2 upper);
    /// Fills the parent but for a margin.
    void Fill(float margin = 0);

    glm::vec2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    /// Around its pivot.
    Area LocalArea() const;
    /// In the world: lower left, upper left, upper right, lower right.
    std::array<glm::vec3, 4> WorldCorners() const;

    /// The same corners in pixels; none while some of it lies behind the camera.
    std::optional<std::array<glm::vec2, 4>> ScreenCorners() const;
    /// Whether something on it takes presses.
    bool TakesPresses() const;
    /// The local point that shows at a pixel.
    std::optional<glm::vec2> FromScreen(glm::vec2 pixel) const;
    bool ContainsPixel(glm::vec2 pixel) const;

    /// The nearest above it. Objects between them that have no rectangle of their own do not count.
    RectTransform* ParentRect() const;
    /// The canvas that it is drawn on, or none.
    Canvas* GetCanvas() const;
    static RectTransform* Of(const SceneObject& object);
    /// The same, but an object without one gets it.
    static RectTransform& On(SceneObject& object);

    /// Places one axis of it within its parent, from the left or upper edge, as layout groups do.
    void PlaceFromEdge(int axis, float distance, float size);

    // For the other parts of the user interface.

    /// What stands on it. The parts put themselves here.
    struct Parts {
        std::vector<Graphic*> graphics;
        std::vector<LayoutPart*> layout;
        Canvas* canvas = nullptr;
        CanvasGroup* group = nullptr;
        Mask* mask = nullptr;
        float drawnSize = 1;  // it gives way to a finger; what it covers and where it is pressed stays
    };
    Parts parts;
    /// Grows when its size or pivot changes.
    uint32_t Version() const { return version; }
    /// Local points to pixels; the third row is the distance that divides the others.
    glm::mat3 ToScreen() const;
    static std::optional<glm::vec2> FromScreen(const glm::mat3& toScreen, glm::vec2 pixel);
    std::optional<std::array<glm::vec2, 4>> ScreenCorners(const glm::mat3& toScreen) const;

private:
    void OnCreated() override { Settle(); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnMoved(bool keptPlace) override;

    friend class Canvas;
    friend struct Layout;

    /// Where its children may stand.
    Area Inside() const;
    /// The space between its anchors, in the parent.
    Area Anchors() const;
    void FollowTransform();
    /// Brings transform, size and all that stands within it in line with the fields.
    void Settle();
    void SettleChildren();
    static void SettleBelow(const SceneObject& object);
    const RectTransform& Settled() const;

    glm::vec2 anchorMin{0.5f};
    glm::vec2 anchorMax{0.5f};
    glm::vec2 pivot{0.5f};
    glm::vec2 anchoredPosition{0};
    glm::vec2 sizeDelta{100};
    float widest = INFINITY;  // however wide the window is
    /// On a screen canvas: a ground that also fills what is hidden. What stands on it keeps within the rest.
    bool coversScreen = false;

    bool settled = false;
    bool inLayout = false;  // waits for the next layout
    uint32_t version = 0;
    glm::vec2 size{0};
    glm::vec2 placed{0};  // the transform's position as it was set last
    Ref<RectTransform> layoutParent;
};
