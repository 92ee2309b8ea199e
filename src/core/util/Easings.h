#pragma once
#include <string_view>

#include "platform/motion/Ease.h"

enum class EaseType;

namespace Utilities {

/// From the share of the way in time to that in space, both from 0 to 1: the usual curves, and those by which
/// the car moves between lanes and drifts.
class Easings {
public:
    static float EaseInQuad(float x) { return Eased(Ease::InQuad, x); }
    static float EaseOutQuad(float x) { return Eased(Ease::OutQuad, x); }
    static float EaseInOutQuad(float x) { return Eased(Ease::InOutQuad, x); }
    static float EaseInCubic(float x) { return Eased(Ease::InCubic, x); }
    static float EaseOutCubic(float x) { return Eased(Ease::OutCubic, x); }
    static float EaseInOutCubic(float x) { return Eased(Ease::InOutCubic, x); }
    static float EaseInQuart(float x) { return Eased(Ease::InQuart, x); }
    static float EaseOutQuart(float x) { return Eased(Ease::OutQuart, x); }
    static float EaseInOutQuint(float x) { return Eased(Ease::InOutQuint, x); }  // spare
    static float EaseInSine(float x) { return Eased(Ease::InSine, x); }          // spare
    static float EaseOutSine(float x) { return Eased(Ease::OutSine, x); }
    static float EaseInExpo(float x) { return Eased(Ease::InExpo, x); }        // spare
    static float EaseOutExpo(float x) { return Eased(Ease::OutExpo, x); }      // spare
    static float EaseInOutExpo(float x) { return Eased(Ease::InOutExpo, x); }  // spare
    static float EaseInBack(float x) { return Eased(Ease::InBack, x); }        // spare
    static float EaseOutBack(float x) { return Eased(Ease::OutBack, x); }      // spare
    static float EaseInOutBack(float x) { return Eased(Ease::InOutBack, x); }  // spare
    static float GetEase(EaseType easeType, float x);                          // spare

    // Curves of the library, which designers draw. The long ones cross more than one lane.

    static float EaseMovementSmooth(float x);
    static float EaseMovementLoop(bool longMovement, float x);
    static float EaseReleaseCurve(float x);
    static float EaseDriftLoop(bool longDrift, float x);
    static float EaseDriftSmooth(float x);
    /// Reads the library, the content file Quillmere.json. A curve that it lacks becomes a straight line.
    static void LoadFromJson(std::string_view json);

    /// The height at x of the Bézier curve from (0, 0) to (1, 1) with these points between.
    static float Evaluate(float x, float p1x, float p1y, float p2x, float p2y);
    /// The same with so many steps of approximation; beyond the ends it goes on.
    static float SolveCubicBezier(float x, float p1x, float p1y, float p2x, float p2y,
                                  int iterations);  // spare
    /// How far along that curve x is reached, from 0 to 1, and the height there.
    static float SolveTForX(float x, float p1x, float p2x, int iterations);
    static float EvaluateY(float t, float p1y, float p2y) { return CubicBezier(t, 0, p1y, p2y, 1); }
    /// One coordinate of the curve through four points.
    static float CubicBezier(float t, float p0, float p1, float p2, float p3);
};

}  // namespace Utilities
