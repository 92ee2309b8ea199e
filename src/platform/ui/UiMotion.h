#pragma once
#include "platform/objects/Ref.h"

/// Something of the user interface that moves by itself for a while: a fade, a list that rolls out. The time
/// scale does not touch it.
class UiMotion {
public:
    /// Answers false when it has come to rest.
    virtual bool Step(float seconds) = 0;

    static void Start(Ref<UiMotion> motion);
    /// All of them, once a frame.
    static void StepAll();

protected:
    ~UiMotion() = default;
};
