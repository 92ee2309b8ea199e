#pragma once
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class RoadBuilder;
class TrafficBuilder;
enum class EventTypes;
inline namespace Enums {
enum class SceneType;
}
namespace Events::Interface {
class ICurrentEventProvider;
}
namespace Interfaces {
class IGameSettingsProvider;
class ILevelRewardsProvider;
class ILevelSettingsProvider;
}  // namespace Interfaces
namespace Race {
namespace RaceFunnel::Interface {
class IRaceFunnelDataProvider;
}
namespace RivalFunnel::Interface {
class IRivalFunnelDataProvider;
}
}  // namespace Race
namespace Scriptables {
class GameLoopSettingsSO;
class LevelSettingsSO;
}  // namespace Scriptables

/// Builds the world that the player drives in, anew for every change of the game's mode. A build is a task of
/// its own: it covers the game with the transition screen, changes scenes, builds car, road and traffic, and
/// lets the game start. What stops it is logged.
class GameBuilder : public Component {
public:
    Ref<RoadBuilder> roadBuilder;
    Ref<TrafficBuilder> trafficBuilder;
    FIELDS(roadBuilder, trafficBuilder)

    /// The first one of the program.
    void BuildForIdle();
    /// With a new car, or back from an event, the dungeon or the race scene.
    void StartIdleForNewCar(bool exitEvent);
    void DungeonStarted();
    void DungeonCompleted();
    /// After a talk with a customer.
    void FetchAndBuild();
    /// After a race on the main road.
    void FetchAndBuildFromArcade();
    void BuildForWeekendEvent();
    void ExitWeekendEvent();
    /// A race on the main road. Against a rival, too, though the settings send those to the next.
    void BuildForRace();
    /// A race against a rival, which has a scene and a road of its own. One against the clock can be built
    /// there, too, but never ends: it has neither a clock nor a finish line there. The settings send those to
    /// the main road.
    void BuildForRaceMechanics();

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDestroyed() override;
    void RestartGame();
    void CloseFinishLine();
    void AdditiveSceneChanged(SceneType sceneType);

    // The builds.

    Task<> IdleBuild();
    Task<> RestartBuild();
    struct NewCar {
        bool exitEvent = false;
        bool dungeonStarted = false;
        bool dungeonCompleted = false;
    };
    Task<> NewCarBuild(NewCar reason);
    Task<> FetchBuild();
    Task<> ArcadeBuild();
    Task<> WeekendBuild();
    Task<> RaceBuild();
    Task<> RaceMechanicsBuild();
    /// A build that fails ends on the road, not under the transition screen.
    Task<> Run(const char* name, Task<> build);
    /// Logs what stops a build. Answers false when it has failed.
    Task<bool> Try(const char* name, Task<> build);

    // What they share.

    void BeginIdling();
    void Cover();
    void StartIdle();
    /// With the parameters of the level, and its numbers for an event or for none.
    void LoadLevel(EventTypes event);
    Task<> CarRoadTrafficFreshBuild(bool isRace = false);
    Task<> BuildAndLeaveGarage();
    void LeaveGarage();
    void GiveLevelReward();
    void ShowLadderAfterWin();
    void TellRaceStart();
    void TellRivalRaceStart(const char* event);
    /// Into a parameter for analytics.
    void NotePlace(GenericParameter<std::string>& place) const;

    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Interfaces::ILevelRewardsProvider> levelRewards{this};
    Inject<Race::RaceFunnel::Interface::IRaceFunnelDataProvider> raceFunnel{this};
    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Scriptables::GameLoopSettingsSO> gameLoopSettings{this};
    Inject<Scriptables::LevelSettingsSO> levelSettingsSo{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<GenericParameter<int>> currentEventCarId{this, "CurrentEventCarId"};
    Inject<GenericParameter<int>> lastSelectedActiveCarID{this, "LastSelectedActiveCarID"};
    Inject<GenericParameter<int>> carID{this, "carID"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<GenericParameter<float>> staminaValue{this, "StaminaValue"};
    Inject<GenericParameter<std::string>> gamePlace{this, "gamePlace"};
    Inject<GenericParameter<bool>> rivalRaceCompleteAnimation{this, "RivalRaceCompleteAnimation"};
    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<int>> raceCarPower{this, "raceCarPower"};
    Inject<GenericParameter<std::string>> timeRacePlace{this, "timeRacePlace"};
    Inject<GenericParameter<std::string>> rivRacePlace{this, "rivRacePlace"};
    Inject<GenericParameter<int>> rivRaceId{this, "rivRaceId"};
    Inject<GenericParameter<bool>> collectionBookRaceActive{this, "CollectionBookRaceActive"};
    int _running = 0;              // builds
    bool _restartProcess = false;  // a restart or a build with a new car runs; others of the kind are dropped
};
