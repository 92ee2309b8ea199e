/*
 * Fills the list of races against the clock and lets a row start one.
 * `RaceProgressPopup::Initialize` hides the rows, writes the player's power and car, then hands
 * over to the task `ShowRaces`, which switches on and fills one row per frame from the funnel's
 * data. A press on a row's button goes straight to `TimeRaces::Enter`, without passing through the
 * popup again. The last component only hands its initialization on to the `MoneyRacePopup` it
 * refers to.
 */
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "core/screens/IInitializable.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "races/entry/MoneyRacePopup.h"
#include "races/entry/TimeRaces.h"

namespace Hub = Managers::EventManager;

namespace Race {

/// One race against the clock: how strong the car should be, and what it gives.
class RaceFunnelUIItem final : public Component {
public:
    Ref<SceneObject> lockState, availableState, completedState, powerArea;
    Ref<Label> powerText, levelText;
    Ref<Label> finishText;   // how far it is, for the next race
    Ref<Button> raceButton;  // where a row starts its race
    Colour defaultPowerColor, hardLevelPowerColor;
    std::vector<Ref<RaceRewardUIItem>> rewardItems;
    FIELDS(lockState, availableState, completedState, powerArea, powerText, levelText, finishText, raceButton,
           defaultPowerColor, hardLevelPowerColor, rewardItems)

    void Initialize(const RaceFunnel::UI::RaceFunnelUIData& race) {
        using enum RacePopupUIItemState;
        powerText->SetText(Text::Format("{0}", race.RaceDifficulty));
        // The race counts as hard only below its difficulty: at difficulty 40 a rating of 39 gets
        // the hard colour, and 40 keeps the default one.
        const bool isHard = levelSettings->GetCarRating() < race.RaceDifficulty;
        powerText->SetColour(isHard ? hardLevelPowerColor : defaultPowerColor);
        RaceRewardUIItem::Show(rewardItems, race.RewardProvider->GetRaceRewardPacks());
        levelText->SetText(Text::Format("MONEY RACE {0}", race.RaceFunnelID));
        lockState->SetActive(race.ItemState == Lock);
        availableState->SetActive(race.ItemState == Available);
        completedState->SetActive(race.ItemState == Completed);
        // A race that is won no longer needs its power shown; locked and available ones do.
        powerArea->SetActive(race.ItemState != Completed);
        finishText->Object().SetActive(race.ItemState == Available);
        // The distance comes from the provider and not from `race`, so each filled row gets the
        // same text. It is seen only where the line above has switched the label on.
        finishText->SetText(Text::Format("Finish: {0:F0} M", raceFunnel->GetDistanceToFinish()));
        // Comes last, because the layout depends on the texts and on which parts are active.
        Utilities::CanvasUtilities::LayoutArranger(this);
    }

private:
    void OnEnabled() override {
        // A row may be without a button; it then only shows its race.
        if (raceButton) Listen(raceButton->onClick, [this] { timeRaces->Enter(); });
    }
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<RaceFunnel::Interface::IRaceFunnelDataProvider> raceFunnel{this};
    Inject<TimeRaces> timeRaces{this};
};
REGISTER(RaceFunnelUIItem)

/// The races of the player's car, and the car.
class RaceProgressPopup final : public Component, public Interfaces::IInitializable {
public:
    std::vector<Ref<RaceFunnelUIItem>> funnelUIItems;
    Ref<Label> playerPowerLabel, carIdLabel, tierLabel;
    Ref<Image> tierImage;
    Ref<Button> closeButton;
    FIELDS(funnelUIItems, playerPowerLabel, carIdLabel, tierLabel, tierImage, closeButton)

    void Initialize() override {
        // `ShowRaces` switches on just the rows it has data for. With 5 rows and 3 races the last
        // two stay hidden, even if an earlier call had shown them.
        for (const Ref<RaceFunnelUIItem>& item : funnelUIItems) item->Object().SetActive(false);
        playerPowerLabel->SetText(Text::Format("{0}", levelSettings->GetCarRating()));
        // Without a current car the car's number, tier and colour stay as they were.
        if (const LevelData* car = currentLevel->GetCurrentLevelData()) {
            carIdLabel->SetText(Text::Format("CAR {0}", currentLevel->GetCurrentLevelID()));
            tierLabel->SetText(NameOf(car->CarTier));
            tierImage->SetColour(carSpriteHolder->GetCarTierColor(car->CarTier));
        }
        // Renewed before the token is taken, so that a task still waiting from an earlier call
        // holds the old token and not this one.
        _building.Renew();
        ShowRaces(_building.Token()).Forget();
    }

private:
    void OnEnabled() override {
        Listen(closeButton->onClick, [] { Hub::ChangeScreen(Hub::RecentMainScreen); });
    }

    Task<> ShowRaces(CancelToken token) {
        const auto races = raceFunnel->GetFunnelUIData();
        // Both sizes bound the loop: races beyond the last row are left out, and rows beyond the
        // last race stay off.
        for (size_t i = 0; i < races.size() && i < funnelUIItems.size(); i++) {
            funnelUIItems[i]->Object().SetActive(true);
            funnelUIItems[i]->Initialize(races[i]);
            // Spreads the filling over frames, so that a long list does not have to be laid out in
            // one.
            co_await NextFrame(token);
        }
    }

    Inject<RaceFunnel::Interface::IRaceFunnelDataProvider> raceFunnel{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    CancelSource _building;
};
REGISTER(RaceProgressPopup)

/// Lets a popup show the scores of the race for money.
class MoneyRaceProgressPopup final : public Component, public Interfaces::IInitializable {
public:
    Ref<MoneyRacePopup> moneyRacePopup;
    FIELDS(moneyRacePopup)

    void Initialize() override { moneyRacePopup->Initialize(); }
};
REGISTER(MoneyRaceProgressPopup)

}  // namespace Race
