#pragma once

namespace RaceMechanics::Scripts::Car {

class CarCollisionBase;

namespace Interfaces {

/// What a race car can crash into.
class ICrashable {
public:
    virtual void Crash() = 0;

protected:
    ~ICrashable() = default;
};

/// What happens to a race car that drives through it.
class IInteractable {
public:
    virtual void Interact(CarCollisionBase& collision) = 0;

protected:
    ~IInteractable() = default;
};

}  // namespace Interfaces
}  // namespace RaceMechanics::Scripts::Car
