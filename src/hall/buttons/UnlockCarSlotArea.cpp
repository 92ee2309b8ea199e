/*
 * Shows whether the car of the surrounding stand can be unlocked, and unlocks it on a tap.
 * Initialize asks the stand for its state and cost and fills in everything shown; it runs again
 * whenever the wrench count changes. The stand is looked up for each use and not kept.
 */
#include "hall/buttons/UnlockCarSlotArea.h"

#include <fmt/format.h>

#include "core/hub/events/Currencies.h"
#include "core/hub/events/Tutorials.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "platform/data/Registry.h"
#include "platform/text/NumberFormat.h"

namespace Hub = Managers::EventManager;

REGISTER(UnlockCarSlotArea)

void UnlockCarSlotArea::OnEnabled() {
    Listen(unlockButton->onClick, &UnlockCarSlotArea::Unlock);
    Listen(Hub::OnWrenchCountChanged, &UnlockCarSlotArea::Initialize);
}

ArcadeGarageCarPoint& UnlockCarSlotArea::CarPoint() const {
    return *Ref(Object().GetComponentInParent<ArcadeGarageCarPoint>(true));
}

void UnlockCarSlotArea::Initialize() {
    ArcadeGarageCarPoint& carPoint = CarPoint();
    const bool canUnlock = carPoint.CanUnlock();
    for (const Ref<SceneObject> object : lockedStateObjects) object->SetActive(!canUnlock);
    for (const Ref<SceneObject> object : unlockedStateObjects) object->SetActive(canUnlock);
    // The car to finish is the one before this stand's: LevelID 4 asks for the tunings of CAR 3.
    carNameText->SetText(fmt::format("Complete all tunings of CAR {} to unlock", carPoint.LevelID - 1));
    const double cost = carPoint.GetUnlockCost();
    wrenchProgressText->Object().SetActive(cost > 0);  // most stands ask for none
    wrenchProgressText->SetText(ToLocalText(Hub::GetWrenchCount()) + " / " + ToLocalText(cost));
}

void UnlockCarSlotArea::Unlock() {
    // Asks the stand again, since what is shown dates from the last Initialize.
    if (!CarPoint().CanUnlock()) return;
    CarPoint().Unlock();
    Hub::SetTutorialHandActive(false);
}
