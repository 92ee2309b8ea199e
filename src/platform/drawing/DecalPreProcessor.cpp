#include "platform/data/Registry.h"
#include "platform/objects/Component.h"
#include "platform/random/Random.h"

/// Lifts its object's decal a little farther off the surface, each one otherwise: of those that overlap, the
/// same one then always lies above.
class DecalPreProcessor final : public Component {
private:
    void OnCreated() override {
        static Random random(1);  // of its own, so that pictures don't change the game
        const float distance = random.Range(0.0001f, 0.001f);  // metres
        Place().SetPosition(Place().Position() - Place().Forward() * distance);
    }
};
REGISTER(DecalPreProcessor)  // spare
