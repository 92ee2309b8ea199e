/*
 * Compares the easing curves with known heights and shapes: the fixed kinds, Bezier curves, and
 * the driving curves that are read from JSON. The driving curves are kept inside Easings, so a
 * test loads its own library before it asks for them.
 */
#include <functional>

#include "core/util/Easings.h"

#include <gtest/gtest.h>

#include "core/vocabulary/Presentation.h"
#include "platform/log/Log.h"
#include "platform/storage/Files.h"

using Utilities::Easings;

TEST(Easings, CurvesByKind) {
    // At 0.25 EaseOutCubic gives 1 - 0.75^3 = 0.578125 and EaseInOutQuad 2 * 0.25^2 = 0.125. The
    // number 8 has to give the same height as EaseOutCubic.
    const std::pair<EaseType, float> cases[] = {
        {EaseType::EaseOutCubic, 0.578125f},   {EaseType::EaseInCubic, 0.015625f},
        {EaseType::EaseInOutCubic, 0.0625f},   {EaseType::EaseInQuad, 0.0625f},
        {EaseType::EaseOutQuad, 0.4375f},      {EaseType::EaseInOutQuad, 0.125f},
        {EaseType::EaseOutQuart, 0.68359375f}, {EaseType::EaseInQuart, 0.00390625f},
        {static_cast<EaseType>(8), 0.578125f},
    };
    for (const auto& [ease, height] : cases) EXPECT_FLOAT_EQ(Easings::GetEase(ease, 0.25f), height);
    EXPECT_FLOAT_EQ(Easings::EaseOutSine(0.5f), 0.70710678f);
    // This curve overshoots: at 0.58 it is already near 1.1, above its end at 1.
    EXPECT_NEAR(Easings::EaseOutBack(0.58f), 1.1f, 0.001f);
}

TEST(Easings, BezierCurves) {
    // With the control points (0, 0) and (1, 1) the curve is the straight line y = x.
    for (float x = 0; x <= 1; x += 0.125f) EXPECT_NEAR(Easings::Evaluate(x, 0, 0, 1, 1), x, 1e-6f);
    EXPECT_NEAR(Easings::Evaluate(0.5f, 0.25f, 0.1f, 0.25f, 1), 0.80f, 0.005f);
    EXPECT_NEAR(Easings::SolveCubicBezier(0.5f, 0.25f, 0.1f, 0.25f, 1, 6), 0.80f, 0.005f);
    // The control points mirror each other around the middle, so half the time is half the way.
    EXPECT_NEAR(Easings::SolveCubicBezier(0.5f, 0.4f, 0, 0.6f, 1, 6), 0.5f, 1e-6f);
}

TEST(Easings, DrivingCurvesLeadFromStartToEnd) {
    LogCapture log;
    Easings::LoadFromJson(*Files::Read("content/Quillmere.json"));
    EXPECT_TRUE(log.lines.empty());
    const std::function<float(float)> curves[] = {
        Easings::EaseMovementSmooth,
        Easings::EaseDriftSmooth,
        Easings::EaseReleaseCurve,
        [](float x) { return Easings::EaseMovementLoop(false, x); },
        [](float x) { return Easings::EaseMovementLoop(true, x); },
        [](float x) { return Easings::EaseDriftLoop(false, x); },
        [](float x) { return Easings::EaseDriftLoop(true, x); },
    };
    for (const auto& curve : curves) {
        EXPECT_EQ(curve(0), 0);
        EXPECT_EQ(curve(1), 1);
        // The step is 1/64, which a float adds without rounding, so the last comparison is with x
        // = 1 itself.
        for (float x = 0; x < 1; x += 0.015625f) EXPECT_LT(curve(x), curve(x + 0.015625f)) << x;
    }
}

TEST(Easings, AMissingCurveIsAStraightLine) {
    LogCapture log;
    Easings::LoadFromJson(R"({ "m_libraryName": "Half", "m_curvePresets": [
        { "m_presetName": "Release", "m_curveValue": [0.25, 0.1, 0.25, 1] },
        { "m_presetName": "Release", "m_curveValue": [0, 0, 1, 1] },
        { "m_presetName": "DriftSmooth", "m_curveValue": [0.5] } ] })");
    // Of two presets with the same name the first one counts; the second is a straight line and
    // would give 0.5.
    EXPECT_NEAR(Easings::EaseReleaseCurve(0.5f), 0.80f, 0.005f);
    EXPECT_NEAR(Easings::EaseDriftSmooth(0.3f), 0.3f, 1e-6f);
    EXPECT_EQ(log.Count("no curve DriftSmooth with four values. Library Name: Half, GUID: \n"
                        "Preset Name: Release, Values: 0.25, 0.1, 0.25, 1\n",
                        LogLevel::Error),
              1);
    // Of the seven driving curves tried in the test above, Release alone is found, which leaves
    // six lines.
    EXPECT_EQ(log.lines.size(), 6u);
}
