#pragma once
#include "platform/text/NumberFormat.h"
#include "platform/text/Parse.h"

namespace Utilities {

/// What the player reads of a number: 10.38 as "F1" is 10.4. So what he is told of a change fits both.
inline double ShownNumber(AnyNumber number, std::string_view pattern) {
    return Parse<double>(ToText(number, pattern)).value_or(0);
}

}  // namespace Utilities
