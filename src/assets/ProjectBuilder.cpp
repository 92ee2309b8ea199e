/*
 * Serves the library's static calls from one set of loaders that lives as long as the program. The
 * component hands its asset table to all three when it is created; from then on, calls find their
 * assets through the game, screen or pool loader. When the component is destroyed, the loaded
 * assets are released, but the loaders keep their table.
 */
#include "assets/ProjectBuilder.h"

#include <stdexcept>

#include "assets/AssetSystemUtils.h"
#include "assets/Extensions.h"
#include "assets/PoolBuilder.h"
#include "platform/data/Registry.h"
#include "platform/data/TypeName.h"
#include "platform/drawing/MaterialAsset.h"
#include "platform/drawing/ModelAsset.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/ui/Texture.h"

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
    // Until this has run the loaders have no table, so calls by key need the component to be
    // created first.
    Get().game.Container = Get().ui.Container = Get().pools.Container = gameAssets;
    Log::Info("ProjectBuilder initialized: {} ({})", gameAssets->Name(), TypeName<Containers::Assets>());
}

void ProjectBuilder::OnDestroyed() { Utils::AssetSystemUtils::ReleaseAllAssets(); }

Task<> ProjectBuilder::Initialize() {
    co_await Utils::AssetSystemUtils::InitializeAsync();
    co_await gameAssets->preloadedAssetGroups.PreloadAssetsAsync();
    // Reached only when both steps went through; an error in either one passes it by and leaves
    // the flag false.
    isInitialized = true;
}

void ProjectBuilder::ReleaseUnusedAssets() { Utils::AssetSystemUtils::UnloadUnusedAssets(); }

void ProjectBuilder::Destroy(AssetType type, SceneObject* object, Key containerKey, Key assetKey) {
    // Below, whatever isn't a screen asset goes to the game loader, so a pool asset would be
    // looked up in the wrong place. The check comes before anything is destroyed.
    if (type == AssetType::PoolAsset) throw std::runtime_error("Cannot destroy a pool asset!");
    Utils::FactoryUtils::Destroy(object);
    (type == AssetType::UIAsset ? UI() : Game()).ReleaseAsset(containerKey, assetKey);
}

void ProjectBuilder::DestroyGameAsset(SceneObject* object, Key containerKey, Key assetKey) {
    if (!object) return Log::Error("Cannot destroy a null object!");
    Destroy(AssetType::GameAsset, object, containerKey, assetKey);
}

void ProjectBuilder::DestroyUIAsset(SceneObject* object, Key containerKey, Key assetKey) {
    Destroy(AssetType::UIAsset, object, containerKey, assetKey);
}

SceneObject& ProjectBuilder::GetObjectFromPool(Key poolKey, const Placement& where, bool isActive) {
    const PoolBuilder& pools = Get().pools;
    const auto& pool = pools.GetObjectPoolReference(poolKey);
    // The template is asked for at each call, though the pool takes it only when it is first made.
    SceneObject& object = Utils::FactoryUtils::GetFromPool(poolKey, pools.LoadAssetSync(poolKey),
                                                           pool.InitialCapacity, pool.MaxCapacity, isActive);
    // A pooled object still stands where its last user left it. It is reset before the placement
    // is applied, as the other order would wipe out the caller's position. {1, 0, 0, 0} is the
    // unturned rotation.
    object.transform.SetRotation({1, 0, 0, 0});
    object.transform.SetPosition({0, 0, 0});
    where.Apply(object);
    return object;
}

void ProjectBuilder::ReleaseObjectToPool(SceneObject& object) {
    // A pool whose key has a '_' itself can't be found this way: "Card_Big(Clone)" gives "Card".
    // Such objects need the form that takes the key.
    ReleaseObjectToPool(Utils::Extensions::GetAssetKey(object), object);
}

// Assets of one kind.

namespace {
// Casts a whole list or throws at the first asset of another class, so a result is complete, in
// the same order and without nulls.
template <class T>
List<T> OfKind(const List<Asset>& assets) {
    List<T> typed;
    for (const Loaded& asset : assets) {
        typed.push_back(std::dynamic_pointer_cast<T>(asset));
        if (!typed.back()) throw std::runtime_error(asset->Key() + " is no " + TypeName<T>());
    }
    return typed;
}
// The same for a list that is still loading. The task is taken by value, so it lives in this
// coroutine until the list arrives.
template <class T>
Task<List<T>> OfKind(Task<List<Asset>> loading) {
    co_return OfKind<T>(co_await loading);
}
}  // namespace

std::shared_ptr<MaterialAsset> ProjectBuilder::GetMaterial(Key containerKey, Key assetKey) {
    return std::dynamic_pointer_cast<MaterialAsset>(Game().LoadAssetSync(containerKey, assetKey));
}
std::shared_ptr<Texture> ProjectBuilder::GetTexture(Key containerKey, Key assetKey) {
    return std::dynamic_pointer_cast<Texture>(Game().LoadAssetSync(containerKey, assetKey));
}
std::shared_ptr<ModelAsset> ProjectBuilder::GetMesh(Key containerKey, Key assetKey) {
    return std::dynamic_pointer_cast<ModelAsset>(Game().LoadAssetSync(containerKey, assetKey));
}
List<MaterialAsset> ProjectBuilder::GetGameMaterials(Key containerKey, Key assetKey) {
    return OfKind<MaterialAsset>(GetGameAssets(containerKey, assetKey));
}
List<Texture> ProjectBuilder::GetGameTextures(Key containerKey, Key assetKey) {
    return OfKind<Texture>(GetGameAssets(containerKey, assetKey));
}
List<ModelAsset> ProjectBuilder::GetGameMeshes(Key containerKey, Key assetKey) {
    return OfKind<ModelAsset>(GetGameAssets(containerKey, assetKey));
}
List<MaterialAsset> ProjectBuilder::LoadAllMaterials(Key containerKey) {
    // A single asset of another class in the group makes the whole call throw, so the group must
    // hold materials alone.
    return OfKind<MaterialAsset>(Game().LoadAllAsset(containerKey));
}
List<Texture> ProjectBuilder::LoadAllTextures(Key containerKey) {
    return OfKind<Texture>(Game().LoadAllAsset(containerKey));
}
Task<List<MaterialAsset>> ProjectBuilder::GetGameMaterialsAsync(Key containerKey, Key assetKey,
                                                                CancelToken token) {
    return OfKind<MaterialAsset>(GetGameAssetsAsync(containerKey, assetKey, std::move(token)));
}
Task<List<Texture>> ProjectBuilder::GetGameTexturesAsync(Key containerKey, Key assetKey, CancelToken token) {
    return OfKind<Texture>(GetGameAssetsAsync(containerKey, assetKey, std::move(token)));
}
Task<List<ModelAsset>> ProjectBuilder::GetGameMeshesAsync(Key containerKey, Key assetKey, CancelToken token) {
    return OfKind<ModelAsset>(GetGameAssetsAsync(containerKey, assetKey, std::move(token)));
}

}  // namespace MarigroveAPI::Scripts::Builders
