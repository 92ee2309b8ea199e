#pragma once
#include "platform/device/Host.h"
#include "platform/storage/KeyFiles.h"

/// What the publishing kit remembers of this device.
inline constexpr KeyFiles kitFiles{"PipwhistleLocal-"};

/// "0" is the partners' sandbox.
inline constexpr const char *environmentKey = "PipwhistleEnvironment",
                            *crossPromoEnvironmentKey = "CrossPromoEnvironment";

/// The partners read it only when they start, so the program ends.
inline void ChooseForNextStart(const char* key, const char* value) {
    kitFiles.Set(key, value);
    Host::Quit();
}
