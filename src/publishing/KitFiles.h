#pragma once
#include "platform/storage/KeyFiles.h"

/// What the publishing kit remembers of this device.
inline constexpr KeyFiles kitFiles{"PipwhistleLocal-"};

/// "0" is the partners' sandbox.
inline constexpr const char* environmentKey = "PipwhistleEnvironment";
