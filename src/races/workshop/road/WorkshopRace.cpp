#include "core/data/tables/rows/LevelSettings.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/GameFlow.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "driving/ICarContext.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "races/rival/car/CarController.h"
#include "races/rival/car/CarCustomizationController.h"
#include "races/rival/car/CarInputs.h"
#include "races/rival/scene/SceneLoader.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/garage/CarBodyUpgradeHandler.h"
#include "races/workshop/road/LevelManager.h"
#include "races/workshop/road/TrafficCreator.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts {

/// What the engines of the workshop's cars have in common.
class WorkshopEngine final : public Scriptables::WorkshopAsset<WorkshopEngine> {
public:
    static constexpr auto path = "races/workshop/Engine";
    ::LevelSettings settings;
    FIELDS(settings)
};
REGISTER(WorkshopEngine)

/// Brings a rival's car to the race of the workshop, and the player's own; that again when he comes back from
/// the garage. After a won race he comes back to the next one. The world builder, which does so for other
/// races, knows nothing of this one.
class WorkshopRace final : public Component {
public:
    std::vector<Ref<SceneObject>> racers;
    FIELDS(racers)

private:
    void OnCreated() override {
        levelSettings->SetLevelSettings(&WorkshopEngine::Instance().settings);
        for (const auto& racer : racers) _starts.push_back(racer->transform.Position());
    }
    void OnEnabled() override {
        Listen(RaceHub::OpenGarage, [this] { _isAway = true; });
        Listen(RaceHub::OpenUpgradeArea, [this] { _isAway = true; });
        Listen(RaceHub::OnChangeScreen, [this](UIScreenType screen) {
            _screen = screen;
            if (_isAway && screen == UIScreenType::TUTORIAL) ComeBack().Forget();
        });
        Listen(RaceHub::RaceStarted, [] { RaceHub::StopCarMovement = false; });
    }
    void OnStarted() override {
        ::Managers::EventManager::GameStarted = true;
        raceMode->SetValue(RaceMode::Rivalry);
        auto* pool = Traffic::OpponentCarPool::Instance();
        if (const AssetRef<Template> car = pool ? pool->GetOpponentCar() : AssetRef<Template>())
            rival->Car = &Copy(car->Root(), &Object());
        BringCar();
        RaceHub::RacePreStarted();
    }

    Task<> ComeBack() {
        co_await EndOfFrame();
        if (!_isAway || _screen != UIScreenType::TUTORIAL)
            co_return;  // he only goes from one hall to the other
        _isAway = false;
        if (const auto* level = LevelManager::Instance(); level && level->LevelCompleted) {
            UI::SceneLoader::LoadRace();
        } else {
            BringCar();
        }
    }

    /// All roll to the start and wait there.
    void BringCar() {
        constexpr float kmhPerAcceleration = 12;      // in a second
        constexpr float quicknessPerHandling = 0.2f;  // with which it follows the finger
        auto* car = Scriptables::CarDataSO::Instance().GetCurrentEquipedCar();
        if (!car) return;
        ::LevelSettings& engine = WorkshopEngine::Instance().settings;
        engine.TopSpeedBase = static_cast<float>(car->GetCurrentTopSpeed());
        engine.AccelerationBase = car->GetCurrentAcceleration() * kmhPerAcceleration;

        Ref(World::Find<Car::Input::PlayerCarInput>())->Need<Car::CarController>().horizontalLerpSpeed =
            quicknessPerHandling * static_cast<float>(car->GetCurrentHandling());

        World::DestroyNow(player->Car);  // the race must not find its wheels
        player->Car = &Copy(car->CarModel->Root(), &Object());
        player->Car->Need<Car::CarCustomizationController>().ApplyAllCustomization();
        player->Car->Need<Car::CarBodyUpgradeHandler>().UpdateCarBodyVisualsWithoutAnimation(true);
        for (size_t i = 0; i < racers.size(); i++) racers[i]->transform.JumpTo(_starts[i]);
        RaceHub::SetPlayerCarModel();
        RaceHub::StopCarMovement = true;
    }

    Inject<Mechanic::Car::ICarContext> player{this, "Player"}, rival{this, "Rival"};
    Inject<::Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<GenericParameter<::RaceMode>> raceMode{this, "RaceMode"};

    std::vector<glm::vec3> _starts;
    UIScreenType _screen{};
    bool _isAway = false;  // in the garage, or where cars are upgraded
};
REGISTER(WorkshopRace)

}  // namespace RaceMechanics::Scripts
