#pragma once
#include <optional>

#include "hall/walking/MovementController.h"
#include "platform/events/Event.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class NavigationAgent;
namespace InventorySystem {
class CharacterFigure;
}

/// Walks the figure below its object over the ground, step by step or to a place. What asks for that are the
/// classes that derive from it.
class BaseCharacterController : public Component {
public:
    Event<> OnMovementComplete;  // he is where he was sent

    /// One frame's step, to x and z of the world; ends a walk to a place.
    void MoveAnalog(glm::vec2 input);
    void MoveToPosition(glm::vec3 destination);
    void StopMovement();
    void RaiseMovementComplete() { OnMovementComplete(); }

protected:
    void OnCreated() override;
    void OnDestroyed() override { _movementCts.Cancel(); }
    /// Faces the place first, where he would else turn on his way.
    void Walk(glm::vec3 destination, bool facesItFirst);
    bool IsNavMoving() const { return _isNavMoving; }
    /// From 0, standing, to 1, running.
    void Animate(float speed) const;

private:
    Task<> WalkTo(glm::vec3 destination, CancelToken token);

    PlayerModel _model;
    Ref<NavigationAgent> _agent;
    std::optional<MovementController> _moveCtrl;
    Ref<InventorySystem::CharacterFigure> _figure;
    bool _isNavMoving = false;
    CancelSource _movementCts;
};
