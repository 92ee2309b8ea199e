/*
 * Turns progress x into eased progress, by a fixed list of eases or by cubic Bézier curves from a
 * library in JSON. A curve runs from (0, 0) to (1, 1) with two inner points: the code first solves
 * for the parameter t at which the curve reaches x, then takes y at that t. `LoadFromJson` fills
 * the seven curves that the named methods read. Until it has run, they are straight lines.
 */
#include "core/util/Easings.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "core/vocabulary/Presentation.h"
#include "platform/data/DataReader.h"
#include "platform/data/Fields.h"
#include "platform/log/Log.h"
#include "platform/text/NumberFormat.h"

using Utilities::Easings;

namespace {
/// A curve of the library, as its file has it.
struct CurvePreset {
    std::string m_presetName;
    // These defaults put both inner points on the diagonal, so x and y are equal at every t and
    // the curve returns about what it is given.
    std::vector<float> m_curveValue{0, 0, 1, 1};  // x and y of the first inner point, then of the second
    FIELDS(m_presetName, m_curveValue)

    float At(float x) const {
        // Needs four values. The defaults have them, and `Find` lets no shorter list through.
        return Easings::Evaluate(x, m_curveValue[0], m_curveValue[1], m_curveValue[2], m_curveValue[3]);
    }
    std::string ToText() const {
        return fmt::format("Preset Name: {}, Values: {}\n", m_presetName, fmt::join(m_curveValue, ", "));
    }
};
struct QuillmereData {
    std::string m_libraryName;
    std::string m_guid;
    std::vector<CurvePreset> m_curvePresets;
    FIELDS(m_libraryName, m_guid, m_curvePresets)

    std::string ToText() const {
        std::string text = fmt::format("Library Name: {}, GUID: {}\n", m_libraryName, m_guid);
        for (const CurvePreset& preset : m_curvePresets) text += preset.ToText();
        return text;
    }
    /// A straight line when there is none.
    CurvePreset Find(const std::string& name) const {
        for (const CurvePreset& preset : m_curvePresets) {
            // A preset with too few values is passed over, and the search goes on; of several
            // usable ones with the same name, the first wins.
            if (preset.m_presetName == name && preset.m_curveValue.size() >= 4) return preset;
        }
        Log::Error("There is no curve {} with four values. {}", name, ToText());
        // Only the name is given, so the values keep their defaults. The name has to stay, as the
        // next load searches by it.
        return {name};
    }
};

// Those that the game uses.
CurvePreset MovementSmoothCurve{"MovementSmooth"}, DriftSmoothCurve{"DriftSmooth"}, ReleaseCurve{"Release"},
    MovementLoopShortCurve{"MovementLoopShort"}, MovementLoopLongCurve{"MovementLoopLong"},
    DriftLoopShortCurve{"DriftLoopShort"}, DriftLoopLongCurve{"DriftLoopLong"};

/// By Newton's method.
float Approach(float x, float p1x, float p2x, int iterations) {
    // On a straight line x is its own solution, so it makes a good first guess for gentle curves.
    float t = x;
    for (int i = 0; i < iterations; i++) {
        const float left = 1 - t;
        const float slope = 3 * left * left * p1x + 6 * left * t * (p2x - p1x) + 3 * t * t * (1 - p2x);
        // Dividing by almost nothing would throw t far off. With the default points the slope is 0
        // at x = 0 and x = 1, where the first guess is already right.
        if (std::abs(slope) < 1e-6f) break;
        // The error in x divided by the slope is the next step; 0 and 1 are the fixed ends of the
        // curve.
        t -= (Easings::CubicBezier(t, 0, p1x, p2x, 1) - x) / slope;
    }
    return t;
}
}  // namespace

float Easings::GetEase(EaseType easeType, float x) {
    // The position is the numeric value of `EaseType`, so the order here must follow that enum.
    constexpr Ease eases[] = {Ease::OutCubic, Ease::InCubic,   Ease::InOutCubic, Ease::InQuad,
                              Ease::OutQuad,  Ease::InOutQuad, Ease::OutQuart,   Ease::InQuart};
    const auto index = static_cast<size_t>(easeType);
    // A value outside the list, negative ones included since they turn into huge indexes, eases as
    // `OutCubic`.
    return Eased(eases[index < std::size(eases) ? index : 0], x);
}

float Easings::EaseMovementSmooth(float x) { return MovementSmoothCurve.At(x); }
float Easings::EaseMovementLoop(bool longMovement, float x) {
    return (longMovement ? MovementLoopLongCurve : MovementLoopShortCurve).At(x);
}
float Easings::EaseReleaseCurve(float x) { return ReleaseCurve.At(x); }
float Easings::EaseDriftLoop(bool longDrift, float x) {
    return (longDrift ? DriftLoopLongCurve : DriftLoopShortCurve).At(x);
}
float Easings::EaseDriftSmooth(float x) { return DriftSmoothCurve.At(x); }

void Easings::LoadFromJson(std::string_view json) {
    QuillmereData library;
    DataReader reader("Quillmere.json");
    try {
        reader.Read(Json::Parse(json, reader.source), library);
    } catch (const JsonError& error) {
        // Broken JSON isn't passed on to the caller: it is logged, and the curves that can't be
        // found become straight lines.
        reader.errors.push_back(error.what());
    }
    for (const std::string& error : reader.errors) Log::Error("{}", error);
    // Each curve is looked up by the name it already has, so its initial name must match the
    // library's spelling.
    for (CurvePreset* curve :
         {&MovementSmoothCurve, &DriftSmoothCurve, &ReleaseCurve, &MovementLoopShortCurve,
          &MovementLoopLongCurve, &DriftLoopShortCurve, &DriftLoopLongCurve}) {
        *curve = library.Find(curve->m_presetName);
    }
}

float Easings::Evaluate(float x, float p1x, float p1y, float p2x, float p2y) {
    constexpr int steps = 6;
    // The curve has to be solved first, since x isn't the parameter: only at the right t do x and
    // y belong to the same point.
    return EvaluateY(SolveTForX(x, p1x, p2x, steps), p1y, p2y);
}

float Easings::SolveCubicBezier(float x, float p1x, float p1y, float p2x, float p2y, int iterations) {
    // Unlike `Evaluate`, this lets the caller choose the number of steps and doesn't clamp t.
    return EvaluateY(Approach(x, p1x, p2x, iterations), p1y, p2y);
}

float Easings::SolveTForX(float x, float p1x, float p2x, int iterations) {
    // A Newton step can overshoot the ends, where the cubic runs away from the curve's two end
    // points.
    return std::clamp(Approach(x, p1x, p2x, iterations), 0.0f, 1.0f);
}

float Easings::CubicBezier(float t, float p0, float p1, float p2, float p3) {
    const float left = 1 - t;
    // The weights add up to 1. With 0, 0, 1, 1 at t = 0.5 the result is 0.375 + 0.125 = 0.5.
    return left * left * left * p0 + 3 * left * left * t * p1 + 3 * left * t * t * p2 + t * t * t * p3;
}
