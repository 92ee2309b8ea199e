/*
 * Describes the build twice: as an asset with a build number for each platform, and as a plain
 * record with just one, which the service fills from the asset.
 */
#pragma once
#include <string>

#include "platform/assets/Asset.h"

namespace Autobuild {

/// Which build this is.
class VersionInfoSO : public Asset {
public:
    std::string Version;
    std::string AndroidBuildNumber, iOSBuildNumber;
    FIELDS(Version, AndroidBuildNumber, iOSBuildNumber)
};

namespace Runtime {

struct VersionInfo {
    std::string BuildVersion, BuildNumber;
};

struct VersionInfoService {
    static VersionInfo GetVersionInfo();
};

}  // namespace Runtime
}  // namespace Autobuild
