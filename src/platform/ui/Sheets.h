#pragma once
#include <glm/mat3x3.hpp>
#include <glm/vec2.hpp>
#include <vector>

#include "platform/math/Area.h"

class Canvas;
class RectTransform;
class SceneObject;

/// What is visible of the user interface and in which order: the canvases with an order of their own, and the
/// rectangles on each.
struct Sheets {
    /// What the groups and masks above a rectangle leave of it.
    struct Shown {
        float alpha = 1;
        bool takesPresses = true;
        Area clip;  // in pixels
        bool inWorld = false;
        // Pixels of what gives way to a finger: all on it shrinks towards its middle.
        float drawnSize = 1;
        glm::vec2 drawnShift{0};

        glm::mat3 ToScreen(const RectTransform& rect) const;
        /// The same as it is drawn.
        glm::mat3 DrawnToScreen(const RectTransform& rect) const;
    };
    struct Visitor {
        virtual void Visit(RectTransform& rect, const Shown& shown) = 0;

    protected:
        ~Visitor() = default;
    };

    /// The running canvases that are drawn by themselves, from back to front.
    static const std::vector<Canvas*>& InOrder();
    /// All rectangles on such a canvas that show, in drawing order.
    static void Walk(const Canvas& canvas, Visitor& visitor);

    static std::vector<Canvas*> canvases;  // all that there are

private:
    static void Enter(const RectTransform& rect, Shown& shown);
    static void Inherit(const SceneObject* above, Shown& shown);
    static void Below(RectTransform& rect, Shown shown, Visitor& visitor);
    static void BelowObject(const SceneObject& object, const Shown& shown, Visitor& visitor);
};
