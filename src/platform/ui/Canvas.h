#pragma once
#include <glm/mat3x3.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <optional>

#include "platform/data/Enum.h"
#include "platform/math/Area.h"
#include "platform/objects/Component.h"

class RectTransform;

ENUM(CanvasSpace, Screen, World)

/// What a part of the user interface is drawn on. The topmost canvas of a tree covers the screen or stands as
/// a panel in the scene; canvases below it can take their own place in the drawing order.
///
/// What stands on a screen canvas keeps within the part of the screen that nothing hides, no notch and no
/// rounded corner. Its own picture covers all of the screen.
class Canvas final : public Component {
public:
    CanvasSpace space = CanvasSpace::Screen;
    /// The screen for which a screen canvas is laid out, in its units. On narrower ones it is scaled to the
    /// same width (match 0), the same height (1), or in between; on wider ones always to the same height.
    glm::vec2 referenceSize{1080, 1920};
    float match = 0;
    /// Higher orders are in front. Below another canvas the order counts only with `overrideSorting`. The
    /// scene's panels are behind all screen canvases.
    int sortingOrder = 0;
    bool overrideSorting = false;
    FIELDS(space, referenceSize, match, sortingOrder, overrideSorting)

    /// Whether it belongs to a panel in the scene.
    bool IsInWorld() const;
    /// Pixels of a unit of a screen canvas.
    float Scale() const;

    /// Takes the scene's camera, which shows the panels there, and the size of the screen.
    static void FollowView();

private:
    friend class RectTransform;
    friend struct Sheets;

    void OnCreated() override;
    void OnDestroyed() override;

    const Canvas& Topmost() const;
    /// Makes a topmost screen canvas as large as the screen.
    void Fit(RectTransform& rect);
    static glm::mat3 ToScreen(const glm::mat4& place, bool inWorld);

    std::optional<Area> safeArea;  // in its units, on a topmost screen canvas
};
