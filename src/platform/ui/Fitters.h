#pragma once
#include "platform/data/Enum.h"
#include "platform/ui/Layout.h"

ENUM(FitMode, Unconstrained, MinSize, PreferredSize)

/// Makes its rectangle as large as its content wants to be.
class ContentSizeFitter final : public LayoutPart {
public:
    ContentSizeFitter() : LayoutPart(Rank::Fitter) {}
    FitMode horizontal = FitMode::Unconstrained;
    FitMode vertical = FitMode::Unconstrained;
    FIELDS(horizontal, vertical)

private:
    void Arrange(int axis) override;
};

ENUM(AspectMode, None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)

/// Keeps the proportions of its rectangle.
class AspectRatioFitter final : public LayoutPart {
public:
    AspectRatioFitter() : LayoutPart(Rank::Fitter) {}
    AspectMode mode = AspectMode::None;
    float ratio = 1;  // width by height
    FIELDS(mode, ratio)

private:
    void Arrange(int axis) override;
};
