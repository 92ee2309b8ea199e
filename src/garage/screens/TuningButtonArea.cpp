/*
 * Decides which single button stands in the tuning place and what a tap on it sets off. Taps don't
 * alter the view themselves: they raise OnPanelChanged, and the listener for it redraws the
 * buttons from the providers' current answers. The ways to a garage go through GarageDoor instead,
 * and the dungeon button opens the rewards. Each redraw and each applied tuning step also checks
 * whether the current car now belongs in the collection book. Taps that open or close the panel or
 * lead to a garage are dropped while the race car is in the way.
 */
#include "core/data/events/WeekendEvent.h"
#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/util/Busy.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Rewards.h"
#include "core/vocabulary/Screens.h"
#include "garage/screens/GarageDoor.h"
#include "platform/data/Registry.h"

using CollectionBook::CollectionEntryPoint;
namespace Hub = Managers::EventManager;

namespace UI::Panel {

/// The way to tuning, until the car is complete: then the same place leads to the next car, and from the last
/// car to the next garage. In the dungeon it pays for the level. A complete car enters the collection book.
class TuningButtonArea_B final : public Component {
public:
    PanelType inactivePanelType{}, activePanelType{};
    Ref<QXButton> tuningButton, unlockNextCarButton, unlockNextGarageButton, joinCustomerGarageButton,
        panelDeactivateButton;
    Ref<QXButton> dungeonCompleteButton;  // none outside the dungeon
    FIELDS(inactivePanelType, activePanelType, tuningButton, unlockNextCarButton, unlockNextGarageButton,
           joinCustomerGarageButton, panelDeactivateButton, dungeonCompleteButton)

private:
    void OnEnabled() override;
    // Sets the first view directly and not through OnPanelChanged, so no other listener is told of
    // a change.
    void OnStarted() override { UpdatePanelState(inactivePanelType); }

