/*
 * Registers Autobuild::VersionInfoSO with the data registry, and does nothing else.
 */
#include "core/data/VersionInfoSO.h"

#include "platform/data/Registry.h"

REGISTER(Autobuild::VersionInfoSO)
