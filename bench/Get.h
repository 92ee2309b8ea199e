#pragma once
#include "platform/injection/Container.h"

/// What the running game has behind a contract, or the parameter of this name.
template <class T>
T& Get(const char* id = "") {
    return *Container::Root().Find<T>(id);
}
