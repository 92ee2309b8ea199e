/*
 * Counts the driver's colliders in a trigger area and, when the first comes in, asks the owner
 * above it to act, at once or after a stay. Enter checks the cost and starts the stay, and
 * Interact fills the image until the time is up. Leave cancels the stay and clears the display,
 * also when the component is disabled with the driver inside.
 */
#include "hall/walking/PlayerInteractionTrigger.h"

#include "core/hub/events/Hall.h"
#include "hall/walking/DriverController.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

REGISTER(PlayerInteractionTrigger)

namespace {
bool IsDriver(const Collider& other) {
    return other.Object().GetComponentInParent<DriverController>(true) != nullptr;
}
}  // namespace

void PlayerInteractionTrigger::OnTriggerEnter(Collider& other) {
    // With two colliders the count goes 0, 1, 2 and back; Enter runs at the first 1 and Leave at
    // the last 0.
    if (IsDriver(other) && _collidersInside++ == 0) Enter();
}

void PlayerInteractionTrigger::OnTriggerExit(Collider& other) {
    if (IsDriver(other) && _collidersInside > 0 && --_collidersInside == 0) Leave();
}

void PlayerInteractionTrigger::Enter() {
    if (IUnlockable* owner = interactionWithCost ? Owner<IUnlockable>() : nullptr) {
        const bool isTooHigh = !owner->CanUnlock();
        ShowCost(isTooHigh);
        // OnEnter and the stay are left out then, though Leave will still call OnExit.
        if (isTooHigh) return;
    }
    if (interactionDuration <= 0) {
        if (auto* owner = Owner<IInteractable>()) owner->InteractionAction(interactionType);
        return;
    }
    if (auto* owner = Owner<ITriggerEnter>()) owner->OnEnter(interactionType);
    _stay.Renew();
    Interact(_stay.Token()).Forget();
}

/// Nothing happens behind the back of who looks at something else meanwhile, or leaves.
Task<> PlayerInteractionTrigger::Interact(CancelToken token) {
    for (float stayed = 0; stayed < interactionDuration;) {
        ShowProgress(stayed / interactionDuration);
        co_await NextFrame(token);
        // While this is false the stay pauses and keeps the time it has.
        if (Managers::EventManager::JoystickInputState()) stayed += Clock::Delta();
    }
    ShowProgress(0);
    if (auto* owner = Owner<IInteractable>()) owner->InteractionAction(interactionType);
}

void PlayerInteractionTrigger::Leave() {
    // OnDisabled comes here with colliders still counted; at 0, exits that arrive later don't
    // leave a second time.
    _collidersInside = 0;
    _stay.Cancel();
    if (interactionWithCost && Owner<IUnlockable>()) ShowCost(false);
    if (auto* owner = Owner<ITriggerExit>()) owner->OnExit(interactionType);
    ShowProgress(0);
}

void PlayerInteractionTrigger::ShowCost(bool isTooHigh) const {
    if (costText) costText->SetColour(isTooHigh ? Colour{1, 0, 0, 1} : Colour{1, 1, 1, 1});
    if (auto* owner = Owner<IInfoMessageDisplayer>()) owner->SetMessageActivity(isTooHigh);
}

void PlayerInteractionTrigger::ShowProgress(float share) const {
    if (interactionDurationImage) interactionDurationImage->SetFillAmount(share);
}
