#include "garage/world/GarageCarPoint.h"

#include "platform/data/Registry.h"
#include "platform/math/Angles.h"

REGISTER(GarageCarPoint)

void GarageCarPoint::SetDeliverPosition() {
    Place().SetLocalPosition(TargetDeliverPoint->transform.LocalPosition());
    Place().SetLocalRotation(TargetDeliverPoint->transform.LocalRotation());
}

void GarageCarPoint::SetDefaultPosition() {
    Place().SetLocalPosition(DefaultPosition);
    Place().SetLocalRotation(RotationFrom(DefaultRotation));
}
