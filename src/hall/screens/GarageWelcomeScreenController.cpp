/*
 * Runs the welcome screen and keeps IsWelcomeScreenActive true for as long as it is enabled. The
 * claim button records the visit and then raises two events, the first of which makes HallDoor
 * change to the hall screen.
 */
#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Screens.h"
#include "core/screens/IInitializable.h"
#include "core/screens/UIScreen.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace UI::Screens::Arcade {

/// Greets the player on his first visit to the hall.
class GarageWelcomeScreenController final : public UIScreen, public Interfaces::IInitializable {
public:
    Ref<QXButton> claimButton;
    FIELDS(claimButton)

    void Begin() override { Hub::OnWelcomeScreenOpened(); }

private:
    void OnEnabled() override {
        Hub::IsWelcomeScreenActive = true;
        Listen(claimButton->onClick, [this] {
            // Recorded before the events, so their listeners already find the hall visited.
            // HallButton reads the same setting to hide its mark for something new.
            gameLoopSettings->SetArcadeGarageOpenedBefore(true);
            Hub::OnWelcomeScreenClaimed();
            Hub::NewGarageUnlocked();
        });
    }
    void OnDisabled() override { Hub::IsWelcomeScreenActive = false; }

    Inject<Scriptables::GameLoopSettingsSO> gameLoopSettings{this};
};
REGISTER(GarageWelcomeScreenController)

}  // namespace UI::Screens::Arcade
