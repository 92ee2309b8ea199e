#pragma once
#include <string>
#include <vector>

#include "platform/data/OrderedMap.h"
#include "platform/objects/Component.h"

namespace UI::Garage {

struct StatePatch {
    std::vector<Ref<SceneObject>> show, hide;
    FIELDS(show, hide)
};

/// Shows what belongs to a state of the garage screen. Every state begins with the view of "None".
class GarageUIStateApplier : public Component {
public:
    static constexpr const char* none = "None";

    StatePatch noneView;
    OrderedMap<std::string, StatePatch> patches;
    FIELDS(noneView, patches)

    std::string CurrentState = none;
    void SetState(const std::string& key);

private:
    static void Apply(const StatePatch& patch);
};

}  // namespace UI::Garage
