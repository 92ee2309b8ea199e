#pragma once
#include "platform/data/Enum.h"

/// What the driver does where he stands.
ENUM(InteractionType, None, Customization, ChangeCar, UnlockSlot, ChestDrop, Race)

// What a place in the hall can do for the driver. `PlayerInteractionTrigger` asks for it.

struct IInteractable {
    virtual ~IInteractable() = default;
    virtual void InteractionAction(InteractionType interactionType) = 0;
};
struct IUnlockable {
    virtual ~IUnlockable() = default;
    virtual bool CanUnlock() = 0;
};
struct ITriggerEnter {
    virtual ~ITriggerEnter() = default;
    virtual void OnEnter(InteractionType interactionType) = 0;
};
struct ITriggerExit {
    virtual ~ITriggerExit() = default;
    virtual void OnExit(InteractionType interactionType) = 0;
};
struct IInfoMessageDisplayer {
    virtual ~IInfoMessageDisplayer() = default;
    virtual void SetMessageActivity(bool isActive) = 0;
};
