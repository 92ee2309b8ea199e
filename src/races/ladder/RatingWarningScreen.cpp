#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/screens/IInitializable.h"
#include "core/screens/UIScreen.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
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
        Listen(raceAnywayButton->onClick, [] { Hub::EnterRivalRace(); });
    }
    void Initialize() override {
        const ClanCarCardUIItemASimple* race = Hub::GetAvailableRaceCard();
        playerRatingText->SetText(Text::Format("{0}", Hub::GetCarRating()));
        opponentRatingText->SetText(Text::Format("{0}", race ? race->GetRaceDifficulty() : 0));
    }
};
REGISTER(RatingWarningScreen)
