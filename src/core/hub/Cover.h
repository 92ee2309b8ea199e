#pragma once
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/vocabulary/Screens.h"
#include "platform/tasks/Waits.h"

/// Until the transition screen covers the game: then another world can be built behind it.
inline auto Covered(CancelToken token = {}) {
    return Until([] { return !Managers::EventManager::Transitioning; }, std::move(token));
}
/// Opens that screen first: `co_await CoverGame();`
inline auto CoverGame(CancelToken token = {}) {
    Managers::EventManager::ChangeScreen(ScreenType::Transition);
    return Covered(std::move(token));
}
