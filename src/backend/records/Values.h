#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "platform/data/Fields.h"
#include "platform/time/DateTime.h"

/// What the backend takes and answers. Every member may be missing, and a missing one is not sent.
namespace VessikFramework {

using String = std::optional<std::string>;
using Bool = std::optional<bool>;
using Int = std::optional<int32_t>;
using Time = std::optional<DateTime>;
template <class T>
using List = std::optional<std::vector<T>>;

}  // namespace VessikFramework
