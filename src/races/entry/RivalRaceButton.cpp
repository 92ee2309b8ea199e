/*
 * Opens the rivals' popup on a press and keeps the badge on that button up to date.
 * `CheckPlayerRating` works the badge out afresh from the next race, the car and its rating, and
 * runs on initialization, on enabling and after an upgrade.
 */
#include "core/data/tables/rows/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/ui/Button.h"
#include "races/entry/RivalRaces.h"

namespace Hub = Managers::EventManager;

/// The way to the rivals. Its badge says that the car is strong enough for the next one, and that one may
/// race.
class IdleScreenRivalRaceButton final : public Component, public Interfaces::IInitializable {
public:
    Ref<SceneObject> notificationObject;
    FIELDS(notificationObject)

    void Initialize() override { CheckPlayerRating(); }

private:
    void OnEnabled() override {
        Listen(Need<Button>().onClick, [] { Hub::ChangeScreen(ScreenType::RaceRivalPopup); });
        // An upgrade can lift the rating to what the race asks for while the button is in view.
        Listen(Hub::OnUpgraded, &IdleScreenRivalRaceButton::CheckPlayerRating);
        CheckPlayerRating();
    }
    void CheckPlayerRating() {
        const RaceRivalData* race = rivalFunnel->GetAvailableFunnelData();
        // The null check has to stay first, since both later conditions read the race. A rating
        // equal to the difficulty is enough: 50 against 50 shows the badge.
        notificationObject->SetActive(race && rivalRaces->IsOpen(*race) &&
                                      levelSettings->GetCarRating() >= race->RaceDifficulty);
    }

    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Race::Rival::RivalRaces> rivalRaces{this};
};
REGISTER(IdleScreenRivalRaceButton)
