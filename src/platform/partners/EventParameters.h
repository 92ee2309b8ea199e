#pragma once
#include <string>
#include <utility>
#include <vector>

/// What an analytics event tells beside its name, in the order in which it was added.
using EventParameters = std::vector<std::pair<std::string, std::string>>;
