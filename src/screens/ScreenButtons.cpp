/*
 * Lets buttons change screens through settings made in content. ScreenOpener raises ChangeScreen
 * itself, after a check that can hold it back, while ScreenCloser runs a list of calls that it
 * doesn't know.
 */
#include "core/data/ActiveEventInstance.h"
#include "core/data/events/WeekendEvent.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Purchases.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/ui/Button.h"

namespace Hub = Managers::EventManager;

namespace UI::Screens {

/// Makes the button beside it open a screen, or lead back to the last main one.
class ScreenOpener final : public Component {
public:
    ScreenType targetScreen{};
    ShopSectionType targetShopSection = ShopSectionType::None;  // where the shop opens
    bool recentMainScreen = false;
    FIELDS(targetScreen, targetShopSection, recentMainScreen)

private:
    void OnEnabled() override { Listen(Need<Button>().onClick, &ScreenOpener::Open); }
    // The section is stored before the screen changes, so that it is already there for whoever
    // reacts to the change. Both checks go by targetScreen, even if recentMainScreen then sends
    // the player elsewhere.
    void Open() {
        if (targetScreen == ScreenType::Shop) Hub::ShopSection = targetShopSection;
        if (NeedsOwnCar() && Hub::IsRaceCarInTheWay()) return;
        Hub::ChangeScreen(recentMainScreen ? Hub::RecentMainScreen : targetScreen);
    }
    bool NeedsOwnCar() const;

    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
};
REGISTER(ScreenOpener)

bool ScreenOpener::NeedsOwnCar() const {
    if (targetScreen == ScreenType::DungeonMenu) return true;
    return targetScreen == ScreenType::EventPopup && WeekendEvent::Find(currentEvent->GetCurrentEventType());
}

/// Makes the button beside it do what content says.
class ScreenCloser final : public Component {
public:
    std::vector<MethodCall> Action;
    FIELDS(Action)

private:
    void OnCreated() override { Listen(Need<Button>().onClick, &ScreenCloser::Invoke); }
    void Invoke() { MethodCall::All(Action, *this); }
};
REGISTER(ScreenCloser)

}  // namespace UI::Screens
