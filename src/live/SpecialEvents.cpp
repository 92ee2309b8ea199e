/*
 * Shows the game's other modes as sections that are open or locked, each with a short account of
 * the player's progress, and announces on the road when a complete car gets races of its own. The
 * screen controller calls Initialize on its sections; each decides through the shared base whether
 * it is open and then fills its texts. They are filled for locked sections as well. The
 * announcement stands apart from this: it waits for a hub signal, checks the current car and plays
 * one animation at a time.
 */
#include <cmath>

#include "core/data/events/WeekendEvent.h"
#include "core/data/levels/CollectionBookData.h"
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/looks/GenericSpriteMappingSo.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICollectionBookFunnel.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace UI::SpecialEvents {

/// One of the game's other modes: whether it is open, and how far the player is.
class SpecialEventSectionBase : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<Label> enterButtonText, topInfoText, bottomInfoText, lockedButtonText;
    Ref<SceneObject> info, lockedInfo;  // one of them shows
    // Spare; where the button of a locked one isn't only greyed.
    Ref<Image> enterButtonImage;
    Sprite activeButtonSprite, lockedButtonSprite;
    FIELDS(canvasGroup, enterButtonText, topInfoText, bottomInfoText, lockedButtonText, info, lockedInfo,
           enterButtonImage, activeButtonSprite, lockedButtonSprite)

    virtual void Initialize() = 0;

protected:
    // Switches everything that differs between open and locked in one place. A locked section is
    // half transparent and lets no click through to its button.
    void SetSectionActivity(bool isActive) const {
        canvasGroup->SetAlpha(isActive ? 1 : 0.5f);
        canvasGroup->SetInteractable(isActive);
        canvasGroup->SetBlocksRaycasts(isActive);
        enterButtonText->SetText(isActive ? "ENTER" : "LOCKED");
        // The image is optional; sections without one are only greyed by the alpha above.
        if (enterButtonImage) enterButtonImage->SetSprite(isActive ? activeButtonSprite : lockedButtonSprite);
        info->SetActive(isActive);
        lockedInfo->SetActive(!isActive);
    }
    /// Open to who knows it, and from the car on that it belongs to.
    void OpenFrom(TutorialType tutorial) const {
        const int car = tutorialCondition->GetTutorialConditionValue(tutorial);
        // Any one of the three is enough. With a condition of car 4, a player who has reached car
        // 4 gets in without having done the tutorial.
        SetSectionActivity(gameSettings->IsTutorialSkipped() || Hub::IsTutorialCompleted(tutorial) ||
                           reachedMaxLevelID->Value() >= car);
        lockedButtonText->SetText(Text::Format("UNLOCKS AT CAR {0}", car));
    }

private:
    Inject<Interfaces::ITutorialConditionProvider> tutorialCondition{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
};

// Opens by a feature flag and not by a tutorial, so it doesn't go through OpenFrom and sets no car
// number in the locked text.
class DungeonSection final : public SpecialEventSectionBase {
    void Initialize() override {
        SetSectionActivity(featureData->IsFeatureUnlocked(FeatureType::SpecialEventButton));
        topInfoText->SetText(Text::Format("LEVEL {0}", currentDungeonLevelID->Value()));
        bottomInfoText->SetText(Utilities::CurrencyFormatter::Format(Hub::GetTotalDungeonKeyAmount()));
    }
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<GenericParameter<int>> currentDungeonLevelID{this, "CurrentDungeonLevelID"};
};
REGISTER(DungeonSection)

class RivalRaceSection final : public SpecialEventSectionBase {
    void Initialize() override {
        OpenFrom(TutorialType::RivalRaceButton);
        // Null when there is no race to drive now; the lines below have to cope with that.
        const RaceRivalData* race = rivalFunnel->GetAvailableFunnelData();
        bottomInfoText->SetText(race ? Text::Format("{0}", race->RaceDifficulty) : "---");
        ShowLeague(race);
        // Has to follow ShowLeague, which writes the same label: the text is replaced and the
        // colour stays.
        if (!race) topInfoText->SetText("ALL RACES COMPLETED");  // in the colour of the last league
    }
    void ShowLeague(const RaceRivalData* race) const {
        const EventTypes event = currentEvent->GetCurrentEventType();
        // During a weekend event the league is named after its region, and the garages below don't
        // matter.
        if (Hub::WeekendEventLoaded) {
            const WeekendEvent* weekend = WeekendEvent::Find(event);
            topInfoText->SetText((weekend ? weekend->region : "") + " LEAGUE");
            return topInfoText->SetColour(
                Scriptables::GenericSpriteMappingSo::GetRivalRaceLeagueTierStrokeColorForWeekendEvent(event));
        }
        // A negative index means that the player isn't in a customers' league.
        const bool isCustomers = rivalFunnel->GetCustomerGarageLeagueIndex() >= 0;
        constexpr int garages = 3;
        const std::vector<const RaceRivalData*> races = rivalFunnel->GetCurrentFunnelDataList();
        // With all races done the last one of the list still tells the league. If the list is
        // empty, too, garage 1 is taken.
        if (!race && !races.empty()) race = races.back();
        // The customers' leagues follow the three ordinary ones: garage 2 is tier 2, and tier 5
        // for customers.
        const int tier = (race ? rivalFunnel->GetVisualGarageIDForCustomerGarage(race->PlayerCarID) : 1) +
                         (isCustomers ? garages : 0);
        topInfoText->SetText(std::string(genericSpriteMapping->GetRivalRaceLeagueTierText(tier)) + " LEAGUE");
        topInfoText->SetColour(genericSpriteMapping->GetRivalRaceLeagueTierStrokeColor(tier));
    }
    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Scriptables::GenericSpriteMappingSo> genericSpriteMapping{this};
};
REGISTER(RivalRaceSection)

class CollectionBooksSection final : public SpecialEventSectionBase {
    // Counts the races of all books anew each time; no total is kept that could go stale.
    void Initialize() override {
        using CollectionBook::CollectionEntryPoint;
        OpenFrom(TutorialType::CollectionBookButton);
        int total = 0, done = 0;
        // Relies on None standing behind all real entry points in the enum; one placed after it
        // wouldn't be counted.
        for (int i = 0; i < static_cast<int>(CollectionEntryPoint::None); i++) {
            const auto section = static_cast<CollectionEntryPoint>(i);
            for (const auto& [level, races] :
                 collectionBookFunnel->GetDataForEntryPoint(section).RivalsByLevelId()) {
                for (const RaceRivalData& race : races) {
                    total++;
                    // The answer counts as 1 or 0, so `done` can't exceed `total`.
                    done += collectionBookFunnel->IsRaceCompleted(section, level, race.RaceFunnelId);
                }
            }
        }
        // 2 of 3 gives 67. Halves go to the even number in the default rounding mode, so 1 of 8,
        // which is 12.5, gives 12. Without races there is nothing to divide by.
        const int percent = total > 0 ? static_cast<int>(std::nearbyint(done * 100.0 / total)) : 0;
        topInfoText->SetText(total > 0 ? Text::Format("PROGRESS: %{0}", percent) : "");
        bottomInfoText->SetText(total > 0 ? Text::Format("{0}/{1}", done, total) : "");
    }
    Inject<CollectionBook::ICollectionBookFunnel> collectionBookFunnel{this};
};
REGISTER(CollectionBooksSection)

/// The game's other modes in one place.
class SpecialEventScreenController final : public Component, public Interfaces::IInitializable {
public:
    std::vector<Ref<SpecialEventSectionBase>> specialEventSections;
    Ref<Button> closeButton;
    FIELDS(specialEventSections, closeButton)

    void Initialize() override {
        // The sections don't fill themselves; until this runs they show whatever the scene has in
        // them.
        for (const auto& section : specialEventSections) section->Initialize();
    }

private:
    void OnEnabled() override {
        Listen(closeButton->onClick, [] { Hub::HidePopupScreen(ScreenType::SpecialEventScreen); });
    }
};
REGISTER(SpecialEventScreenController)

/// Tells on the road that a complete car has races of its own in the collection book now.
class CarChallengeUnlocked final : public Component {
public:
    Ref<Image> carImage;
    Ref<CanvasGroup> canvasGroup;
    FIELDS(carImage, canvasGroup)

private:
    void OnEnabled() override {
        // Hidden until there is something to tell.
        canvasGroup->Object().SetActive(false);
        Listen(Hub::NewCollectionBookCarUnlocked, &CarChallengeUnlocked::OnTuningApplied);
    }
    void OnTuningApplied() {
        const LevelData* car = carModification->GetCurrentLevelData();
        // A signal that comes during the animation is dropped, not queued. The null test must
        // stand before the tuning test, which dereferences the car.
        if (_isAnimationRunning || !car || !featureData->IsFeatureUnlocked(FeatureType::CollectionBook) ||
            !carModification->IsAllTuningCompleted(*car))
            return;
        // Set before the animation starts, so the panel doesn't appear with the previous car.
        carImage->SetSprite(carSpriteHolder->GetCarSprite(car->CarType));
        Run().Forget();
    }
    Task<> Run() {
        // Set before the first wait, so that a signal arriving meanwhile finds it.
        _isAnimationRunning = true;
        canvasGroup->Object().SetActive(true);
        // The last run faded this to 0; without the reset a second announcement would be
        // invisible.
        canvasGroup->SetAlpha(1);
        // From() turns the tween round: the panel grows from half its size to its full one. It
        // isn't awaited, so its 0.35 seconds are part of the 2.4 below.
        Tween::Scale(canvasGroup, 0.5f, 0.35f).From().Ease(Ease::OutBack);
        co_await Seconds(2.4);
        // Awaited, because the panel may be switched off only after it has faded. The whole takes
        // about 2.9 seconds.
        co_await Tween::Value(canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, 0.5f)
            .Ease(Ease::InOutSine)
            .Wait();
        canvasGroup->Object().SetActive(false);
        // Only now can the next announcement start.
        _isAnimationRunning = false;
    }

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    bool _isAnimationRunning = false;
};
REGISTER(CarChallengeUnlocked)

}  // namespace UI::SpecialEvents
