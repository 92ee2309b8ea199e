/*
 * Keeps a shared pointer to each loaded asset in one map, under its key, so that repeated requests
 * get the same object. Synchronous and asynchronous loads both end in LoadObjectSync, which fills
 * the map, and the release functions take entries out. Failures of loading reach the caller as
 * AddressableLoadException. Scenes bypass the map.
 */
#include "assets/AssetSystemUtils.h"

#include <fmt/format.h>

#include <filesystem>
#include <map>

#include "platform/assets/Assets.h"
#include "platform/log/Log.h"
#include "platform/memory/PerGame.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"

namespace MarigroveAPI::Scripts::Utils {

namespace {
PER_GAME bool isInitialized = false;

std::map<std::string, std::shared_ptr<Asset>>& Loaded() {
    static auto& loaded = *new std::map<std::string, std::shared_ptr<Asset>>;  // outlives every static object
    return loaded;
}

std::string FailureText(std::string_view path, std::string_view error) {
    return fmt::format("Operation failed for {}. Error: {}", path, error);
}
}  // namespace

// The flag is set only after the folder was found, so a failed call can be repeated.
Task<> AssetSystemUtils::InitializeAsync() {
    if (isInitialized) {
        Log::Info("The asset system is already initialized");
        co_return;
    }
    if (!std::filesystem::is_directory(::Assets::Folder())) {
        throw AddressableLoadException("Initialization failed: " +
                                       FailureText("Initialization", "There is no content folder"));
    }
    isInitialized = true;
    Log::Info("The asset system was initialized successfully");
}

std::shared_ptr<Asset> AssetSystemUtils::LoadObjectSync(const AssetKey& reference) {
    const auto found = Loaded().find(reference.key);
    if (found != Loaded().end()) return found->second;
    try {
        // Require runs before anything is inserted, so a load that throws leaves no entry, and the
        // next request tries again.
        return Loaded().emplace(reference.key, ::Assets::Require(reference.key)).first->second;
    } catch (const std::exception& error) {
        throw AddressableLoadException(FailureText(reference.key, error.what()));
    }
}

// Only the start is put off: the load itself then runs in one go. LoadObjectSync looks into the
// map again after the wait, so two requests for one key in the same frame share one asset. The
// reference is taken by value because it is needed after the wait.
Task<std::shared_ptr<Asset>> AssetSystemUtils::LoadObjectAsync(AssetKey reference, CancelToken token) {
    if (!Loaded().contains(reference.key)) co_await NextFrame(std::move(token));
    co_return LoadObjectSync(reference);
}

void AssetSystemUtils::ReleaseAsset(const AssetKey& reference) { Release(reference.key); }
// Drops only the map's share. An unknown key changes nothing.
void AssetSystemUtils::Release(const std::string& runtimeKey) { Loaded().erase(runtimeKey); }
void AssetSystemUtils::ReleaseAllAssets() { Loaded().clear(); }
void AssetSystemUtils::UnloadUnusedAssets() { ::Assets::ReleaseUnused(); }

Task<Scene*> AssetSystemUtils::LoadSceneAsync(std::string path, Scenes::Mode mode, CancelToken token) {
    const std::shared_ptr<SceneLoad> load = Scenes::Load(path, mode);
    co_await load->Done(std::move(token));
    if (load->GetScene()) co_return load->GetScene();
    throw AddressableLoadException(fmt::format("Failed to load scene at path {}: {}", path,
                                               FailureText(path, "The scene can't be read")));
}

Task<> AssetSystemUtils::UnloadSceneAsync(Scene& scene) {
    // The first scene is refused, since objects that outlive the other scenes are in it.
    if (&scene == World::Scenes().front()) {
        throw AddressableLoadException("Failed to unload scene " + scene.name +
                                       ": It holds what survives all others");
    }
    co_await Scenes::Unload(scene);
}

}  // namespace MarigroveAPI::Scripts::Utils
