#pragma once
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "core/util/Singleton.h"
#include "platform/tasks/Task.h"

struct RaceRivalData;
inline namespace Enums {
enum class RaceMode;
}
namespace Race {
class RaceResults;
}
namespace Race::RivalFunnel::Interface {
class IRivalFunnelDataProvider;
}

namespace RaceMechanics::Scripts {

namespace Car {
class CarController;
}

/// Runs a race against a rival: who leads, who wins, and what that changes.
class RaceManager : public Extensions::Singleton<RaceManager> {
public:
    /// The racers, the leader first.
    std::vector<Car::CarController*> GetRacerCars() const;
    /// From 1; 0 for a car that isn't in the race.
    int GetRank(const Car::CarController& car) const;
    int GetTotalRank() const { return static_cast<int>(_levelCars.size()); }  // spare
    /// From the start to the finish, in metres.
    float GetTrackLength() const { return _trackLength; }
    /// Of the player, when he came to the finish.
    int PlayerRank = 0;
    static constexpr int CityID = 1;  // spare: all races are in one city

    /// Without a countdown.
    void StartRace();
    bool RaceStarted = false;  ///< By `StartRace`.
    /// Measures the track, notes who the rival is, and ends the boosts that the player has on the road.
    void RivalRaceModeActive();

    /// Only the first one counts.
    void CarReachedFinishline(Car::CarController& car);

private:
    void OnEnabled() override;
    void OnFrame() override;
    void CreatePlayer();
    /// `playerRank` is 0 when the rival came first.
    Task<> Decide(int playerRank);
    void GameWin();
    void GameFail();
    void EndRace();

    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<GenericParameter<::RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<bool>> playerEnteredRaceOnce{this, "PlayerEnteredRaceOnce"};
    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Race::RaceResults> raceResults{this};

    std::vector<Ref<Car::CarController>> _levelCars;
    bool _isDecided = false;
    float _trackLength = 0;
    Ref<const RaceRivalData> _rivalData;
};

}  // namespace RaceMechanics::Scripts
