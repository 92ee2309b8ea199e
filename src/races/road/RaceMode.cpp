#include <DeveloperBuild.h>

#include "core/data/tables/rows/Races.h"
#include "core/hub/DebugAction.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "races/result/RaceResults.h"

namespace Hub = Managers::EventManager;
using Mechanic::Path::PathFollower;

namespace Race::RaceFunnel {

/// Measures a race on the main road, and ends it at the finish line. A race for money that has none is ended
/// by its clock alone. Against a rival the first one there wins.
class RaceMode final : public Component {
private:
    void OnEnabled() override {
        Listen(Hub::RaceStarted, &RaceMode::RaceModeActive);
        Listen(Hub::RaceLaunched, &RaceMode::RaceLaunched);
        Listen(Hub::MoneyRaceCompleted, [this] { _initialized = false; });  // paid, by the line or the clock
        if (!DEVELOPER_BUILD) return;
        Listen(DebugAction("Race Win", "RACE", Key('g'), HotkeyModifier::Shift), [this] {
            if (_initialized && HasLine()) GameWin();
        });
        Listen(DebugAction("Race Fail", "RACE", Key('f'), HotkeyModifier::Shift), [this] {
            if (_initialized) GameFail();
        });
    }
    void OnDisabled() override { _initialized = false; }

    void RaceModeActive(float raceDistance) {
        _initialized = false;
        _funnelData = IsRivalry() ? nullptr : raceFunnel->GetAvailableFunnelData();
        _rivalData = IsRivalry() ? rivalFunnel->GetAvailableFunnelData() : nullptr;
        _raceDistance = raceDistance;
        raceProgress->SetValue(0);
        Hub::RewardedOfferCounterExpired(OfferType::PerformanceBoost);
        Hub::RewardedOfferCounterExpired(OfferType::DoubleStamina);
        Hub::RewardedEffectStatusChanged();
        Hub::CalculateReachableSpeed();
    }

    bool IsRivalry() const { return raceMode->Value() == ::RaceMode::Rivalry; }
    bool HasLine() const { return _funnelData || IsRivalry(); }

    void RaceLaunched() {
        _start = player->PathFollower->GetTotalDistanceTravelled();
        rivalRaceProgress->SetValue(0);  // only now: it wakes his pilot
        _initialized = Hub::RaceLaunch = true;
    }
    /// From 0 to 1, both from where the player began.
    float Progress(const Mechanic::Car::ICarContext& car) const {
        return static_cast<float>((car.PathFollower->GetTotalDistanceTravelled() - _start) / _raceDistance);
    }

    void OnFrame() override {
        _initialized = _initialized && raceActive->Value();  // the clock or the player may have ended it
        // Without a finish line there is no way to it: the music would tell of a last stretch.
        if (!_initialized || !HasLine()) return;
        raceProgress->SetValue(Progress(*player));
        if (IsRivalry() && rival->PathFollower) rivalRaceProgress->SetValue(Progress(*rival));
        if (raceProgress->Value() >= 1) return GameWin();
        if (rivalRaceProgress->Value() >= 1) GameFail();
    }

    void GameWin() {
        if (!IsRivalry()) return CrossTheLine().Forget();
        StopRace();
        raceResults->WinAgainstRival(_rivalData);
    }
    void GameFail() {
        StopRace();
        Hub::ChangeScreen(ScreenType::RaceFailScreen);
    }

    void StopRace() {
        _initialized = Hub::RaceLaunch = false;
        raceActive->SetValue(false);
        Hub::StopAllCars();
    }
    /// The race is won at once. The player sees himself cross the line before the screen covers it.
    Task<> CrossTheLine() {
        StopRace();
        raceResults->PayMoneyRace(_funnelData);
        co_await Seconds(1.2);
        Hub::ChangeScreen(ScreenType::RaceWinScreen);
    }

    Inject<Interface::IRaceFunnelDataProvider> raceFunnel{this};
    Inject<RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Mechanic::Car::ICarContext> player{this, "Player"}, rival{this, "Rival"};
    Inject<GenericParameter<::RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<float>> raceProgress{this, "RaceProgress"};
    Inject<GenericParameter<float>> rivalRaceProgress{this, "RivalRaceProgress"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<RaceResults> raceResults{this};

    Ref<const RaceFunnelData> _funnelData;  // what its distance wins
    Ref<const RaceRivalData> _rivalData;    // or who drives against the player
    float _raceDistance = 0;                // metres
    double _start = 0;                      // from here on, with all laps
    bool _initialized = false;              // launched and not ended
};
REGISTER(RaceMode)

/// Puts the finish line on the road, as far ahead as the race is long.
class RaceFinishLine final : public Component {
private:
    // It is hidden between the races, and hears of them all the same.
    void OnCreated() override {
        Listen(Hub::RaceStarted, &RaceFinishLine::RaceMode);
        Listen(Hub::RaceLaunched, &RaceFinishLine::Initialize);
    }
    void RaceMode(float raceDistance) { _raceDistance = raceDistance; }
    void Initialize() const {
        auto* place = GetComponent<PathFollower>();
        if (!place) return;
        if (raceMode->Value() != ::RaceMode::Rivalry && !raceFunnel->GetAvailableFunnelData()) return;
        Object().SetActive(true);
        place->Initialize();
        place->SetAbsolutePosition(player->PathFollower->GetAbsolutePosition() + _raceDistance);
        place->SplineManualUpdate();
    }
    Inject<Interface::IRaceFunnelDataProvider> raceFunnel{this};
    Inject<Mechanic::Car::ICarContext> player{this, "Player"};
    Inject<GenericParameter<::RaceMode>> raceMode{this, "RaceMode"};
    float _raceDistance = 0;
};
REGISTER(RaceFinishLine)

}  // namespace Race::RaceFunnel
