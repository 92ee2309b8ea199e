#pragma once
#include "core/interfaces/IGameSettingsProvider.h"
#include "platform/assets/Asset.h"

namespace Scriptables {

/// What the player has seen once. Each is saved when it is set.
class GameLoopSettingsSO : public Asset {
public:
    /// Also true for those who skip the tutorial.
    bool IsLaunchedBefore() const;
    void SetIsLaunchedBefore(bool launched);
    bool GarageOpenedBefore() const;
    void SetGarageOpenedBefore(bool opened);
    bool ArcadeGarageOpenedBefore() const;
    void SetArcadeGarageOpenedBefore(bool opened);

private:
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};

}  // namespace Scriptables
