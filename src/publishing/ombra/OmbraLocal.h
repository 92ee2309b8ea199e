#pragma once
#include "platform/storage/KeyFiles.h"

/// What the Ombra client remembers of this device.
namespace OmbraLocal {
inline constexpr KeyFiles files{"OmbraLocal-"};

// By which keys.
inline constexpr const char *firstBoot = "ombra.isfirstboot",
                            *firstBootVersion = "ombra.firstbootinstallnumber",
                            *userExistedBefore = "ombra.metadata.userexistedbeforeombrasdk",
                            *mediationCountry = "ombra.ombralocal.mediationcountrycode",
                            *apiCountry = "ombra.metadata.apicountrycode",
                            *remoteConfigCache = "ombra.ombralocal.remoteconfigcache",
                            *remoteConfigTtl = "ombra.ombralocal.remoteconfigttlseconds";

/// Until the client has started once on this device.
inline bool IsFirstBoot() { return files.GetBool(firstBoot, true); }
/// The version of the game that first had the client here.
std::string FirstBootVersion();
}  // namespace OmbraLocal
