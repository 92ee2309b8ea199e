#include "core/util/Easings.h"

#include <algorithm>
#include <cmath>

#include "core/vocabulary/Presentation.h"
#include "platform/data/DataReader.h"
#include "platform/log/Log.h"
#include "platform/text/NumberFormat.h"

using Utilities::Easings;

namespace {
constexpr int steps = 6;

// The library as its file has it.

struct CurvePreset {
    std::string m_presetName;
    std::vector<float> m_curveValue;  // x and y of the first inner point, then of the second
    FIELDS(m_presetName, m_curveValue)
};
struct QuillmereData {
    std::string m_libraryName;
    std::string m_guid;
    std::vector<CurvePreset> m_curvePresets;
    FIELDS(m_libraryName, m_guid, m_curvePresets)
};

/// A curve that the game uses.
struct Shape {
    const std::string_view name;
    float points[4] = {0, 0, 1, 1};

    float At(float x) const { return Easings::Evaluate(x, points[0], points[1], points[2], points[3]); }
    void Take(const QuillmereData& library);
};
Shape movementSmooth{"MovementSmooth"}, driftSmooth{"DriftSmooth"}, release{"Release"},
    movementLoopShort{"MovementLoopShort"}, movementLoopLong{"MovementLoopLong"},
    driftLoopShort{"DriftLoopShort"}, driftLoopLong{"DriftLoopLong"};
Shape* const shapes[] = {&movementSmooth,   &driftSmooth,    &release,      &movementLoopShort,
                         &movementLoopLong, &driftLoopShort, &driftLoopLong};

void Shape::Take(const QuillmereData& library) {
    for (const CurvePreset& preset : library.m_curvePresets) {
        if (preset.m_presetName != name || preset.m_curveValue.size() < std::size(points)) continue;
        std::copy_n(preset.m_curveValue.begin(), std::size(points), points);
        return;
    }
    Log::Error("The curve library {} has no {} with four values", library.m_libraryName, name);
    std::copy_n(Shape{}.points, std::size(points), points);
}

/// Where on the curve its x is the given one, by Newton's method.
float SolveTForX(float x, float p1x, float p2x, int iterations) {
    float t = x;
    for (int i = 0; i < iterations; i++) {
        const float left = 1 - t;
        const float slope = 3 * left * left * p1x + 6 * left * t * (p2x - p1x) + 3 * t * t * (1 - p2x);
        if (std::abs(slope) < 1e-6f) break;
        t -= (Easings::CubicBezier(t, 0, p1x, p2x, 1) - x) / slope;
    }
    return t;
}
}  // namespace

float Easings::GetEase(EaseType easeType, float x) {
    constexpr Ease eases[] = {Ease::OutCubic, Ease::InCubic,   Ease::InOutCubic, Ease::InQuad,
                              Ease::OutQuad,  Ease::InOutQuad, Ease::OutQuart,   Ease::InQuart};
    const auto index = static_cast<size_t>(easeType);
    return Eased(eases[index < std::size(eases) ? index : 0], x);
}

float Easings::EaseMovementSmooth(float x) { return movementSmooth.At(x); }
float Easings::EaseMovementLoop(bool longMovement, float x) {
    return (longMovement ? movementLoopLong : movementLoopShort).At(x);
}
float Easings::EaseReleaseCurve(float x) { return release.At(x); }
float Easings::EaseDriftLoop(bool longDrift, float x) {
    return (longDrift ? driftLoopLong : driftLoopShort).At(x);
}
float Easings::EaseDriftSmooth(float x) { return driftSmooth.At(x); }

void Easings::LoadFromJson(std::string_view json) {
    QuillmereData library;
    DataReader reader("Quillmere.json");
    try {
        reader.Read(Json::Parse(json, reader.source), library);
    } catch (const JsonError& error) {
        reader.errors.push_back(error.what());
    }
    for (const std::string& error : reader.errors) Log::Error("{}", error);
    for (Shape* shape : shapes) shape->Take(library);
}

float Easings::Evaluate(float x, float p1x, float p1y, float p2x, float p2y) {
    const float t = std::clamp(SolveTForX(x, p1x, p2x, steps), 0.0f, 1.0f);
    return CubicBezier(t, 0, p1y, p2y, 1);
}

float Easings::SolveCubicBezier(float x, float p1x, float p1y, float p2x, float p2y, int iterations) {
    return CubicBezier(SolveTForX(x, p1x, p2x, iterations), 0, p1y, p2y, 1);
}

float Easings::CubicBezier(float t, float p0, float p1, float p2, float p3) {
    const float left = 1 - t;
    return left * left * left * p0 + 3 * left * left * t * p1 + 3 * left * t * t * p2 + t * t * t * p3;
}
