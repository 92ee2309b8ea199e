#pragma once
#include "core/data/ActiveEventInstance.h"
#include "platform/injection/Inject.h"

namespace Race::RivalFunnel::Interface {
class IRivalFunnelDataProvider;
}

namespace Events {

class LiveEventTables;
namespace Model {
class EventConfigurationSettings;
}

/// Pays what the player has reached in an event that is over, and hasn't fetched. The event's record says so
/// from the same frame on.
class EventDebts : public Injectable {
public:
    void Pay(const ActiveEventInstance& event) const;

private:
    void PayChallenges(const ActiveEventInstance& event) const;
    void PayWeekend(const ActiveEventInstance& event) const;

    Inject<Model::EventConfigurationSettings> settings{this};
    Inject<LiveEventTables> tables{this};
    Inject<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
};

}  // namespace Events
