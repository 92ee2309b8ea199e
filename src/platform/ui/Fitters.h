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
