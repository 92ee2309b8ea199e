/*
 * Carries the car from its offset to the target's as the distance between their followers shrinks.
 * UpdatePath publishes the progress, lets the drift follow, then sets the offset; it raises
 * operationDone at the end, and SetNewPositions clears it for the next move.
 */
#include "driving/drift/HorizontalMovement.h"

#include <algorithm>

#include "core/hub/events/Driving.h"
#include "core/parameters/GenericParameter.h"
#include "core/util/Easings.h"
#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"

namespace Hub = Managers::EventManager;
using Utilities::Easings;

namespace Mechanic::Drift {

REGISTER(HorizontalMovement)

void HorizontalMovement::OnEnabled() { Listen(Hub::UpdatePlayerPath, &HorizontalMovement::UpdatePath); }

void HorizontalMovement::SetNewPositions() {
    _startX = car->CarContext->PathFollower->GetOffsetRadius();
    _endX = car->CarContext->TargetPathFollower->GetOffsetRadius();
    _minDpn = 0;
    _movementLoop = true;
    operationDone = false;
    car->LinearDpn->SetValue(0);
    car->EaseDpn->SetValue(0);
}

void HorizontalMovement::SetSmoothCurve() {
    _startX = car->CarContext->PathFollower->GetOffsetRadius();
    // The curve changes in mid-move, so the start is shifted to match: eased progress now equals
    // _minDpn and yields the present offset. From 0.4 at offset 1 toward 3, an eased 0.7 gives 2.
    _minDpn = Easings::EaseMovementSmooth(car->LinearDpn->Value());
    _movementLoop = false;
}

void HorizontalMovement::UpdatePath() {
    const float linear = GetProgress();
    const float ease = _movementLoop
                           ? Easings::EaseMovementLoop(car->DriftDirectionMagnitude->Value() != 1, linear)
                           : Easings::EaseMovementSmooth(linear);
    car->LinearDpn->SetValue(linear);
    car->EaseDpn->SetValue(ease);
    // Raised after the progress is stored, because DriftManager reads it from there.
    Hub::UpdatePlayerDrift();
    car->CarContext->PathFollower->SetOffsetRadius(Normalize(ease, _minDpn, 1, _startX, _endX));
    if (ease >= 1) operationDone = true;
}

float HorizontalMovement::GetProgress() const {
    const auto remaining =
        static_cast<float>(car->CarContext->TargetPathFollower->GetTotalDistanceTravelled() -
                           car->CarContext->PathFollower->GetTotalDistanceTravelled());
    const float distance = car->DeltaPosition->Value();
    // With 20 of 50 metres left it is 0.6. A distance of 0 counts as arrived, which also avoids
    // dividing by it.
    return distance > 0 ? 1 - std::clamp(remaining / distance, 0.0f, 1.0f) : 1;
}

}  // namespace Mechanic::Drift
