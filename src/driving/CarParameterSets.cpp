/*
 * Ties the driving values of a car to shared parameters by name, with one flag that picks the
 * player's or the rival's name for each. Code that holds an ICarParameterProvider can then read
 * Speed without asking whose car it is. The names don't all differ by a mere prefix: DeltaPosition
 * is "RivalTargetDistance" for the rival, and DriftAngle is "PlayerCurrentDriftAngle" for the
 * player.
 */
#include "driving/CarParameterSets.h"

#include "core/parameters/GenericParameter.h"
#include "driving/ICarContext.h"
#include "driving/traffic/ICarTrafficView.h"
#include "platform/data/Registry.h"

namespace Mechanic::Car {

// Only the two sets are registered; their base has a protected constructor and can't be created
// without a choice of car.
REGISTER(PlayerCarParameterSet)
REGISTER(RivalCarParameterSet)

ICarParameterProvider::ICarParameterProvider(bool player)
    : CarContext(this, player ? "Player" : "Rival"),
      CarTrafficView(this, player ? "Player" : "Rival"),
      ThrottleInput(this, player ? "CarThrottleInput" : "RivalThrottleInput"),
      Speed(this, player ? "Speed" : "RivalSpeed"),
      TargetSpeed(this, player ? "TargetSpeed" : "RivalTargetSpeed"),
      DriftAngle(this, player ? "PlayerCurrentDriftAngle" : "RivalDriftAngle"),
      EaseDpn(this, player ? "EaseDpn" : "RivalEaseDpn"),
      LinearDpn(this, player ? "LinearDpn" : "RivalLinearDpn"),
      DeltaPosition(this, player ? "DeltaPosition" : "RivalTargetDistance"),
      IsShifting(this, player ? "Shifting" : "RivalShifting"),
      Gear(this, player ? "Gear" : "RivalGear"),
      DriftDirection(this, player ? "DriftDirection" : "RivalDriftDirection"),
      DriftDirectionMagnitude(this, player ? "DriftDirectionMagnitude" : "RivalDriftDirectionMagnitude"),
      CurrentLane(this, player ? "PlayerCurrentLane" : "RivalCurrentLane"),
      ProgressLane(this, player ? "PlayerProgressLane" : "RivalProgressLane"),
      Rpm(this, player ? "Rpm" : "RivalRpm"),
      RpmNorm(this, player ? "RpmNormalization" : "RivalRpmNormalization"),
      RpmLerpSpeed(this, player ? "RpmLerpSpeed" : "RivalRpmLerpSpeed") {}

}  // namespace Mechanic::Car