    void UpdatePanelState(PanelType current);
    QXButton& OpeningButton() const;
    void Open() { Change(activePanelType); }
    void Close() { Change(inactivePanelType); }
    static void Change(PanelType panel);
    void OpenGarage();
    void OpenGarageForNextCar();
    Task<> VisitNextCar();
    void CompleteDungeon();
    void SetCollectionBookUnlockData() const;
    CollectionEntryPoint FinishedIn() const;
    /// The car rests while he drives the race car, and gets no steps. That one's ad may end only now.
    void OnOffer(OfferType offer) {
        // Raises the event without going through Change, so the panel closes even while
        // IsRaceCarInTheWay holds.
        if (offer == OfferType::F1) Hub::OnPanelChanged(inactivePanelType);
    }

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::IDungeonDataProvider> dungeonData{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Scriptables::GameLoopSettingsSO> gameLoopSettings{this};
    // Handed to Busy for the length of a visit; while it is true, further taps on the next car's
    // button are ignored.
    bool isOpening = false;
};
REGISTER(TuningButtonArea_B)

void TuningButtonArea_B::OnEnabled() {
    Listen(Hub::OnPanelChanged, &TuningButtonArea_B::UpdatePanelState);
    Listen(Hub::RewardedEffectActivated, &TuningButtonArea_B::OnOffer);
    Listen(Hub::RewardedOfferCounterExpired, &TuningButtonArea_B::OnOffer);
    Listen(tuningButton->onClick, &TuningButtonArea_B::Open);
    Listen(panelDeactivateButton->onClick, &TuningButtonArea_B::Close);
    Listen(unlockNextCarButton->onClick, &TuningButtonArea_B::OpenGarageForNextCar);
    Listen(unlockNextGarageButton->onClick, &TuningButtonArea_B::OpenGarage);
    Listen(joinCustomerGarageButton->onClick, &TuningButtonArea_B::OpenGarage);
    Listen(Hub::OnTuningApplied, [this] { SetCollectionBookUnlockData(); });
    Listen(Hub::TuningActionCompleted, [this] {  // after the last step the way on is in the same place
        // Another step left means OpeningButton still answers tuningButton and the panel stays
        // open. After the last one it answers a different button, and closing makes
        // UpdatePanelState show that one.
        if (Hub::CurrentPanelType == activePanelType && &OpeningButton() != tuningButton) Close();
    });
    // Outside the dungeon the method ends here, so listeners meant for every world must be added
    // above this line.
    if (!dungeonCompleteButton) return;
    dungeonCompleteButton->SetInteractable(true);
    Listen(dungeonCompleteButton->onClick, &TuningButtonArea_B::CompleteDungeon);
}

// The order of the tests is the ranking. If both the next garage and the next car can be unlocked,
// the garage's button wins. In the dungeon the other providers aren't asked: the answer is the
// complete button or the tuning button.
QXButton& TuningButtonArea_B::OpeningButton() const {
    if (currentLevel->GetWorld() == GameWorld::Dungeon)
        return dungeonCompleteButton && dungeonData->CanCompleteDungeonLevel() ? *dungeonCompleteButton
                                                                               : *tuningButton;
    if (currentLevel->CanUnlockNextGarage()) return *unlockNextGarageButton;
    if (customerGarageData->CanUnlockCustomerGarage()) return *joinCustomerGarageButton;
    return currentLevel->CanUnlockNextLevel() ? *unlockNextCarButton : *tuningButton;
}

void TuningButtonArea_B::UpdatePanelState(PanelType current) {
    const bool isOpen = current == activePanelType;
    // Worked out anew at each panel change and not stored, so the view can't lag behind an unlock
    // made in between.
    const QXButton& opening = OpeningButton();
    // While the panel is closed, just the button that OpeningButton chose is active; while it is
    // open, none of them is and the closing button takes over. The dungeon button may be null,
    // hence the test in the loop.
    for (const auto& button : {tuningButton, unlockNextCarButton, unlockNextGarageButton,
                               joinCustomerGarageButton, dungeonCompleteButton})
        if (button) button->Object().SetActive(!isOpen && button == &opening);
    panelDeactivateButton->Object().SetActive(isOpen);
    SetCollectionBookUnlockData();
}

void TuningButtonArea_B::Change(PanelType panel) {
    // The view follows only because UpdatePanelState listens to this event. A dropped tap
    // therefore leaves buttons and panel as they were.
    if (!Hub::IsRaceCarInTheWay()) Hub::OnPanelChanged(panel);
}

void TuningButtonArea_B::OpenGarage() {
    if (!Hub::IsRaceCarInTheWay()) GarageDoor::Enter(*currentLevel);
}

void TuningButtonArea_B::OpenGarageForNextCar() {
    if (!isOpening && !Hub::IsRaceCarInTheWay()) VisitNextCar().Forget();
}

Task<> TuningButtonArea_B::VisitNextCar() {
    const Busy visit(isOpening);
    // May wait for the cover, and meanwhile the button can still be tapped; that is why
    // OpenGarageForNextCar tests isOpening first.
    co_await GarageDoor::CoverFirstVisit(*gameLoopSettings, Lifetime());
    // Must stand before Enter, so that the garage finds it raised when it opens. OpenGarage leaves
    // it alone, which is how the two visits differ.
    Hub::GarageScreenOpenedForUnlock = true;
    GarageDoor::Enter(*currentLevel);
}

// What a complete car brings.

void TuningButtonArea_B::CompleteDungeon() {
    // OnEnabled makes the button usable again, so the lock lasts until this component is next
    // enabled.
    dungeonCompleteButton->SetInteractable(false);  // pays once
    Hub::ChangeScreen(ScreenType::DungeonRewards);
    // The chest is opened first, as the argument, and its result goes to the rewards screen.
    // ChangeScreen has already been called by then.
    Hub::OpenDungeonRewards(Hub::OpenDungeonChest(dungeonData->GetDungeonRewardData()),
                            UI::Dungeon::GivenRewardType::Dungeon);
}

/// Where the current car is complete by now; `None` while it isn't.
CollectionEntryPoint TuningButtonArea_B::FinishedIn() const {
    // A garage that can be unlocked is proof enough, so the tuning of the car isn't looked at in
    // this case.
    if (currentLevel->CanUnlockNextGarage() || customerGarageData->CanUnlockCustomerGarage())
        return CollectionEntryPoint::MainFunnel;
    const LevelData* level = carModification->GetCurrentLevelData();
    if (!level || !carModification->IsAllTuningCompleted(*level)) return CollectionEntryPoint::None;
    // Outside the weekend world complete tuning isn't enough: the next level must be open to
    // unlock too. In the weekend world the running event names the entry, and an event that Find
    // doesn't know gives `None`.
    if (currentLevel->GetWorld() != GameWorld::Weekend)
        return currentLevel->CanUnlockNextLevel() ? CollectionEntryPoint::MainFunnel
                                                  : CollectionEntryPoint::None;
    const WeekendEvent* weekend = WeekendEvent::Find(currentEvent->GetCurrentEventType());
    return weekend ? weekend->collectionEntry : CollectionEntryPoint::None;
}

// Runs at each panel change and after each applied step, so UnlockCollectionLevel can be called
// many times for the same finished car. Without a level, or in a customers' garage, nothing is
// entered.
void TuningButtonArea_B::SetCollectionBookUnlockData() const {
    const LevelData* level = currentLevel->GetCurrentLevelData();
    const GameWorld world = currentLevel->GetWorld();
    if (!level || world == GameWorld::CustomersGarage) return;
    if (world != GameWorld::Dungeon) {
        const CollectionEntryPoint place = FinishedIn();
        // Outside the dungeon the book is given the level ID; in the dungeon it gets the number of
        // the car, from 1 to 3.
        if (place != CollectionEntryPoint::None) Hub::UnlockCollectionLevel(place, level->LevelID);
        return;
    }
    // The dungeon has three cars, each complete at a level of its own.
    const int dungeonLevel = dungeonData->GetCurrentDungeonLevelID();
    const bool isComplete = dungeonLevel == 17 ? dungeonData->CanCompleteDungeonLevel()
                                               : dungeonLevel == 33 || dungeonLevel == 50;
    // DC_002 gives 2, DC_003 gives 3, and any other type counts as car 1.
    const int car = level->CarType == CarType::DC_002 ? 2 : level->CarType == CarType::DC_003 ? 3 : 1;
    if (isComplete) Hub::UnlockCollectionLevel(CollectionEntryPoint::Dungeon, car);
}

}  // namespace UI::Panel
