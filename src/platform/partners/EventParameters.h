#pragma once
#include <string>

#include "platform/data/OrderedMap.h"

/// What an analytics event tells beside its name, in the order in which it was added.
using EventParameters = OrderedMap<std::string, std::string>;
