#include "live/EventPopup.h"

#include "core/data/events/WeekendEvent.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/screens/IInitializable.h"
#include "core/util/GameUtilities.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Button.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace Events::UI {

/// The live event that runs, with what there is to do and how long it lasts.
class EventPopup final : public Component, public Interfaces::IInitializable {
public:
    Ref<Label> headerText, timeIndicatorLabel;
    std::vector<Ref<EventContent>> contents;
    Ref<Button> closeButton;
    FIELDS(headerText, timeIndicatorLabel, contents, closeButton)

    void Initialize() override {
        const ActiveEventInstance* event = current->event;
        for (const Ref<EventContent>& content : contents) {
            const bool isShown = event && content->IsFor(*event);
            content->Object().SetActive(isShown);
            if (isShown) content->Open(*event);
        }
        headerText->SetText(event ? TitleOf(event->EventType) : "");
        Hub::EventPopupInitialized();
    }

private:
    void OnEnabled() override {
        Listen(closeButton->onClick, [] { Hub::ChangeScreen(Hub::RecentMainScreen); });
        Listen(Hub::EventInitialized, &EventPopup::Initialize);
        _clock.Renew();
        TellTime(_clock.Token()).Forget();
    }
    void OnDisabled() override { _clock.Cancel(); }

    static std::string TitleOf(EventTypes type) {
        if (const WeekendEvent* weekend = WeekendEvent::Find(type)) return weekend->region + " WEEKEND";
        switch (type) {
            case EventTypes::Challenge:
                return "CHALLENGES";
            case EventTypes::Milestone:
                return "LONG RACE";
            case EventTypes::BlackMarket:
                return "BLACK MARKET";
            default:
                return "";
        }
    }
    Task<> TellTime(CancelToken token) {
        for (;; co_await Seconds(1, token)) {
            const TimeSpan left = current->GetEventRemainingTime();
            timeIndicatorLabel->SetText(left > TimeSpan() ? Utilities::GameUtilities::FormatTime(left)
                                                          : "Event End!");
        }
    }
    Inject<CurrentEvent> current{this};
    CancelSource _clock;
};
REGISTER(EventPopup)

}  // namespace Events::UI
