/*
 * Leaves out the decimal when the remainder is below 0.05: 2.04 gives x2.
 */
#include "core/util/FormatMultiplier.h"

#include <cmath>

#include "platform/text/NumberFormat.h"

std::string Utilities::FormatMultiplier(float value) {
    const bool isWhole = std::fmod(value, 1.0f) < 0.05f;
    return "x" + ToLocalText(value, isWhole ? "F0" : "F1");
}
