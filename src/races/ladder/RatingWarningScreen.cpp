/*
 * Shows both ratings when the next rival is above the car, and lets the player upgrade or race on.
 * It talks to the ladder through the hub: the popup answers for card and rating, and rivalRaces
 * and rivalFunnel step in when it does not.
 */
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/screens/IInitializable.h"
#include "core/screens/UIScreen.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "races/entry/RivalRaces.h"
#include "races/ladder/ClanCarCard.h"
#include "races/ladder/ClanCarCardUIItemASimple.h"

namespace Hub = Managers::EventManager;

/// The next rival is stronger. One may race him all the same.
class RatingWarningScreen final : public UI::Screens::UIScreen, public Interfaces::IInitializable {
public:
    Ref<Button> upgradeButton, raceAnywayButton;
    Ref<Label> playerRatingText, opponentRatingText;
    FIELDS(upgradeButton, raceAnywayButton, playerRatingText, opponentRatingText)

private:
    void OnEnabled() override {
        Listen(upgradeButton->onClick, [] { Hub::ChangeScreen(ScreenType::Idle); });
        // The ladder's handler enters the race; it does not warn again while this is the recent
        // popup.
        Listen(raceAnywayButton->onClick, [] { Hub::EnterRivalRace(); });
    }
    void Initialize() override {
        // The ladder answers either for the race's own car or, where one chooses it, for the chosen one.
        const ClanCarCard* chosen = Hub::GetSelectedCarCard();
        const ClanCarCardUIItemASimple* race = Hub::GetAvailableRaceCard();
        // Order of choice: the chosen card, the ladder's answer, then the power from rivalRaces if
        // nobody answers.
        const int power = chosen ? chosen->GetCarRating() : Hub::GetCarRating.Or(rivalRaces->Power());
        playerRatingText->SetText(Text::Format("{0}", power));
        // The fallback is a float, so F0 drops the decimals.
        opponentRatingText->SetText(race ? Text::Format("{0}", race->GetRaceDifficulty())
                                         : Text::Format("{0:F0}", rivalFunnel->GetCurrentRaceRating()));
    }

    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Race::Rival::RivalRaces> rivalRaces{this};
};
REGISTER(RatingWarningScreen)
