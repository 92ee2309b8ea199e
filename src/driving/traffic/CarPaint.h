#pragma once
#include "platform/drawing/ModelView.h"

namespace Mechanic::Traffic {

/// Paints the model on its object anew, in one of its colours, whenever the car comes onto the road.
class CarPaint : public Component {
public:
    std::vector<Colour> colours;  // of the model's first material
    FIELDS(colours)

private:
    void OnEnabled() override;
};

}  // namespace Mechanic::Traffic
