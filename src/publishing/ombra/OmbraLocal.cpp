/*
 * Stores the game's version at the first call, so that later updates still get that one.
 */
#include "publishing/ombra/OmbraLocal.h"

#include "platform/device/Device.h"

std::string OmbraLocal::FirstBootVersion() {
    if (const auto version = files.Get(firstBootVersion)) return *version;
    files.Set(firstBootVersion, Device::This().application.version);
    return Device::This().application.version;
}
