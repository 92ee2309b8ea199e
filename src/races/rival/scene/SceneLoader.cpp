/*
 * Replaces the running scene with another while a loading screen shows how far it has come.
 * OnStarted makes the loader outlive its scene and goes straight on to the race, and LoadScene
 * finds the index that Load then works with. Load is a task spread over many frames, which hides
 * the screen again at its end.
 */
#include "races/rival/scene/SceneLoader.h"

#include <algorithm>

#include "platform/assets/Scenes.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "races/rival/scene/Pause.h"

namespace RaceMechanics::Scripts::UI {

REGISTER(SceneLoader)

void SceneLoader::OnStarted() {
    // An index of 0 means that the scene isn't listed, so an entry that really names 0 is turned
    // away as well.
    if (GetBuildIndexBySceneType(SceneType::GAME) == 0)  // it would begin here again and again
        return Log::Error("{}: sceneData lacks the scene of the race", Describe());
    _isInitScene = World::ActiveScene().index == 0;
    // Load goes on after the old scene has gone and still needs this object then.
    World::KeepForever(Object());
    LoadScene(SceneType::GAME);
}

void SceneLoader::LoadScene(SceneType sceneType) { Load(GetBuildIndexBySceneType(sceneType)).Forget(); }

void SceneLoader::LoadRace() {
    if (auto* loader = Instance()) return loader->LoadScene(SceneType::GAME);
    // Without a loader the active scene is simply loaded again, with no loading screen.
    Scenes::Load(World::ActiveScene().index, Scenes::Mode::Alone);
}

int SceneLoader::GetBuildIndexBySceneType(SceneType sceneType) const {
    const auto found = std::ranges::find(sceneData, sceneType, &SceneMapper::Scene);
    return found == sceneData.end() ? 0 : found->BuildIndex;
}

/// On a button: begins the workshop's race anew.
class RaceAgainButton final : public Component {
    void OnEnabled() override {
        Listen(Need<Button>().onClick, [] { SceneLoader::LoadRace(); });
    }
};
REGISTER(RaceAgainButton)

Task<> SceneLoader::Load(int buildIndex) {
    constexpr float firstStart = 10;  // seconds
    // It lives as long as the task, so the sound stays off until the loading screen is hidden.
    const Silence silence;
    Tween::KillAll();
    fillImage->SetFillAmount(0);
    loadingScreen->SetActive(true);
    // In the first scene the bar runs by time alone, 2.5 of 10 seconds showing a quarter, and
    // loading starts only afterwards.
    for (float elapsed = 0; _isInitScene && elapsed < firstStart; elapsed += Clock::Delta()) {
        fillImage->SetFillAmount(elapsed / firstStart);
        co_await NextFrame();
    }
    const auto load = Scenes::Load(buildIndex, Scenes::Mode::Alone);
    while (load->Progress() < 1) {
        // The bar is full from a progress of 0.9 on, and 0.45 shows as half, yet the loop waits
        // for 1.
        fillImage->SetFillAmount(std::min(load->Progress() / 0.9f, 1.0f));
        co_await NextFrame();
    }
    loadingScreen->SetActive(false);
}

}  // namespace RaceMechanics::Scripts::UI
