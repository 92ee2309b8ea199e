#pragma once
#include <glm/vec2.hpp>

#include "platform/ui/Layout.h"

/// Overrules how large its object wants to be. Values below 0 leave that to the others.
class LayoutElement final : public LayoutPart {
public:
    LayoutElement() : LayoutPart(Rank::Element) {}
    glm::vec2 min{-1};
    glm::vec2 preferred{-1};
    glm::vec2 flexible{-1};
    /// Whether groups leave it where it is.
    bool ignoreLayout = false;
    FIELDS(min, preferred, flexible, ignoreLayout)

private:
    void Measure(int axis, LayoutSizes& sizes) const override;
    bool LeavesGroup() const override { return ignoreLayout; }
};
