#pragma once
#include "driving/Forward.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

enum class OfferType;
namespace Interfaces {
class IGameSettingsProvider;
}

namespace F1 {

/// Stands on the wheels inside the formula car, which hang on the road while the body moves.
class F1WheelsParent final : public Component {};

/// Puts the formula car in place of the player's for as long as that boost lasts.
class F1CarActivityController final : public Component {
private:
    void OnEnabled() override;
    void OnDestroyed() override { KillTweens(); }

    void OnEffectActivated(OfferType offer);
    void OnEffectExpired(OfferType offer);
    void OnStartGame();
    void Enable();
    Task<> Show(CancelToken token);
    Task<> Load(CancelToken token);
    void F1CarDeactivated();
    void Swap(bool toFormula);
    void KillTweens();
    bool IsWanted() const;

    Inject<Mechanic::Car::ICarContext> carContext{this, "Player"};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Ref<SceneObject> f1Car;
    Ref<SceneObject> f1Wheels;
    CancelSource _loading;
    Tween _playerCarScaleTween, _f1CarScaleTween, _f1WheelScaleTween;
};

}  // namespace F1
