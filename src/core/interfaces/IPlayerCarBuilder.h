#pragma once
#include "platform/tasks/Task.h"

class SceneObject;

namespace Interfaces {

/// Owns the models of the player's and the rival's car. The car in the garage and the one on the road are the
/// same: who builds it anew ends the one before.
class IPlayerCarBuilder {
public:
    virtual ~IPlayerCarBuilder() = default;

    /// That of the current level, dressed as the player has it. The task ends as cancelled when a newer build
    /// overtakes it.
    virtual Task<SceneObject*> BuildCarAsObject(CancelToken token = {}) = 0;
    /// That of the next rival.
    virtual Task<SceneObject*> BuildRivalCarAsObject(CancelToken token = {}) = 0;
    virtual void DestroyPreviousCar() = 0;
    virtual void DestroyRivalCar() = 0;
};

}  // namespace Interfaces
