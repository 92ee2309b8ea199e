/*
 * Runs the garage's screens: the tabs with their items, the car card, the strip of cars and the
 * offer to unlock one. SetUpTabs decides which tabs are visible and which tuning item each gets;
 * SelectTab then opens one of the visible, so it has to come second. GarageCarScreen puts the
 * card, the state and the strip between these two steps. Its offers depend on the hub's
 * GarageScreenOpenedForUnlock, which EndUnlocking clears.
 */
#include "garage/screens/GarageScreenController.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Garages.h"
#include "core/screens/CanvasUtilities.h"
#include "garage/catalogue/CarCustomizationSO.h"
#include "garage/screens/GarageDriveButton.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace UI::Customization {

REGISTER(GarageScreenController)

// What the car wears.

void GarageScreenController::Initialize() {
    SetUpTabs();
    SelectTab();
}

void GarageScreenController::SetUpTabs() {
    const LevelData* level = currentLevel->GetCurrentLevelData();
    // Stores the new car and compares the old one in a single step. Only another car forgets the
    // open tab and scrolls the tabs back; showing the same car anew keeps the player's place.
    if (std::exchange(_car, level) != level) {
        _selectedTabButton = nullptr;
        tabButtonsContent->SetAnchoredPosition({0, 0});
    }
    TuningItems* tunings = level ? carModification->GetSelectedCarTuningItems(*level) : nullptr;
    // In test mode, or for a car without tuning items, the tabs stay as they are.
    if (carModification->TestCustomization() || !tunings) return;
    auto& steps = tunings->TuningItemList;
    for (CustomizationPanelTabButton* tab : Tabs()) {
        const auto isOfKind = [tab](const TuningItem& step) { return step.Type == tab->CustomizationType; };
        // A tab is shown if the player owns more of its kind, or if a step of that kind is not
        // SingleModify. A kind with nothing but SingleModify steps and no owned extras is hidden.
        const bool hasItems = OwnsMore(*level, tab->CustomizationType) ||
                              std::ranges::any_of(steps, [&](const TuningItem& step) {
                                  return isOfKind(step) && !step.SingleModify;
                              });
        tab->Object().SetActive(hasItems);
        if (!hasItems) continue;
        const auto opening = std::ranges::find_if(
            steps, [&](const TuningItem& step) { return isOfKind(step) && step.UnlockTab; });
        // The tab gets a pointer into the car's own list of steps, or null if no step of its kind
        // unlocks it. The pointer is good only as long as that list is not rearranged.
        tab->Initialize(opening == steps.end() ? nullptr : &*opening);
    }
}

/// Chests also give what no step of the car unlocks.
bool GarageScreenController::OwnsMore(const LevelData& level, CustomizationType type) const {
    const CarCustomizationSO* catalogue = carModification->GetSelectedCarCustomization(level.CarType);
    // Default items and items without a tier do not count, so they alone do not bring up a tab.
    // Without a catalogue the answer is no.
    return catalogue && std::ranges::any_of(catalogue->GetUnlockedItemsByType(type), [](auto* item) {
               return !item->IsDefaultItem && item->CustomizationTierType != CustomizationTierType::None;
           });
}

void GarageScreenController::SelectTab() {
    std::vector<CustomizationPanelTabButton*> tabs = Tabs();
    std::erase_if(tabs, [](const auto* tab) { return !tab->Object().IsActive(); });
    if (tabs.empty()) return;
    // The old selection is taken out and emptied at once. If it stayed, OnButtonClicked would
    // return early for the same tab and its items would not be filled anew. When the old tab is
    // now hidden, the first visible one opens instead.
    const auto open = std::ranges::find(tabs, std::exchange(_selectedTabButton, nullptr).Get());
    OnButtonClicked(open == tabs.end() ? *tabs.front() : **open);
}

void GarageScreenController::OnButtonClicked(CustomizationPanelTabButton& tab) {
    // A tap on the open tab leaves the list of items as it is.
    if (&tab == _selectedTabButton) return;
    for (CustomizationPanelTabButton* each : Tabs()) each->SetSelectedState(each == &tab);
    itemContent->FillContent(tab.CustomizationType, tab.ConnectedTuningItem);
    Hub::OnGarageTabButtonClicked(tab.CustomizationType);
    _selectedTabButton = &tab;
}

// The car and its garage.

