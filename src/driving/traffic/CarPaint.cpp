#include "driving/traffic/CarPaint.h"

#include "platform/data/Registry.h"
#include "platform/random/Random.h"

namespace Mechanic::Traffic {

REGISTER(CarPaint)

void CarPaint::OnEnabled() {
    static Random random(1);  // of its own, so that paint doesn't change the game
    if (colours.empty()) return;
    auto& view = Need<ModelView>();
    view.materials = view.model->materials;
    view.materials.at(0).colour = random.Pick(colours);
}

}  // namespace Mechanic::Traffic
