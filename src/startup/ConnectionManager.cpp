/*
 * Checks for a network every four seconds, and at once when TryConnection is raised, and opens or
 * hides the Connection screen accordingly.
 */
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Screens.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace Core {

/// Covers the game while the device has no network. What was open is there again afterwards.
class ConnectionManager : public Component {
    void OnEnabled() override { Listen(Hub::TryConnection, &ConnectionManager::CheckConnection); }
    void OnStarted() override {
        // Watch has neither an end nor a token, so its object has to stay for good.
        World::KeepForever(Object());
        Watch().Forget();
    }
    Task<> Watch();
    void CheckConnection();

    // Starts as true, so a first check that finds a network has nothing to hide.
    bool internetConnection = true;
};
REGISTER(ConnectionManager)

Task<> ConnectionManager::Watch() {
    for (;;) {
        CheckConnection();
        co_await Seconds(4);
    }
}

void ConnectionManager::CheckConnection() {
    // Stores the new state and keeps the old one for comparison. Each check without a network asks
    // for the screen again, but only the change from false to true hides it.
    const bool wasThere = std::exchange(internetConnection, PipwhistleAPI::HasInternetConnection());
    if (!internetConnection) return Hub::ChangeScreen(ScreenType::Connection);
    if (wasThere) return;
    Hub::HidePopupScreen(ScreenType::Connection);
}

}  // namespace Core
