#include "driving/formula/F1CarActivityController.h"

#include "assets/ProjectBuilder.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Offers.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Offers.h"
#include "driving/ICarContext.h"
#include "driving/ICarParameterProvider.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace F1 {

REGISTER(F1WheelsParent)
REGISTER(F1CarActivityController)

void F1CarActivityController::OnEnabled() {
    Listen(Hub::RewardedEffectActivated, &F1CarActivityController::OnEffectActivated);
    Listen(Hub::RewardedOfferCounterExpired, &F1CarActivityController::OnEffectExpired);
    Listen(Hub::EnableF1Car, &F1CarActivityController::Enable);
    Listen(Hub::DisableF1Car, &F1CarActivityController::F1CarDeactivated);
    Listen(Hub::StartGame, &F1CarActivityController::OnStartGame);
}

void F1CarActivityController::OnEffectActivated(OfferType offer) {
    if (offer == OfferType::F1) Enable();
}

void F1CarActivityController::OnEffectExpired(OfferType offer) {
    if (offer == OfferType::F1) F1CarDeactivated();
}

/// Another car may have been built meanwhile.
void F1CarActivityController::OnStartGame() {
    if (IsWanted()) Enable();
}

void F1CarActivityController::Enable() {
    _loading.Renew();
    Show(_loading.Token()).Forget();
}

/// A race may have begun while the car was loading.
bool F1CarActivityController::IsWanted() const { return Hub::FormulaActive && !raceActive->Value(); }

Task<> F1CarActivityController::Show(CancelToken token) {
    if (!f1Car) co_await Load(token);
    if (!IsWanted()) co_return;
    Hub::ChangeFormulaSoundStatus(true);
    const bool isAlone = f1Car && f1Car->IsActiveSelf() && !carContext->Car->IsActiveSelf();
    if (f1Car && !isAlone) Swap(true);
}

Task<> F1CarActivityController::Load(CancelToken token) {
    co_await Until([this] { return carContext->CarHolder && carContext->Car; }, token);
    const auto asset = co_await ProjectBuilder::GetGameAssetAsync("F1-F1", "F1", token);
    f1Car = static_cast<SceneObject*>(asset);
    if (!f1Car) co_return;
    SceneObject* holder = carContext->CarHolder;
    f1Car->SetParent(holder);
    f1Car->transform.SetLocalPosition({0, 0, gameSettings->GetCarPivotPos()});
    f1Car->transform.SetLocalRotation({1, 0, 0, 0});
    f1Car->transform.SetLocalScale(1);
    if (const auto* wheels = f1Car->GetComponentInChildren<F1WheelsParent>()) f1Wheels = &wheels->Object();
    if (auto* car = Object().GetComponentInParent<Mechanic::Car::ICarParameterProvider>()) {
        for (auto* part : Object().GetComponentsInChildren<Mechanic::Car::ICarParameterReceiver>(true))
            part->InjectParameters(*car);
    }
    if (f1Wheels) f1Wheels->SetParent(holder);
    for (const Ref<SceneObject>& part : {f1Car, f1Wheels})
        if (part) part->SetActive(false);
}

void F1CarActivityController::F1CarDeactivated() {
    _loading.Cancel();
    if (f1Car && f1Car->IsActiveSelf()) Swap(false);
}

void F1CarActivityController::KillTweens() {
    for (const Tween* tween : {&_playerCarScaleTween, &_f1CarScaleTween, &_f1WheelScaleTween}) tween->Kill();
}

void F1CarActivityController::Swap(bool toFormula) {
    KillTweens();
    const auto scale = [](SceneObject* car, bool appears) -> Tween {
        if (!car) return {};
        car->SetActive(true);
        car->transform.SetLocalScale(appears ? 0 : 1);
        const Tween tween = Tween::Scale(car, appears ? 1 : 0, 0.3f).Ease(Ease::InBack);
        return appears ? tween : tween.OnComplete(car, [car] { car->SetActive(false); });
    };
    _playerCarScaleTween = scale(carContext->Car, !toFormula);
    _f1CarScaleTween = scale(f1Car, toFormula);
    _f1WheelScaleTween = scale(f1Wheels, toFormula);
}

}  // namespace F1
