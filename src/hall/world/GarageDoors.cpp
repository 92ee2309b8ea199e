/*
 * Moves the player on through doors in the hall and takes wrenches once for opening the next
 * garage. A tap and a walk into the door both lead to PassThrough, which starts the shared MoveOn;
 * that closes the garage, loads its data again and reopens it behind a cover.
 */
#include "hall/world/GarageDoors.h"

#include "core/hub/Cover.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "core/util/Busy.h"
#include "core/util/CurrencyFormatter.h"
#include "hall/walking/DriverController.h"
#include "hall/world/CityDataHolderSO.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace ArcadeGarage::Interactables {

REGISTER(NextGarageTriggerArea)
REGISTER(PreviousGarageTriggerArea)

Task<> GarageDoorArea::MoveOn() {
    // Two moves must not overlap, as each closes and reopens the garage.
    if (_isMoving) co_return;
    const Busy moving(_isMoving);
    co_await CoverGame();
    Hub::OnGarageClosed();
    Hub::IsGarageOpened = false;
    Hub::LoadParameterAssets();
    Hub::IsGarageOpened = true;
    // Set before the opening event, so that its listeners can already read where the driver comes
    // out.
    driver->arrival = arrival;
    Hub::OnGarageOpenedForNewDivision();
}

void NextGarageTriggerArea::OnEnabled() {
    GarageDoorArea::OnEnabled();
    Listen(Hub::GarageSlotUnlocked, [this] { UpdateVisuals(); });
}

void NextGarageTriggerArea::Initialize() {
    _nextGarageUnlocked = cityDataHolder->IsCityUnlocked(nextGarageID);
    UpdateVisuals();
}

bool NextGarageTriggerArea::CanUnlock() {
    return _nextGarageUnlocked || Hub::GetWrenchCount() >= _unlockCost;
}

void NextGarageTriggerArea::UpdateVisuals() {
    priceDisplayArea2->SetActive(!_nextGarageUnlocked);
    // The cost has to be read before CanUnlock compares the wrench count with it. At a cost of 5,
    // 4 wrenches give a red price and the inactive button.
    _unlockCost = cityDataHolder->NextCityCost(currentLevel->GetCurrentGarageID());
    priceText2->SetText(Utilities::CurrencyFormatter::Format(_unlockCost));
    Utilities::CanvasUtilities::LayoutArranger(priceText2->Object().Parent());
    const bool canUnlock = CanUnlock();
    buttonImage->SetSprite(canUnlock ? buttonActiveSprite : buttonInactiveSprite);
    priceText2->SetColour(canUnlock ? Colour{1, 1, 1, 1} : Colour{1, 0, 0, 1});
}

// The tutorial holds back taps alone; walking in calls PassThrough directly.
void NextGarageTriggerArea::OnCarSelectButtonClicked() {
    if (!Hub::IsGarageTutorialRunning) PassThrough();
}

void NextGarageTriggerArea::PassThrough() {
    if (IsMoving() || !CanUnlock()) return;
    if (_nextGarageUnlocked) return MoveOn().Forget();
    // Paid and marked as unlocked before the move starts, so the next pass takes the free way
    // above.
    Hub::RemoveWrench(_unlockCost);
    cityDataHolder->NextCityUnlocked(nextGarageID);
    _nextGarageUnlocked = true;
    Unlock().Forget();
}

Task<> NextGarageTriggerArea::Unlock() {
    // The welcome reward is checked once the new garage has been opened.
    co_await MoveOn();
    Hub::CheckGarageWelcomeReward();
}

}  // namespace ArcadeGarage::Interactables
