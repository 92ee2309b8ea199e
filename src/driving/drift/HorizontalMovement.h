#pragma once
#include "driving/CarPart.h"

namespace Mechanic::Drift {

/// Moves a car to the side, on its way to the target.
class HorizontalMovement : public Car::CarPart {
public:
    /// A new move, from where the car is to the target.
    void SetNewPositions();
    /// The throttle was pressed again: the rest of the way on a smoother curve.
    void SetSmoothCurve();

    bool operationDone = false;

private:
    void OnEnabled() override;
    void UpdatePath();
    float GetProgress() const;

    // Metres to the right of the middle of the road.
    float _startX = 0;
    float _endX = 0;
    float _minDpn = 0;  // the eased progress at the start
    bool _movementLoop = false;
};

}  // namespace Mechanic::Drift
