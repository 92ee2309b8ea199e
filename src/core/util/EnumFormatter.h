#pragma once
#include <string>
#include "platform/data/Enum.h"

namespace Utilities {

/// Turns names of the code into labels: TokyoStreets becomes TOKYO STREETS.
class EnumFormatter {
public:
    template <NamedEnum E>
    static std::string FormatEnum(E value) {
        return FormatString(NameOf(value));
    }
    static std::string FormatString(std::string_view name);
};

}  // namespace Utilities
