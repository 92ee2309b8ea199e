#pragma once
#include "platform/events/Event.h"
#include "platform/injection/Container.h"

namespace Chest::CustomizationChestStack {

/// Tells when offers on the idle screen have to wait, since the player is busy elsewhere.
class OfferStateService : public ITickable {
public:
    Event<bool> OnShouldPauseChanged;
    bool ShouldPause() const { return _shouldPause; }
    /// For who can't wait for the next frame.
    void ForceRecompute();

    void Tick() override { ForceRecompute(); }

private:
    bool _shouldPause = false;
};

}  // namespace Chest::CustomizationChestStack
