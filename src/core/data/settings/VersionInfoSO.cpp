/*
 * Loads the version asset on each request and copies its version and Android build number into a
 * plain record.
 */
#include "core/data/settings/VersionInfoSO.h"

#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"

REGISTER(Autobuild::VersionInfoSO)

Autobuild::Runtime::VersionInfo Autobuild::Runtime::VersionInfoService::GetVersionInfo() {
    const AssetRef build(Assets::Load<VersionInfoSO>("VersionInfo"));
    return {.BuildVersion = build->Version, .BuildNumber = build->AndroidBuildNumber};
}
