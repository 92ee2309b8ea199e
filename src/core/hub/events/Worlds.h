#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

struct LevelData;

/// Screens and races ask for another world; the world builders make it.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> LevelIncreased;
inline Event<> PreviousCarDestroying;  // spare
inline Event<> RestartIdleWithSameCar;
inline Event<> RestartGame;
inline Event<> StartIdleWithNewCar;
inline Event<> RemoveCars;  // spare
inline Event<> FetchAndBuild;
inline Event<> BuildRace;
inline Event<> FetchAndBuildFromArcade;
inline Event<> BuildForIdle;
inline Event<> NewLevelStarted;  // spare
inline Event<> CloseFinishLine;
inline Event<> EnvironmentInitialized;
inline Event<> WeatherChanged;  // on the same road
inline Event<> LoadParameterAssets;

inline const LevelData* CurrentLevelData = nullptr;  // spare

PER_GAME_END

}  // namespace Managers::EventManager
