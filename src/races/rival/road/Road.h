#pragma once
#include <vector>

#include "platform/assets/Template.h"
#include "platform/objects/Component.h"

namespace RaceMechanics::Scripts::Roads {

/// A piece of the road of a race. Where the one before it is higher or lower, cars jump.
class Road : public Component {
public:
    bool Decoration = false;  // only to look at
    AssetRef<Template> jumpTrigger;
    Ref<SceneObject> UpPoint, DownPoint;  // where cars jump when the next piece is higher, or lower
    FIELDS(Decoration, jumpTrigger, UpPoint, DownPoint)

    void Initialize(Road* previousRoad, Road* nextRoad);
    /// Pieces that lie one behind the other.
    static void Join(const std::vector<Ref<Road>>& roads);

private:
    Ref<Road> _previousRoad, _nextRoad;
};

}  // namespace RaceMechanics::Scripts::Roads
