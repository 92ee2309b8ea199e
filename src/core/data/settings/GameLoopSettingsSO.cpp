/*
 * Reads and writes three independent flags, each in a record of its own under its own key. No flag
 * is held in memory: getters load the record and setters save a new one. A getter and its setter
 * must therefore use the same key and the same record type.
 */
#include "core/data/settings/GameLoopSettingsSO.h"

#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"

using Managers::SaveSystem;

// The records as they are saved, each with its one flag.

struct SerializableFirstLaunchData {
    bool FirstLaunch = false;  // whether the game was launched before
    FIELDS(FirstLaunch)
    SAVED_AS("SerializableFirstLaunchData")
};
struct SerializableGarageOpenedBefore {
    // A fresh record says that the garage hasn't been opened yet.
    bool GarageOpenedBefore = false;
    FIELDS(GarageOpenedBefore)
    SAVED_AS("SerializableGarageOpenedBefore")
};
struct SerializableArcadeGarageOpenedBefore {
    bool ArcadeGarageOpenedBefore = false;
    FIELDS(ArcadeGarageOpenedBefore)
    SAVED_AS("SerializableArcadeGarageOpenedBefore")
};

namespace Scriptables {

REGISTER(GameLoopSettingsSO)

bool GameLoopSettingsSO::IsLaunchedBefore() const {
    // The skipped tutorial is asked about first, and then the save isn't read at all.
    return gameSettings->IsTutorialSkipped() ||
           SaveSystem::Load<SerializableFirstLaunchData>("FirstLaunch").FirstLaunch;
}
// Saving false has no visible effect while the tutorial is skipped, because IsLaunchedBefore still
// answers true.
void GameLoopSettingsSO::SetIsLaunchedBefore(bool launched) {
    SaveSystem::Save("FirstLaunch", SerializableFirstLaunchData{launched});
}

bool GameLoopSettingsSO::GarageOpenedBefore() const {
    return SaveSystem::Load<SerializableGarageOpenedBefore>("GarageOpenedBefore").GarageOpenedBefore;
}
void GameLoopSettingsSO::SetGarageOpenedBefore(bool opened) {
    SaveSystem::Save("GarageOpenedBefore", SerializableGarageOpenedBefore{opened});
}

bool GameLoopSettingsSO::ArcadeGarageOpenedBefore() const {
    return SaveSystem::Load<SerializableArcadeGarageOpenedBefore>("ArcadeGarageOpenedBefore")
        .ArcadeGarageOpenedBefore;
}
void GameLoopSettingsSO::SetArcadeGarageOpenedBefore(bool opened) {
    SaveSystem::Save("ArcadeGarageOpenedBefore", SerializableArcadeGarageOpenedBefore{opened});
}

}  // namespace Scriptables
