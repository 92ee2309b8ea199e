/*
 * Shows a cover with moving dots and holds Hub::Transitioning for its first half second. Show
 * starts two coroutines on one token, one for the dots and one that ends the flag.
 */
#include "core/hub/events/OpenScreens.h"
#include "core/screens/UIScreen.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace UI::Screens {

/// Covers the game while another world is built behind it. Who builds waits until `Transitioning` is over:
/// then nobody sees it.
class TransitionScreenController : public UIScreen {
public:
    Ref<Label> loadingText;
    FIELDS(loadingText)

    void Show() override;
    // If the screen goes before the half second is over, whoever waits for the flag would
    // otherwise wait on.
    void OnDestroyed() override { Hub::Transitioning = false; }

private:
    Task<> AnimateDots(CancelToken token);
    Task<> Cover(CancelToken token);

    CancelSource showing;
};
REGISTER(TransitionScreenController)

void TransitionScreenController::Show() {
    UIScreen::Show();
    Hub::Transitioning = true;
    showing.Renew();
    AnimateDots(showing.Token()).Forget();
    Cover(showing.Token()).Forget();
}

Task<> TransitionScreenController::AnimateDots(CancelToken token) {
    // The dots go 1, 2, 3, 0 and begin again, a step every 0.15 s.
    for (int dots = 1; IsRunning(); dots = (dots + 1) % 4) {
        loadingText->SetText("Loading" + std::string(dots, '.'));
        co_await Seconds(0.15f, token);
    }
}

Task<> TransitionScreenController::Cover(CancelToken token) {
    co_await Seconds(0.5f, token);
    Hub::Transitioning = false;
}

}  // namespace UI::Screens
