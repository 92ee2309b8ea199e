#pragma once
#include "core/data/events/CurrentEvent.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Rewards.h"
#include "platform/objects/Component.h"

class ICurrencyFlyActionHandler;

namespace Events::UI {

/// A part of the live event's popup. It acts for the event for which it was shown: midnight may have brought
/// another.
class EventContent : public Component {
public:
    void Open(const ActiveEventInstance& event) {
        _event = event;
        Show();
    }

protected:
    virtual void Show() = 0;
    const ActiveEventInstance& Event() const { return _event; }
    bool IsStillOn() const { return current->event && current->event->UniqueKey == _event.UniqueKey; }
    /// Pays it at once, and lets it fly to its counter.
    static void Give(ICurrencyFlyActionHandler& fly, RewardType type, double amount, ChestDropType from,
                     int mostIcons);
    Inject<CurrentEvent> current{this};

private:
    ActiveEventInstance _event;
};

}  // namespace Events::UI
