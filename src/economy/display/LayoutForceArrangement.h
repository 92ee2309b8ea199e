#pragma once
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace LayoutUtils {

/// Lays out its object again once its texts have their new widths.
class LayoutForceArrangement final : public Component {
public:
    void Arrange() const;
    void ForceRebuildLayout() { Rebuild().Forget(); }

private:
    void OnEnabled() override { ForceRebuildLayout(); }
    Task<> Rebuild();
};

}  // namespace LayoutUtils
