#pragma once
#include <functional>
#include <type_traits>
#include <utility>

#include "core/hub/PipwhistleAPI.h"

/// Runs what the game has given the kit, if it has. An error is logged, and keeps back nothing of what comes
/// after: the player may have paid for it.
template <class... Args>
void RunSafely(const std::function<void(Args...)>& work, std::type_identity_t<Args>... args) {
    try {
        if (work) work(args...);
    } catch (...) {
        ReportListenerError(&typeid(PipwhistleAPI));
    }
}

/// The same, and forgets it.
template <class... Args>
void RunOnce(std::function<void(Args...)>& work, std::type_identity_t<Args>... args) {
    RunSafely(std::exchange(work, nullptr), args...);
}
