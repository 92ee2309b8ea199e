#pragma once
#include <string>

class Component;

/// Why a callback of the component failed, with its members that point at nothing where that may be why:
/// "A missing or destroyed Button was used: buyButton, closeButton".
std::string WithMissingMembers(std::string reason, const Component& component);
