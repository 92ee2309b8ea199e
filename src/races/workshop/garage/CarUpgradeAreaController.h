#pragma once
#include <functional>
#include <vector>

#include "core/util/Singleton.h"
#include "platform/motion/Ease.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Task.h"

class Animator;
class AudioSource;

namespace RaceMechanics::Scripts {

namespace Extensions {
enum class CarBodyPart;
}
namespace Scriptables {
struct CarData;
}

namespace Garage {

/// The hall where cars are upgraded: one stands on a lift, or two that are offered drive in.
class CarUpgradeAreaController : public Extensions::Singleton<CarUpgradeAreaController> {
public:
    /// How the stand turns to show a part.
    struct StandRotation {
        Extensions::CarBodyPart BodyPart{};
        float Rotation = 0;  // degrees
        FIELDS(BodyPart, Rotation)
    };
    Ref<SceneObject> upgradeAreaObjects;  // what is there only while the hall is open
    Ref<SceneObject> camera;
    std::vector<Ref<SceneObject>> vfxHolders;  // confetti, one for each offered car
    Ref<SceneObject> carPoint;
    float partEquipTime = 0.4f;
    Ease partEquipEase = Ease::InQuad;
    bool standActive = true;          // without a lift the car stands on the ground
    Ref<SceneObject> noStand, stand;  // what turns
    Ref<SceneObject> standObject, groundObject;
    std::vector<Ref<Animator>> standAnimators;  // play "LiftUp"
    float standRotateTime = 0.75f;
    Ease standRotateEase = Ease::InOutQuad;
    std::vector<StandRotation> standRotations;
    std::vector<Ref<SceneObject>> offerCarPoints;
    Ref<AudioSource> sound;  // an engine
    FIELDS(upgradeAreaObjects, camera, vfxHolders, carPoint, partEquipTime, partEquipEase, standActive,
           noStand, stand, standObject, groundObject, standAnimators, standRotateTime, standRotateEase,
           standRotations, offerCarPoints, sound)

    void SetStandRotation(Extensions::CarBodyPart bodyPart);
    bool IsStandGonnaTurn(Extensions::CarBodyPart bodyPart) const {
        return AngleOf(bodyPart) != _lastRotation;
    }
    void SetStandState(bool state) const;

    /// After one of the offered cars was bought: it drives to the middle, the other one away.
    void CarUnlockRoutine(const std::string& saveName);

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;

    void OpenArea();
    void CloseArea();
    /// Or else the plain ground.
    void ShowStand(bool show) const;
    /// Shows the car that upgrades work on, or the offer that still waits.
    void CreateCar();
    void DriveIn(const Scriptables::CarData& car);
    void UpgradeAnimation(const std::function<void()>& action);
    Task<> RunNewCarAnimation(std::function<void()> action);

    void ShowOffer();
    Task<> OfferDrivesIn(size_t index, CancelToken token);
    Task<> DriveToMiddle(size_t index, CancelToken token);
    Task<> DriveAway(size_t index, CancelToken token);

    float AngleOf(Extensions::CarBodyPart bodyPart) const;
    void SetCarSound();

    std::vector<Scriptables::CarData*> _offeredCars;
    std::vector<Ref<SceneObject>> _createdOfferModels;
    Ref<SceneObject> _currentCar, _currentCarWheels;
    float _lastRotation = 0;
    Tween _engine;
    CancelSource _offer;  // the drives of its cars
};

}  // namespace Garage
}  // namespace RaceMechanics::Scripts
