#pragma once
#include <vector>

#include "platform/drawing/MaterialAsset.h"
#include "platform/drawing/ModelView.h"
#include "platform/objects/Component.h"
#include "platform/physics/Collider.h"
#include "races/rival/collisions/Touchable.h"

class Rigidbody;
namespace Interfaces {
class ILevelSettingsProvider;
}

namespace RaceMechanics::Scripts::Traffic {

/// Keeps its lane at the level's idle speed. Who hits it sends it away for a moment.
class TrafficCar : public Component, public Car::Interfaces::ICrashable, public TriggerHandler {
public:
    float yPos = -0.2f;  // metres: its height, less 0.2
    Ref<SceneObject> model;
    std::vector<Ref<ModelView>> crashRenderers;  // spare: what could show a crash,
    AssetRef<MaterialAsset> crashMaterial;       // spare: and how
    FIELDS(yPos, model, crashRenderers, crashMaterial)

    float InitialSpacing = 0;  ///< Metres that it is ahead of the convoy's reference car.
    int LaneIndex = 0;

    /// It stands until `MoveCar`.
    void Initialize();
    void MoveCar();
    void StopCar();
    void Crash() override;
    void Activate();  // spare
    bool IsCrashed() const { return _isDead; }
    float GetYPos() const { return yPos + 0.2f; }

private:
    void OnPhysicsStep() override;
    void OnFrame() override;
    void OnTriggerEnter(Collider& other) override;
    void Respawn();
    float Speed() const;

    Inject<::Interfaces::ILevelSettingsProvider> levelSettings{this};
    Ref<Rigidbody> _rb;
    float _forwardSpeed = 0;  // metres a second
    float _laneX = 0;
    float _behind = 0;  // seconds that its model is behind its body
    bool _isDead = false, _move = false;
};

}  // namespace RaceMechanics::Scripts::Traffic
