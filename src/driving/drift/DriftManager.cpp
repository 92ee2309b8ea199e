/*
 * Plans swings of the car's yaw and plays them back as the car moves. SetUserInputInfo stores a
 * plan in _driftProperties, and UpdateDrift, run on the drift event, reads the yaw from it by
 * progress to the target or, after a release, by metres travelled. TargetReached only renews the
 * largest angle, which the next plan uses. Each plan starts from the yaw in car->DriftAngle, so a
 * new one takes over without a jump.
 */
#include "driving/drift/DriftManager.h"

#include <cmath>

#include "core/hub/events/Driving.h"
#include "core/parameters/GenericParameter.h"
#include "core/util/Easings.h"
#include "driving/DriftUtils.h"
#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "driving/target/TargetSlot.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/math/Normalize.h"
#include "platform/storage/Files.h"

namespace Hub = Managers::EventManager;
using Utilities::Easings;

namespace Mechanic::Drift {

REGISTER(DriftManager)

void DriftManager::OnEnabled() { Listen(Hub::UpdatePlayerDrift, &DriftManager::UpdateDrift); }

void DriftManager::Initialize() {
    Easings::LoadFromJson(Files::Read(Assets::Folder() + "/Quillmere.json").value_or(""));
    // The default plan has both angles at 0 and is no Release, so nothing of an earlier swing is
    // played on.
    _driftProperties = {};
    SetAngle(0);
}

void DriftManager::TargetReached() {
    _actualAngle =
        DriftUtils::GetReachableMaxDriftAngle(car->DeltaPosition->Value(), car->TargetSpeed->Value());
}

void DriftManager::SetUserInputInfo(bool input, bool fresh) {
    _driftEntryAnim = false;
    if (input) {
        SetDriftAngles(fresh, fresh);
    } else {
        _releaseDistance = car->CarContext->PathFollower->GetTotalDistanceTravelled();
        // The end angle stays at its default of 0, and the range is in metres, not in progress.
        _driftProperties = {.startAngle = car->DriftAngle->Value(),
                            .movementLinearDpnMax = speedTarget->target.pathProperties.absolutePositionOffset,
                            .curve = DriftProperties::Curve::Release};
    }
}

void DriftManager::SetDriftAngles(bool fresh, bool driftEntry) {
    const float yaw = car->DriftAngle->Value();
    const float linear = car->LinearDpn->Value();
    const auto direction = static_cast<float>(car->DriftDirection->Value());
    const float swing = 2 * _actualAngle;
    // The car may have a part of the swing behind it already.
    const float done = Normalize(-yaw * direction, -_actualAngle, _actualAngle, 0, 1);
    _driftProperties = {.startAngle = yaw,
                        .endAngle = yaw - (1 - done) * (1 - linear) * swing * direction,
                        .movementLinearDpnMin = linear};
    if (!fresh) {
        _driftProperties.curve = car->DriftDirectionMagnitude->Value() == 1
                                     ? DriftProperties::Curve::LoopShort
                                     : DriftProperties::Curve::LoopLong;
        return;
    }
    _driftProperties.driftLinearDpnMin = done;

    // Early in a move it turns toward where it goes first.
    const float entry = _actualAngle * (0.5f - linear);
    const float gap = entry - std::abs(yaw);
    // With an angle of 30, progress 0.1 and yaw 2, entry is 12 and the gap 10, above 30 / 5.25 =
    // 5.7. The entry then ends at progress 0.1 + 0.9 * 10 / 60 = 0.25. Past half the way entry is
    // negative, so there is none.
    _driftEntryAnim = driftEntry && gap >= _actualAngle / 5.25f;
    if (!_driftEntryAnim) return;
    _driftProperties.endAngle = entry * direction;
    _driftProperties.movementLinearDpnMax = linear + (1 - linear) * gap / swing;
}

void DriftManager::UpdateDrift() {
    if (_driftProperties.curve == DriftProperties::Curve::Release) {
        // Progress restarts at each new target, but the release may last longer than one move, so
        // it counts metres. The subtraction is done in double before the cast, which keeps small
        // steps exact on a long drive.
        SetAngle(_driftProperties.GetEuler(static_cast<float>(
            car->CarContext->PathFollower->GetTotalDistanceTravelled() - _releaseDistance)));
        return;
    }
    const float linear = car->LinearDpn->Value();
    // The entry is over: plan the main swing from here. The second argument keeps it from starting
    // another entry.
    if (_driftEntryAnim && _driftProperties.IsDeltaThresholdReached(linear)) SetDriftAngles(true, false);
    SetAngle(_driftProperties.GetEuler(linear));
}

void DriftManager::SetAngle(float angle) {
    const float folded = EulerAngleClamp(angle);
    car->DriftAngle->SetValue(folded);
    Place().SetLocalRotation(glm::angleAxis(glm::radians(folded), glm::vec3(0, 1, 0)));
}

}  // namespace Mechanic::Drift
