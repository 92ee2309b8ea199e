#pragma once
#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace Interfaces {
class IFeatureDataProvider;
class IGameSettingsProvider;
}  // namespace Interfaces

namespace Chest {

/// Base of the two that offer chests, of which one works: which, says the chest experiment that the player
/// takes part in.
class ChestOfferTimer : public Component {
protected:
    /// A class that overrides it calls it.
    void OnEnabled() override;

    Task<> WaitForGarage();
    /// Until the player has his chest, or has declined. A popup waits for a free moment.
    Task<> OfferChest();
    /// Whether the time for a chest has come, at this very moment.
    virtual bool IsDue() const { return true; }
    bool IsDistanceBased() const;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};

private:
    void GrantReward() { _running = true; }
    bool _running = true;  // no offer is open
};

}  // namespace Chest
