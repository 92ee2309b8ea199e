/*
 * Ties the loaders for game assets, UI assets and pools to one asset container, and creates,
 * destroys and pools objects through them. OnCreated has to run before anything is loaded, since
 * it hands the container to all three. Initialize then preloads, and SceneLoader waits for it
 * before it asks for the loading screen. The loaders sit in one object that is never freed,
 * whereas the end of the component releases the loaded assets.
 */
#include "startup/assets/ProjectBuilder.h"

#include <stdexcept>

#include "platform/data/Registry.h"
#include "platform/data/TypeName.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "startup/assets/AssetSystemUtils.h"
#include "startup/assets/Extensions.h"
#include "startup/assets/PoolBuilder.h"

namespace MarigroveAPI::Scripts::Builders {

using Containers::AssetType;

REGISTER(ProjectBuilder)

namespace {
/// They outlive the component: what ends after it may still destroy or release what it has.
struct Loaders {
    Builder game{AssetType::GameAsset};
    Builder ui{AssetType::UIAsset};
    PoolBuilder pools;
};
Loaders& Get() {
    static Loaders& loaders = *new Loaders;
    return loaders;
}
}  // namespace

const Builder& ProjectBuilder::Game() { return Get().game; }
const Builder& ProjectBuilder::UI() { return Get().ui; }

void ProjectBuilder::OnCreated() {
    World::KeepForever(Object());
    Get().game.Container = Get().ui.Container = Get().pools.Container = gameAssets;
    Log::Info("ProjectBuilder initialized: {} ({})", gameAssets->Name(), TypeName<Containers::Assets>());
}

void ProjectBuilder::OnDestroyed() { Utils::AssetSystemUtils::ReleaseAllAssets(); }

Task<> ProjectBuilder::Initialize() {
    co_await Utils::AssetSystemUtils::InitializeAsync();
    co_await gameAssets->preloadedAssetGroups.PreloadAssetsAsync();
    // Reached only when the preloading has succeeded; an exception leaves the flag as it was.
    isInitialized = true;
}

void ProjectBuilder::ReleaseUnusedAssets() { Utils::AssetSystemUtils::UnloadUnusedAssets(); }

void ProjectBuilder::Destroy(AssetType type, SceneObject* object, Key containerKey, Key assetKey) {
    // Refused before the object or its asset is touched; pooled objects go back through
    // ReleaseObjectToPool.
    if (type == AssetType::PoolAsset) throw std::runtime_error("Cannot destroy a pool asset!");
    // The copy goes first, and only then is the asset that it was made from released.
    Utils::FactoryUtils::Destroy(object);
    (type == AssetType::UIAsset ? UI() : Game()).ReleaseAsset(containerKey, assetKey);
}

void ProjectBuilder::DestroyGameAsset(SceneObject* object, Key containerKey, Key assetKey) {
    // Ends here for a null object, so the asset isn't released either.
    if (!object) return Log::Error("Cannot destroy a null object!");
    Destroy(AssetType::GameAsset, object, containerKey, assetKey);
}

void ProjectBuilder::DestroyUIAsset(SceneObject* object, Key containerKey, Key assetKey) {
    Destroy(AssetType::UIAsset, object, containerKey, assetKey);
}

SceneObject& ProjectBuilder::GetObjectFromPool(Key poolKey, const Placement& where, bool isActive) {
    const PoolBuilder& pools = Get().pools;
    const auto& pool = pools.GetObjectPoolReference(poolKey);
    SceneObject& object = Utils::FactoryUtils::GetFromPool(poolKey, pools.LoadAssetSync(poolKey),
                                                           pool.InitialCapacity, pool.MaxCapacity, isActive);
    // A pooled object may still stand where its last user left it. The reset has to come before
    // Apply, or it would wipe out the placement.
    object.transform.SetRotation({1, 0, 0, 0});
    object.transform.SetPosition({0, 0, 0});
    where.Apply(object);
    return object;
}

void ProjectBuilder::ReleaseObjectToPool(SceneObject& object) {
    // The key is read from the object itself, so the caller needn't remember the pool.
    ReleaseObjectToPool(Utils::Extensions::GetAssetKey(object), object);
}

void ProjectBuilder::ThrowWrongKind(const Asset& asset, const std::type_info& wanted) {
    // Throws in every case, so nothing after a call to this method is reached.
    throw std::runtime_error(asset.Key() + " is no " + TypeName(wanted));
}

}  // namespace MarigroveAPI::Scripts::Builders
