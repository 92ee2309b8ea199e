#include <cmath>

#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Screens.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"
#include "platform/ui/Image.h"

namespace Hub = Managers::EventManager;

namespace UI::Screens {

/// The bar of the loading screen, which is there before the screens that the loader opens.
class LoadingScreenController : public Component {
public:
    Ref<Image> fillImage;
    FIELDS(fillImage)

private:
    void OnCreated() override { World::KeepForever(Object()); }
    void OnEnabled() override {
        Listen(Hub::CloseLoadingScreen, &LoadingScreenController::CloseLoadingScreen);
        filling.Renew();
        FillLoadingBar(filling.Token()).Forget();  // goes on, since the start shows it twice
    }
    void OnDisabled() override { filling.Cancel(); }
    void CloseLoadingScreen(ScreenType next) { Hub::ChangeScreen(next); }

    Task<> FillLoadingBar(CancelToken token);
    Task<> FillUpTo(float end, CancelToken token);

    CancelSource filling;
};
REGISTER(LoadingScreenController)

Task<> LoadingScreenController::FillLoadingBar(CancelToken token) {
    co_await FillUpTo(0.3f, token);
    co_await Until([] { return PipwhistleAPI::IsInitialized(); }, token);
    co_await FillUpTo(1, token);
}

/// Ever slower the nearer it is to full.
Task<> LoadingScreenController::FillUpTo(float end, CancelToken token) {
    while (fillImage->FillAmount() < end) {
        co_await NextFrame(token);  // the one in which the bar comes is long, and began before it
        const float filled = fillImage->FillAmount();
        fillImage->SetFillAmount(filled + (1 - filled) * (1 - std::exp(-2 * Clock::Delta())));
    }
}

}  // namespace UI::Screens
