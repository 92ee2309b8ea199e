#include "assets/ProjectBuilder.h"
#include "core/screens/UIScreen.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/objects/BindComponent.h"
#include "startup/SceneLoader.h"
#include "startup/ScreenLoader.h"
#include "startup/world/GameBuilder.h"
#include "startup/world/PlayerCarBuilder.h"

using namespace Managers::Loader;

/// The managers are components on one object, `content/startup/Managers`, which outlives all scenes. It is
/// there from the first, so that every service can find them, and sleeps until the start-up scene wakes it.
INSTALLER(ManagerInstaller) {
    if (const auto managers = Assets::Load<Template>("startup/Managers"))
        CopyAsleep(managers->Root(), *World::Scenes().front());
    BindComponent<SceneLoader>(container);
    BindComponent<ScreenLoader>(container);
    container.Bind<Interfaces::IPlayerCarBuilder>().New<Managers::Builder::PlayerCarBuilder>();
    container.Bind<GameBuilder>().By([] {
        return ProjectBuilder::GetGameAsset("Generic-Builder", "GameBuilder")->GetComponent<GameBuilder>();
    });
}

/// Wakes the managers, and hands over the screen that shows while they build the game.
class InitManager : public Component {
public:
    Ref<UI::Screens::UIScreen> loadingScreen;
    FIELDS(loadingScreen)

private:
    void OnStarted() override {
        if (!screens->IsRunning()) World::Wake({&screens->Object()});
        screens->Attach(ScreenType::Loading, loadingScreen);
    }
    Inject<ScreenLoader> screens{this};
};

REGISTER(InitManager)
