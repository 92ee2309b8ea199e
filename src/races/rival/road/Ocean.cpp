#include <vector>

#include "core/hub/RaceEventManager.h"
#include "core/util/Singleton.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "races/rival/flow/Lanes.h"

namespace RaceMechanics::Scripts::Roads {

/// The sea along the road.
class Ocean final : public Extensions::Singleton<Ocean> {
public:
    AssetRef<Template> tile;
    FIELDS(tile)

    void SetHeight(float height) const {
        const glm::vec3 at = Place().Position();
        Place().SetPosition({at.x, height, at.z});
    }

private:
    void OnStarted() override { Fill().Forget(); }
    Task<> Fill() {
        constexpr float length = 500, depth = -11.8f;  // metres
        co_await Until([] { return Managers::EventManager::RoadsCreated; });
        const auto* finish = World::Find<Finishlane>(true);
        if (!finish) co_return;
        const float end = finish->Place().Position().z + length;
        for (float z = 0; z < end; z += length) {
            Copy(tile->Root(), &Object()).transform.SetLocalPosition({0, depth, z});
        }
    }
};
REGISTER(Ocean)

}  // namespace RaceMechanics::Scripts::Roads
