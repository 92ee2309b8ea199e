#pragma once
#include "hall/walking/Interaction.h"
#include "platform/physics/Collider.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

/// Lets what it belongs to act when the driver stands here for a while, or at once.
class PlayerInteractionTrigger : public Component, public TriggerHandler {
public:
    InteractionType interactionType{};
    Ref<Image> interactionDurationImage;  // fills meanwhile
    float interactionDuration = 2;        // seconds
    bool interactionWithCost = false;     // only for who can afford it
    Ref<Label> costText;
    FIELDS(interactionType, interactionDurationImage, interactionDuration, interactionWithCost, costText)

private:
    void OnDisabled() override {
        if (_collidersInside > 0) Leave();
    }
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

    void Enter();
    void Leave();
    Task<> Interact(CancelToken token);
    void ShowCost(bool isTooHigh) const;
    void ShowProgress(float share) const;
    template <class Interface>
    Interface* Owner() const {
        return Object().GetComponentInParent<Interface>(true);
    }

    int _collidersInside = 0;  // of the driver
    CancelSource _stay;
};
