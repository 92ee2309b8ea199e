#pragma once
#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"

class GameBuilder;
namespace Interfaces {
class IGameSettingsProvider;
}

namespace Managers::Builder {

/// Hands the game's wishes for another world to the one who builds it.
class Builder : public Component {
public:
    void BuildForIdle();

private:
    void OnEnabled() override;
    void FetchAndBuild();
    void FetchAndBuildFromArcade();
    void StartIdleForNewCar();
    void BuildForWeekendEvent();
    void ExitWeekendEvent();
    void BuildRace();
    void BuildDungeon();
    void ExitDungeon();
    void CompleteDungeonLevel();
    void FreshBuildForF1();
    /// Tells analytics where the player is now.
    void NotePlace(const char* place);

    Inject<GameBuilder> gameBuilder{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GenericParameter<std::string>> gamePlace{this, "gamePlace"};
    Inject<GenericParameter<int>> currentDungeonLevelID{this, "CurrentDungeonLevelID"};
    Inject<GenericParameter<int>> restoLastLvl{this, "restoLastLvl"};
};

}  // namespace Managers::Builder
