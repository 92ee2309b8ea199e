#include "core/hub/PipwhistleAPI.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/Scenes.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "startup/SDKController.h"

/// The first step of the game: starts the services, and goes on to the start-up scene when they are ready.
class PreInitSceneLoader : public Component {
public:
    Ref<SDKController> _controller;
    FIELDS(_controller)

private:
    void OnStarted() override {  // by now the services listen
        _controller->StartSdks();
        LoadStartUp().Forget();
    }
    Task<> LoadStartUp();
    Inject<GenericParameter<SceneType>> startUpScene{this, "StartUpScene"};
};

REGISTER(PreInitSceneLoader)

Task<> PreInitSceneLoader::LoadStartUp() {
    co_await NextFrame();
    const auto load = Scenes::Load(static_cast<int>(startUpScene->Value()), Scenes::Mode::Alone, true);
    co_await Until([] { return PipwhistleAPI::IsInitialized(); });
    load->AllowActivation();
}
