#pragma once
#include "driving/Forward.h"
#include "program/Program.h"

/// The real game with one car, driven by one finger. A steady one holds until the stamina is used up, and
/// presses again when the gauge is nearly empty; a restless one waits for neither. While it is away, the
/// autopilot drives. Cars beyond the main ones are the customers'.
class Drive {
public:
    enum class Finger { Steady, Restless, Away };

    explicit Drive(int car, Finger finger = Finger::Steady, int framesPerSecond = 60);
    ~Drive();
    Drive(const Drive&) = delete;
    Drive& operator=(const Drive&) = delete;

    /// Builds the road anew for a race against a rival.
    void StartRace();
    void Frame();

    bool IsHeld() const;
    float Speed() const;
    double Distance() const;
    float Side() const;  // metres to the right of the middle of the road

    const double frame;  // seconds
    Random random{1};
    int overtakes = 0;
    // What must not happen.
    int contacts = 0;  // with other cars
    float deepestContact = 0;
    float largestDrop = 0;  // of the speed in one frame while the throttle is held

private:
    void MoveFinger();
    void Touch(bool begins);
    void FindContacts();
    void OnOvertake(Mechanic::Traffic::TrafficSlot*) { overtakes++; }

    Program game;
    const Finger finger;
    float nextChange = 0.15f;  // the stamina at which the finger presses or lets go
    bool down = false;
    bool pressed = false;  // the throttle has been held since the finger came down
    bool touches = false;
};
