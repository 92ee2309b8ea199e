#pragma once
#include "core/vocabulary/Driving.h"
#include "driving/Forward.h"
#include "platform/objects/Component.h"

namespace Mechanic::Car {

/// How a car drives: what its parts tell each other. It sits on the car, and its values are the shared
/// parameters of the same names ("Speed", for the rival's car "RivalSpeed"), which others may follow too.
/// They outlive the car.
class ICarParameterProvider : public Component {
public:
    Inject<ICarContext> CarContext;
    Inject<Traffic::ICarTrafficView> CarTrafficView;
    Inject<GenericParameter<bool>> ThrottleInput;  // held
    Inject<GenericParameter<float>> Speed;         // km/h
    Inject<GenericParameter<float>> TargetSpeed;   // km/h that it can reach now
    Inject<GenericParameter<float>> DriftAngle;    // of the body against the road, degrees
    // The way to the target, from 0 to 1: in metres along the road, and eased, as it moves to the side.
    Inject<GenericParameter<float>> EaseDpn;
    Inject<GenericParameter<float>> LinearDpn;
    Inject<GenericParameter<float>> DeltaPosition;  // metres to the target when that was set
    Inject<GenericParameter<bool>> IsShifting;
    Inject<GenericParameter<int>> Gear;
    Inject<GenericParameter<::DriftDirection>> DriftDirection;
    Inject<GenericParameter<int>> DriftDirectionMagnitude;  // how many lanes the move crosses
    Inject<GenericParameter<LaneType>> CurrentLane;
    Inject<GenericParameter<LaneType>> ProgressLane;  // the lane it moves to
    ::DriftHorizontalPosition DriftHorizontalPosition{};
    Inject<GenericParameter<float>> Rpm;
    Inject<GenericParameter<float>> RpmNorm;       // from 0 to 1
    Inject<GenericParameter<float>> RpmLerpSpeed;  // how fast a display follows
    float Power = 1;                               // multiplies acceleration and reachable speed

    virtual bool IsPlayer() const { return false; }

protected:
    explicit ICarParameterProvider(bool player);
};

/// A part of the car that wants to know how it drives.
class ICarParameterReceiver {
public:
    virtual ~ICarParameterReceiver() = default;
    virtual void InjectParameters(ICarParameterProvider& car) = 0;
};

}  // namespace Mechanic::Car
