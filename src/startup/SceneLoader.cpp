/*
 * Brings up the first scenes, then loads, activates and unloads scenes as events ask. Start loads
 * Main behind a loading screen and then the garage; later requests come through event handlers,
 * which start coroutines without awaiting them. Those for additive scenes coordinate through two
 * shared members: `_loadedScenes` lists what is there, and `changing` holds the types with a load
 * or unload under way, which others wait out frame by frame. LoadSceneAsync stands apart: it
 * replaces all scenes and starts the list anew.
 */
#include "startup/SceneLoader.h"

#include <algorithm>

#include "assets/ProjectBuilder.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Scenes.h"
#include "core/hub/events/Screens.h"
#include "core/parameters/GenericParameter.h"
#include "platform/assets/Scenes.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "startup/Builder.h"

namespace Managers::Loader {

REGISTER(SceneLoader)

namespace {
Scene* Find(SceneType type) { return Scenes::Find(static_cast<int>(type)); }

std::shared_ptr<SceneLoad> Load(SceneType type, Scenes::Mode mode = Scenes::Mode::Added, bool held = false) {
    return Scenes::Load(static_cast<int>(type), mode, held);
}
}  // namespace

void SceneLoader::OnEnabled() {
    Listen(EventManager::ChangeScene, &SceneLoader::OnChangeScene);
    Listen(EventManager::ChangeSceneAdditive, &SceneLoader::OnChangeSceneAdditive);
    Listen(EventManager::StartGame, &SceneLoader::LoadGarage);
    Listen(EventManager::UnloadScene, &SceneLoader::UnloadScene);
    Listen(EventManager::UnloadScenes, &SceneLoader::UnloadScenes);
    Listen(EventManager::LoadSceneAdditive, &SceneLoader::LoadAdditiveScene);
    Listen(EventManager::GetLoadedScenes, &SceneLoader::GetLoadedScenes);
}

void SceneLoader::OnDestroyed() { EventManager::AdditiveSceneLoaded = false; }

Task<> SceneLoader::Start() {
    // Held back, so that Main loads while the project builder initializes, but activates only at
    // AllowActivation below.
    const auto main = Load(SceneType::Main, Scenes::Mode::Added, true);
    _loadedScenes.push_back(SceneType::Init);
    co_await projectBuilder->Initialize();
    co_await NextFrame();
    EventManager::ChangeScreen(ScreenType::Loading);
    // Gives the loading screen a frame before Main activates.
    co_await NextFrame();
    main->AllowActivation();
    World::SetActiveScene(*main->GetScene());
    _loadedScenes.push_back(SceneType::Main);
    Ref(World::Find<Builder::Builder>())->BuildForIdle();
    LoadGarage();
}

/// The garage is always there, so that it opens at once.
void SceneLoader::LoadGarage() {
    // StartGame comes here too; when the chosen garage is loaded already, the call ends without
    // doing anything.
    LoadAdditiveScene(EventManager::WeekendEventLoaded ? SceneType::EventGarage : SceneType::Garage, false);
}

bool SceneLoader::IsLoaded(SceneType type) const {
    // A scene that is being unloaded is still in the list, so `changing` has to be asked as well.
    return std::ranges::count(_loadedScenes, type) && !changing.contains(type);
}

Task<> SceneLoader::LoadSceneAdditive(SceneType type, bool isSceneActive) {
    // Ends without activating the scene, even with isSceneActive set; OnChangeSceneAdditive
    // activates a loaded scene itself.
    if (IsLoaded(type)) co_return;
    while (changing.contains(type)) co_await NextFrame();
    // Asked again, because another caller may have loaded the scene during the wait. Nothing
    // suspends between this check and the insert, so of two waiters only one starts a load.
    if (!IsLoaded(type)) {
        changing.insert(type);
        EventManager::AdditiveSceneLoaded = false;
        const auto load = Load(type);
        co_await load->Done();
        // Comes before the test for failure: a type left in here would keep later callers waiting
        // forever.
        changing.erase(type);
        if (!load->GetScene()) co_return;  // the log says why
        _loadedScenes.push_back(type);
        projectBuilder->ReleaseUnusedAssets();
    }
    if (isSceneActive) MakeActive(type);
}

void SceneLoader::MakeActive(SceneType type) {
    World::SetActiveScene(*Find(type));
    EventManager::AdditiveSceneLoaded = true;
    EventManager::AdditiveSceneChanged(type);
}

void SceneLoader::OnChangeSceneAdditive(SceneType type) {
    EventManager::AdditiveSceneLoaded = false;
    if (!IsLoaded(type)) return LoadAdditiveScene(type, true);
    MakeActive(type);
    projectBuilder->ReleaseUnusedAssets();
}

Task<> SceneLoader::UnloadAndDestroyAdditiveScene(SceneType type) {
    while (changing.contains(type)) co_await NextFrame();
    Scene* scene = IsLoaded(type) ? Find(type) : nullptr;
    if (!scene) co_return;
    changing.insert(type);
    // Main takes over first, so that new objects don't go into a scene that is leaving.
    if (Scene* main = Find(SceneType::Main); main && &World::ActiveScene() == scene)
        World::SetActiveScene(*main);
    co_await Scenes::Unload(*scene);
    changing.erase(type);
    std::erase(_loadedScenes, type);
    projectBuilder->ReleaseUnusedAssets();
    EventManager::UnloadSceneCompleted(type);
}

void SceneLoader::UnloadScenes(const std::vector<SceneType>& types) {
    // The unloads may overlap. Of a type listed twice, the second call waits, finds the scene gone
    // and ends.
    for (const SceneType type : types) UnloadScene(type);
}

void SceneLoader::OnChangeScene(SceneType type) {
    // In this class only LoadSceneAsync sets this value, so scenes loaded beside others don't
    // count here.
    if (type != sceneType->Value()) return LoadSceneAsync(type).Forget();
    Log::Info("Scene '{}' is already active. No need to load.", NameOf(type));
}

Task<> SceneLoader::LoadSceneAsync(SceneType type) {
    co_await Load(type, Scenes::Mode::Alone)->Done();
    co_await NextFrame();
    sceneType->SetValue(type);
    _loadedScenes = {type};
    Log::Info("Scene '{}' successfully loaded.", NameOf(type));
}

}  // namespace Managers::Loader
