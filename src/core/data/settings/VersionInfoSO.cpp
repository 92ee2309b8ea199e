#include "core/data/settings/VersionInfoSO.h"

#include "platform/data/Registry.h"

REGISTER(Autobuild::VersionInfoSO)
