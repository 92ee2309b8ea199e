/*
 * Moves the stand between two local poses: one is copied from the target object at the time of the
 * call, the other comes from stored values, with its rotation in degrees.
 */
#include "garage/world/GarageCarPoint.h"

#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/motion/MethodCall.h"

REGISTER(GarageCarPoint)
CALLABLE(GarageCarPoint, SetDeliverPosition)
CALLABLE(GarageCarPoint, SetDefaultPosition)

void GarageCarPoint::SetDeliverPosition() {
    Place().SetLocalPosition(TargetDeliverPoint->transform.LocalPosition());
    Place().SetLocalRotation(TargetDeliverPoint->transform.LocalRotation());
}

void GarageCarPoint::SetDefaultPosition() {
    Place().SetLocalPosition(DefaultPosition);
    Place().SetLocalRotation(RotationFrom(DefaultRotation));
}