void GarageCarScreen::OnCreated() {
    // The screen shows anew for each car, also within a visit.
    Listen(Hub::OnGarageOpened, [this] { _isCarOffered = false; });
}

void GarageCarScreen::OnEnabled() {
    // The two arrows are optional on a screen; the unlock button is not.
    if (nextCarButton) Listen(nextCarButton->onClick, [] { Hub::ChangeToNextCar(); });
    if (previousCarButton) Listen(previousCarButton->onClick, [] { Hub::ChangeToPreviousCar(); });
    Listen(unlockButton->onClick, [this] { UnlockCar().Forget(); });
}

void GarageCarScreen::Initialize() {
    SetUpTabs();
    // The card comes before the state, because Show switches parts of it on that the state may
    // hide.
    ShowCarCard();
    SetState(Hub::GarageScreenOpenedForUnlock ? "NextLevel" : "None");  // hides parts of the card
    // A locked car can be looked at, but not driven.
    driveButton->SetInteractable(!currentLevel->IsCurrentLevelLocked());
    ShowCars();
    UpdateUnlockState();
    // Asked last, since the state chosen above decides whether items show at all.
    if (ShowsItems(garageUIStateApplier->CurrentState)) SelectTab();
}

void GarageCarScreen::ShowCarCard() {
    if (const LevelData* level = currentLevel->GetCurrentLevelData())
        carCard->Show(*level, currentLevel->GetCurrentLevelID());
}

void GarageCarScreen::ShowCars() {
    const auto cars = currentLevel->GetGarageCars();
    // Parts without a car are hidden: with 8 parts and 5 cars, the last three. Cars beyond the
    // number of parts get none.
    for (size_t i = 0; i < carTierParts.size(); i++) {
        carTierParts[i]->Object().SetActive(i < cars.size());
        if (i < cars.size()) carTierParts[i]->Initialize(cars[i]);
    }
    if (!carStrip) return;
    // Parts have just been switched on and off, and the position set below is a share of the
    // content's length, so the layout is brought up to date first.
    Utilities::CanvasUtilities::LayoutArranger(carStrip->content);
    const float current = std::ranges::find(cars, currentLevel->GetCurrentLevelData()) - cars.begin();
    // The third of five cars gives 2 / 4 = 0.5, the middle of the strip. The lower bound of 1
    // keeps a single car from dividing by zero and puts it at 0.
    carStrip->SetNormalisedPosition({current / std::max(cars.size() - 1.0f, 1.0f), 0});
}

void GarageCarScreen::ShowLeague(int tier) {
    leagueText->SetText(fmt::format("{} LEAGUE", genericSpriteMapping->GetRivalRaceLeagueTierText(tier)));
    leagueText->SetColour(genericSpriteMapping->GetRivalRaceLeagueTierStrokeColor(tier));
}

// Unlocking.

void GarageCarScreen::OfferNextCar(const Event<>& changeCar) {
    if (!Hub::GarageScreenOpenedForUnlock || !currentLevel->CanUnlockNextLevel()) return;
    // The change of car makes the screen show anew, which can lead here again. The flag lets the
    // event go out once a visit, or the offer would run on from car to car; OnGarageOpened clears
    // it.
    if (!std::exchange(_isCarOffered, true)) {
        changeCar();
        ShowCarCard();  // the screen shows anew only when the car has come
    }
    SetState("NextLevel");
}

void GarageCarScreen::OfferCurrentCar() {
    // Asks for the opposite of what OfferNextCar needs from the same flag, so at most one of the
    // two offers is made.
    if (Hub::GarageScreenOpenedForUnlock || !currentLevel->CanUnlockCurrentLevel()) return;
    SetState("CurrentLevel");
    Hub::CanUnlockCurrentCar();
}

void GarageCarScreen::EndUnlocking() {
    // With the flags down OfferNextCar does nothing more, and Initialize shows the card in its
    // plain state.
    Hub::GarageOpenedForUnlock = Hub::GarageScreenOpenedForUnlock = false;
}

void GarageCarScreen::PromiseLevelRewards() {
    Hub::GiveLevelRewards = true;
    levelRewards->PromiseRewards();
}

Task<> GarageCarScreen::DriveAway() {
    co_await Seconds(3.5);  // the new car shows itself
    // Takes the same way as a tap on the drive button, with its choice between a new car and the
    // same one.
    driveButton->Need<GarageDriveButton_B>().OnButtonClicked();
}

}  // namespace UI::Customization
