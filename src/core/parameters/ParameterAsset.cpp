/*
 * Checks a number before the parameter takes it, so the log can still name the old value.
 */
#include "core/parameters/ParameterAsset.h"

#include <cmath>

#include "platform/log/Log.h"

bool QuillmereSDK::ParameterSystem::ParameterAsset::Takes(double number) const {
    if (std::isfinite(number)) return true;
    Log::Error("{} stays {}: {} is no value for it", SaveKey, GetAsString(), number);
    return false;
}
